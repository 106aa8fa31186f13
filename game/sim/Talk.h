#pragma once

#include "game/state/TalkState.h"

namespace game {

// Fills the conversation's pages and the bar's messages.
struct Talk : TalkState {
    // The secretary says it; then `back` is the screen.
    static void AddKaiwa(pelta::StringView text, int32_t back);
    // Without a speaker. Window 0 only fills the lines, for the screen that shows them itself.
    static void AddKaiwa(pelta::StringView text, int32_t back, int32_t window, int32_t width, int32_t height);
    static void AddKaiwa(pelta::StringView text, int32_t back, int32_t window, int32_t width, int32_t height,
                         pelta::StringView name, int32_t face, int32_t body);
    // A conversation of the talk table.
    static void AddKaiwaTalkData(pelta::StringView tag, pelta::StringView arguments);
    static int32_t GetTalkIndex(pelta::StringView tag); // -1: there is none
    static pelta::String GetHumanTalkName(int32_t speaker);

    static void AddMessage(pelta::StringView text, int32_t icon = -1);
};

} // namespace game
