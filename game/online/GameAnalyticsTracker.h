#pragma once

#include "framework/bridge/AnalyticsTracker.h"

namespace game {

// Counts the game's own pages: "share" when the player has shared a picture.
class GameAnalyticsTracker {
public:
    static constexpr pelta::StringView PROPERTY_ID = u"UA-64190315-9";

    static void TrackPageView(bool packageName, const std::vector<pelta::String>& parts) {
        pelta::AnalyticsTracker::TrackPageView(packageName, PROPERTY_ID, parts);
    }
};

} // namespace game
