#pragma once

#include "game/app/Main.h"
#include "game/view/FormManager.h"
#include "game/view/MyFormBase.h"
#include "platform/engine/Headless.h"

namespace game {

// Opens the whole program with a screen of the test's own. The first one is replaced before it loads the game:
// its thread would change the state that the test is about.
inline void OpenWith(platform::Headless& device,
                     const std::shared_ptr<MyFormBase>& screen = std::make_shared<MyFormBase>(1)) {
    device.Open([] { return std::make_unique<Main>(); });
    device.Frames();
    FormManager::GetInstance().ChangeCurrentForm(screen);
    device.Frames();
}

} // namespace game
