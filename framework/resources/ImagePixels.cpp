#include "framework/app/IApplication.h"
#include "framework/core/Color.h"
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
        auto begin = pixels.begin() + ptrdiff_t(row) * width;
        flipped.insert(flipped.end(), begin, begin + width);
    }
    return flipped;
}

} // namespace

std::vector<platform::Color32> Image::GetNativePixels(int32_t x, int32_t y, int32_t width,
                                                      int32_t height) const {
    if (atlasRegion_ && atlasRegion_->IsValid()) {
        return atlasRegion_->Atlas->GetImage()->GetNativePixels(x + atlasRegion_->X, y + atlasRegion_->Y,
                                                                width, height);
    }
    return IApplication::RunOnUiThread([&] {
        std::vector<platform::Color32> pixels;
        if (const platform::Texture2D* texture = GetTexture2D()) {
            pixels.resize(size_t(std::max(width, 0)) * size_t(std::max(height, 0)));
            texture->GetPixels(x, texture->Height() - y - height, width, height, pixels);
        }
        return pixels;
    });
}

void Image::SetNativePixels(int32_t x, int32_t y, int32_t width, int32_t height,
                            std::span<const platform::Color32> pixels) {
    IApplication::RunOnUiThread([&] {
        if (platform::Texture2D* texture = GetTexture2D()) {
            texture->SetPixels(x, texture->Height() - y - height, width, height, pixels);
        }
    });
}

std::vector<platform::Color32> Image::GetPixels(int32_t x, int32_t y, int32_t width, int32_t height) const {
    std::vector<platform::Color32> pixels = GetNativePixels(x, y, width, height);
    return pixels.empty() ? pixels : FlipRows<platform::Color32>(pixels, width, height);
}

void Image::SetPixels(int32_t x, int32_t y, int32_t width, int32_t height,
                      std::span<const platform::Color32> pixels) {
    if (width < 0 || height < 0 || pixels.size() < size_t(width) * size_t(height)) {
        throw ArgumentException(u"The block is larger than what was given for it.");
    }
    SetNativePixels(x, y, width, height, FlipRows(pixels, width, height));
    Apply();
}

void Image::Apply() {
    IApplication::RunOnUiThread([this] {
        if (platform::Texture2D* texture = GetTexture2D()) {
            texture->Apply();
        }
    });
}

} // namespace pelta
