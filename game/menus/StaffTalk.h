#pragma once

#include "framework/core/Text.h"
#include "game/state/EventState.h"
#include "game/state/FlowState.h"
#include "game/state/StaffState.h"

namespace game {

// How the screens of the staff tell what a choice has led to. Texts come in the player's language.
struct StaffTalk : EventState, FlowState, StaffState {
    // An employee says it; then `back` is the screen.
    static void Answer(int32_t syain, pelta::StringView text, int32_t back);
    // A message, or a question from caption 150 on.
    static void ShowMessage(int32_t caption, int32_t back);
    static constexpr int32_t NoMoney = 52;
    // An event with its picture, in lines of so many characters; `action` follows it.
    static void ShowEvent(pelta::StringView text, int32_t width, int32_t picture, int32_t action = 0);
};

} // namespace game
