#pragma once

#include "game/app/MyFormBase.h"

namespace game {

// For the maker's support: shows what went wrong to a player who was asked to look. It opens when "#" is held
// as an error ends the game.
class SpForm : public MyFormBase {
public:
    explicit SpForm(const std::exception& error);

    bool Init() override;
    bool Update() override;
    void Draw(pelta::Graphics& g) override;

private:
    pelta::String text_;
};

} // namespace game
