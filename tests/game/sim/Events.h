/*
 * Starts a new game without a window and lets a test cause an event and read what is said. Tell()
 * closes what is open, queues the event, has the queue tell it and returns the words through
 * Said(). Game state is static and shared, so tests set it directly before Tell() and look at it
 * afterwards, and the constructor starts a new game for each test.
 */
#pragma once

#include <gtest/gtest.h>

#include "framework/resources/ResourceManager.h"
#include "game/catalogue/NewGame.h"
#include "game/media/Resources.h"
#include "game/sim/Chance.h"
#include "game/sim/EventQueue.h"
#include "game/state/ClockState.h"
#include "game/state/CursorState.h"
#include "game/state/FlowState.h"
#include "game/state/ScreenNumber.h"
#include "game/state/TalkState.h"
#include "platform/engine/Headless.h"
#include "tests/shared/OpenWith.h"
#include "tests/shared/Speak.h"
#include "tests/shared/TemporaryHome.h"

namespace game {

// A company on its first day, in Japanese, to which things happen.
class EventsTest : public platform::HomeTest,
                   protected NewGame,
                   protected EventQueue,
                   protected TalkState,
                   protected CursorState,
                   protected ClockState {
protected:
    EventsTest() {
        OpenWith(device);
        pelta::Speak(u"ja-JP");
        Resources::resGame_ = std::make_shared<pelta::ResourceManager>(); // no picture is looked at
        NewGamePara();
        // Seeded after NewGamePara(), so that a test's draws begin at the same point whatever the
        // new game has drawn.
        Chance::Rnd.SetSeed(1);
    }

    // All that the player reads then, without the ends of lines.
    static pelta::String Tell(int32_t event, int32_t argument = 0, int32_t argument2 = 0) {
        // An open screen or the stage would keep the event waiting in the queue, and the old talk
        // would be read again.
        CloseScreens();
        AddEvent(event, argument, argument2);
        DoEvent();
        return Said();
    }
    static pelta::String Said() {
        pelta::String text;
        // Lines from KaiwaMax on may be left from a longer talk.
        for (int32_t line = 0; line < KaiwaMax; ++line) {
            text += KaiwaLine[line];
        }
        return text;
    }
    static void CloseScreens() {
        FlowState::ModeForm = FlowState::MainMode = 0;
        // Cleared so that an action or sum found after Tell() comes from that event.
        KaiwaNextAction = KaiwaNextShikin = EventNextShikin = 0;
    }
    static bool Has(const pelta::String& text, pelta::StringView part) {
        return text.find(part) != text.npos;
    }

    platform::Headless device;
};

} // namespace game
