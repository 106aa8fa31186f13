#pragma once

#include "framework/core/Text.h"
#include "game/menus/Ink.h"
#include "game/view/MyFormBase.h"
#include "game/view/Paint.h"

namespace game {

// Texts and buttons as the screens over the office have them.
struct Writing : Paint {
    static void Fill(pelta::Graphics& g, int32_t color, int32_t x, int32_t y, int32_t width, int32_t height);
    // A text on a baseline; see DrawString.
    static void Line(pelta::Graphics& g, int32_t color, pelta::StringView text, int32_t x, int32_t y,
                     int32_t side = BeginsAt);
    // One line of text in a box, to which it shrinks.
    static void Box(pelta::Graphics& g, int32_t color, pelta::StringView text, int32_t x, int32_t y,
                    int32_t width, int32_t height, int32_t anchor = pelta::Graphics::ANCHOR_MIDDLE);
    static void Centred(pelta::Graphics& g, int32_t color, pelta::StringView text, int32_t x, int32_t y,
                        int32_t width, int32_t height);
    // For the labels of one list, which are equally large: draws with the font's size, or the largest below
    // it in which each of them fits into the width, for as long as the result lives.
    static auto PushCommonFont(pelta::Graphics& g, std::span<const pelta::StringView> labels, int32_t size,
                               int32_t width) {
        return MyFormBase::PushFontSize(g, CommonSize(g, labels, size, width));
    }
    // The font's size, or the largest below it in which the text fits into the width.
    static int32_t SizeFor(pelta::Graphics& g, pelta::StringView text, int32_t size, int32_t width);
    // The size that a list's titles share, once this one is among them. A title that needs much smaller
    // letters has them alone.
    static int32_t SharedSize(pelta::Graphics& g, pelta::StringView title, int32_t size, int32_t width);
    // A button that presses select.
    static void Button(pelta::Graphics& g, pelta::StringView caption, int32_t x, int32_t y, int32_t width);
    // The answers to a question, with the hand at the one that GameView's `value` stands for.
    static void YesNo(pelta::Graphics& g, int32_t answer, int32_t y, int32_t value);
    // The answers alone, with the places where they are touched.
    static void Answers(pelta::Graphics& g, int32_t color, int32_t y, int32_t value);

    static pelta::String Date(int32_t day); // of a week
    // A number in thick digits, up to x.
    static void Digits(pelta::Graphics& g, int32_t number, int32_t x, int32_t y);

private:
    static int32_t CommonSize(pelta::Graphics& g, std::span<const pelta::StringView> labels, int32_t size,
                              int32_t width);
};

} // namespace game
