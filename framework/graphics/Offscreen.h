#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "framework/graphics/MeshManager.h"
#include "framework/resources/Image.h"
#include "platform/engine/Camera.h"

namespace pelta {

class Graphics;

// A picture that is drawn in layers of its own and shown like any other. Its static content is gathered once
// and kept, as several meshes that can be moved; its dynamic content is drawn anew whenever it has changed.
// Both hide each other by depth; texts and balloons lie on top. Made, changed and let go on any thread; drawn
// on the UI thread, in every frame.
class Offscreen : public std::enable_shared_from_this<Offscreen> {
public:
    // Answers whether it drew: otherwise the picture stays as it is.
    using RenderMethod = std::function<bool(Graphics& g, Offscreen& offscreen)>;
    using MultiRenderMethod = std::function<bool(Graphics& g, Offscreen& offscreen, int32_t id)>;
    struct Layout {
        int32_t Width, Height; // in the game's pixels
        Image::Format Format = Image::Format::Default;
        Image::Filter Filter = Image::Filter::Default;
    };
    using GetLayoutMethod = std::function<Layout()>; // asked once in every frame

    // A higher order is drawn later. The density is the texture's pixels for each of the game's, as far as
    // they fit.
    static std::shared_ptr<Offscreen> CreateOffscreen(RenderMethod dynamicRender, RenderMethod staticRender,
                                                      GetLayoutMethod layout, int32_t order, int32_t density);
    // Draws a picture anew, from transparent black, by way of an offscreen of its size.
    static void Render(const std::shared_ptr<Image>& image, const RenderMethod& render);
    ~Offscreen();
    Offscreen(const Offscreen&) = delete;

    // The picture; another one after the size has changed. The density is the one that was asked for.
    const std::shared_ptr<Image>& GetImage() const { return image_; }
    int32_t GetWidth() const { return image_->GetWidth(); } // of the texture
    int32_t GetHeight() const { return image_->GetHeight(); }
    int32_t Density() const { return requestDensity_; }
    bool IsEmpty() const { return isEmpty_; }

    // Draws the contents now, instead of in the next frame.
    void Render();
    // Draws the static content again, all of it or one mesh; or adds to what is there.
    void RenderStatics();
    void RenderMultiStatics(int32_t id, const MultiRenderMethod& method);
    void RenderAlterStatics(const RenderMethod& method);
    void Clear(int32_t color);
    static bool IsRendering() { return rendering_; }

    // Where the contents lie: moved by pixels of the game and a depth, and scaled. Of all static meshes, or
    // of one.
    void SetStaticsTransform(float x, float y, float depth, float scaleX, float scaleY);
    void SetMultiStaticsTransform(int32_t id, float x, float y, float depth, float scaleX, float scaleY);
    void SetDynamicsTransform(float x, float y, float depth, float scaleX, float scaleY);
    // Where the contents lie, by a transform of the texture's pixels, in which y runs upwards.
    void SetStaticsTransform(const platform::Matrix4& transform);
    void SetMultiStaticsTransform(int32_t id, const platform::Matrix4& transform);
    void SetDynamicsTransform(const platform::Matrix4& transform);

    void SetBlur(bool blur);
    bool IsBlur() const { return blur_; }

    void Dispose();
    static void DisposeAll();
    // Once in every frame: takes the sizes that the layouts ask for.
    static void UpdateLayouts();
    // Draws what the dynamic content has gathered, and with the first of it the static content.
    void DrawMeshes(bool last = false);

private:
    // While a callback runs, all that it uses stays, even if it disposes of the offscreen or lets it go.
    struct Running {
        explicit Running(Offscreen& offscreen);
        ~Running();
        Running(const Running&) = delete;
        std::shared_ptr<Offscreen> self; // none: another thread is letting it go
    };

    Offscreen() = default;
    void Release();
    platform::Matrix4 Transform(float x, float y, float depth, float scaleX, float scaleY) const;
    const platform::Matrix4& StaticTransform(int32_t id) const;
    void UpdateLayout();
    void Resize(const Layout& layout);
    void Paint(Graphics& g, int32_t meshId, const std::function<void()>& draw);
    void Compose();
    bool RenderDynamics();
    void BeginPicture();
    void MarkPictures(bool drew);
    void ShowTasks();
    void UpdateBlur(bool drew);

    int32_t running_ = 0;
    bool disposed_ = false;
    static inline bool rendering_ = false;
    static std::vector<Offscreen*> offscreenList_;

    RenderMethod dynamicRender_, staticRender_;
    GetLayoutMethod getLayout_;
    platform::Camera camera_;
    std::shared_ptr<Image> image_;
    int32_t requestDensity_ = 1;
    int32_t density_ = 1;
    bool isEmpty_ = true;
    // What has been done in this frame: the last picture is gone; the static content is there.
    bool begun_ = false;
    bool staticsDrawn_ = false;
    bool staticRendered_ = false; // its meshes are there

    std::unique_ptr<Graphics> graStatics_, graDynamics_;
    std::vector<platform::Matrix4> staticTransform_; // by mesh; the others have the general one
    platform::Matrix4 staticTransformGen_, dynamicTransform_;
    struct Piece {
        MeshCall call;
        const platform::Matrix4* transform;
    };
    std::vector<Piece> pieces_;
    std::vector<std::shared_ptr<Image>> shown_;

    bool blur_ = false;
    int32_t blurFrame_ = 0;
};

} // namespace pelta
