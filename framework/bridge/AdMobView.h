#pragma once

#include "framework/bridge/AdMobPlugin.h"

namespace pelta {

// The banner on the device's screen. There is at most one.
class AdMobView {
public:
    // Sizes of the banner, for Config::AD_SIZE.
    static constexpr int32_t BANNER = 0, FULL_BANNER = 1, LEADERBOARD = 2, MEDIUM_RECTANGLE = 3,
                             SMART_BANNER = 4, WIDE_SKYSCRAPER = 5, SAFEAREA_BANNER = 6;

    explicit AdMobView(AdMobPlugin::Object admob) { admob_ = std::move(admob); }

    void Start() { AdMobPlugin::Start(admob_); }
    bool IsStart() const { return AdMobPlugin::IsStart(admob_); }
    bool IsLoad() const { return AdMobPlugin::IsLoad(admob_); }
    // Takes the banner from the screen.
    void Dispose() {
        if (std::exchange(admob_, nullptr)) {
            AdMobPlugin::RemoveAdMobView();
        }
    }

    // What a banner covers, in pixels of the game, whether one is shown or not. Only the smart one knows its
    // height, while it is there.
    static int32_t GetAdHeight();
    static int32_t GetDeviceHeight(); // in the device's own pixels
    // Where the banner lies. It's made anew there.
    static void SetAdmobPosition(int32_t position);
    static inline Upcall<void()> RemoveFromCanvas;

private:
    static inline AdMobPlugin::Object admob_;
};

} // namespace pelta
