#pragma once

#include "game/state/Values.h"

namespace game {

// What happens next: events in their order, and what has happened before.
struct EventState {
    static inline constinit Ints<32> EventMode{}, EventTemp{}, EventTemp2{}; // number (0 free) and arguments
    static inline constinit int32_t EventMax = 0;                            // those that wait
    static inline constinit int32_t EventSuzi = 0, EventSuzi2 = 0; // arguments of the one that plays
    static inline constinit Ints<200> EventCall{};
    static inline constinit pelta::Table<int16_t, 30> HelpTalk{};
    static inline constinit pelta::Table<int16_t, 80> NewsTalk{};

    // The event's window: what comes after it, what it costs, and how it looks.
    static inline constinit int32_t EventModoriForm = 0, EventActionMode = 0;
    static inline constinit int32_t EventNextShikin = 0, EventNextShikinMode = 0;
    static inline constinit int32_t EventNextGraph = 0,
                                    EventNextLoad = 0; // another picture, from which page on
    static inline constinit int32_t EventGraphic = 0, EventHyouzyou = 0, EventStringCenter = 0;
    static inline constinit Ints<4> EventGraphAnime{};
    static inline constinit int32_t EventTextTime = 0, EventJumpY = 0, EventJumpPower = 0;
    static inline constinit int32_t EventYesNo = -1; // -1: it asks nothing
    static inline constinit pelta::String eventString_{};
    static inline constinit pelta::String NewsTitle{};
};

} // namespace game
