#pragma once

#include <memory>
#include <span>

#include "framework/core/Text.h"

namespace pelta {

class Image;

// Texts that the device has drawn with its own fonts, kept for as long as they are shown.
class FontTextures {
public:
    struct Style {
        int32_t Color;
        int32_t Size; // pixels
        int32_t OutlineWidth = 0, OutlineQuality = 0;
        bool operator==(const Style&) const = default;
    };

    // None when the device can't draw the text. UI thread only.
    static std::shared_ptr<Image> Get(StringView text, const Style& style);
    // A new picture, and one of the device's bytes; none for no bytes.
    static std::shared_ptr<Image> Make(StringView text, const Style& style);
    static std::shared_ptr<Image> Decode(std::span<const uint8_t> data);
};

} // namespace pelta
