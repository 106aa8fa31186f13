/*
 * Works out the height a banner takes and moves the banner. Fixed sizes are computed from the
 * screen's density, the smart one is asked of the device, and a new position is stored before the
 * banner is taken away.
 */
#include "framework/bridge/AdMobView.h"

#include "framework/bridge/PeltaPlugin.h"
#include "framework/core/DisplayMetrics.h"
#include "platform/engine/Screen.h"

namespace pelta {

int32_t AdMobView::GetDeviceHeight() {
    constexpr float Height = 50; // for a screen with 160 dpi
    if (Config::AD_SIZE != SMART_BANNER) {
        // The cast cuts the fraction off: a density of 2.625 gives 131.25, so 131.
        return int32_t(DisplayMetrics::Density() * Height);
    }
    return admob_ ? AdMobPlugin::Call<int32_t>(*admob_, "getAdHeight") : 0;
}

int32_t AdMobView::GetAdHeight() {
    return platform::Screen::Scaled(GetDeviceHeight());
}

void AdMobView::SetAdmobPosition(int32_t position) {
    const std::string text = std::to_string(position);
    PeltaPlugin::PutPreference(u"ADMOB_POSITION", Bytes(text.begin(), text.end()));
    RemoveFromCanvas();
}

} // namespace pelta
