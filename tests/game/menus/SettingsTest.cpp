/*
 * Changes the game speed and the music volume in the running program, by keys and by touches, and
 * checks that they are still there after a reload. The reload is played by overwriting the value
 * in memory and reading the stored data again.
 */
#include "game/menus/Settings.h"

#include "framework/resources/SoundPlayer.h"
#include "framework/storage/RecordStore.h"
#include "game/menus/ScreensForm.h"
#include "game/saves/AppData.h"
#include "game/saves/Saves.h"
#include "game/screen/GameForm.h"
#include "game/state/ClockState.h"
#include "game/state/ScreenNumber.h"
#include "tests/shared/Driver.h"

using pelta::SoundPlayer;

namespace game {
namespace {

class SettingsTest : public Driver, protected Settings {
protected:
    SettingsTest() {
        OpenTitle();
        OpenOffice();
        StatusY = 0;
        ModeForm = ScreenNumber::Settings;
        Steps(12);
    }
    static int32_t Music() { return RecordState::SoundVolume[SoundPlayer::TYPE_BGM]; }
};

TEST_F(SettingsTest, ChangesByKeysAndTouchesLast) {
    Press(platform::KeyRight);
    EXPECT_EQ(ClockState::GameSpeed, 1);
    Press(platform::KeyDown);
    // From 0, Left goes around to the loudest step, 5. The player must then no longer be mute, as
    // it would be at 0.
    RecordState::SoundVolume[SoundPlayer::TYPE_BGM] = 0;
    Press(platform::KeyLeft);
    EXPECT_EQ(Music(), 5) << "it goes around";
    EXPECT_FALSE(SoundPlayer::GetInstance().IsMute(SoundPlayer::TYPE_BGM));
    Tap(112, 94); // minus
    EXPECT_EQ(Music(), 4);
    // "Fast" is touched first so that "normal" has something to change, and to move the cursor
    // back from the music's row.
    Tap(180, 70); // "fast"
    Tap(120, 70); // "normal"
    EXPECT_EQ(ClockState::GameSpeed, 0);
    EXPECT_EQ(StatusY, 0) << "the touched row";

    Press(platform::KeyEscape);
    Steps(5);
    EXPECT_TRUE(IsOnTop<GameForm>());
    // A value that was never saved: the 4 below can come from the storage alone.
    RecordState::SoundVolume[SoundPlayer::TYPE_BGM] = 1;
    AppData::GetInstance().LoadSystem(); // as after a restart
    Saves::LoadSystemData();
    EXPECT_EQ(Music(), 4);
}

} // namespace
} // namespace game
