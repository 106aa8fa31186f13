#pragma once

#include <cstdlib>
#include <string>
#include <thread>

#include "framework/core/JThread.h"
#include "game/app/Main.h"
#include "game/screen/TitleForm.h"
#include "game/sim/Chance.h"
#include "game/state/CursorState.h"
#include "game/state/FlowState.h"
#include "game/view/FormManager.h"
#include "game/view/GameView.h"
#include "game/view/SurfaceManager.h"
#include "platform/engine/Error.h"
#include "platform/engine/Headless.h"
#include "platform/engine/Input.h"
#include "tests/shared/ErrorsFail.h"
#include "tests/shared/Look.h"
#include "tests/shared/TemporaryHome.h"

namespace game {

// The real program on a device of its own, led by keys and touches. One frame is one step of the game.
class Driver : public platform::HomeTest {
protected:
    // The screen is painted only for people who look; a test that reads the picture switches painting on.
    explicit Driver(int width = 720, int height = 840) : device(width, height) {
        device.Painted = std::getenv("GAME_PICTURES") != nullptr;
    }
    // A worker that was started may not have begun yet. What it asks is still there now.
    void TearDown() override { EndWorkers(); }

    // From the start of the program to the title.
    void OpenTitle() {
        if (pelta::JThread::IsAborted()) { // the loader would never begin
            throw platform::Error("The program starts only once in a process: tests/shared/Apart.h lends "
                                  "another one.");
        }
        device.Open([] { return std::make_unique<Main>(); });
        while (!IsOnTop<TitleForm>() && Steps()) {
            std::this_thread::yield(); // to the loader
        }
        Steps(10); // the first touches of a screen don't count
        Chance::Rnd.SetSeed(1); // whatever loading took
    }
    // From the title to the office of a new company, where nobody talks any more.
    void OpenOffice(const std::string& company = "Pico") {
        platform::Headless::AnswerText(company);
        while (CursorState::StatusY != 0) {
            Press(platform::KeyUp);
        }
        Press('z');
        Steps(10);
        LeaveTalks();
    }
    // Presses select until the office is quiet.
    void LeaveTalks() {
        for (int quiet = 0; quiet < 10; ++quiet) {
            if (FlowState::ModeForm != 0) {
                Press('z');
                quiet = 0;
            }
            Steps();
        }
    }

    // Answers false once the program has ended.
    bool Steps(int count = 1) { return device.Frames(count, Step); }
    // The clock hardly moves meanwhile, however long a server takes: its requests don't time out.
    void WaitFor(const std::function<bool()>& event) {
        while (!event() && device.Frames(1, 0.0001)) {
            std::this_thread::yield();
        }
        Steps(10); // the first touches of a screen don't count
    }
    template <class Form> void WaitFor() {
        WaitFor([] { return IsOnTop<Form>(); });
    }
    // The end of a test in which the player has left a screen: what it had begun mustn't outlive the server,
    // the store or the client that it asks.
    static void EndWorkers() {
        EXPECT_TRUE(pelta::JThread::AbortAll(600'000, pelta::IApplication::ExecuteUIMethods));
    }
    void Press(int key) { device.Press(key, Step); }
    // A place in the square of 240 pixels in the middle of the view.
    void Tap(int x, int y) {
        const auto [left, top, scale] = Square();
        device.Tap(left + float(x) * scale, top + float(y) * scale, Step);
    }
    // Until device.TouchUp.
    void TouchDown(int x, int y) {
        const auto [left, top, scale] = Square();
        device.TouchDown(left + float(x) * scale, top + float(y) * scale);
        Steps(2);
    }

    void Look(const std::string& name) const { platform::Look(device, name); }

    template <class Form> static bool IsOnTop() {
        return dynamic_cast<Form*>(FormManager::GetInstance().GetTopForm().get()) != nullptr;
    }

    pelta::ErrorsFail errors;
    platform::Headless device;

private:
    static constexpr double Step = 0.05;

    struct Place {
        float Left, Top, Scale;
    };
    static Place Square() {
        const GameView& view = pelta::Deref(SurfaceManager::view_);
        const float scale = view.GetScaleRatio() / 100;
        return {float(view.GetX()) + float((view.GetGameWidth() - 240) / 2) * scale,
                float(view.GetY()) + float((view.GetGameHeight() - 240) / 2) * scale, scale};
    }
};

} // namespace game
