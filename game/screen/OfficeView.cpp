/*
 * Draws the office's things from the back to the front, each in the way of its kind. Draw sorts
 * ObjecUpDown and walks it; DrawBalloons walks the same list without sorting, so it has to come
 * after. ObjecPoint links chairs and computers to people, which is how a chair gets its flames and
 * a computer the progress and points of whoever sits there.
 */
#include "game/screen/OfficeView.h"

#include <algorithm>
#include <utility>

#include "framework/graphics/Graphics.h"
#include "framework/text/Balloon.h"
#include "game/office/Activity.h"
#include "game/office/Words.h"
#include "game/state/DebugState.h"

namespace game {

using namespace pelta;

int32_t OfficeView::GetScaleMin() {
    const GameView& view = Deref(SurfaceManager::view_);
    // A width of 480 at a ratio of 200 gives 240 and so a minimum of 60; at a ratio of 150 it
    // gives 320 and so 75.
    const float width = float(view.GetWidth()) * 100 / view.GetScaleRatio(); // also while the office is drawn
    return width < 241 ? 60 : 75;
}

int32_t OfficeView::GetScale() {
    // Held to the range on reading, not on setting, so the scale asked for is kept and counts
    // again when the view's width changes.
    const auto [min, max] = GetScaleRange();
    return std::clamp(scale_, min, max);
}

void OfficeView::Draw(Graphics& g) {
    SortThings();
    const int32_t margin = std::max(Square::Get().X(), 0);
    for (int32_t i = 0; i < ObjecMax; ++i) {
        const int32_t thing = ObjecUpDown[i];
        if (IsSeen(thing, margin)) {
            DrawThing(g, thing);
        }
    }
    if (DebugState::DebugTargetPaint == 1) {
        DrawTargets(g);
    }
}

void OfficeView::DrawTargets(Graphics& g) {
    g.SetColor(Graphics::RED);
    for (int32_t point = 0; point < TargetX.size(); ++point) {
        const int32_t x = TargetX[point], y = TargetY[point];
        // A point at (0, 0) counts as unset. The others are turned into the slanted view: (400,
        // 200) is drawn at (10, 15).
        if (x != 0 || y != 0) {
            Paint::DrawStringS(g, Text(point), (x - y) / 20, (x + y) / 40, Paint::CentredAt);
        }
    }
}

// Sorts from the back to the front. Little moves between two frames, so one pass over the last order is
// enough.
void OfficeView::SortThings() {
    // The list must hold each thing below ObjecMax once. Swaps keep that true, but a change of
    // ObjecMax needs ObjecRefresh to be set.
    if (ObjecRefresh != 0) {
        for (int32_t i = 0; i < ObjecMax; ++i) {
            ObjecUpDown[i] = i;
        }
        ObjecRefresh = 0;
    }
    const auto depth = [](int32_t thing) { return ObjecY[thing] + ObjecSY[thing]; };
    for (int32_t i = 1; i < ObjecMax; ++i) {
        // Things of equal depth aren't swapped, so their order doesn't flicker from frame to
        // frame.
        for (int32_t k = i; k > 0 && depth(ObjecUpDown[k]) < depth(ObjecUpDown[k - 1]); --k) {
            std::swap(ObjecUpDown[k], ObjecUpDown[k - 1]);
        }
    }
}

bool OfficeView::IsSeen(int32_t thing, int32_t margin) {
    const int32_t x = LeftOf(thing), y = TopOf(thing);
    // Any overlap counts: with a margin of 40, a thing 20 wide is still seen at x -59, but no
    // longer at -60.
    return ObjecEnabled[thing] == 1 && ObjecVisible[thing] == 1 && x + ObjecWX[thing] > -margin &&
           x < margin + 240 && y + ObjecWY[thing] >= 1 && y < 240;
}

void OfficeView::DrawThing(Graphics& g, int32_t thing) {
    constexpr int32_t Marker = 2;
    switch (ObjecSyurui[thing]) {
    case OBJ_TYPE_HUMAN:
        DrawPerson(g, thing);
        break;
    case Marker:
        break;
    case OBJ_TYPE_DISPLAY:
        DrawComputer(g, thing);
        break;
    case OBJ_TYPE_CHAIR:
        // The flames come first, so that the chair covers them.
        DrawFlames(g, thing);
        DrawPart(g, thing, Pictures::imgBihin_[Pictures::IMG_BIHIN_CHAIR]);
        break;
    case OBJ_TYPE_DESK:
    case OBJ_TYPE_DESK_CEO:
        DrawPart(g, thing, Pictures::imgBihin_[Pictures::IMG_BIHIN_DESK]);
        break;
    default:
        DrawPart(g, thing, Pictures::imgFloorParts);
    }
}

void OfficeView::DrawPart(Graphics& g, int32_t thing, const Pictures::Picture& sheet) {
    Paint::DrawImage(g, sheet, LeftOf(thing), TopOf(thing), ObjecCX[thing], ObjecCY[thing], ObjecWX[thing],
                     ObjecWY[thing]);
}

void OfficeView::DrawPerson(Graphics& g, int32_t thing) {
    const int32_t human = ObjecPoint[thing], x = LeftOf(thing), y = TopOf(thing);
    // People in the upper left corner or below 198 are left out. IsSeen knows nothing of this, so
    // their balloons can still show.
    const bool behindCounter = x <= 15 && y <= 50, outside = y > 198;
    if (!behindCounter && !outside) {
        Paint::DrawHuman(g, x, y, HumanFaceG[human], HumanBodyG[human], ObjecAnime[thing]);
    }
}

// Flames behind the chair of somebody who gives everything.
void OfficeView::DrawFlames(Graphics& g, int32_t chair) {
    constexpr int32_t Burns = 95;
    const int32_t human = ObjecPoint[chair];
    if (human < 0 || HumanBallMode[human] != PointSize::Powerful || HumanBallTime[human] <= 0 ||
        HumanBallTime[human] > Burns) {
        return;
    }
    // Four pictures of two ticks each, over and over: time 5 gives picture 2.
    const int32_t frame = HumanBallTime[human] / 2 % 4;
    Paint::DrawImage(g, Pictures::imgMain, LeftOf(chair) - 11, TopOf(chair) - 36, 108 + 33 * frame, 175, 33,
                     65);
}

// A computer is part of its desk's picture. What it adds is the work of whoever sits there.
void OfficeView::DrawComputer(Graphics& g, int32_t thing) {
    // Leads from the computer to its chair and from the chair to the person; below 0, nobody sits
    // there.
    const int32_t human = ObjecPoint[ChairMainObjec[ObjecPoint[thing]]];
    if (human < 0) {
        return;
    }
    DrawScreen(g, human);
    if (HumanBallTime[human] >= 1) {
        DrawPoint(g, human, thing);
    }
}

// Only of seats with their back to us the screen is seen. It fills as the next point comes near.
void OfficeView::DrawScreen(Graphics& g, int32_t human) {
    // Below 200 the frame is -1 and nothing shows; 650 gives frame 2. The test of the seat numbers
    // also keeps a seat below 0 from reaching PCObjec.
    const int32_t seat = HumanNowPoint[human], frame = HumanDevProcess[human] / 200 - 1;
    const bool seen = seat == 3 || seat == 4 || seat == 7 || seat == 8;
    if (HumanStop[human] != 1 || !seen || frame < 0) {
        return;
    }
    const int32_t computer = PCObjec[seat];
    const Piece& screen = ScreenData[KaishaPC];
    Paint::DrawImage(g, Pictures::imgBihin_[Pictures::IMG_BIHIN_DISPLAY], LeftOf(computer) + screen.X,
                     TopOf(computer) + screen.Y, screen.CX, screen.CY + frame * screen.WY, screen.WX,
                     screen.WY);
}

void OfficeView::DrawBalloons(Graphics& g) {
    const int32_t margin = std::max(Square::Get().X(), 0);
    for (int32_t i = 0; i < ObjecMax; ++i) {
        const int32_t thing = ObjecUpDown[i];
        if (ObjecSyurui[thing] != OBJ_TYPE_HUMAN || !IsSeen(thing, margin)) {
            continue;
        }
        const int32_t human = ObjecPoint[thing];
        if (HumanFukiTime[human] > 0) {
            DrawBalloon(g, LeftOf(thing) + ObjecWX[thing] - 7, TopOf(thing), HumanFukiIndex[human], margin);
        }
    }
}

void OfficeView::DrawBalloon(Graphics& g, int32_t x, int32_t y, int32_t word, int32_t margin) {
    Balloon balloon(Words::fukiList[word], Balloon::COLOR_BLUE);
    const int32_t reach = balloon.Reach(g);
    const int32_t left = -margin, right = 240 + margin;
    // With a reach of 30 and no margin, a tip at 5 moves to 30, while one at -40 stays outside.
    // When the balloon is wider than the view, the inner max keeps the upper bound from falling
    // below the lower, which std::clamp doesn't allow.
    if (left - reach < x && x < right + reach) {
        x = std::clamp(x, left + reach, std::max(right - reach, left + reach));
    }
    balloon.Draw(g, float(x), float(y));
}

} // namespace game
