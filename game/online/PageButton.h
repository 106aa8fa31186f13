#pragma once

#include "framework/core/Text.h"

namespace pelta {
class Graphics;
class Seb;
struct TouchEvent;
} // namespace pelta

namespace game {

// A button that leads from a screen to something of the maker's: an account, a ranking, a transfer. It is
// drawn at a place of the view in half its size, and glows while a finger is on it.
struct PageButton {
    const int32_t Value; // of its touch region

    void Draw(pelta::Graphics& g, const pelta::Seb& picture, int32_t x, int32_t y,
              bool (*onTouchEvent)(const pelta::TouchEvent& event)) const;
    bool Owns(const pelta::TouchEvent& event) const;
};

} // namespace game
