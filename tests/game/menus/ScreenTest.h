/*
 * Drives the menu screens by calling their key handlers directly, with no forms, drawing or real
 * input. Press hands a key to the screen that ModeForm names, and as a key can change ModeForm,
 * the next one may go to another screen. Listen uses this to go through a conversation. Chance
 * gets a fixed seed so that results repeat.
 */
#pragma once

#include <gtest/gtest.h>

#include "framework/resources/ResourceManager.h"
#include "game/media/Resources.h"
#include "game/menus/Screens.h"
#include "game/sim/Chance.h"
#include "game/sim/Talk.h"
#include "game/state/FlowState.h"
#include "game/state/KeyState.h"
#include "game/state/ScreenNumber.h"
#include "platform/engine/Headless.h"
#include "tests/shared/ErrorsFail.h"
#include "tests/shared/OpenWith.h"
#include "tests/shared/Speak.h"
#include "tests/shared/TemporaryHome.h"

namespace game {

// The screens without the forms around them.
class ScreenTest : public platform::HomeTest {
protected:
    using enum GameKey::Flag;

    ScreenTest() {
        OpenWith(device);
        pelta::Speak(u"ja-JP");                                           // whatever the system speaks
        Resources::resGame_ = std::make_shared<pelta::ResourceManager>(); // no pictures
        Chance::Rnd.SetSeed(1);
        pelta::Speak(u"ja-JP");
    }

    static void Press(int32_t key) {
        // Screens read the key from this shared field, so it has to be set before Key is called.
        // ModeForm must name a screen.
        KeyState::KeyFlag = key;
        FindScreen(FlowState::ModeForm)->Key();
    }
    // Hears what is being said to its end; all of it.
    static pelta::String Listen() {
        const pelta::String text = Spoken();
        // Four lines make a page and a page takes two presses: five lines give (5 + 3) / 4 = 2
        // pages and four presses. The text is fetched before, as the presses lead away from it.
        const int32_t pages = (TalkState::KaiwaMax + 3) / 4;
        for (int32_t i = 0; i < 2 * pages; ++i) {
            EXPECT_EQ(FlowState::ModeForm, ScreenNumber::Conversation);
            Press(Select);
        }
        return text;
    }
    static pelta::String Spoken() {
        pelta::String text;
        for (int32_t line = 0; line < TalkState::KaiwaMax; ++line) {
            // Lines are joined without a break, so a phrase is found even where it runs over the
            // end of a line.
            text += TalkState::KaiwaLine[line];
        }
        return text;
    }

    // Declared before the device, so it is constructed first and still there while the device is
    // destroyed.
    pelta::ErrorsFail errors;
    platform::Headless device;
};

} // namespace game
