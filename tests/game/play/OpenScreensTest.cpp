// A suspended game goes on in the office. Whatever was open over it had nothing left to do, or was a menu
// that can be opened again.
#include <map>

#include "game/menus/ScreensForm.h"
#include "game/saves/AppData.h"
#include "game/saves/GameBlock.h"
#include "game/saves/SaveStore.h"
#include "game/saves/Saves.h"
#include "game/state/CursorState.h"
#include "game/state/ProjectState.h"
#include "game/state/ScreenNumber.h"
#include "tests/game/play/PlayTest.h"

namespace game {
namespace {

class OpenScreensTest : public PlayTest {
protected:
    OpenScreensTest() { AppData::GetInstance().save_ = SaveStore::NewGameRecord(); }

    // Without choosing anything.
    static void LeaveScreens() {
        constexpr int32_t Patience = 1000; // frames
        for (int32_t frame = 0; ScreensForm::IsNeeded() && frame < Patience; ++frame) {
            CursorState::YesNoX = 1;
            const bool waits = ModeForm == ScreenNumber::Conversation || ModeForm == ScreenNumber::Message;
            Player::Step(waits ? GameKey::Select : GameKey::Back);
        }
        EXPECT_FALSE(ScreensForm::IsNeeded()) << "screen " << ModeForm << " isn't left";
    }
    // A finished game is shipped, now or after the next start.
    static bool WaitsForShipping() {
        return ModeForm == ScreenNumber::Project && ProjectState::KikakuMode == Project::FinishedGame;
    }
};

TEST_F(OpenScreensTest, LeaveNothingUndoneWhereTheGameIsSuspended) {
    constexpr int32_t Years = 4, Times = 3;
    std::map<std::pair<int32_t, int32_t>, int32_t> left; // how often, by screen and page
    for (const Player::Character character : {Player::Versatile, Player::Fickle}) {
        Player player(character);
        for (const int32_t end = TimeDay + 48 * Years; TimeDay < end;) {
            player.Frame();
            if (!ScreensForm::IsNeeded() || !Saves::CanBeSuspended() || WaitsForShipping()) {
                continue;
            }
            const auto screen = std::pair(ModeForm, CursorState::FormPageNow);
            if (int32_t& times = left[screen]; times < Times) {
                ++times;
                const pelta::Bytes game = GameBlock::Write();
                LeaveScreens();
                EXPECT_EQ(GameBlock::Write(), game)
                    << "screen " << screen.first << ", page " << screen.second;
            }
        }
    }
    EXPECT_GT(left.size(), 20u) << "hardly any menu is suspended";
}

} // namespace
} // namespace game
