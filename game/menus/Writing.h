#pragma once

#include "framework/core/Text.h"
#include "game/menus/Ink.h"
#include "game/view/Paint.h"

namespace game {

// Texts and buttons as the screens over the office have them.
struct Writing : Paint {
    static void Fill(pelta::Graphics& g, int32_t color, int32_t x, int32_t y, int32_t width, int32_t height);
    // On a baseline; see DrawString.
    static void Line(pelta::Graphics& g, int32_t color, pelta::StringView text, int32_t x, int32_t y,
                     int32_t side = BeginsAt);
    // One line in a box, to which it shrinks.
    static void Box(pelta::Graphics& g, int32_t color, pelta::StringView text, int32_t x, int32_t y,
                    int32_t width, int32_t height, int32_t anchor = pelta::Graphics::ANCHOR_MIDDLE);
    static void Centred(pelta::Graphics& g, int32_t color, pelta::StringView text, int32_t x, int32_t y,
                        int32_t width, int32_t height);
    // A button that presses select.
    static void Button(pelta::Graphics& g, pelta::StringView caption, int32_t x, int32_t y, int32_t width);
    // The answers to a question, with the hand at the one that GameView's `value` stands for.
    static void YesNo(pelta::Graphics& g, int32_t answer, int32_t y, int32_t value);

    static pelta::String Date(int32_t day); // of a week
    // A number in thick digits, up to x.
    static void Digits(pelta::Graphics& g, int32_t number, int32_t x, int32_t y);
};

} // namespace game
