#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "framework/core/Types.h"
#include "platform/engine/Values.h"

namespace platform {
class Texture;
class Texture2D;
} // namespace platform

namespace pelta {

class Graphics;
class Image;
class PieceMap;
class ResourceManager;
struct AtlasRegion;
struct ImageRegistry;
struct Piece;
struct RenderTasks;

// The numbers are the platform's own, and those that offscreens and lists pass. As the default, a picture is
// decoded to ARGB32 and a blank one made as RGB24, both without smoothing.
enum class ImageFormat : int32_t { Default = -1, ARGB4444 = 2, RGB24 = 3, ARGB32 = 5, RGB565 = 7 };
enum class ImageFilter : int32_t { Default = -1, Point = 0, Bilinear = 1, Trilinear = 2 };

// Where the file of a picture is: in memory, in the package, or in the archive that a record holds. The file
// of a record or of the package can have a palette file beside it, whose colours replace those of a GIF.
struct ImageSource {
    Bytes Data;
    String File;
    String PaletteFile;
    int32_t RsId = -1; // -1: File is in the package
    int32_t RcId = -1;

    explicit operator bool() const { return !Data.empty() || !File.empty(); }
    // The picture with its final colours; none when it isn't there.
    std::optional<Bytes> Read() const;
    // The map of a picture that is stored in pieces; none for others.
    std::optional<Bytes> ReadPieceMap() const;

private:
    std::optional<Bytes> ReadFile(StringView name) const;
};

// All that an image is but for its identity.
struct ImageState {
    // The resource set that owns the image.
    std::weak_ptr<ResourceManager> Resource;
    // What was drawn into the picture but isn't part of its pixels; none without such things.
    std::shared_ptr<RenderTasks> Tasks;

protected:
    std::shared_ptr<platform::Texture> image_; // none while not loaded, or held by an atlas
    ImageSource source_;
    String name_;
    int32_t width_ = 0;
    int32_t height_ = 0;
    ImageFormat format_ = ImageFormat::Default;
    ImageFilter filter_ = ImageFilter::Default;
    float standardWidth_ = 0;
    float standardHeight_ = 0;
    int32_t renderQueue_ = 0;
    int32_t alpha_ = 255;
    int32_t alphaType_ = -1; // -1: not yet looked for
    int32_t transparentColor_ = 0;
    int32_t checkCount_ = 0;
    int32_t validateFrames_ = -1; // -1: as set for all
    bool lockExpiration_ = false;
    bool isCreateImage_ = false;
    bool isForceExpiration_ = false;
    bool isDisposed_ = false;
    bool isMissing_ = false; // or damaged
    int32_t imageAtlasId_ = -1;
    std::shared_ptr<pelta::AtlasRegion> atlasRegion_;
    std::shared_ptr<const PieceMap> optimize_;
    std::shared_ptr<const std::vector<std::weak_ptr<Image>>> images_; // that the pieces come from
};

// A picture. It holds at most one texture, and can exist before it: then it knows where its file is, loads it
// when it is first drawn, and lets the texture go when it hasn't been drawn for a while.
//
// Held by shared_ptr, see Make. Positions and blocks of pixels begin at the upper left corner. What isn't
// said to be for the UI thread alone can be called anywhere, and waits for that thread where it must.
class Image : public std::enable_shared_from_this<Image>, public ImageState {
public:
    using Format = ImageFormat;
    using Filter = ImageFilter;
    enum class Result { Success, Failure, Over }; // of entering an atlas; Over: it is full

    // Which alphas the pixels have: all full; full or none; some between and none full; some between, some
    // full.
    static constexpr int32_t ALPHATYPE_OPAQUE = 0;
    static constexpr int32_t ALPHATYPE_ALPHATEST = 1;
    static constexpr int32_t ALPHATYPE_TRANSPARENT = 2;
    static constexpr int32_t ALPHATYPE_OPATRANS = 3;

    Image();
    explicit Image(std::shared_ptr<platform::Texture> image);
    // Such images load when they are first drawn. Until then, a picture in memory has the size in its header
    // and a file 240 x 240.
    explicit Image(Bytes source, Format format = Format::Default, Filter filter = Filter::Default);
    Image(StringView file, StringView paletteFile, Format format = Format::Default,
          Filter filter = Filter::Default);
    Image(int32_t rsId, int32_t rcId, StringView file, StringView paletteFile,
          Format format = Format::Default, Filter filter = Filter::Default);
    ~Image();

    // Makes a shared image, entered among All when it is whole: other threads may find it there at once.
    template <class... Arguments> static std::shared_ptr<Image> Make(Arguments&&... arguments) {
        auto image = std::make_shared<Image>(std::forward<Arguments>(arguments)...);
        image->Enter();
        return image;
    }

    // Decodes at once. The image can't be loaded again, so expiry ends it, once SetExpiration allows that.
    static std::shared_ptr<Image> Load(std::span<const uint8_t> data, Format format = Format::Default,
                                       Filter filter = Filter::Default);
    static std::shared_ptr<Image> Load(StringView file, Format format = Format::Default,
                                       Filter filter = Filter::Default);
    // A blank picture, which doesn't expire unless SetExpiration allows it.
    static std::shared_ptr<Image> CreateImage(int32_t width, int32_t height, Format format = Format::Default,
                                              Filter filter = Filter::Default);
    // A picture of these colours, packed as 0xRRGGBB.
    static std::shared_ptr<Image> CreateImage(std::span<const int32_t> rgb, int32_t width, int32_t height,
                                              Format format = Format::Default,
                                              Filter filter = Filter::Default);
    // Answers an empty image at once and turns it into the one that the method makes on the UI thread, some
    // frames later. All such methods together take about 10 ms of a frame.
    static std::shared_ptr<Image> CreateAsyncImage(std::function<std::shared_ptr<Image>()> method);
    static inline std::atomic<int64_t> asyncImageTime_ = 0; // spent in this frame; every frame begins with 0

    // Every image that isn't disposed, oldest first.
    static std::vector<std::shared_ptr<Image>> All();

    // Loads the texture, unless it is there or the image has no file. CheckUse is what drawing calls: it logs
    // what goes wrong, and leaves a file alone that it couldn't load, until Use has.
    void Use();
    void CheckUse();
    // Lets the texture go, until it is used again. A picture made by CreateImage loses its pixels.
    void Unuse();
    // Lets go of the picture for good.
    void Dispose();
    bool IsDisposed() const { return isDisposed_; }

    // Whether the texture may go, and after how many draws of the screen in which the image had no part; -1:
    // as set for all.
    void SetExpiration(bool yes, int32_t validateFrames);
    bool IsExpiration() const { return !lockExpiration_; }
    // Notes that the image is drawn now.
    void MarkUsed();
    // Whether the image is new among the pictures that are drawn together: false from the second time on.
    bool EnterBatch(uint64_t batch) { return std::exchange(batch_, batch) != batch; }
    // Lets expired textures go. Once in every frame, after it was drawn.
    static void UnuseExpirationImages();
    static int32_t LoadedPixels(); // of all images that can expire
    // Limits for all loaded images together; 0: none. Beyond them, those go first that weren't drawn for
    // longest.
    static void SetSourceImageMaxCount(int32_t max);
    static void SetSourceImageMaxPixels(int32_t max);
    static void SetSourceImageValidateFrames(int32_t frames);

    const String& GetName() const { return name_; }
    void SetName(StringView name) { name_ = name; }
    String ToString() const; // "[window.png] Image"
    // The name with the folder of its resource set: "common/window.png".
    String GetFullName() const;
    int32_t GetWidth() const { return width_; }
    int32_t GetHeight() const { return height_; }
    // The size that the picture is drawn at, whatever its pixels; 0: theirs.
    float StandardWidth() const { return standardWidth_; }
    float StandardHeight() const { return standardHeight_; }
    void SetStandardResolution(float width, float height);
    // How much later than others the image is drawn.
    int32_t GetRenderQueue() const { return renderQueue_; }
    void SetRenderQueue(int32_t renderQueue) { renderQueue_ = renderQueue; }
    int32_t GetAlphaType();
    void SetAlphaType(int32_t alphaType) { alphaType_ = alphaType; }

    const std::shared_ptr<platform::Texture>& GetImage() const { return image_; }
    // The texture, if its pixels can be read and written: none without one, an error for a render texture.
    platform::Texture2D* GetTexture2D() const;
    // Draws into the image; none without a texture.
    std::shared_ptr<Graphics> GetGraphics();

    // Pictures that are stored in pieces: which, and the image that a piece is cut from; none when it has
    // gone.
    const PieceMap* GetOptimize() const { return optimize_.get(); }
    std::shared_ptr<Image> GetOptimizeImage(const Piece& piece);
    // Takes the map of a picture; its pieces refer by index to the images of the set, which all share one
    // list.
    using ImageList = std::vector<std::weak_ptr<Image>>;
    void LoadOptimize(std::span<const uint8_t> data, std::shared_ptr<const ImageList> images);
    // The map's file name: "chara/face.opt" for "chara/face.png,bin".
    static String GetOptionFile(StringView file);

    // The group of images that share a texture with this one; -1: none. SetImageAtlasId moves the image there
    // at once.
    int32_t ImageAtlasId() const { return imageAtlasId_; }
    void SetAtlasGroup(int32_t id) { imageAtlasId_ = id; }
    Result SetImageAtlasId(int32_t id);
    // The place in the common texture, which holds the pixels if the place is valid.
    const std::shared_ptr<pelta::AtlasRegion>& AtlasRegion() const { return atlasRegion_; }

    // Pixels are read through an atlas, and written only to a texture of the image's own. Without a texture,
    // reading gives white or nothing, and writing does nothing.
    platform::Color GetPixel(int32_t x, int32_t y) const;
    void SetPixel(int32_t x, int32_t y, const platform::Color& color);
    // The colour between the pixels, as if they were smoothed: at a whole position, that pixel.
    platform::Color GetPixelBilinear(float x, float y) const;
    int32_t GetARGBPixelBilinear(float x, float y) const; // packed as 0xAARRGGBB ...
    int32_t GetRGBPixelBilinear(float x, float y) const;  // ... and without transparency
    std::vector<platform::Color32> GetPixels(int32_t x, int32_t y, int32_t width, int32_t height) const;
    void SetPixels(int32_t x, int32_t y, int32_t width, int32_t height,
                   std::span<const platform::Color32> pixels);
    // Colours packed as 0xAARRGGBB.
    std::vector<int32_t> GetARGBPixels(int32_t x, int32_t y, int32_t width, int32_t height) const;
    void SetARGBPixels(int32_t x, int32_t y, int32_t width, int32_t height, std::span<const int32_t> pixels);
    // The block's lowest row first, as textures keep it. What is written shows after Apply.
    std::vector<platform::Color32> GetNativePixels(int32_t x, int32_t y, int32_t width, int32_t height) const;
    void SetNativePixels(int32_t x, int32_t y, int32_t width, int32_t height,
                         std::span<const platform::Color32> pixels);
    void Apply();

    void Clear(int32_t color);
    void Clear(int32_t x, int32_t y, int32_t width, int32_t height, int32_t color);
    int32_t GetAlpha() const { return alpha_; }
    void SetAlpha(int32_t alpha); // of every pixel, 0 to 255
    // The colour that SetTransparentEnabled makes transparent, 0xRRGGBB.
    void SetTransparentColor(int32_t color) { transparentColor_ = color; }
    int32_t GetTransparentColor() const { return transparentColor_; }
    void SetTransparentEnabled(bool enabled);
    void SetFilterMode(Filter filter);
    void SetWrapMode(bool repeat);
    void Resize(int32_t width, int32_t height, int32_t srcX, int32_t srcY, int32_t srcWidth,
                int32_t srcHeight);
    void Resize(int32_t width, int32_t height) { Resize(width, height, 0, 0, width_, height_); }
    void Resize(float percent);
    // Brings a texture to another size, smoothed unless the filter is Point.
    static void Resize(platform::Texture2D& texture, int32_t width, int32_t height, Filter filter);

    // What the file of a picture is: u"png", u"gif", u"jpg" or nothing; the alpha type, where the format
    // decides it, or -1.
    static StringView GetFileFormat(std::span<const uint8_t> data);
    static int32_t GetAlphaType(std::span<const uint8_t> data);
    // Replaces the colours of a GIF by those of a palette file, which has three bytes for each: red, green,
    // blue. Other pictures, and GIFs without a colour table, stay as they are.
    static void OverwritePaletteData(Bytes& image, std::span<const uint8_t> palette);
    // Replaces so many colours, from one of the palette's on to one of the picture's; those that both have.
    static void OverwritePaletteData(Bytes& image, std::span<const uint8_t> palette, int32_t imageOffset,
                                     int32_t paletteOffset, int32_t colors);

private:
    friend class ImageAtlas;

    static std::shared_ptr<platform::Texture2D> Decode(std::span<const uint8_t> data, Format format,
                                                       Filter filter);
    void Enter();
    // The size follows the texture, and stays when it goes.
    void SetTexture(std::shared_ptr<platform::Texture> texture);
    void ReleaseTexture();
    void ReplaceTexture(int32_t width, int32_t height, Format format,
                        std::span<const platform::Color32> pixels);
    void LoadTexture();
    void LoadPieceMap();
    void UnloadTexture();
    void EnterLoadedImages();
    void Expire();
    static void Evict();
    // Takes all that the other image was.
    void Become(Image& made);

    std::shared_ptr<ImageRegistry> registry_;
    uint64_t batch_ = 0;
};

} // namespace pelta
