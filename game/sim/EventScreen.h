#pragma once

#include "game/state/EventState.h"

namespace game {

// The screen on which an event is told, with a large picture.
struct EventScreen : EventState {
    enum Picture : int32_t { GoodNews, BadNews, Idea, ShopQueue, Expo, Stage, SoloWork, Meeting, Magazine };
    // How the staff look in the picture of an idea, as EventHyouzyou has it.
    enum Face : int32_t { Calm, Glad, Astonished };
    // What follows when the player leaves it, as EventActionMode has it.
    enum Action : int32_t {
        OfferMove = 2,
        Congratulate = 3,
        LeaveLicence = 5,
        LightsOn = 6,
        LosePoints = 7, // that a customer's project had; GrowthState::ChosenPoint says how many
        LoseBugs = 8,
    };

    // The text shows in pages of three lines, and then the office. Good and bad news come with their jingle.
    static void Show(pelta::StringView text, int32_t picture);
    static void ShowQuietly(pelta::StringView text, int32_t picture);
    static void SetPicture(int32_t picture);
    // Opens any screen that the player didn't ask for: the key that is held does nothing there.
    static void Open(int32_t screen);
};

} // namespace game
