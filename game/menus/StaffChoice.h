#pragma once

#include "game/menus/StaffCard.h"
#include "game/state/FlowState.h"
#include "game/state/HiringState.h"
#include "game/state/KeyState.h"
#include "game/state/ScreenNumber.h"

namespace game {

// The player turns over the cards of some people and chooses one of them for something.
struct StaffChoice : StaffPurpose, StaffCard, FlowState, HiringState, KeyState {
    static constexpr int32_t Number = ScreenNumber::StaffChoice;

    static void Draw(pelta::Graphics& g);
    static void Key();

    static void Open(Purpose purpose); // with the first card
    static void ListSeats();           // of all employees, for the choices that go by seat
    static void ListPeople();          // all employees, for the others
    static void Close() { ModeForm = 0; }

private:
    struct Page;
    static const Page& Now();
    static int32_t People();
    static int32_t Person();
};

} // namespace game
