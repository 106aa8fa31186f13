#pragma once

#include <vector>

#include "game/state/Values.h"

namespace game {

// The conversation, and the messages in the bar below.
struct TalkState {
    static inline constinit Texts<80> KaiwaLine{};
    static inline constinit int32_t KaiwaMax = 0, KaiwaPage = 0, KaiwaTime = 0;
    static inline constinit pelta::String KaiwaName{};
    static inline constinit int32_t KaiwaFaceG = 0, KaiwaBodyG = 0;
    static inline constinit int32_t KaiwaMoforiForm = 0; // the screen after it
    static inline constinit int32_t KaiwaNextAction = 0; // what it leads to, 0 for nothing
    static inline constinit int32_t KaiwaNextShikin = 0, KaiwaNextShikinMode = 0;

    // Speakers who are no staff.
    static inline constinit int32_t KaiwaHumanSetMax = 0, KaiwaHumanSetIndex = 0;
    static inline constinit Texts<16> KaiwaHumanSetName{};
    static inline constinit Ints<16> KaiwaHumanSetFaceG{}, KaiwaHumanSetBodyG{};

    static inline constinit Texts<16> MessageText{};
    static inline constinit Ints<16> MessageTime{}, MessageMaxTime{}; // frames left (0 free), of how many
    static inline constinit Ints<16> MessageGraph{};                  // icon, -1 for none
};

} // namespace game
