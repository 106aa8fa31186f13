#pragma once

#include <array>

#include "framework/core/Finally.h"
#include "framework/core/JSystem.h"

namespace pelta {
class Graphics;
}

namespace game {

// How long the main screen takes, which developers can have written over it (DebugState::DM_On).
class TimingPanel {
public:
    // Each measures the rest of its caller's work.
    static auto MeasureUpdate() {
        return pelta::Finally([begin = Now()] { update_time = Now() - begin; });
    }
    static auto MeasureDraw() {
        return pelta::Finally([begin = Now()] {
            const int64_t end = Now();
            draw_time = end - begin;
            cycle_time = end - std::exchange(old_time, end);
        });
    }
    // In milliseconds: the last update, the last draw, and the time between the ends of the last two; then
    // how many frames a second there are, and how many there should be.
    static std::array<int64_t, 5> Figures();
    static void Draw(pelta::Graphics& g);

private:
    static int64_t Now() { return pelta::JSystem::UptimeMillis(); }

    static inline constinit int64_t update_time = 0, draw_time = 0, cycle_time = 0;
    static inline constinit int64_t old_time = 0; // when the last draw ended
};

} // namespace game
