#pragma once

#include "game/state/ConsoleState.h"
#include "game/state/CursorState.h"
#include "game/state/FlowState.h"
#include "game/state/KeyState.h"
#include "game/state/ScreenNumber.h"
#include "game/state/StaffState.h"

namespace pelta {
class Graphics;
} // namespace pelta

namespace game {

// A short notice, or a question that is answered with yes or no.
struct Message : MessageNumber, FlowState, CursorState, KeyState, StaffState, ConsoleState {
    static void Tell(int32_t caption, int32_t back);
    // The answer that is chosen at first: 0 yes, 1 no. With no, touches count once it can have been read.
    static void Ask(int32_t caption, int32_t back, int32_t answer);

    static void Draw(pelta::Graphics& g);
    static void Key();
    static bool BeginsWithNo() { return IsQuestion() && YesNoX != 0; } // see MyFormBase

private:
    static bool IsQuestion() { return ModeCaption >= EndGame; }
    static void DrawText(pelta::Graphics& g);
    static void SayYes();
    static void GiveUp();
    static void DismissEmployee();
    static void RequestLicense();
};

} // namespace game
