#pragma once

#include "framework/app/FormManagerBase.h"

namespace game {

// The game's screens: 20 steps for each second, unless the game asks for more.
class FormManager : public pelta::FormManagerBase {
public:
    static FormManager& GetInstance();

    int32_t loopCounter_ = 0; // the steps; animations go by it
    // The steps in which nobody can have read a question that has come up: half a second.
    int32_t StepsToRead() const { return GetTargetFps() / 2; }

protected:
    void Updated() override { pelta::FormBase::CountUp(loopCounter_); }
    pelta::String EndQuestion() override;
};

} // namespace game
