// Texts that the device draws with its own fonts.
#include "framework/bridge/PeltaPlugin.h"
#include "framework/bridge/PluginBase.h"
#include "framework/core/EOFException.h"
#include "framework/core/EncodeUtil.h"
#include "framework/core/Size.h"
#include "framework/resources/Image.h"

namespace pelta {
namespace {

template <class T> T Read(std::span<const uint8_t> bytes, size_t at) {
    return EncodeUtil::ByteAryTo<T>(bytes.subspan(at), true);
}

// Calls the device for a picture's bytes and makes the image, all in one step of the UI thread.
template <class... A> std::shared_ptr<Image> Draw(const char* method, const A&... arguments) {
    return IApplication::RunOnUiThread([&]() -> std::shared_ptr<Image> {
        auto data = PluginBase::UtilityOnDevice<std::optional<Bytes>>(method, arguments...);
        return data ? PeltaPlugin::MakeFontTexture(*data) : nullptr;
    });
}

} // namespace

std::shared_ptr<Image> PeltaPlugin::MakeFontTexture(StringView text, int32_t color, int32_t size) {
    return Draw("makeFontTexture", text, color, size);
}

std::shared_ptr<Image> PeltaPlugin::MakeFontTextureBold(StringView text, int32_t color, int32_t size,
                                                        int32_t outlineWidth, int32_t outlineQuality) {
    return Draw("makeFontTextureBold", text, color, size, outlineWidth, outlineQuality);
}

// int32 width | int32 height | width x height colours 0xAARRGGBB, from the top row; all big-endian
std::shared_ptr<Image> PeltaPlugin::MakeFontTexture(std::span<const uint8_t> data) {
    if (data.empty()) {
        return nullptr;
    }
    int64_t width = data.size() < 8 ? 0 : Read<int32_t>(data, 0),
            height = data.size() < 8 ? 0 : Read<int32_t>(data, 4);
    // Divided, because the product of two damaged sizes can be anything.
    if (width <= 0 || height <= 0 || height > int64_t(data.size() - 8) / 4 / width) {
        throw EOFException(u"A text's picture is damaged.");
    }
    std::vector<platform::Color32> pixels;
    for (size_t at = 8; pixels.size() < size_t(width * height); at += 4) {
        pixels.push_back({data[at + 1], data[at + 2], data[at + 3], data[at]});
    }
    return IApplication::RunOnUiThread([&] {
        auto image = Image::CreateImage(int32_t(width), int32_t(height), Image::Format::ARGB32);
        image->SetPixels(0, 0, int32_t(width), int32_t(height), pixels);
        return image;
    });
}

// float width | float height, big-endian
SizeF PeltaPlugin::GetFontTextureSize(StringView text, int32_t size) {
    auto data = PluginBase::UtilityOnDevice<std::optional<Bytes>>("getFontTextureSize", text, size);
    return data && data->size() >= 8 ? SizeF(Read<float>(*data, 0), Read<float>(*data, 4)) : SizeF::Null();
}

} // namespace pelta
