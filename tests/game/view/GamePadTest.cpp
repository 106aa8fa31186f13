// The keys on the screen, in windows of all shapes.
#include "game/view/GamePad.h"

#include "framework/bridge/WebBox.h"
#include "framework/core/Config.h"
#include "framework/resources/Image.h"
#include "game/saves/AppData.h"
#include "game/screen/GameBanner.h"
#include "game/state/FlowState.h"
#include "game/view/SurfaceManager.h"
#include "platform/device/Classes.h"
#include "platform/engine/Clock.h"
#include "platform/engine/Texture.h"
#include "tests/game/view/SurfaceTest.h"

namespace game {
namespace {

using namespace pelta;

// View, pad and saved data are singletons, so a test that needs a certain mode saves it before
// Resize, whose frames then lay out the screen for it.
class GamePadTest : public SurfaceTest {
protected:
    void Resize(int32_t width, int32_t height) {
        device.Resize(width, height);
        device.Frames(2, Step);
    }
    void SetCaptions(const char16_t* left, const char16_t* right) {
        Canvas::GetInstance().SetSoftLabel(Canvas::SOFT_KEY_1, String(left));
        Canvas::GetInstance().SetSoftLabel(Canvas::SOFT_KEY_2, String(right));
        device.Frames(2, Step);
    }
    // Writing through this reference changes the choice in memory without a tap. GetMode can still
    // differ when the window is too small for the chosen pad.
    int32_t& PadMode() { return AppData::GetInstance().sysSave_.ints[AppData::SYSSAVEI_PADMODE]; }
};

TEST_F(GamePadTest, LiesWhereTheWindowHasRoom) {
    struct Case {
        int32_t Width, Height, Saved, Mode;
        Rect View;
    };
    constexpr int32_t Full = GamePad::MODE_FULL, Plain = GamePad::MODE_PLAIN, Overlap = GamePad::MODE_OVERLAP;
    // The full pad needs half the width again below the square: 480 + 240 = 720, so at 719 the
    // plain bar is used though Full is saved. In the small windows that bar takes 69, as in 548 -
    // 69 = 479. A saved Plain stays plain even at 960.
    const Case cases[] = {
        {900, 540, Full, Overlap, {0, 0, 900, 540}}, // the soft keys lie beside the square
        {480, 480, Plain, Plain, {0, 0, 480, 411}},
        {480, 548, Full, Plain, {0, 0, 480, 479}},
        {600, 480, Full, Plain, {0, 0, 600, 411}},
        {480, 549, Full, Plain, {0, 0, 480, 480}}, // not enough for the whole pad
        {480, 719, Full, Plain, {0, 0, 480, 622}},
        {480, 720, Full, Full, {0, 0, 480, 480}},
        {480, 960, Plain, Plain, {0, 0, 480, 825}},
    };
    for (const Case& c : cases) {
        PadMode() = c.Saved;
        Resize(c.Width, c.Height);
        const GameView& view = GameView::GetInstance();
        EXPECT_EQ(GamePad::GetInstance().GetMode(), c.Mode) << &c - cases;
        EXPECT_EQ(Rect(view.GetX(), view.GetY(), view.GetWidth(), view.GetHeight()), c.View) << &c - cases;
        EXPECT_EQ(WebBox().DisplayRect(), c.View) << "a page covers the keys " << &c - cases;
    }
}

// The keys at the places where their pictures are.
TEST_F(GamePadTest, PressesTheKeysOfThePhone) {
    // Captions are set first, since a soft key without one doesn't answer, as the end of this test
    // shows.
    SetCaptions(u"設定", u"戻る");
    PadMode() = GamePad::MODE_FULL;
    struct Case {
        int32_t Width, Height;
        float X, Y;
        int32_t Key;
    };
    // At 480 x 800 the full pad fits, with the arrows 90 away from select at (240, 680). 720 x 840
    // and 480 x 480 are too low for it, so there the soft keys are on the plain bar. At 900 x 540
    // they lie in the strips, 180 wide, beside the square.
    const Case cases[] = {
        {480, 800, 240, 590, Canvas::KEY_UP},     {480, 800, 240, 770, Canvas::KEY_DOWN},
        {480, 800, 150, 680, Canvas::KEY_LEFT},   {480, 800, 330, 680, Canvas::KEY_RIGHT},
        {480, 800, 240, 680, Canvas::KEY_SELECT}, {480, 800, 60, 600, Canvas::KEY_SOFT1},
        {480, 800, 420, 600, Canvas::KEY_SOFT2},  {720, 840, 90, 775, Canvas::KEY_SOFT1},
        {720, 840, 630, 775, Canvas::KEY_SOFT2},  {480, 480, 36, 460, Canvas::KEY_SOFT1},
        {480, 480, 445, 460, Canvas::KEY_SOFT2},  {900, 540, 65, 505, Canvas::KEY_SOFT1},
        {900, 540, 835, 505, Canvas::KEY_SOFT2},
    };
    for (const Case& c : cases) {
        Resize(c.Width, c.Height);
        form->keys = 0;
        device.TouchDown(c.X, c.Y);
        device.Frames(2, Step);
        const bool arrow =
            (c.Key & (Canvas::KEY_UP | Canvas::KEY_DOWN | Canvas::KEY_LEFT | Canvas::KEY_RIGHT)) != 0;
        // An arrow is held while the finger is down. Select and the soft keys are pressed without
        // being held.
        EXPECT_EQ(form->held, arrow ? c.Key : 0) << &c - cases;
        Lift();
        EXPECT_EQ(form->keys, c.Key) << &c - cases;
        EXPECT_EQ(form->held, 0) << &c - cases;
    }
    SetCaptions(u"", u""); // keys without function
    form->keys = 0;
    // The window is still 900 x 540 from the last case, where this same place pressed soft key 2,
    // so only the captions make the difference.
    device.Tap(835, 505, Step);
    EXPECT_EQ(form->keys, 0);
}

// Both show while the menu is open, and a square window with narrow sides has no room beside the bar.
TEST_F(GamePadTest, TheClockAndTheBatteryLieAboveTheBottomBar) {
    struct Menu : MyFormBase {
        Menu() : MyFormBase(4) {}
        bool IsShowLowerForm() const override { return true; }
    };
    FormManager::GetInstance().Push(std::make_shared<Menu>());
    FlowState::ModeMenu = 1;
    GamePad::versionVisible_ = false;
    Resize(1024, 768);
    const Image picture(device.Picture()); // the square is white, from 128 to 896
    const auto isWhite = [&](int32_t y, int32_t height) {
        const auto pixels = picture.GetARGBPixels(128, y, 768, height);
        return std::ranges::all_of(pixels, [](int32_t pixel) { return pixel == Graphics::WHITE; });
    };
    // The bar reaches from 637 to the bottom edge, 637 + 131 = 768, and nothing may be drawn over
    // it. The 47 rows right above must hold something that isn't white.
    EXPECT_TRUE(isWhite(637, 131));
    EXPECT_FALSE(isWhite(590, 47));
}

// Each zone shows what a clock in UTC does at its own time.
TEST_F(GamePadTest, TheClockShowsTheTimeOfTheZone) {
    // Milliseconds since the epoch, once in summer and once in winter, so that Berlin is tried
    // with and without daylight saving time.
    constexpr int64_t Summer = 1'782'900'000'000, Winter = 1'797'966'000'000, Hour = 3'600'000;
    platform::JavaMethods methods = platform::UtilityMethods();
    methods["getBatteryInfo"] = [](auto) { return std::vector<int32_t>{2, 100}; }; // drawn beside the clock
    platform::JavaClass::Add(platform::JavaObject("pelta.android.plugin.Utility", methods));
    PadMode() = GamePad::MODE_FULL;
    Resize(480, 800);
    const auto clock = [&](const char* zone, int64_t time) {
        setenv("TZ", zone, 1);
        // Going back to 0 first makes time jump on each call, so the clock is drawn anew for the
        // zone that was just set.
        for (const int64_t now : {int64_t(0), time}) { // the clock is looked at every few seconds
            platform::Clock::Hold(now);
            device.Frames(2, Step);
        }
        return Image(device.Picture()).GetARGBPixels(0, 480, 480, 320);
    };
    const struct {
        const char* Zone;
        // Hours is what is added to UTC to get the local time. POSIX zone strings count the other
        // way, so JST-9 is 9 hours ahead; a leading colon can name a zone file.
        int64_t Time, Hours;
    } cases[] = {{"Europe/Berlin", Summer, 2},
                 {"Europe/Berlin", Winter, 1},
                 {"America/New_York", Summer, -4},
                 {"JST-9", Winter, 9},
                 {":/usr/share/zoneinfo/Asia/Tokyo", Winter, 9}};
    for (const auto& c : cases) {
        const auto shown = clock(c.Zone, c.Time);
        EXPECT_EQ(shown, clock("UTC", c.Time + c.Hours * Hour)) << c.Zone;
        // Without this, the test would also pass if no clock were drawn in the compared rows.
        EXPECT_NE(shown, clock("UTC", c.Time)) << c.Zone;
    }
}

TEST_F(GamePadTest, ThePlayersPadIsThereAfterARestart) {
    Resize(480, 800);
    device.Tap(240, 772, Step);
    EXPECT_EQ(GamePad::GetInstance().GetMode(), GamePad::MODE_FULL);
    // This overwrites just the copy in memory. If loading brings Full back, the tap itself had
    // stored it.
    PadMode() = GamePad::MODE_PLAIN;
    AppData::GetInstance().LoadSystem();
    EXPECT_EQ(PadMode(), GamePad::MODE_FULL);
    device.Frames(2, Step);
    device.Tap(60, 772, Step);
    EXPECT_EQ(GamePad::GetInstance().GetMode(), GamePad::MODE_PLAIN);
}

// The strip keeps its place at the bottom, though there are no banners.
TEST_F(GamePadTest, LeavesRoomForAds) {
    const int32_t before = GameView::GetInstance().GetHeight();
    Config::ADMOB_ENABLE = true;
    Resize(720, 1300);
    Resize(720, 840);
    const int32_t top = SurfaceManager::gban_->GetY();
    EXPECT_LT(top, 840);
    EXPECT_EQ(top + SurfaceManager::gban_->GetHeight(), 840);
    EXPECT_LE(GameView::GetInstance().GetHeight(), before);
    // top keeps its value from when the ads were on, so both pictures cover the same rows even
    // after the strip has moved below 840.
    const auto strip = [&] { return Image(device.Picture()).GetARGBPixels(0, top, 720, 840 - top); };
    const auto banner = strip();
    Config::ADMOB_ENABLE = false;
    device.Frames(2, Step);
    EXPECT_GE(SurfaceManager::gban_->GetY(), 840);
    EXPECT_NE(strip(), banner);
}

} // namespace
} // namespace game
