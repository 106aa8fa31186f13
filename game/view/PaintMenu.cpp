// The larger pieces of the kit: the main menu's second list, the fans' table and an event's picture.
#include <algorithm>

#include "framework/app/Canvas.h"
#include "framework/graphics/Graphics.h"
#include "framework/text/TextLayout.h"
#include "game/sim/EventScreen.h"
#include "game/state/CursorState.h"
#include "game/state/KeyState.h"
#include "game/view/GameView.h"
#include "game/view/PaintKit.h"
#include "game/view/SurfaceManager.h"

namespace game {

using namespace pelta;

namespace {

// Rows are this far apart but are drawn 26 high in DrawMenu, so each overlaps the next by a pixel.
constexpr int32_t RowStep = 25;     // in both lists of the main menu
constexpr int32_t UnfoldFrames = 3; // until a list is whole

// On a wide screen the lists of the main menu keep to its left edge.
int32_t MenuLeft(const Graphics& g, int32_t x) {
    // Up to an origin of 20 pixels x stays as it is. Beyond that the excess is taken off, which
    // holds the list x + 20 from the view's edge: with an origin of 60, x = 5 becomes -35, and
    // that is 25 in the view.
    const int32_t origin = g.GetOriginX();
    return origin > 20 ? x + 20 - origin : x;
}

// A finger that moves along the first list presses "back" all the while, and the second list would flicker.
bool IsDraggedAlongMenu(const Graphics& g) {
    if (!Canvas::GetInstance().CheckKeyRepeat(Canvas::KEY_LEFT)) {
        return false;
    }
    const GameView& view = Deref(SurfaceManager::view_);
    // Touches are measured in the view, so the origin and the first list's corner, 5 and 26 in the
    // square, are taken off. ColRect leaves out the edges: x counts from 2 to 76 and y from 1 to
    // 124, within five rows of 25.
    const int32_t x = view.lastTouchX - g.GetOriginX() - MenuLeft(g, 5),
                  y = view.lastTouchY - g.GetOriginY() - 26;
    return PaintKit::ColRect(x, y, 1, 0, 77, 5 * RowStep);
}

} // namespace

void Paint::DrawMenu(Graphics& g, std::span<const String> items, int32_t x, int32_t y, int32_t row,
                     int32_t width) {
    // Leaving here also holds the unfolding count still and adds no touch regions for this frame.
    if (IsDraggedAlongMenu(g)) {
        return;
    }
    // Counts before drawing, so the first frame already shows a third. Nothing in this method sets
    // it back to 0, and until that happens the list stays whole.
    CursorState::MenuSubTime = std::min(CursorState::MenuSubTime + 1, UnfoldFrames);
    const int32_t step = CursorState::MenuSubTime, bar = CursorState::MenuTime[0];
    const int32_t rows = int32_t(items.size());
    x = MenuLeft(g, x);

    // The height follows `step`, the width `bar`. Multiplying before dividing makes the last step
    // exact: four rows need 103 pixels, of which 34, 68 and then 103 are open. One is taken off
    // because an outline covers a pixel more than its size.
    g.DrawRect(float(x), float(y), float(width * bar / UnfoldFrames - 1),
               float((RowStep * rows + 3) * step / UnfoldFrames - 1), Graphics::GetColorOfRGB(72, 76, 79));
    g.DrawRect(float(x + 1), float(y + 1), float(bar * (width - 2) / UnfoldFrames - 1),
               float(step * (RowStep * rows + 1) / UnfoldFrames - 1), Graphics::GetColorOfRGB(135, 147, 156));
    for (int32_t i = 0; i < rows; ++i) {
        // Each row unfolds at its final place, 8, 17 and then 26 pixels high, and its touch region
        // is only as large as what shows.
        const Rect place(x + 1, y + 1 + RowStep * i, (width - 2) * step / UnfoldFrames,
                         26 * step / UnfoldFrames);
        DrawImage(g, Pictures::imgMain, place.X, place.Y, place.Width, place.Height, 58, 10,
                  73 * step / UnfoldFrames, 20 * step / UnfoldFrames);
        GameView::AddTouch(g, GameView::ID_SUBMENU, place.X, place.Y, place.Width, place.Height,
                           GameView::VALUE_STATUSY | i, TouchOption::Create(TouchOption::FLAG_TOP_PRIORITY));
    }
    // Drawn over the plain row from the cell 20 pixels below in the sheet, and at full size from
    // the first step on.
    DrawImage(g, Pictures::imgMain, x + 1, y + 1 + RowStep * row, width - 2, 26, 58, 30, 73, 20);

    g.SetColor(23, 40, 91);
    for (int32_t i = 0; i < rows; ++i) {
        const StringView item = items[size_t(i)];
        if (Language::Japanese()) {
            DrawString(g, item, x + 10, y + RowStep * i + 20);
        } else {
            // The box is 66 wide, so taking 33 from the middle of the list centres it.
            TextLayout::Draw(g, item, float(x + width / 2 - 33), float(y + RowStep * i), 66, 20, g.GetColor(),
                             0, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_BOTTOM);
        }
    }
    // The hand that points at the row.
    DrawHand(g, x + width + KeyState::KeyAnimeT / 9 % 2 - 7, y + RowStep * row + 5);
}

void Paint::DrawFan(Graphics& g) {
    DrawBox(g, 18, 85, 220, 195);
    // Only the top 17 rows of the two people show, as a heading for the columns. The clip has to
    // be widened again before the labels, or those below 105 would be cut off.
    g.SetClip(0, 88, 240, 17);
    DrawHuman(g, 82, 88, 23, 8, 4);
    DrawHuman(g, 148, 88, 10, 2, 4);
    g.SetClip(0, 0, 240, 240);

    const auto draw = [&g](StringView text, int32_t x, int32_t y, int32_t width) {
        TextLayout::Draw(g, text, float(x), float(y), float(width), 12, Graphics::GetColorOfRGB(60, 100, 200),
                         0, Graphics::ANCHOR_LEFT | Graphics::ANCHOR_MIDDLE);
    };
    draw(u"男", 109, 91, 38);
    draw(u"女", 175, 91, 38);
    static constexpr StringView Ages[] = {u"小学生", u"中高生", u"大学生", u"社会人", u"熟年層"};
    // Longer words than the Japanese begin further left, or they would touch a number of three digits.
    const int32_t left = Language::Japanese() ? 32 : 24;
    for (int32_t i = 0; i < int32_t(std::size(Ages)); ++i) {
        draw(Ages[i], left, 107 + 17 * i, 58);
    }
}

namespace {

// How far a column of an event's picture still is below its place: it rises, rests, dips and settles.
int32_t ColumnDepth(int32_t time) {
    // Each call moves on by 0.3 of an entry. The column reaches its place at time 34, begins to
    // dip at 54, is 4 pixels down at 64 and rests for good from 80 on. A time below 0 is held at
    // the first entry, so such a column waits at depth 10.
    static constexpr int32_t Depths[] = {10, 9, 8, 7, 6, 5, 4, 3, 2, 1, 0, 0, 0,
                                         0,  0, 0, 1, 2, 3, 4, 4, 3, 2, 1, 0};
    return Depths[std::clamp(time * 30 / 100, 0, int32_t(std::size(Depths)) - 1)];
}

struct Column {
    int32_t x, width;
};

void DrawColumns(Graphics& g, int32_t x, int32_t y, std::span<const Column> columns) {
    for (int32_t i = 0; i < int32_t(columns.size()); ++i) {
        // Each column has its own counter, and drawing is what advances it. The height shrinks by
        // the depth, so the lower edge stays at y + 45 while the top moves.
        int32_t& time = EventState::EventGraphAnime[i];
        const int32_t depth = ColumnDepth(time++);
        const Column& column = columns[size_t(i)];
        Paint::DrawImage(g, Pictures::imgEvent, x + column.x, y + depth, column.x, 80, column.width,
                         45 - depth);
    }
}

void DrawJumper(Graphics& g, int32_t x, int32_t y) {
    constexpr int32_t Strength = -40, Gravity = 3; // in tenths of a pixel
    int32_t &height = EventState::EventJumpY, &power = EventState::EventJumpPower;
    // Heights above the ground are negative. From a start at -40 the jump peaks after 14 frames at
    // -287, about 28 pixels up, and on the 28th frame the sum passes 0, which puts the figure on
    // the ground and starts the next jump.
    height += power;
    power += Gravity;
    if (height >= 0) {
        height = 0;
        power = Strength;
    }
    Paint::DrawImage(g, Pictures::imgEvent, x + 60, y + height / 10 + 45, 153, 126, 44, 35);
}

void DrawSweat(Graphics& g, int32_t x, int32_t y) {
    // The same field that DrawJumper uses as a height is a plain frame counter here. Each drop
    // falls 30 pixels and starts again; the two at one place are 15 frames apart, so they follow
    // each other evenly.
    const int32_t time = EventState::EventJumpY++;
    static constexpr struct {
        int32_t x, y, phase;
    } Drops[] = {{22, 27, 0}, {22, 27, 15}, {16, 29, 7}, {16, 29, 22}};
    for (const auto& drop : Drops) {
        Paint::DrawImage(g, Pictures::imgEvent, x + drop.x, y + drop.y + (time + drop.phase) % 30, 197, 80, 3,
                         5);
    }
}

} // namespace

void Paint::DrawEvent(Graphics& g, int32_t x, int32_t y, int32_t kind) {
    DrawImage(g, Pictures::imgEvent, x, y, 0, 0, 200, 80);
    g.SetClip(float(x), float(y), 200, 80);
    if (kind == EventScreen::GoodNews) {
        static constexpr Column Columns[] = {{0, 35}, {35, 62}, {97, 64}, {161, 39}};
        // Drawn before the columns, which therefore lie in front of the jumper.
        DrawJumper(g, x, y);
        DrawColumns(g, x, y + 35, Columns);
    } else if (kind == EventScreen::BadNews) {
        static constexpr Column Columns[] = {{0, 47}, {47, 50}, {97, 53}, {150, 47}};
        // Read before DrawColumns advances the counter, so that the drops start from the depth at
        // which the first column is drawn in this same frame.
        const int32_t first = y + 39 + ColumnDepth(EventState::EventGraphAnime[0]);
        DrawColumns(g, x, y + 39, Columns);
        DrawSweat(g, x, first);
    } else if (kind == EventScreen::Idea && EventState::EventHyouzyou == EventScreen::Glad) {
        DrawImage(g, Pictures::imgEvent, 48, 115, 0, 80, 200, 16);
    } else if (kind == EventScreen::Idea && EventState::EventHyouzyou == EventScreen::Astonished) {
        DrawImage(g, Pictures::imgEvent, 48, 113, 0, 96, 200, 18);
    }
    g.SetClip(0, 0, 240, 240);
}

} // namespace game
