/*
 * Paints the planning form from back to front: the people, the cost, one line for each row handed
 * in, and the start button. The caller brings the rows, the layout and the cost as a number and as
 * text, while the cursor, the money and the animation count are read from shared state. Touch
 * regions are registered in the same pass and from the same coordinates as the drawing, so a moved
 * row takes its region along.
 */
#include "game/menus/ProjectSheet.h"

#include "framework/app/TouchOption.h"
#include "framework/graphics/Graphics.h"
#include "framework/text/Language.h"
#include "game/view/GameView.h"

namespace game {

using namespace pelta;

void ProjectSheet::Draw(Graphics& g, const Layout& layout, std::span<const Row> rows, int32_t cost,
                        StringView costText) {
    DrawPeople(g);
    DrawCost(g, cost, costText);
    for (int32_t row = 0; row < int32_t(rows.size()); ++row) {
        DrawRow(g, layout, row, rows[size_t(row)]);
    }
    // The button takes the index after the last row: with four rows it is chosen when StatusY is
    // 4.
    DrawStart(g, int32_t(rows.size()));
}

// The secretary and the president stand on the left, the staff on the right, the first of them outermost.
void ProjectSheet::DrawPeople(Graphics& g) {
    constexpr int32_t Wall = int32_t(0xFFFFF8F8), Floor = 172, Standing = 4, Listening = 8;
    Fill(g, Wall, 20, 86, 200, 50);
    DrawImage(g, Pictures::imgEvent, 19, 86, 0, 0, 201, 109);
    // Whatever reaches beyond the picture is cut off until PopClip, which has to follow before
    // anything else is drawn.
    g.PushClip(20, 87, 199, 107);
    DrawHuman(g, 34, Floor, 10, 15, Standing);
    DrawHuman(g, 52, Floor, SyainFaceG[0], SyainBodyG[0], Standing);
    int32_t x = 191;
    // x moves on just for a taken seat, so empty ones leave no gap: with seats 1 and 3 taken,
    // people stand at 191 and 175.
    for (int32_t seat = 1; seat < KaishaZisyaMax; ++seat) {
        if (const int32_t syain = ZisyaSyain[seat]; syain >= 0) {
            DrawHuman(g, x, Floor, SyainFaceG[syain], SyainBodyG[syain], Listening);
            x -= 16;
        }
    }
    g.PopClip();
}

void ProjectSheet::DrawCost(Graphics& g, int32_t cost, StringView costText) {
    constexpr int32_t Y = 82;
    Line(g, Ink::Label, u"開発費", 143, Y, Paint::EndsAt);
    // A cost equal to the money is already shown in Less, although Proposal::Pay still accepts it.
    Line(g, cost < Shikin ? Ink::Text : Ink::Less, costText, 214, Y, Paint::EndsAt);
}

void ProjectSheet::DrawRow(Graphics& g, const Layout& layout, int32_t row, const Row& content) {
    constexpr int32_t Caption = int32_t(0xFFE4EDFC);
    // With FourRows, row 2 begins at 91 + 19 * 2 = 129.
    const int32_t y = layout.Top + layout.Step * row;
    DrawImage(g, Pictures::imgEvent, 40, y, 0, 109, 165, 18);
    Line(g, Caption, content.Caption, Language::Japanese() ? 56 : 44, y + 15);
    if (row == StatusY) {
        Fill(g, Ink::Highlight, layout.Left, y + 2, layout.Right - layout.Left, 14);
        // The hand swings by one pixel: a KeyAnimeT of 0 to 2 adds 0, 3 to 5 adds 1, then it
        // starts over.
        DrawHand(g, layout.Right + KeyAnimeT / 3 % 2, y + 4);
    }
    // A value that is too long ends at the edge of the bar instead of running into the hand. With
    // FourRows the bar is 200 - 124 = 76 wide.
    g.PushClip(float(layout.Left), float(y + 2), float(layout.Right - layout.Left), 14);
    Box(g, Ink::Text, content.Value, layout.TextX, y + 2, layout.Right - layout.TextX, 14);
    g.PopClip();
    // The region reaches as far to both sides, or neighbours would share out what belongs to one of them.
    GameView::AddTouch(g, GameView::ID_DLGSEL, 30, y, 185, 18, GameView::VALUE_STATUSY | row,
                       TouchOption::Create().Margin(16, 16, 2, 2));
}

void ProjectSheet::DrawStart(Graphics& g, int32_t row) {
    constexpr int32_t X = 88, Y = 197, Width = 64;
    if (StatusY == row) {
        Fill(g, Ink::Highlight, X, Y, Width, 14);
        DrawHand(g, X + Width + KeyAnimeT / 3 % 2, Y + 3);
    }
    Line(g, Ink::Text, u"決定", 120, Y + 13, Paint::CentredAt);
    GameView::AddTouch(g, GameView::ID_DLGCMD, X, Y, Width, 14, GameView::VALUE_STATUSY | row);
}

} // namespace game
