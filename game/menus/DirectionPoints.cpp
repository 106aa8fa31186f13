/*
 * Lets the player spread a limited pool of points over eight directions, by key, by arrow or by
 * dragging a bar, before the development begins. Key and the touch handler in DrawBar both change
 * points through Move, which holds each direction between 0 and Most and takes no more than the
 * pool has. Open must run first, because it works out the pool. StatusY is the shared cursor: 0 to
 * 7 stand for a direction and 8, Start, for the button below them. The screen is left through
 * ProjectStart::Begin or through CallOff, which pays the money back.
 */
#include "game/menus/DirectionPoints.h"

#include <algorithm>
#include <numeric>

#include "framework/app/TouchOption.h"
#include "framework/graphics/Graphics.h"
#include "framework/text/TextLayout.h"
#include "game/menus/GenreChoice.h"
#include "game/menus/Proposal.h"
#include "game/menus/StaffPaint.h"
#include "game/screen/Counters.h"
#include "game/sim/ProjectStart.h"
#include "game/sim/Talk.h"
#include "game/view/GameView.h"

namespace game {

using namespace pelta;
using Look = StaffPaint;

namespace {

// The directions stand in two columns of four.
int32_t Left(int32_t direction) {
    // Integer division picks the column and the remainder in Top picks the row: direction 5 gives
    // 104 * 1 = 104 across and 32 * 1 = 32 down.
    return 104 * (direction / 4);
}
int32_t Top(int32_t direction) {
    return 32 * (direction % 4);
}

} // namespace

void DirectionPoints::Open() {
    // Points given earlier stay where they are, so only the rest of the maximum can still be
    // spent. The pool and the eight directions together must always add up to HoukouPointMax.
    HoukouPointNow = HoukouPointMax - std::accumulate(HoukouPoint.begin(), HoukouPoint.end(), 0);
    StatusY = FormY = 0;
    ModeForm = Number;
}

void DirectionPoints::Key() {
    constexpr int32_t Rows = Directions + 1;
    switch (KeyFlag) {
    case GameKey::Up:
    case GameKey::Down:
        // Rows is added before the remainder so that a step up from the first direction does not
        // go negative: 0 - 1 + 9 = 8, which is Start.
        StatusY = (StatusY + StepY() + Rows) % Rows;
        break;
    case GameKey::Right:
    case GameKey::Left:
        // HoukouPoint has no entry for Start, so the cursor must be on a direction before Move is
        // called.
        if (StatusY != Start) {
            Move(StatusY, StepX());
        }
        break;
    case GameKey::LeftSoft:
        return Explain();
    case GameKey::Back:
        return CallOff();
    case GameKey::Select:
        // The first Select only brings the cursor to the button, and a second one there starts the
        // project. A single press on a direction can't commit the points.
        if (StatusY != Start) {
            StatusY = Start;
        } else {
            ProjectStart::Begin();
        }
        break;
    }
}

void DirectionPoints::Move(int32_t direction, int32_t points) {
    int32_t& given = HoukouPoint[direction];
    // The inner minimum caps a gift by the pool and by the room left in the bar; the outer maximum
    // stops a withdrawal at what the direction holds. With 7 given and 5 in the pool, a request
    // for 5 becomes 3; with 2 given, a request for -5 becomes -2.
    points = std::max(std::min({points, HoukouPointNow, Most - given}), -given);
    given += points;
    HoukouPointNow -= points;
}

void DirectionPoints::Explain() {
    Talk::AddKaiwa(Talk::Say(u"この画面では開発するゲームの方向性を決めます。/"
                             u"割り振る方向性によってジャンルや内容がレベルアップすることがあります。/"
                             u"またこの方向性は会社に蓄積されて、ファン層の開拓にもつながる重要な場面です。"),
                   Number);
}

void DirectionPoints::CallOff() {
    // Open is reached once the project is paid, so going back returns the cost. A series of -1
    // means that the project is not a sequel, which decides the proposal screen to return to.
    Shikin += KikakuHiyou;
    Proposal::Return(KikakuSeries == -1 ? Proposal::NewGame : Proposal::Sequel, Proposal::Start);
}

bool DirectionPoints::IsDragging() {
    return GameView::GetInstance().CheckFirstTouch(GameView::ID_CONCEPT);
}

void DirectionPoints::Draw(Graphics& g) {
    Look::DrawWindow(g, 220, 214, 11, u"今回のゲームの方向性");
    Look::DrawBox(g, 16, 64, 224, 198);
    DrawPointsLeft(g);
    for (int32_t direction = 0; direction < Directions; ++direction) {
        DrawBar(g, direction);
    }
    if (StatusY != Start) {
        DrawArrows(g);
    }
    DrawProject(g);
    DrawStart(g);
}

// The bar under the finger keeps it until it is lifted: a point for every 8 pixels that it moves.
void DirectionPoints::DrawBar(Graphics& g, int32_t direction) {
    // A bar of 60 pixels for 10 points makes 6 pixels a point, so 7 points fill 42. The finger's
    // grid of 8 pixels is a separate measure.
    constexpr int32_t Width = 60, Height = 11, Point = Width / Most;
    const int32_t x = 36 + Left(direction), y = 85 + Top(direction);
    const int32_t value = GameView::VALUE_STATUSY | direction;
    const auto bar = [&](int32_t width, int32_t sourceY) {
        Look::DrawImage(g, Pictures::imgMain2, x, y, width, Height, 114, sourceY, width, 15);
    };
    Look::Line(g, Ink::Label, HoukouName[direction], x - 12, y - 3);
    // The full bar goes first as a background, and the filled part is painted over its left end.
    bar(Width, 234);
    if (HoukouPoint[direction] > 0) {
        bar(Point * HoukouPoint[direction], 219);
    }
    // During a drag only the bar that was touched first is registered again, so a finger that
    // strays over a neighbour doesn't change that one.
    if (!IsDragging() || GameView::GetInstance().CheckFirstTouch(GameView::ID_CONCEPT, value)) {
        // The direction is captured by value, so the handler keeps its own copy and doesn't depend
        // on the loop variable in Draw.
        const auto drag = [direction](const TouchEvent& event) {
            if (event.type == TouchEvent::TYPE_DOWN) {
                StatusY = direction;
            } else if (event.type == TouchEvent::TYPE_GRID_DRAG) {
                Move(direction, event.dx);
            }
        };
        GameView::AddTouch(g, GameView::ID_CONCEPT, x, y, Width, Height, value,
                           TouchOption::Drag(8, 0).OnTouchEvent(drag));
    }
}

// Each arrow is touched in the space between the bars that lies on its side.
void DirectionPoints::DrawArrows(Graphics& g) {
    // StatusY must be a direction here, which Draw ensures by skipping the arrows on Start. The
    // sway flips every two frames and moves the two arrows apart and together.
    const int32_t x = Left(StatusY), y = 86 + Top(StatusY), sway = KeyAnimeT / 2 % 2;
    const bool outer = x == 0;
    const auto option = [](int32_t left, int32_t right) {
        return TouchOption::Create(IsDragging() ? TouchOption::FLAG_THROUGH : 0).Margin(left, right, 12, 12);
    };
    // The widest margin, 30, lies on the outer side of the window: left of the left arrow in the
    // first column, right of the right arrow in the second. The inner margins are narrower because
    // the other column is there.
    GameView::AddTouch(g, GameView::ID_ARROWPRESS, 26 + x - sway, y, 10, 13, GameView::KEYID_LEFT,
                       outer ? option(30, 8) : option(12, 10));
    GameView::AddTouch(g, GameView::ID_DLGPAGE, 103 + x + sway, y, 10, 13, GameView::KEYID_RIGHT,
                       outer ? option(10, 16) : option(10, 30));
}

void DirectionPoints::DrawProject(Graphics& g) {
    const auto line = [&g](const String& name, int32_t level, int32_t y) {
        Look::Box(g, Ink::Text, name, 40, y, 70, 12);
        GenreChoice::DrawKnowHow(g, level, 115, y + 1);
    };
    GenreChoice::DrawGenreIcon(g, 22, 205);
    line(ZyanruName[KikakuZyanru], ZyanruLevel[KikakuZyanru], 205);
    GenreChoice::DrawContentIcon(g, 22, 221);
    line(NaiyoName[KikakuNaiyo], NaiyoLevel[KikakuNaiyo], 221);
}

void DirectionPoints::DrawPointsLeft(Graphics& g) {
    TextLayout::Draw(g, u"残りの方向性ポイント", 13, 46, 155, 12, Ink::Label, 0,
                     Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_MIDDLE);
    Counters::Draw(g, HoukouPointNow, 180, 47, -1, HoukouPointNow == 0 ? Counters::Red : Counters::Black);
}

void DirectionPoints::DrawStart(Graphics& g) {
    constexpr int32_t X = 158, Y = 214, Width = 52;
    if (StatusY == Start) {
        Look::Fill(g, Ink::Highlight, X, Y, Width, 14);
        Look::DrawHand(g, X + Width - 4 + KeyAnimeT / 3 % 2, Y + 3);
    }
    Look::Line(g, Ink::Text, u"決定", X + Width / 2, Y + 13, Paint::CentredAt);
    // The button takes no touch while a bar is dragged, so sliding over it can't press it.
    if (!IsDragging()) {
        GameView::AddTouch(g, GameView::ID_DLGCMD, X, Y, Width, 14, GameView::VALUE_STATUSY | Start,
                           TouchOption::Create().Margin(16, 20, 10, 12));
    }
}

} // namespace game
