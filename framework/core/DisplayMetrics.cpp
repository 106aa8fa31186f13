#include "framework/core/DisplayMetrics.h"

#include "framework/app/Config.h"
#include "framework/app/IApplication.h"
#include "framework/core/Types.h"
#include "platform/engine/Screen.h"

namespace pelta {

DisplayMetrics::Metrics DisplayMetrics::Metrics::Ask() {
    int32_t width = platform::Screen::Width(), height = platform::Screen::Height();
    if (Config::APPLI_TYPE != Config::APPLITYPE_ANDROID) {
        return {1.6f, 240, width, height};
    }
    IApplication* app = IApplication::GetCurrentApp();
    float resolution = app ? app->GetResolutionScaleRatio() : 100;
    auto scaled = [&](int32_t pixels) { return ToInt(resolution * float(pixels) / 100 + 0.01f); };
    float dpi = platform::Screen::Dpi();
    return {dpi / 160, ToInt(dpi), scaled(width), scaled(height)};
}

DisplayMetrics::Metrics& DisplayMetrics::Current() {
    static Metrics metrics = IApplication::RunOnUiThread(Metrics::Ask);
    return metrics;
}

void DisplayMetrics::Update() { Current() = IApplication::RunOnUiThread(Metrics::Ask); }

} // namespace pelta
