/*
 * Draws parts of the fan screens: the headline, bars for single cells and the change since last
 * year. It stores nothing: callers pass the fans, and the company's name and last year's number
 * come from the state. DrawBar turns fans into pixels for DrawBarOfLength, which also takes a
 * ready length.
 */
#include "game/menus/FanTable.h"

#include "framework/text/TextLayout.h"
#include "game/menus/Ink.h"
#include "game/sim/Talk.h"
#include "game/state/Amounts.h"
#include "game/view/Paint.h"

namespace game {

using namespace pelta;

void FanTable::DrawTotal(Graphics& g, int32_t fans) {
    DrawHeadline(g, Talk::Say(u"<0>のファン 合計 <1>", KaishaName, Amounts::UNI(u"", fans)));
}

void FanTable::DrawHeadline(Graphics& g, const String& text) {
    TextLayout::Draw(g, text, 15, 70, 210, 12, Ink::Text, 0,
                     Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
}

// The first fans count for more pixels than those who come later.
int32_t FanTable::BarLength(int32_t fans) {
    // 12 fans would give 288 / 300 = 0 pixels, so a cell with anybody in it gets at least 1. The
    // pieces meet without a jump: 299 gives 23, 300 gives 24, 499 gives 29 and 500 gives 30.
    if (fans < 300) {
        return std::max(24 * fans / 300, fans >= 1 ? 1 : 0);
    }
    return fans < 500 ? 24 + (6 * fans - 1800) / 200 : 30 + (8 * fans - 4000) / 499;
}

void FanTable::DrawBar(Graphics& g, int32_t fans, int32_t x, int32_t y) {
    DrawBarOfLength(g, BarLength(fans), x, y);
}

void FanTable::DrawBarOfLength(Graphics& g, int32_t length, int32_t x, int32_t y) {
    if (length > 0) {
        Paint::DrawImage(g, Pictures::imgMain, x, y, 134, 148, length, 8);
        Paint::DrawImage(g, Pictures::imgMain, x, y, 134, 156, length, 8);
        Paint::DrawImage(g, Pictures::imgMain, x + length, y, 185, 148, 1, 8);
    }
}

void FanTable::DrawGrowth(Graphics& g, int32_t fans, const String& first) {
    g.SetColor(Ink::Label);
    Paint::DrawString(g, u"昨年からの全体の伸び率", 30, 210);
    const int32_t before = GameKakoZinko;
    // 64 bits, as 100 * fans leaves int32_t above some 21 million. The division truncates: from
    // 1000 a year ago, 1009 shows no change, but 999 shows a loss of 1%.
    const int32_t growth = before > 0 ? int32_t(int64_t(100) * fans / before) - 100 : 0;
    if (growth > 0) {
        g.SetColor(Ink::More);
        Paint::DrawString(g, Text(u"+ ", growth, u"%"), 204, 210, Paint::EndsAt);
    } else if (growth < 0) {
        g.SetColor(Ink::Less);
        Paint::DrawString(g, Text(u"- ", -growth, u"%"), 204, 210, Paint::EndsAt);
    } else {
        g.SetColor(Ink::Text);
        Paint::DrawString(g, before == 0 ? Text(u"+ ", first) : u"同じ", 210, 210, Paint::EndsAt);
    }
}

} // namespace game
