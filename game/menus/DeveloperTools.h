#pragma once

#include <span>

#include "framework/core/Text.h"

namespace game {

// What developers can make happen, to see how the game deals with it.
struct DeveloperTools {
    struct Tool {
        pelta::StringView Name;
        void (*Use)();
    };
    static std::span<const Tool> Changes(); // of the company, its project and the market
    static std::span<const Tool> Events();

    static void OfferAllApplicants();
    static void MoveTo(int32_t office);
    static void ReleaseTestGame(); // does nothing while eight games sell
    static void ListGames();       // in the log
    static void SendHome();        // everybody
    static void SendToDesks();
    static void ReloadPictures(); // as the archives have them now
};

} // namespace game
