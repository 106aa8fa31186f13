#pragma once

#include <cstdint>

namespace game {

// Colours that mean the same on all screens.
struct Ink {
    static constexpr int32_t Text = int32_t(0xFF1E1E1E), Label = int32_t(0xFF3C64C8);
    static constexpr int32_t More = int32_t(0xFF1E1EFF), Less = int32_t(0xFFFF1E1E);
    static constexpr int32_t Speech = int32_t(0xFF1E46AA), SpeechShadow = int32_t(0xFFDCF0FF);
    // The bars behind what is chosen. Messages and the market have shades of their own.
    static constexpr int32_t Button = int32_t(0xFFAFAFFF), Highlight = int32_t(0xFF9FBDFF),
                             Row = int32_t(0xFFB4C8FF);
};

} // namespace game
