/*
 * Shows two records, one to a page: the best-selling title and the richest company. StatusX is
 * both the page and the index into the record arrays, so Key must keep it at 0 or 1 for Draw.
 */
#include "game/menus/HighScores.h"

#include "game/menus/PageArrows.h"
#include "game/menus/Writing.h"
#include "game/sim/Talk.h"
#include "game/state/Amounts.h"
#include "game/view/Paint.h"

namespace game {

using namespace pelta;

void HighScores::Key() {
    constexpr int32_t TitleEntry = 2;
    if (StepX() != 0) {
        // With two pages, left and right lead to the same place: 0 becomes 1, and 1 becomes 0.
        StatusX = 1 - StatusX;
    } else if (KeyFlag == GameKey::Back) {
        ModeForm = 0;
        StatusY = TitleEntry; // the title's menu stays where it was
    }
}

void HighScores::Draw(Graphics& g) {
    constexpr int32_t Name = int32_t(0xFF00003C), Number = int32_t(0xFFC8643C);
    const int32_t score = KirokuSuzi[StatusX];
    Paint::DrawWindow(g, 180, 140, 0, Text(Talk::Say(u"ハイスコア "), StatusX + 1, u"/2"));
    PageArrows::Draw(g, 42, 192, 55);
    Paint::DrawHuman(g, 45, 72, 32, 20, 4);
    Paint::DrawHuman(g, 179, 69, 33, 24, 8);
    Paint::DrawBox(g, 39, 93, 201, 182);
    Paint::DrawImage(g, Pictures::imgMain, 110, 102, 208, 148, 21, 15);
    Writing::Box(g, Ink::Label, StatusX == BestSeller ? u"最高売上本数" : u"20年までの最高資産", 63, 77, 114,
                 12, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    // A score of 0 stands for no record and replaces the name; the amount below is drawn all the
    // same.
    Writing::Box(g, Name, score != 0 ? StringView(KirokuName[StatusX]) : u"記録がありません", 45, 126, 150,
                 12, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    // The same field holds copies sold on one page and money on the other, so the unit depends on
    // the page.
    Writing::Line(g, Number, StatusX == BestSeller ? Paint::JG_hon(score) : Amounts::YEN(u"万円", score), 190,
                  164, Paint::EndsAt);
    Writing::Line(g, Ink::Label, u"ﾊｲｽｺｱ", 50, 164);
}

} // namespace game
