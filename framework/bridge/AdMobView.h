#pragma once

#include "framework/bridge/AdMobPlugin.h"

namespace pelta {

// The banner on the device's screen. There is at most one.
class AdMobView {
public:
    explicit AdMobView(AdMobPlugin::Object admob) : admob_(std::move(admob)) {}

    // Takes it from the screen.
    void Dispose() {
        if (std::exchange(admob_, nullptr)) {
            AdMobPlugin::RemoveAdMobView();
        }
    }

private:
    AdMobPlugin::Object admob_;
};

} // namespace pelta
