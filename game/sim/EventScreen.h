#pragma once

#include "game/state/EventState.h"

namespace game {

// The screen on which an event is told, with a large picture.
struct EventScreen : EventState {
    enum Picture : int32_t { GoodNews, BadNews, Idea, ShopQueue, Expo };

    // The text shows in pages of three lines, and then the office. Good and bad news come with their jingle.
    static void Show(pelta::StringView text, int32_t picture);
    static void SetPicture(int32_t picture);
    // Any screen that the player didn't ask for: the key that is held does nothing there.
    static void Open(int32_t screen);
};

} // namespace game
