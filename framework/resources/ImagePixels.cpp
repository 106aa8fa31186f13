/*
 * Reads, writes and rescales pixels, translating between images, which count rows from the top,
 * and textures, which count them from the bottom. GetNativePixels and SetNativePixels translate
 * only the position of a block and leave its rows in texture order; GetPixels and SetPixels also
 * flip the rows, and the ARGB methods convert colors on top of that. Reading follows an image into
 * its atlas. SetNativePixels doesn't upload anything, so its callers finish with Apply.
 */
#include "framework/core/Color.h"
#include "framework/core/Rect.h"
#include "framework/core/UiThread.h"
#include "framework/resources/Image.h"
#include "framework/resources/ImageAtlas.h"
#include "platform/engine/Texture.h"

namespace pelta {
namespace {

// Textures begin with their lowest row, callers with the highest.
template <class T> std::vector<T> FlipRows(std::span<const T> pixels, int32_t width, int32_t height) {
    std::vector<T> flipped;
    flipped.reserve(pixels.size());
    for (int32_t row = height - 1; row >= 0; row--) {
        // Rows are copied whole, from the last to the first: a b / c d becomes c d / a b. There
        // must be at least width * height pixels, as nothing is checked here.
        auto begin = pixels.begin() + ptrdiff_t(row) * width;
        flipped.insert(flipped.end(), begin, begin + width);
    }
    return flipped;
}

platform::Color32 ToPixel(int32_t argb) {
    // The casts keep the lowest 8 bits of each shifted value: 0x80FF4020 becomes red FF, green 40,
    // blue 20 and alpha 80.
    return {uint8_t(argb >> 16), uint8_t(argb >> 8), uint8_t(argb), uint8_t(argb >> 24)};
}

int32_t ToArgb(platform::Color32 pixel) {
    return Color(pixel.r, pixel.g, pixel.b, pixel.a);
}

// A part of a texture in another size, from its lowest row on.
std::vector<platform::Color32> Scaled(const platform::Texture2D& texture, const Rect& from, int32_t width,
                                      int32_t height, bool smooth) {
    // Samples at the middle of each new pixel, so that an unchanged size leaves the picture as it is.
    const float stepX = float(from.Width) / float(width), stepY = float(from.Height) / float(height);
    const auto between = [&](int32_t column, int32_t row) {
        // Halving 4 pixels to 2 gives a step of 2 and samples at 1 and 3, each on the border of
        // two old pixels, which are thereby mixed evenly. The sampler wants positions as fractions
        // of the whole texture, hence the division below.
        const float x = float(from.X) + (float(column) + 0.5f) * stepX;
        const float y = float(from.Y) + (float(row) + 0.5f) * stepY;
        return ToColor32(texture.GetPixelBilinear(x / float(texture.Width()), y / float(texture.Height())));
    };
    std::vector<platform::Color32> pixels;
    for (int32_t row = 0; row < height; row++) {
        for (int32_t column = 0; column < width; column++) {
            // Without smoothing, the whole-number division picks one old pixel: 2 columns widened
            // to 4 read 0, 0, 1, 1. It has to come after the multiplication, or each column would
            // read the first pixel when enlarging.
            pixels.push_back(smooth ? between(column, row)
                                    : texture.GetPixel(from.X + column * from.Width / width,
                                                       from.Y + row * from.Height / height));
        }
    }
    return pixels;
}

} // namespace

std::vector<platform::Color32> Image::GetNativePixels(int32_t x, int32_t y, int32_t width,
                                                      int32_t height) const {
    return UiThread::Run([&] {
        // Region and image both count from the top, so the offsets are simply added: y 5 in a
        // region at 100 is 105 in the atlas. The atlas's own image then does the turn to texture
        // rows, which mustn't happen twice.
        if (atlasRegion_ && atlasRegion_->IsValid()) {
            return atlasRegion_->Atlas->GetImage()->GetNativePixels(x + atlasRegion_->X, y + atlasRegion_->Y,
                                                                    width, height);
        }
        std::vector<platform::Color32> pixels;
        if (const platform::Texture2D* texture = GetTexture2D()) {
            // A negative side gives an empty block instead of a huge size. The result is also
            // empty when there is no texture, which callers have to check.
            pixels.resize(size_t(std::max(width, 0)) * size_t(std::max(height, 0)));
            // The block's lowest row comes first: in a texture 256 high, y 10 with height 20
            // starts at row 226 and ends at 245, which is row 10 from the top.
            texture->GetPixels(x, texture->Height() - y - height, width, height, pixels);
        }
        return pixels;
    });
}

void Image::SetNativePixels(int32_t x, int32_t y, int32_t width, int32_t height,
                            std::span<const platform::Color32> pixels) {
    UiThread::Run([&] {
        // Without a texture the pixels are dropped silently.
        if (platform::Texture2D* texture = GetTexture2D()) {
            texture->SetPixels(x, texture->Height() - y - height, width, height, pixels);
            alphaType_ = -1; // by the new pixels
        }
    });
}

std::vector<platform::Color32> Image::GetPixels(int32_t x, int32_t y, int32_t width, int32_t height) const {
    std::vector<platform::Color32> pixels = GetNativePixels(x, y, width, height);
    // FlipRows would read width * height pixels from an empty vector, so that case has to be
    // caught first.
    return pixels.empty() ? pixels : FlipRows<platform::Color32>(pixels, width, height);
}

void Image::SetPixels(int32_t x, int32_t y, int32_t width, int32_t height,
                      std::span<const platform::Color32> pixels) {
    // Negative sides are refused before the casts, which would turn them into huge values.
    // FlipRows relies on this check; surplus pixels at the end are ignored.
    if (width < 0 || height < 0 || pixels.size() < size_t(width) * size_t(height)) {
        throw ArgumentException(u"The block is larger than what was given for it.");
    }
    std::vector<platform::Color32> flipped = FlipRows(pixels, width, height);
    // Writing and uploading share one run on the UI thread.
    UiThread::Run([&] {
        SetNativePixels(x, y, width, height, flipped);
        Apply();
    });
}

void Image::Apply() {
    UiThread::Run([this] {
        if (platform::Texture2D* texture = GetTexture2D()) {
            texture->Apply();
        }
    });
}

platform::Color Image::GetPixel(int32_t x, int32_t y) const {
    std::vector<platform::Color32> pixel = GetNativePixels(x, y, 1, 1);
    return pixel.empty() ? platform::Color() : ToColor(pixel[0]);
}

platform::Color Image::GetPixelBilinear(float x, float y) const {
    return UiThread::Run([&] {
        if (atlasRegion_ && atlasRegion_->IsValid()) {
            // Only the offset is added here. The half pixel and the turn of y follow once, in the
            // call on the atlas's image.
            return atlasRegion_->Atlas->GetImage()->GetPixelBilinear(x + float(atlasRegion_->X),
                                                                     y + float(atlasRegion_->Y));
        }
        const platform::Texture2D* texture = GetTexture2D();
        if (!texture) {
            return platform::Color();
        }
        // A texture's samples hit a pixel in its middle.
        const float width = float(texture->Width()), height = float(texture->Height());
        // In a texture 4 high, y 0 gives 3.5 / 4 = 0.875, the middle of the top row, and y 3 gives
        // 0.125, the middle of the lowest.
        return texture->GetPixelBilinear((x + 0.5f) / width, (height - 0.5f - y) / height);
    });
}

int32_t Image::GetARGBPixelBilinear(float x, float y) const {
    return Color(GetPixelBilinear(x, y));
}
int32_t Image::GetRGBPixelBilinear(float x, float y) const {
    // The alpha bits are all set, so the result is opaque whatever the pixel's alpha, also when
    // there is no texture.
    return GetARGBPixelBilinear(x, y) | int32_t(0xFF000000);
}

void Image::SetPixel(int32_t x, int32_t y, const platform::Color& color) {
    // Each call ends in an upload, so a block is cheaper for many pixels.
    SetPixels(x, y, 1, 1, std::array{ToColor32(color)});
}

std::vector<int32_t> Image::GetARGBPixels(int32_t x, int32_t y, int32_t width, int32_t height) const {
    std::vector<platform::Color32> pixels = GetPixels(x, y, width, height);
    std::vector<int32_t> argb(pixels.size());
    std::transform(pixels.begin(), pixels.end(), argb.begin(), ToArgb);
    return argb;
}

void Image::SetARGBPixels(int32_t x, int32_t y, int32_t width, int32_t height,
                          std::span<const int32_t> pixels) {
    std::vector<platform::Color32> colors(pixels.size());
    std::transform(pixels.begin(), pixels.end(), colors.begin(), ToPixel);
    // The block's size is checked against the number of colors in SetPixels.
    SetPixels(x, y, width, height, colors);
}

void Image::Clear(int32_t color) {
    Clear(0, 0, width_, height_, color);
}

void Image::Clear(int32_t x, int32_t y, int32_t width, int32_t height, int32_t color) {
    // All pixels are alike, so the rows need no flipping and go straight to SetNativePixels. A
    // negative side makes the block empty.
    std::vector pixels(size_t(std::max(width, 0)) * size_t(std::max(height, 0)), ToPixel(color));
    UiThread::Run([&] {
        SetNativePixels(x, y, width, height, pixels);
        Apply();
    });
}

void Image::SetAlpha(int32_t alpha) {
    UiThread::Run([&] {
        // alpha_ remembers the last value, so that setting it again costs no rewriting of the
        // texture.
        if (!image_ || alpha == alpha_) {
            return;
        }
        alpha_ = alpha;
        std::vector<platform::Color32> pixels = GetNativePixels(0, 0, width_, height_);
        for (platform::Color32& pixel : pixels) {
            // The value replaces the alpha of each pixel instead of scaling it, so differences
            // between pixels are lost. 300 is written as 255.
            pixel.a = uint8_t(std::clamp(alpha, 0, 255));
        }
        SetNativePixels(0, 0, width_, height_, pixels);
        Apply();
    });
}

void Image::SetTransparentEnabled(bool enabled) {
    UiThread::Run([&] {
        if (!image_) {
            return;
        }
        std::vector<platform::Color32> pixels = GetNativePixels(0, 0, width_, height_);
        for (platform::Color32& pixel : pixels) {
            // Only red, green and blue are compared; the mask leaves out the alpha of both colors.
            bool key = (ToArgb(pixel) & 0xFFFFFF) == (transparentColor_ & 0xFFFFFF);
            pixel.a = enabled && key ? 0 : pixel.a;
        }
        // A texture's format is chosen when it is created, so switching between a format with
        // alpha and one without takes a new texture.
        ReplaceTexture(width_, height_, enabled ? Format::ARGB32 : Format::RGB24, pixels);
    });
}

void Image::ReplaceTexture(int32_t width, int32_t height, Format format,
                           std::span<const platform::Color32> pixels) {
    // The pixels have to be in texture order, lowest row first. image_ must be set, as the new
    // texture takes over its filter before SetTexture replaces it.
    auto texture = platform::Texture2D::Create(width, height, platform::TextureFormat(format));
    texture->SetFilter(image_->Filter());
    texture->SetPixels(0, 0, width, height, pixels);
    texture->Apply();
    SetTexture(std::move(texture));
    alphaType_ = -1;
}

void Image::SetWrapMode(bool repeat) {
    UiThread::Run([&] {
        if (image_) {
            image_->SetWrap(repeat ? platform::TextureWrap::Repeat : platform::TextureWrap::Clamp);
        }
    });
}

void Image::Resize(int32_t width, int32_t height, int32_t srcX, int32_t srcY, int32_t srcWidth,
                   int32_t srcHeight) {
    // The pixels in an atlas share a texture with other images, so it can't be exchanged for one
    // of another size.
    if (atlasRegion_ && atlasRegion_->IsValid()) {
        throw InvalidOperationException(u"アトラス化されています");
    }
    UiThread::Run([&] {
        const platform::Texture2D* texture = GetTexture2D();
        if (!texture) {
            return;
        }
        // Scaled counts from the lowest row, so the part is turned here: 50 rows from srcY 10 in a
        // texture 200 high begin at row 140.
        const Rect from(srcX, texture->Height() - srcY - srcHeight, srcWidth, srcHeight);
        ReplaceTexture(width, height, Format(texture->Format()), Scaled(*texture, from, width, height, true));
    });
}

void Image::Resize(float percent) {
    // Both sides take the same percentage: 50 turns 300x200 into 150x100.
    Resize(ToInt(float(width_) * percent / 100), ToInt(float(height_) * percent / 100));
}

void Image::Resize(platform::Texture2D& texture, int32_t width, int32_t height, Filter filter) {
    UiThread::Run([&] {
        const Rect whole(0, 0, texture.Width(), texture.Height());
        // The scaled copy must be complete before Resize changes the texture it is read from.
        // Filter::Point picks single pixels, other filters mix neighbors.
        const auto pixels = Scaled(texture, whole, width, height, filter != Filter::Point);
        texture.Resize(width, height);
        texture.SetPixels(0, 0, width, height, pixels);
        texture.Apply();
    });
}

} // namespace pelta
