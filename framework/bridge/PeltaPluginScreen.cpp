// The screen's size, bars and notch.
#include "framework/bridge/AdMobView.h"
#include "framework/bridge/DeviceFact.h"
#include "framework/bridge/PeltaPlugin.h"
#include "framework/bridge/PluginBase.h"
#include "framework/core/Size.h"
#include "platform/engine/Screen.h"

namespace pelta {
namespace {

using Sides = std::array<int32_t, 2>; // width, height

// Newer systems draw the status bar apart from the application's screen.
bool HasNoStatusBar() {
    return Config::APPLI_TYPE == Config::APPLITYPE_STEAM ||
           (Config::APPLI_TYPE == Config::APPLITYPE_ANDROID && PeltaPlugin::GetSDK() > 25);
}

DeviceFact<int32_t> systemBarHeight, statusBarPosition;
DeviceFact<Sides> appSize;
Sides lastScreen{}; // touched on the UI thread only

Sides AskAppSize() {
    if (!PluginBase::OnDevice()) {
        return {platform::Screen::Width(), platform::Screen::Height()};
    }
    bool wholeHeight = PeltaPlugin::GetSDK() >= 26 && Config::BUILD_TYPE == Config::BUILDTYPE_SUGO;
    return {platform::Screen::Scaled(PluginBase::Utility<int32_t>("getAppWidth")),
            wholeHeight ? platform::Screen::Height()
                        : platform::Screen::Scaled(PluginBase::Utility<int32_t>("getAppHeight"))};
}

Sides AppSize() {
    if (Config::ENGINE_EDITOR) {
        appSize.Forget();
    }
    return appSize.Get(AskAppSize);
}

// A scale ratio and what it was reckoned from. Every drawing asks for it, so it is kept for the rest of the
// frame.
struct ScaleRatio {
    Sides screen{}, application{};
    int32_t frame = -1;
    float ratio = 0;
    bool operator==(const ScaleRatio&) const = default;
};
ScaleRatio lastScale;
std::mutex scaleLock;

float AskScaleRatio(Sides screen, Sides application) {
    if (PluginBase::OnDevice()) {
        // Where the device shows a banner, the game leaves it its place.
        const int32_t banner = Config::ADMOB_ENABLE ? AdMobView::GetDeviceHeight() : 0;
        return PluginBase::Utility<float>("getScaleRatio", screen[0], screen[1], 0, -banner) *
               platform::Screen::Resolution() / 100;
    }
    return std::min(float(application[0]) * 100 / float(screen[0]),
                    float(application[1]) * 100 / float(screen[1]));
}

} // namespace

int32_t PeltaPlugin::GetWidth() {
    return UiThread::Run(
        [] { return lastScreen[0] = fepPanelOpen_ ? lastScreen[0] : platform::Screen::Width(); });
}
int32_t PeltaPlugin::GetHeight() {
    return UiThread::Run(
        [] { return lastScreen[1] = fepPanelOpen_ ? lastScreen[1] : platform::Screen::Height(); });
}
int32_t PeltaPlugin::GetAppWidth() {
    return AppSize()[0];
}
int32_t PeltaPlugin::GetAppHeight() {
    return AppSize()[1];
}

// A phone's screen only turns, but a window can take any size between two frames.
void PeltaPlugin::UpdateAppSize() {
    static Sides seen{};
    UiThread::Run([] {
        Sides now{GetWidth(), GetHeight()};
        if (std::exchange(seen, now) != now) {
            appSize.Forget();
            systemBarHeight.Forget();
        }
    });
}

void PeltaPlugin::ResetAppSize() {
    appSize.Forget();
    AppSize();
}
void PeltaPlugin::ResetResolution() {
    appSize.Forget();
    std::lock_guard guard(scaleLock);
    lastScale.frame = -1;
}

int32_t PeltaPlugin::GetSystemBarHeight() {
    return systemBarHeight.Get([] {
        return PluginBase::OnDevice()
                   ? platform::Screen::Scaled(PluginBase::Utility<int32_t>("getSystemBarHeight"))
                   : 0;
    });
}

int32_t PeltaPlugin::GetStatusBarHeight() {
    if (HasNoStatusBar() || !PluginBase::OnDevice() || GetEngineVarsion() <= 529) {
        return 0;
    }
    return UiThread::Run([] {
        return std::max(0, platform::Screen::Scaled(PluginBase::Utility<int32_t>("getStatusBarHeight")));
    });
}

int32_t PeltaPlugin::GetStatusBarPosition() {
    if (HasNoStatusBar()) {
        return 0;
    }
    return statusBarPosition.Get([] { return PluginBase::UtilityOnDevice<int32_t>("getStatusBarPosition"); });
}

void PeltaPlugin::Fullscreen(bool enable) {
    if (Config::FULLSCREEN) {
        return;
    }
    UiThread::Run([&] {
        platform::Screen::SetFullscreen(enable);
        PluginBase::UtilityOnDevice("fullscreen", enable);
    });
}

bool PeltaPlugin::IsFullscreen() {
    return UiThread::Run(platform::Screen::IsFullscreen);
}

float PeltaPlugin::GetScaleRatio(int32_t width, int32_t height) {
    ScaleRatio scale{{width, height}, AppSize(), UiThread::GetTotalFrames()};
    {
        std::lock_guard guard(scaleLock);
        scale.ratio = lastScale.ratio;
        if (scale == lastScale) {
            return scale.ratio;
        }
        // The game keeps its scale while the panel's keyboard covers a part of it.
        if (fepPanelOpen_ && lastScale.ratio > 0) {
            int side = Config::LANDSCAPE_GAME ? 1 : 0;
            return lastScale.ratio * float(scale.screen[side]) / float(lastScale.screen[side]);
        }
    }
    scale.ratio = UiThread::Run([&] { return AskScaleRatio(scale.screen, scale.application); });
    std::lock_guard guard(scaleLock);
    lastScale = scale;
    return scale.ratio;
}

Size PeltaPlugin::GetSteamScreenSize() {
    return UiThread::Run([]() -> Size {
        int32_t width = platform::Screen::Width(), height = platform::Screen::Height();
        if (ScreenLimit && height * 250 / 100 < width) {
            return {height * 250 / 100, height};
        }
        return {width, width < height * 100 / 75 ? width * 75 / 100 : height};
    });
}

bool PeltaPlugin::IsBezelless() {
    // In the editor a screen of this size stands for one with a notch.
    return GetModel() == u"CPH1851" || (Config::ENGINE_EDITOR && GetWidth() * GetHeight() == 1125 * 2436);
}

std::optional<std::array<int32_t, PeltaPlugin::SAFEAREA_MAX>> PeltaPlugin::GetSafeArea() {
    if (!IsBezelless()) {
        return std::nullopt;
    }
    return GetWidth() < GetHeight() ? std::array{0, 44, 0, 34} : std::array{44, 0, 44, 21};
}

int32_t PeltaPlugin::GetSensorHousing() {
    if (!IsBezelless()) {
        return 0;
    }
    if (GetWidth() <= GetHeight()) {
        return 2;
    }
    if (Config::ENGINE_EDITOR) {
        return sensorHousingAlignment;
    }
    return UiThread::Run(platform::Screen::GetOrientation) == platform::Orientation::LandscapeLeft ? 1 : 3;
}

} // namespace pelta
