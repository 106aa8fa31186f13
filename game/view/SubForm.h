#pragma once

#include "game/view/MyFormBase.h"

namespace game {

// A message over another screen. It has buttons, and answers in result_ the chosen one's number, or -1 when
// the player went back.
class SubForm : public MyFormBase {
public:
    SubForm() : MyFormBase(4) {}
    // The buttons are separated by tabs; without any there is one, that can be pressed anywhere.
    static std::shared_ptr<SubForm> MakeDialog(pelta::StringView text, pelta::StringView buttons = {},
                                               int32_t defaultSelect = 0);

    bool Init() override;
    bool Update() override;
    void Draw(pelta::Graphics& g) override;

private:
    void DrawButtons(pelta::Graphics& g) const;

    pelta::String text_;
    std::vector<pelta::String> selectButtons_;
};

} // namespace game
