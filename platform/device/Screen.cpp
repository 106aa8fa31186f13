// What the application asks about the phone's screen. Here that is the window, without bars or notch.
#include "platform/engine/Screen.h"

#include "platform/device/Classes.h"
#include "platform/engine/Folders.h"

namespace platform {
namespace {

bool IsTablet() {
    return false;
}
int32_t NoBar() {
    return 0;
}
void Fullscreen(bool enable) {}

// Percent by which a logical screen fits, with room added around it; a negative one is kept free.
float GetScaleRatio(int32_t width, int32_t height, int32_t moreWidth, int32_t moreHeight) {
    return std::min(float(Screen::DeviceWidth() + moreWidth) * 100 / float(width),
                    float(Screen::DeviceHeight() + moreHeight) * 100 / float(height));
}

} // namespace

JavaMethods ScreenMethods() {
    return {Java("isTablet", IsTablet),
            Java("getSystemBarHeight", NoBar),
            Java("getStatusBarHeight", NoBar),
            Java("getStatusBarPosition", NoBar),
            Java("fullscreen", Fullscreen),
            Java("getAppWidth", Screen::DeviceWidth),
            Java("getAppHeight", Screen::DeviceHeight),
            Java("getScaleRatio", GetScaleRatio),
            Java("getPackageName", PackageName)};
}

} // namespace platform
