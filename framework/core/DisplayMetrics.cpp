#include "framework/core/DisplayMetrics.h"

#include "framework/app/Config.h"
#include "framework/app/IApplication.h"
#include "framework/core/Types.h"
#include "platform/engine/Screen.h"

namespace pelta {

const DisplayMetrics::Metrics& DisplayMetrics::Current() {
    if (!metrics_.known) {
        Update();
    }
    return metrics_;
}

void DisplayMetrics::Update() {
    IApplication::RunOnUiThread([] {
        using platform::Screen;
        const bool device = Config::APPLI_TYPE == Config::APPLITYPE_ANDROID;
        IApplication* app = IApplication::GetCurrentApp();
        const float resolution = device && app ? app->GetResolutionScaleRatio() : 100;
        auto scaled = [&](int32_t pixels) { return ToInt(resolution * float(pixels) / 100 + 0.01f); };
        metrics_.density = device ? Screen::Dpi() / 160 : 1.6f;
        metrics_.dpi = device ? ToInt(Screen::Dpi()) : 240;
        metrics_.width = scaled(Screen::Width());
        metrics_.height = scaled(Screen::Height());
        metrics_.known = true;
    });
}

} // namespace pelta
