#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "platform/engine/Values.h"

namespace platform {

// The numbers are those that picture formats are stored and passed under.
enum class TextureFormat { ARGB4444 = 2, RGB24 = 3, ARGB32 = 5, RGB565 = 7 };
enum class TextureFilter { Point = 0, Bilinear = 1, Trilinear = 2 };
enum class TextureWrap { Repeat, Clamp };

struct PictureSize {
    int width = 0, height = 0;
};
// What the header of a PNG, JPEG or GIF says; 0 x 0 for other data.
PictureSize MeasurePicture(std::span<const uint8_t> file);

// What can be drawn from. Row 0 of its pixels is the bottom row.
class Texture {
public:
    virtual ~Texture();
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;

    // The largest width and height of this machine's textures.
    static int MaxSize();

    int Width() const { return width_; }
    int Height() const { return height_; }
    TextureFormat Format() const { return format_; }
    TextureFilter Filter() const { return filter_; }
    TextureWrap Wrap() const { return wrap_; }
    void SetFilter(TextureFilter filter);
    void SetWrap(TextureWrap wrap);

    // Whether the colours are multiplied by their alpha, as drawing into a texture leaves them. Blending
    // reckons with it.
    virtual bool IsPremultiplied() const { return false; }

    // The renderer's own name of the texture.
    uint32_t Handle() const { return handle_; }

protected:
    Texture(int width, int height, TextureFormat format);

    int width_;
    int height_;
    TextureFormat format_;
    TextureFilter filter_ = TextureFilter::Point;
    TextureWrap wrap_ = TextureWrap::Clamp;
    uint32_t handle_ = 0;
};

// A texture whose pixels the program reads and writes. What was written shows after Apply. Blocks are
// row-major from the bottom row and must lie inside the texture.
class Texture2D final : public Texture {
public:
    // Blank: opaque white. Throws Error for a size that the machine can't hold.
    static std::shared_ptr<Texture2D> Create(int width, int height, TextureFormat format);
    // Decodes a PNG, JPEG or GIF (its first picture); throws Error for anything else, damaged or too large.
    static std::shared_ptr<Texture2D> Decode(std::span<const uint8_t> file, TextureFormat format);
    ~Texture2D() override;

    Color32 GetPixel(int x, int y) const;
    void SetPixel(int x, int y, Color32 color);
    // A sample between the pixels; u and v run from 0 to 1 over the texture, from its bottom left.
    Color GetPixelBilinear(float u, float v) const;
    void GetPixels(int x, int y, int width, int height, std::span<Color32> out) const;
    void SetPixels(int x, int y, int width, int height, std::span<const Color32> pixels);
    std::span<const Color32> Pixels() const { return pixels_; }
    void Apply();
    // The content is lost.
    void Resize(int width, int height);
    std::vector<uint8_t> EncodePng() const;

private:
    explicit Texture2D(TextureFormat format) : Texture(0, 0, format) {}
    // Notes the rows that changed since the last Apply.
    void Touch(int firstRow, int lastRow);
    void Allocate(int width, int height);
    void Take(int width, int height, std::vector<Color32> pixels);
    size_t Check(int x, int y, int width, int height) const;

    std::vector<Color32> pixels_;
    int firstTouched_ = 0;
    int lastTouched_ = -1;
};

// A texture that is drawn into.
class RenderTexture final : public Texture {
public:
    // depthBits above 0 adds a depth buffer of 24 bits and a stencil.
    static std::shared_ptr<RenderTexture> Create(int width, int height, int depthBits, TextureFormat format);
    // A texture for the length of an effect, from a pool; it returns there when the last pointer goes.
    static std::shared_ptr<RenderTexture> Temporary(int width, int height);
    ~RenderTexture() override;

    bool IsPremultiplied() const override { return true; }
    void GetPixels(int x, int y, int width, int height, std::span<Color32> out) const;
    uint32_t Framebuffer() const { return framebuffer_; }

private:
    RenderTexture(int width, int height, int depthBits, TextureFormat format);

    uint32_t framebuffer_ = 0;
    uint32_t depth_ = 0;
};

} // namespace platform
