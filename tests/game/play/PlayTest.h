/*
 * Puts each test at the start of a new game, in Japanese and with the same random seed, so that a
 * failure can be repeated.
 */
#pragma once

#include <gtest/gtest.h>

#include "framework/resources/ResourceManager.h"
#include "game/catalogue/NewGame.h"
#include "game/media/Resources.h"
#include "game/sim/Chance.h"
#include "game/state/ClockState.h"
#include "game/state/FlowState.h"
#include "platform/engine/Headless.h"
#include "tests/shared/Player.h"
#include "tests/shared/Speak.h"
#include "tests/shared/TemporaryHome.h"

namespace game {

// A new company that plays without a screen.
class PlayTest : public platform::HomeTest, protected NewGame, protected ClockState, protected FlowState {
protected:
    PlayTest() {
        pelta::Speak(u"ja-JP");
        Resources::resGame_ = std::make_shared<pelta::ResourceManager>(); // no pictures
        Chance::Rnd.SetSeed(1);
        NewGamePara();
        GameInstall = GameStart = 1;
    }

    // Members are made before the constructor's body runs, so the device is there when that body
    // sets up the game.
    platform::Headless device;
};

} // namespace game
