#pragma once

#include "game/state/Values.h"

namespace game {

// Where the player stands on the screens over the office.
struct CursorState {
    static inline constinit int32_t FormX = 0, FormY = 0;        // column and row
    static inline constinit int32_t FormPageNow = 0;             // page or tab
    static inline constinit int32_t StatusX = 0, StatusY = 0;    // the second choice of a screen
    static inline constinit int32_t FormTime = 0, FormTime2 = 0; // frames since the screen or its step opened
    static inline constinit int32_t FormUnload = 0; // 1: nothing moves any more, and select goes on
    static inline constinit int32_t YesNoX = 0;     // 0 yes, 1 no
    static inline constinit int32_t TitleTime = 0;
    static inline constinit int32_t HelpX = 0;

    static inline constinit int32_t MenuSubY = 0, MenuSubTime = 0; // the main menu's second list
    static inline constinit Ints<5> MenuTime{};

    // Rows of the table that the screen lists, and a second list of the staff's screens.
    static inline constinit Ints<256> List{}, JobList{};
    static inline constinit int32_t ListMax = 0, JobListMax = 0;

    // What each screen remembers of StatusX, StatusY, FormX and FormY while it is closed.
    static inline constinit Ints<64> FormStatusX{}, FormStatusY{}, FormPageX{}, FormPageY{};
};

} // namespace game
