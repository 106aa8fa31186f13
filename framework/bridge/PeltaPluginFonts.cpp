// Texts that the device draws with its own fonts.
#include "framework/bridge/PeltaPlugin.h"
#include "framework/bridge/PluginBase.h"
#include "framework/core/EncodeUtil.h"
#include "framework/core/Size.h"

namespace pelta {
namespace {

template <class T> T Read(std::span<const uint8_t> bytes, size_t at) {
    return EncodeUtil::ByteAryTo<T>(bytes.subspan(at), true);
}

// The editor's computer draws texts as the device does; elsewhere there are none.
template <class... A> std::optional<Bytes> Ask(const char* method, const A&... arguments) {
    return PluginBase::OnDevice() || Config::ENGINE_EDITOR
               ? PluginBase::Utility<std::optional<Bytes>>(method, arguments...)
               : std::nullopt;
}

} // namespace

std::optional<Bytes> PeltaPlugin::MakeFontTexture(StringView text, int32_t color, int32_t size) {
    return Ask("makeFontTexture", text, color, size);
}

std::optional<Bytes> PeltaPlugin::MakeFontTextureBold(StringView text, int32_t color, int32_t size,
                                                      int32_t outlineWidth, int32_t outlineQuality) {
    return Ask("makeFontTextureBold", text, color, size, outlineWidth, outlineQuality);
}

// float width | float height, big-endian
SizeF PeltaPlugin::GetFontTextureSize(StringView text, int32_t size) {
    auto data = Ask("getFontTextureSize", text, size);
    return data && data->size() >= 8 ? SizeF(Read<float>(*data, 0), Read<float>(*data, 4)) : SizeF::Null();
}

} // namespace pelta
