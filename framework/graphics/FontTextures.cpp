#include "framework/graphics/FontTextures.h"

#include "framework/bridge/PeltaPlugin.h"
#include "framework/resources/Image.h"

namespace pelta {

std::shared_ptr<Image> FontTextures::Get(StringView text, const Style& style) {
    struct Entry {
        String Text;
        FontTextures::Style Style;
        std::shared_ptr<pelta::Image> Image;
    };
    static std::vector<Entry> entries; // those used last come first
    auto found = std::find_if(entries.begin(), entries.end(),
                              [&](const Entry& e) { return e.Style == style && e.Text == text; });
    if (found != entries.end() && found->Image->GetImage()) {
        std::rotate(entries.begin(), found, found + 1);
        return entries[0].Image;
    }
    // A texture that hasn't been drawn for a while has gone.
    std::erase_if(entries, [](const Entry& e) { return !e.Image->GetImage(); });
    std::shared_ptr<Image> image =
        style.OutlineWidth > 0 ? PeltaPlugin::MakeFontTextureBold(text, style.Color, style.Size,
                                                                  style.OutlineWidth, style.OutlineQuality)
                               : PeltaPlugin::MakeFontTexture(text, style.Color, style.Size);
    if (image) {
        constexpr int32_t KeptFrames = 40;
        image->SetExpiration(true, KeptFrames);
        entries.insert(entries.begin(), {String(text), style, image});
    }
    return image;
}

} // namespace pelta
