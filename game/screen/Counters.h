#pragma once

#include "game/state/FlowState.h"
#include "game/state/KeyState.h"
#include "game/state/ProjectState.h"

namespace pelta {
class Graphics;
}

namespace game {

// Numbers made of pictures. When one rises its digits hop, the ones first; while a value burns, its icon
// shakes.
struct Counters : ProjectState, KeyState, FlowState {
    // The values: 0 to 3 those of the project, 4 its bugs, 6 the research data.
    static constexpr int32_t Bugs = 4, Research = 6;
    static constexpr int32_t Black = 139, Red = 150; // rows of the sheet

    static void Step(); // once in every frame that shows them
    static int32_t Shake(int32_t value) { return shake_[value]; }

    static int32_t Length(int32_t number); // digits
    // The last three digits, with the ones at x. `value` is the one that hops, -1 for none.
    static void Draw(pelta::Graphics& g, int32_t number, int32_t x, int32_t y, int32_t value = -1,
                     int32_t row = Black);

private:
    static int32_t Hop(int32_t& step);

    static inline constinit Ints<7, 2> hop_{}; // of the ones and the tens
    static inline constinit Ints<7> shake_{};
};

} // namespace game
