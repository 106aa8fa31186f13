/*
 * Draws the main view anew from the shared game state: the sky first, then the office, a stage or
 * the expo as MainMode says, and the timing panel on top for developers. In the office the order
 * of calls is the order of layers: the room with its people, the research data, the notices, and
 * the bars over them. All steps share one Graphics object, so origin, clip and render mode must be
 * right again before the next one draws.
 */
#include "game/screen/MainView.h"

#include <algorithm>
#include <cmath>

#include "framework/core/StringUtil.h"
#include "framework/resources/Image.h"
#include "framework/resources/ResourceManager.h"
#include "game/media/Resources.h"
#include "game/screen/BottomBar.h"
#include "game/screen/Counters.h"
#include "game/screen/ExpoHall.h"
#include "game/screen/OfficeView.h"
#include "game/screen/Stage.h"
#include "game/screen/TimingPanel.h"
#include "game/state/Amounts.h"
#include "game/state/DebugState.h"
#include "game/state/MyConfig.h"
#include "game/state/ScreenNumber.h"
#include "game/view/KeptText.h"
#include "game/view/Square.h"

namespace game {

using namespace pelta;

namespace {

// Layers that developers can hide.
bool Shows(int32_t layer) {
    return !(MyConfig::DEBUG && MyConfig::debugFlag_[layer]);
}
// Indices into debugFlag_, where a set flag hides the layer, though only while DEBUG is on.
constexpr int32_t FloorLayer = 3, ResearchLayer = 4, TopBarLayer = 5, BottomBarLayer = 6;

} // namespace

void MainView::Draw(Graphics& g) {
    g.PushOrigin();
    // Runs on each way out, also the early one before a game has begun, so the caller gets its
    // origin back and no clip is left over.
    Finally restore([&g] {
        g.ClearClip();
        g.PopOrigin();
    });
    g.SetOrigin(0, 0);
    DrawSky(g);
    if (GameStart != 1) {
        return;
    }
    g.ClearClip();
    const Square square = Square::Get();
    switch (MainMode) {
    case MainScreen::Office:
        DrawOffice(g, square);
        break;
    case MainScreen::Stage:
        Stage::Draw(g);
        break;
    case MainScreen::Expo:
        ExpoHall::Draw(g);
        break;
    }
    if (DebugState::DM_On == 1) {
        g.ClearClip();
        square.OriginBottom(g);
        TimingPanel::Draw(g);
    }
}

void MainView::DrawSky(Graphics& g) {
    const Square square = Square::Get();
    const float width = float(square.ViewWidth), height = float(square.ViewHeight);
    // Black is what remains when the common pictures aren't there; otherwise the 240 x 480 sky is
    // stretched over it.
    g.FillRect(0, 0, width, height, Graphics::BLACK);
    if (Resources::resCom_) {
        g.DrawScaledImage(Resources::resCom_->GetImage(Resources::IMG_SKY), 0, 0, width, height, 0, 0, 240,
                          480);
    }
}

void MainView::DrawOffice(Graphics& g, const Square& square) {
    if (ModeForm == 0 && ModeMenu == 0) {
        // Above the bottom bar, a touch opens the main menu.
        g.SetOrigin(0, 0);
        GameView::AddTouch(g, GameView::ID_KEYCLICK, 0, 0, square.ViewWidth, square.ViewHeight - 40,
                           GameView::KEYID_SOFT2);
    }
    DrawRoom(g, square);
    // DrawRoom works with origins of its own, so the square's top is set here for the layers that
    // follow.
    square.OriginTop(g);
    if (Shows(ResearchLayer)) {
        Counters::Step();
        DrawResearch(g);
    }
    DrawNotices(g);
    if (Shows(TopBarLayer)) {
        DrawTopBar(g, square);
    }
    if (Shows(BottomBarLayer)) {
        BottomBar::Draw(g);
    }
}

void MainView::DrawRoom(Graphics& g, const Square& square) {
    // In a power failure the floor and its cover give way to dark grey, but furniture and people
    // are still drawn.
    const bool lit = EventCall[Past::PowerFailure] < 1 && Shows(FloorLayer);
    if (!lit) {
        g.SetOrigin(0, 0);
        g.FillRect(0, 0, float(square.ViewWidth), float(square.ViewHeight), int32_t(0xFF1E1E1E));
    }
    // Holds until the end of the method, so the balloons get the room's scale too, although the GL
    // block ends before them.
    const auto scale = OfficeView::PushScale(g);
    g.BeginGLRender(true);
    {
        Finally end([&g] { g.EndGLRender(false); });
        const Pictures::Picture& floor = Pictures::imgFloorMain;
        // Centres the floor whatever its size, then lifts it by 4 pixels: a picture 300 wide and
        // 260 high begins at (-30, -14).
        const int32_t floorX = floor ? (240 - floor->StandardWidth()) / 2 : 0,
                      floorY = floor ? (240 - floor->StandardHeight()) / 2 - 4 : 0;
        if (lit) {
            g.DrawImage(floor, float(floorX), float(floorY));
        }
        g.PushOrigin(0, OfficeView::Top, true);
        OfficeView::Draw(g);
        g.PopOrigin();
        if (lit) { // people pass behind it
            // A row holds the offset from the floor's corner, then place and size in the sheet.
            // Rows repeat after three offices, so office 4 takes row 1.
            const Ints<6>& cover = Furniture::COVER_POSTION[KaishaOffice % 3];
            Paint::DrawImage(g, Pictures::imgFloorCover, floorX + cover[0], floorY + cover[1], cover[2],
                             cover[3], cover[4], cover[5]);
        }
    }
    if (ModeForm != ScreenNumber::SeatChange) { // its cards let through what lies below them
        g.PushOrigin(0, OfficeView::Top, true);
        OfficeView::DrawBalloons(g);
        g.PopOrigin();
    }
}

void MainView::DrawResearch(Graphics& g) {
    Paint::DrawResearchData(g, 2, 24 + Counters::Shake(Counters::Research));
    Counters::Draw(g, KaishaData, 15 + 9 * Counters::Length(KaishaData), 28, Counters::Research);
}

// The oldest notice lies on top. When its time is over, it slides under the bar and the others follow.
void MainView::DrawNotices(Graphics& g) {
    constexpr int32_t Slides = 15, Step = 17;
    g.SetClip(0, 26, 240, 214);
    const int32_t left = MessageTime[0];
    // The height comes from the time left: 33 until 15 ticks remain, then 32, and a pixel higher
    // with each tick, up to 18 at the last. The clip cuts off what has slid above 26.
    int32_t y = left <= Slides ? left + 17 : 33;
    for (int32_t i = 0; i < MessageTime.Length; ++i, y += Step) {
        // A notice shows once its time has fallen below its maximum. The first that is still at
        // its maximum, or has run out, ends the list, so none behind it is drawn either.
        if (MessageTime[i] < 1 || MessageTime[i] >= MessageMaxTime[i]) {
            break;
        }
        DrawNotice(g, i, y);
    }
    g.ClearClip();
}

void MainView::DrawNotice(Graphics& g, int32_t notice, int32_t y) {
    // A long notice becomes smaller before it reaches the research data.
    constexpr int32_t Widest = 180;
    const String& text = MessageText[notice];
    const int32_t icon = MessageGraph[notice], iconWidth = icon >= 0 ? 18 : 0;
    // With an icon, a text of 100 pixels gives a box from 110 to 236, the icon at 114 and the text
    // from 132 to 232. A text of 200 is held to 162.
    const int32_t width = std::min(ToInt(std::ceil(g.StringWidthF(text))), Widest - iconWidth);
    const int32_t left = 228 - width - iconWidth;
    g.SetColor(241, 238, 230);
    g.SetRenderMode(Graphics::OP_ADD, 180, 75);
    Paint::FillRect(g, left, y - 9, width + 8 + iconWidth, 16);
    // Without this reset the text would be blended like the box.
    g.SetRenderMode();
    g.SetColor(30, 30, 30);
    g.DrawText(text, float(232 - width), float(y), float(width), Graphics::ANCHOR_MIDDLE);
    if (icon == 1 || icon == 2) {
        Paint::DrawImage(g, Pictures::imgMain, 214 - width, y - 7, 56 + 14 * icon, 69, 14, 14);
    }
}

void MainView::DrawBarSides(Graphics& g, const Square& square, int32_t y, int32_t height, int32_t sourceY) {
    constexpr int32_t Ornament = 93;
    const int32_t left = square.X(), right = square.ViewWidth - 240 - left;
    const Pictures::Picture& sheet = Pictures::imgInterface;
    if (left <= 0) {
        return;
    }
    // The ornaments stand right against the square. With 120 pixels on either side, 27 remain
    // beyond each of them and are filled by stretching a strip 8 wide.
    Paint::DrawImage(g, sheet, -Ornament, y, 8, sourceY, Ornament, height);
    Paint::DrawImage(g, sheet, 240, y, 104, sourceY, Ornament, height);
    if (right > Ornament) {
        Paint::DrawImage(g, sheet, -left, y, left - Ornament, height, 0, sourceY, 8, height);
        Paint::DrawImage(g, sheet, 240 + Ornament, y, right - Ornament, height, 197, sourceY, 8, height);
    }
}

void MainView::DrawTopBar(Graphics& g, const Square& square) {
    constexpr int32_t Height = 22;
    DrawBarSides(g, square, 0, Height, 105);
    Paint::DrawImage(g, Pictures::imgInterface, 0, 0, 0, 0, 240, Height);

    g.SetColor(51, 26, 89);
    static KeptText date, funds;
    // The values in braces are what the kept text hangs on, so anything more that it is to show
    // must be added there.
    const String& today = date.Get({TimeDay}, [] {
        return StringUtil::Replace(Language::LT(u"<0>年 <1>月 <2>週"),
                                   Text(Year(), u'\t', Month(), u'\t', Week()));
    });
    g.DrawString(today, 8, 5);
    // A dot sinks by a pixel with each tenth of the week.
    Paint::FillRect(g, g.StringWidth(today) + 12, 6 + TimeHour / (TimeDayWidth / 10), 2, 2);
    g.DrawString(funds.Get({Shikin}, [] { return Amounts::YEN(u"万円", Shikin); }), 232, 5,
                 Graphics::ANCHOR_RIGHT);
}

} // namespace game
