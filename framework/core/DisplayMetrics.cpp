#include "framework/core/DisplayMetrics.h"

#include "framework/core/Config.h"
#include "framework/core/Types.h"
#include "framework/core/UiThread.h"
#include "platform/engine/Screen.h"

namespace pelta {

DisplayMetrics::Metrics& DisplayMetrics::Current() {
    if (!metrics_.known) {
        Update();
    }
    return metrics_;
}

void DisplayMetrics::Update() {
    UiThread::Run([] {
        using platform::Screen;
        const bool device = Config::APPLI_TYPE == Config::APPLITYPE_ANDROID;
        // Players can't have texts larger, and dots are square.
        metrics_.density = metrics_.scaledDensity = device ? Screen::Dpi() / 160 : 1.6f;
        metrics_.xdpi = metrics_.ydpi = device ? Screen::Dpi() : 1.6f;
        metrics_.dpi = device ? ToInt(Screen::Dpi()) : 240;
        metrics_.width = Screen::Width();
        metrics_.height = Screen::Height();
        metrics_.known = true;
    });
}

} // namespace pelta
