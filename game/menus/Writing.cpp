/*
 * Draws the texts, buttons and answers that screens share. Line and Fill set the colour and go on
 * to Paint, while Box uses TextLayout where a text has to fit; buttons and answers also register
 * their touch places with GameView. The size methods only measure and leave the font alone.
 */
#include "game/menus/Writing.h"

#include "framework/text/FittingSize.h"
#include "framework/text/TextLayout.h"
#include "game/sim/Talk.h"
#include "game/state/ClockState.h"
#include "game/state/KeyState.h"
#include "game/view/GameView.h"

namespace game {

using namespace pelta;

void Writing::Fill(Graphics& g, int32_t color, int32_t x, int32_t y, int32_t width, int32_t height) {
    g.SetColor(color);
    FillRect(g, x, y, width, height);
}

void Writing::Line(Graphics& g, int32_t color, StringView text, int32_t x, int32_t y, int32_t side) {
    g.SetColor(color);
    DrawString(g, text, x, y, side);
}

void Writing::Box(Graphics& g, int32_t color, StringView text, int32_t x, int32_t y, int32_t width,
                  int32_t height, int32_t anchor) {
    TextLayout::Draw(g, text, float(x), float(y), float(width), float(height), color, 0, anchor);
}

int32_t Writing::SizeFor(Graphics& g, StringView text, int32_t size, int32_t width) {
    constexpr int32_t Smallest = 6;
    return FittingSize(g.GetFont(), text, size, Smallest, float(width),
                       [](const Font& font, StringView each) { return font.StringWidth(each); });
}

int32_t Writing::SharedSize(Graphics& g, StringView title, int32_t size, int32_t width) {
    constexpr int32_t Smallest = 9;
    const int32_t fitting = SizeFor(g, title, size, width);
    // A size under 9 is not passed on: from 12, a title that needs 10 gives 10, but one that needs
    // 7 leaves 12 for the others.
    return fitting < Smallest ? size : fitting;
}

int32_t Writing::CommonSize(Graphics& g, std::span<const StringView> labels, int32_t size, int32_t width) {
    for (const StringView label : labels) {
        // Each label starts from the size that the ones before it left, so the result suits them
        // all; without labels the size stays.
        size = SizeFor(g, label, size, width);
    }
    return size;
}

void Writing::Centred(Graphics& g, int32_t color, StringView text, int32_t x, int32_t y, int32_t width,
                      int32_t height) {
    Box(g, color, text, x, y, width, height, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
}

void Writing::Button(Graphics& g, StringView caption, int32_t x, int32_t y, int32_t width) {
    constexpr int32_t Height = 14;
    Fill(g, Ink::Highlight, x, y, width, Height);
    Centred(g, Ink::Text, caption, x + 2, y, width - 4, Height);
    GameView::AddTouch(g, GameView::ID_DLGCMD, x, y, width, Height);
}

void Writing::YesNo(Graphics& g, int32_t answer, int32_t y, int32_t value) {
    Fill(g, Ink::Highlight, 63 + 64 * answer, y, 50, 14);
    // The hand stands at 107 or 167 and sways by a pixel every 6 ticks.
    DrawHand(g, 107 + 60 * answer + KeyState::KeyAnimeT / 6 % 2, y + 3);
    Answers(g, Ink::Text, y, value);
}

void Writing::Answers(Graphics& g, int32_t color, int32_t y, int32_t value) {
    Line(g, color, u"はい", 88, y + 13, Paint::CentredAt);
    Line(g, color, u"いいえ", 152, y + 13, Paint::CentredAt);
    for (const int32_t each : {0, 1}) {
        // The two places meet at 120 without a gap. The answer goes into the lowest bit, so
        // `value` must have that bit clear.
        GameView::AddTouch(g, GameView::ID_DLGSEL, 56 + 64 * each, y, 64, 14, value | each);
    }
}

String Writing::Date(int32_t day) {
    return Talk::Say(u"<0>年 <1>月 <2>週", ClockState::Year(day), ClockState::Month(day),
                     ClockState::Week(day));
}

void Writing::Digits(Graphics& g, int32_t number, int32_t x, int32_t y) {
    constexpr int32_t Width = 10, Height = 11, Top = 139, Step = 9;
    // Goes from the last digit leftwards: 205 up to x = 100 puts 5 at 91, 0 at 82 and 2 at 73. The
    // check at the end lets 0 draw a digit; the number must not be negative.
    do {
        x -= Step;
        DrawImage(g, Pictures::imgMain, x, y, number % 10 * Width, Top, Width, Height);
        number /= 10;
    } while (number > 0);
}

} // namespace game
