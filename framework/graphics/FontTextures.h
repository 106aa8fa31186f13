#pragma once

#include <memory>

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

    // None when the device can't draw it. UI thread only.
    static std::shared_ptr<Image> Get(StringView text, const Style& style);
};

} // namespace pelta
