#pragma once

#include "game/view/MyFormBase.h"

namespace game {

// A message over another screen. It has buttons, and answers in result_ the chosen one's number, or -1 when
// the player went back.
class SubForm : public MyFormBase {
public:
    SubForm() : MyFormBase(4) {}
    // The buttons are separated by tabs; without any there is one, that can be pressed anywhere. Where it
    // isn't the first that is chosen, touches count once the text can have been read.
    static std::shared_ptr<SubForm> MakeDialog(pelta::StringView text, pelta::StringView buttons = {},
                                               int32_t defaultSelect = 0);
    // Shows nothing, and keeps the screens below it still for so many steps.
    static std::shared_ptr<SubForm> MakeWait(int32_t wait);

    bool isNotModoru_ = false; // set before it is shown: nobody can go back, only press its button

    bool Init() override;
    bool Update() override;
    void Draw(pelta::Graphics& g) override;
    bool ProcessBackKey() override { return true; }
    bool BeginsWithNo() const override { return select_ != 0; }
    // The support knows what opens over a screen by these numbers: 0 a message, 1 a wait, 3 the screens over
    // the office, 4 the question before a picture is shared.
    pelta::String ToString() const override { return u"SubForm:0"; }

protected:
    void InitDialog(pelta::StringView text, pelta::StringView buttons);
    void DrawButtons(pelta::Graphics& g, int32_t y = 153) const;

    pelta::String text_;

private:
    std::vector<pelta::String> selectButtons_;
};

} // namespace game
