// A recorded run of a small game, and its replay.
#include "framework/bridge/NativeDialog.h"
#include "framework/core/ActionReplay.h"
#include "framework/core/Config.h"
#include "framework/core/JRandom.h"
#include "framework/storage/RecordStore.h"
#include "platform/engine/InputQueue.h"
#include "platform/engine/Preferences.h"
#include "tests/shared/Apart.h"
#include "tests/shared/Screens.h"

namespace pelta {
namespace {

using platform::InputQueue;
using platform::Preferences;

// Time turns the dice, and a click takes what they show.
struct DiceForm : LibraryFormBase {
    explicit DiceForm(Bytes& save) : LibraryFormBase(1), Save(save) {}

    bool Init() override {
        // The game goes on from the stored record, so the first byte of a save tells which record
        // the run began with.
        Save = RecordStore::ReadRecord(0, 0);
        return LibraryFormBase::Init();
    }
    bool Update() override {
        shown = dice.NextInt(6);
        // The wait depends on the dice too, so a wrong number in a replay would also shift the
        // steps after it.
        FormManagerBase::GetInstance()->SetWait(shown == 0 ? 2 : 0); // steps without keys
        return true;
    }
    void Draw(Graphics&) override {
        auto touched = [this](const TouchEvent& event) {
            if (event.type == TouchEvent::TYPE_DOWN || event.type == TouchEvent::TYPE_CLICK) {
                // The number goes into the upper four bits and the event's type into the lower
                // ones: a 5 gives 80 plus the type. A click that arrives at another step is thus
                // likely to change the save.
                Save.push_back(uint8_t(shown * 16 + event.type));
            }
        };
        SurfaceManagerBase::CurrentSurface()->AddTouchComponent(0, 0, 0, 120, 280, 0,
                                                                TouchOption::Create().OnTouchEvent(touched));
    }

    Bytes& Save;
    JRandom dice;
    int32_t shown = 0;
};

// Built on HomeTest, because Run makes a device and a form manager of its own for each run.
class ReplayTest : public platform::HomeTest {
protected:
    ReplayTest() {
        Config::ENGINE_EDITOR = true;
        native::util::Dialog::Program = "/bin/false"; // nobody is asked whether the folder shall be opened
    }

    struct App : ScreensTest::App {
        App(FormManagerBase& forms, Bytes& save) : ScreensTest::App(forms), Save(save) {}
        void OnCreate() override {
            ScreensTest::App::OnCreate();
            Forms.ChangeCurrentForm(std::make_shared<DiceForm>(Save));
        }
        Bytes& Save;
    };

    // Answers the save with which the game ends, after so many frames at most.
    template <class Play> Bytes Run(int frames, Play play) {
        // The save and the forms are declared before the device, so they outlive the app in it,
        // which holds references to both.
        Bytes save;
        FormManagerBase forms;
        platform::Headless device{240, 280};
        device.Open([&] { return std::make_unique<App>(forms, save); });
        // Stops early when Frames reports that the app has ended. Frames(0) below asks the same
        // without running another frame.
        for (int i = 0; i < frames && device.Frames(1, 0.05); i++) {
            play(i);
        }
        ended = !device.Frames(0);
        return save;
    }

    bool ended = false;
};

TEST_F(ReplayTest, EndsWithTheSameSave) {
    const Bytes recorded = platform::Apart([this] {
        RecordStore::WriteRecord(0, 0, Bytes{7});
        Preferences::SetString("DEVCMD_REPLAY_RECORD", "on");
        return Run(100, [](int frame) {
            const float x = frame % 3 == 0 ? 200 : 60; // some clicks miss
            // Presses fall on frames 21, 28 and so on to 84, with the release three frames later.
            // Frame 21 is divisible by 3 and clicks at x 200, outside the area that ends at 120,
            // while 28 hits it at 60. Six of the ten presses hit.
            if (frame > 15 && frame < 90 && frame % 7 == 0) {
                InputQueue::MouseMoved(x, 100);
                InputQueue::MouseButton(0, true);
                InputQueue::FingerDown(-1, x, 100);
            } else if (frame % 7 == 3) {
                InputQueue::MouseButton(0, false);
                InputQueue::FingerUp(-1);
            }
        });
    });
    ASSERT_GT(recorded.size(), 5u);
    EXPECT_EQ(recorded.front(), 7);
    EXPECT_EQ(ActionReplay::Mode(), ActionReplay::Modes::None); // the next run isn't recorded

    // The stored record is now 9, so a replay whose save begins with 7 must have it from the
    // recording. No input is sent this time, and the run has to end by itself within the 200
    // frames.
    RecordStore::WriteRecord(0, 0, Bytes{9});
    Preferences::SetString("DEVCMD_REPLAY_PLAY", "default");
    EXPECT_EQ(Run(200, [](int) {}), recorded);
    EXPECT_TRUE(ended);
    Config::ENGINE_EDITOR = false;
    EXPECT_EQ(RecordStore::ReadRecord(0, 0), Bytes{9}); // the player's own is back
}

} // namespace
} // namespace pelta
