#pragma once

#include "game/state/CursorState.h"
#include "game/state/FlowState.h"
#include "game/view/Keys.h"
#include "game/view/MyFormBase.h"

namespace game {

// Hosts the main menu and the screens over the office, or over the title: whichever FlowState::ModeForm and
// ModeMenu name. The world stands still below, but what follows from the player's choices is told. It comes
// with the first of them and goes when none is open any more.
class ScreensForm : public MyFormBase, CursorState, FlowState, KeyState {
public:
    ScreensForm() : MyFormBase(4) {}
    static bool IsNeeded() { return ModeForm != 0 || ModeMenu != 0; }

    bool Init() override;
    bool Update() override;
    void Draw(pelta::Graphics& g) override;
    bool ProcessBackKey() override;
    bool BeginsWithNo() const override;
    pelta::String ToString() const override { return pelta::Text(u"SubForm:3,", ModeForm); }

    static void Key(); // what a key does here
    // What moves by itself on the open screen, and then what follows from the player's choices.
    static void Step();
    // Before the program ends: what the player has begun, and perhaps paid for, runs to its end as if
    // somebody watched it. In the middle of it no game can be saved.
    static void RunToEnd();

private:
    static bool IsLively(); // something moves on the screen by itself
    void DropDiagonals();
    bool RestsArrow();
    void Animate() const;
    void ShowCaptions();

    Keys keys_;
    int32_t padArrowSteps_ = 0;
};

} // namespace game
