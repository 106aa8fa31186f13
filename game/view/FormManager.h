#pragma once

#include "framework/app/FormManagerBase.h"

namespace game {

// The game's screens: 20 steps for each second, unless the game asks for more.
class FormManager : public pelta::FormManagerBase {
public:
    static FormManager& GetInstance();
    // The lines of the question before quitting, where storage refuses the game.
    static constexpr pelta::StringView EndUnsaved[] = {u"オートセーブできませんでした",
                                                       u"それでも終了しますか？"};

    int32_t loopCounter_ = 0; // the steps; animations go by it

protected:
    void Updated() override { pelta::FormBase::CountUp(loopCounter_); }
    pelta::String EndQuestion() override;
};

} // namespace game
