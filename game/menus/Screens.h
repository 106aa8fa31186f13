#pragma once

#include <cstdint>

namespace pelta {
class Graphics;
} // namespace pelta

namespace game {

// One of the screens over the office, each in a file of its own: how it looks, and what the keys do on it.
struct Screen {
    // The right soft key closes the screen and the menu with it, does what Key makes of it, or isn't there.
    enum OnBack : int32_t { Closes, Acts, None };

    int32_t Number; // in FlowState::ModeForm
    OnBack Back;
    void (*Draw)(pelta::Graphics& g);
    void (*Key)(); // KeyState::KeyFlag says which
    // What moves by itself, in each update after the keys and before the events.
    void (*Step)() = nullptr;
};

// None for a number that no screen has.
const Screen* FindScreen(int32_t number);

} // namespace game
