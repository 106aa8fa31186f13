// A recorded run of the game from its first start on, and its replay.
#include <fstream>

#include "framework/bridge/NativeDialog.h"
#include "framework/core/ActionReplay.h"
#include "framework/core/Config.h"
#include "game/app/Main.h"
#include "game/saves/GameBlock.h"
#include "game/screen/GameForm.h"
#include "game/view/FormManager.h"
#include "platform/engine/Headless.h"
#include "platform/engine/InputQueue.h"
#include "platform/engine/Preferences.h"
#include "tests/shared/Apart.h"
#include "tests/shared/TemporaryHome.h"

namespace game {
namespace {

using platform::InputQueue;
using platform::Preferences;

class GameReplayTest : public platform::HomeTest {
protected:
    GameReplayTest() {
        pelta::Config::ENGINE_EDITOR = true;
        // Who is asked for the company's name answers "Pi".
        const std::filesystem::path program = home / "dialog";
        std::ofstream(program) << "#!/bin/sh\nprintf '\"1\" \"Pi\"'\n";
        std::filesystem::permissions(program, std::filesystem::perms::owner_all);
        pelta::native::util::Dialog::Program = program;
    }

    // Answers the game as it stands in the end, after so many steps since the title at most.
    template <class Play> static pelta::Bytes Run(int steps, Play play) {
        platform::Headless device;
        device.Open([] { return std::make_unique<Main>(); });
        for (int step = 0; step < steps && device.Frames(1, 0.05);) {
            if (pelta::ActionReplay::CurrentMode() == pelta::ActionReplay::Modes::None) {
                std::this_thread::yield(); // to the loader
            } else {
                play(step++);
            }
        }
        return GameBlock::Write();
    }
};

TEST_F(GameReplayTest, EndsWithTheSameGame) {
    const pelta::Bytes recorded = platform::Apart([] {
        Preferences::SetString("DEVCMD_REPLAY_RECORD", "on");
        bool played = false;
        pelta::Bytes game = Run(200, [&](int step) {
            const float y = step < 60 ? 500 : 420; // the title's first entry, then whatever is in the middle
            if (step % 8 == 0) {
                InputQueue::MouseMoved(360, y);
                InputQueue::MouseButton(0, true);
                InputQueue::FingerDown(-1, 360, y);
            } else if (step % 8 == 3) {
                InputQueue::MouseButton(0, false);
                InputQueue::FingerUp(-1);
            }
            played |= std::dynamic_pointer_cast<GameForm>(FormManager::GetInstance().GetTopForm()) != nullptr;
        });
        EXPECT_TRUE(played);
        return game;
    });
    Preferences::SetString("DEVCMD_REPLAY_PLAY", "default");
    EXPECT_EQ(Run(300, [](int) {}), recorded);
}

} // namespace
} // namespace game
