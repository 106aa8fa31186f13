/*
 * Declares the callbacks by which the framework starts, steps, draws and ends the game, and gets
 * its screens.
 */
#pragma once

#include "framework/app/IApplication.h"

namespace game {

// The game's application object.
class Main : public pelta::IApplication {
public:
    pelta::FormManagerBase* GetFormManager() override;

protected:
    void OnAwake() override;
    void OnCreate() override;
    void OnUpdate() override;
    void OnDraw() override;
    void OnDestroy() override;
};

} // namespace game
