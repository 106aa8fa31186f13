/*
 * Lets a test play the menus without a window: it calls the key and step functions of whichever
 * screen ModeForm names, and reads the results from the shared static state that the fixture
 * inherits. A test opens a screen by setting ModeForm, presses keys, and runs steps where a screen
 * or the event queue has to go on. The checks for talks and messages then put ModeForm back
 * themselves, so that the test can continue from the screen below.
 */
#pragma once

#include <gtest/gtest.h>

#include "framework/text/Language.h"
#include "game/catalogue/NewGame.h"
#include "game/menus/Screens.h"
#include "game/sim/Chance.h"
#include "game/sim/EventQueue.h"
#include "game/state/CursorState.h"
#include "game/state/FlowState.h"
#include "game/state/GrowthState.h"
#include "game/state/HiringState.h"
#include "game/state/KeyState.h"
#include "game/state/PeopleState.h"
#include "game/state/ScreenNumber.h"
#include "game/state/TalkState.h"
#include "platform/engine/Headless.h"
#include "tests/shared/TemporaryHome.h"

namespace game {

using enum GameKey::Flag;

// A new company with a president and two employees. The test presses keys on the screen that is open; none is
// drawn.
class CompanyTest : public platform::HomeTest,
                    public NewGame,
                    public CursorState,
                    public FlowState,
                    public GrowthState,
                    public HiringState,
                    public PeopleState,
                    public TalkState {
protected:
    CompanyTest() {
        NewGamePara();
        // A fixed seed makes whatever draws from Chance::Rnd come out the same in each run.
        Chance::Rnd.SetSeed(1);
        // This is the person's number, taken from seat 1, and not the seat itself. Seat 0 is the
        // president's.
        employee = ZisyaSyain[1];
    }

    // Handles the key at once and nothing more: no step runs and no event is taken from the queue.
    // Call Steps() for those.
    static void Press(int32_t key) {
        KeyState::KeyFlag = key;
        pelta::Deref(FindScreen(ModeForm)).Key();
    }
    static void Steps(int32_t count) {
        for (; count > 0; --count) {
            // The screen is looked up again in each round, since a step or an event may have
            // opened another. Screens without a Step are passed over, but the event queue still
            // moves on.
            if (const Screen* screen = FindScreen(ModeForm); screen && screen->Step) {
                screen->Step();
            }
            EventQueue::DoEvent();
        }
    }
    // What somebody says, or an event's text.
    static pelta::String Said() {
        pelta::String text;
        for (int32_t line = 0; line < KaiwaMax; ++line) {
            text += KaiwaLine[line];
        }
        return text;
    }
    // Closes the talk by setting ModeForm, not by pressing keys, so whatever would follow at the
    // talk's end doesn't happen. The lines are joined without a break, so part may run from one
    // line into the next.
    static void ExpectTalk(int32_t back, pelta::StringView part) {
        EXPECT_EQ(ModeForm, ScreenNumber::Conversation);
        EXPECT_EQ(KaiwaMoforiForm, back);
        EXPECT_NE(Said().find(part), pelta::String::npos) << pelta::ToUtf8(Said());
        ModeForm = back;
    }
    static void ExpectMessage(int32_t caption, int32_t back) {
        EXPECT_EQ(ModeForm, ScreenNumber::Message);
        EXPECT_EQ(ModeCaption, caption);
        EXPECT_EQ(ModeFormBack, back);
        ModeForm = back;
    }
    // Opens the choice of an employee for something.
    static void OpenChoice(int32_t page, std::initializer_list<int32_t> people) {
        // The two lists count differently: KoyoList holds people's numbers, List holds seats. With
        // seats 1 and 2 taken, List becomes {1, 2}; the president in seat 0 is left out, and so
        // are empty seats, which are negative.
        KoyoListMax = 0;
        for (int32_t syain : people) {
            KoyoList[KoyoListMax++] = syain;
        }
        ListMax = 0;
        for (int32_t seat = 1; seat < KaishaZisyaMax; ++seat) {
            if (ZisyaSyain[seat] >= 0) {
                List[ListMax++] = seat;
            }
        }
        StatusX = StatusY = FormX = FormY = 0;
        FormPageNow = page;
        ModeForm = ScreenNumber::StaffChoice;
    }
    // Somebody who can be hired.
    static int32_t Applicant(int32_t which = 0) {
        for (int32_t syain = 1; syain < SyainMax; ++syain) {
            // which is counted down only for somebody who fits, because && stops before it
            // otherwise. With which = 1 the first who fits is passed over and the second returned;
            // if too few fit, the result is -1.
            if (SyainSyurui[syain] == 0 && SyainEnabled[syain] == 1 && which-- == 0) {
                return syain;
            }
        }
        return -1;
    }

    platform::Headless device;
    int32_t employee;
};

} // namespace game
