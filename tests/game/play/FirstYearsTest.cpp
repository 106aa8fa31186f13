// The first two years on the real screens, by keys and touches on drawn frames.
#include "framework/text/Language.h"
#include "game/menus/ScreensForm.h"
#include "game/sim/Chance.h"
#include "game/state/ClockState.h"
#include "game/state/GameState.h"
#include "game/state/ScreenNumber.h"
#include "tests/shared/DrawnTexts.h"
#include "tests/shared/Driver.h"
#include "tests/shared/Player.h"

using namespace pelta;

namespace game {
namespace {

// Plays through the window: PlayTo() asks the Player for its next key, and Act() turns that into a
// touch, a key or an undrawn step. GameState is inherited as protected because the test body, a
// derived class, reads GameTitle.
class FirstYearsTest : public Driver, ClockState, FlowState, CursorState, protected GameState {
protected:
    // A small window, because its pixels are what takes time.
    FirstYearsTest() : Driver(240, 240) {}

    void PlayTo(int32_t week) {
        constexpr int32_t Glance = 50; // steps between two looks at the quiet office
        while (TimeDay < week && !HasFailure()) {
            const int32_t key = player_.ChooseKey();
            // With no key to press and a quiet office, the game steps on undrawn, with a look at
            // the hours 0, 50, 100 and so on.
            if (key != 0 || !Player::IsQuiet()) {
                Act(key);
            } else {
                GoOn(key);
                Steps(TimeHour % Glance == 0);
            }
        }
        EXPECT_EQ(TimeDay, week) << "it ended with the first error";
    }

    std::map<int32_t, int32_t> seen_; // screens, and how often something was pressed there

private:
    // A step that isn't drawn.
    static void GoOn(int32_t key) {
        Player::Step(key);
        // A form that already lies on top must not be pushed a second time.
        if (ScreensForm::IsNeeded() && !IsOnTop<ScreensForm>()) {
            FormManager::GetInstance().Push(std::make_shared<ScreensForm>());
        }
    }

    // Once a screen is well known, its keys act without being drawn; but whatever is said is shown.
    void Act(int32_t key) {
        constexpr int32_t WellKnown = 40, Glance = 4;
        // Indexed by the player's key, 1 to 7, as is Keys in IsButton(). The 0 means no key and
        // reaches neither Press() nor Touch().
        static constexpr int Codes[] = {0,
                                        platform::KeyUp,
                                        platform::KeyRight,
                                        platform::KeyDown,
                                        platform::KeyLeft,
                                        platform::KeyLeftShift,
                                        platform::KeyRightShift,
                                        platform::KeyReturn};
        const int32_t times = ++seen_[ModeForm];
        // At the times 1, 9, 17 and so on; the ninth on screen 5 is named "5-9".
        if (times % 8 == 1) {
            Look(std::to_string(ModeForm) + "-" + std::to_string(times));
        }
        if (ModeForm == ScreenNumber::Project && times == 1) {
            // The answer must lie ready before the tap that asks for it. The point belongs to the
            // 240 by 240 window of the constructor.
            platform::Headless::AnswerText("Star Quest");
            Tap(84, 203); // to rename the finished game
        } else if (times > WellKnown) {
            // From the 41st time on, with a look at conversations and otherwise at each fourth
            // time: 44, 48 and so on.
            GoOn(key);
            Steps(ModeForm == ScreenNumber::Conversation || times % Glance == 0);
        } else if (key == 0) {
            Steps();
        } else if (times % 2 == 0 || !Touch(key)) {
            // Odd times try the touch first and come here when no place fits; even times come here
            // directly.
            Press(Codes[key]);
        }
    }

    // Does with a finger what the key does, where the screen has a place for that.
    bool Touch(int32_t key) {
        GameView& view = Deref(SurfaceManager::view_);
        const std::optional<Player::Way> way = player_.GetWay();
        // Backward, so of several fitting places the one with the highest index is touched.
        for (int32_t i = view.GetComponentLength() - 1; i >= 0; --i) {
            const TouchComponent region = view.GetComponent(i);
            if (way ? !IsRow(region, *way) : !IsButton(region, key)) {
                continue;
            }
            if (way && way->From != way->To) { // the same touch chooses
                // Lets the player choose as if its row were already reached, then puts the old row
                // back, so that the real touch still has the way to go.
                GameView::Set(region.value, region);
                player_.ChooseKey();
                GameView::Set(GameView::Join(region.value & ~0xFFFF, way->From), region);
            }
            // The first tap on such a region only marks it, so one that isn't marked yet needs a
            // second.
            const bool marks =
                region.Check(TouchOption::FLAG_MARKER) && !GameView::CheckMarker(region.id, region.value);
            const Point place =
                view.LocalTouchToScreen(region.x + region.width / 2, region.y + region.height / 2);
            for (int32_t taps = marks ? 2 : 1; taps > 0; --taps) {
                device.Tap(float(place.X), float(place.Y), 0.05);
            }
            return true;
        }
        return false;
    }
    static bool IsRow(const TouchComponent& region, const Player::Way& way) {
        static constexpr int32_t Kinds[] = {GameView::ID_DLGCMD, GameView::ID_DLGSEL,  GameView::ID_LIST,
                                            GameView::ID_SLIST,  GameView::ID_SUBMENU, GameView::ID_MAINMENU};
        // The lower 16 bits are the row as a signed number, 0xFFFF being -1, and the upper ones
        // tell which value it sets. Rows of the main menu count only when ModeForm is 0, the other
        // kinds only when it isn't.
        return std::ranges::count(Kinds, region.id) > 0 && (region.value & ~0xFFFF) != 0 &&
               int16_t(region.value) == way.To && GameView::Get(region.value) == way.From &&
               (region.id == GameView::ID_MAINMENU) == (ModeForm == 0);
    }
    static bool IsButton(const TouchComponent& region, int32_t key) {
        static constexpr int32_t Keys[] = {-1,
                                           GameView::KEYID_UP,
                                           GameView::KEYID_RIGHT,
                                           GameView::KEYID_DOWN,
                                           GameView::KEYID_LEFT,
                                           GameView::KEYID_SOFT1,
                                           GameView::KEYID_SOFT2,
                                           GameView::KEYID_SELECT};
        return region.value == Keys[key];
    }

    Player player_{Player::Versatile};
};

TEST_F(FirstYearsTest, AreUnderstoodInEnglish) {
    OpenTitle();
    ASSERT_TRUE(Language::SetLanguagePack(String(Language::PELTA_ENGLISH), std::nullopt, false));
    // Set before the office opens, so that the company has the same luck in each run.
    Chance::Rnd.SetSeed(1);
    OpenOffice();
    PlayTo(2 * 48);
    using enum ScreenNumber::Number;
    // This one run has to come by each of these screens, so another seed or a changed rule can
    // miss one.
    for (const int32_t screen :
         {StaffList,   NewGame,        Conversation,    Message,          PagedList,    Project,
          StaffChoice, MagazineReview, Event,           LevelUp,          ContractList, MarketResearch,
          Article,     ItemList,       PolicyChoice,    ContractDetail,   SoloWork,     Training,
          FanChange,   Trophies,       DirectionPoints, ContractDelivery, HighScores}) {
        EXPECT_GT(seen_[screen], 0) << "screen " << screen;
    }
    EXPECT_TRUE(GameTitle[0].starts_with(u"Star Quest"));
    DrawnTexts::ExpectEnglish();
}

} // namespace
} // namespace game
