// The phone's clock, battery and vibrator, and the texts that it keeps for the application.
#include <SDL2/SDL_power.h>

#include "platform/device/Classes.h"
#include "platform/engine/Clock.h"
#include "platform/engine/Input.h"

namespace platform {
namespace {

// The time that was set goes on by what has passed since, whatever happens to the machine's date.
std::optional<int64_t> timeAtStart;

void SetClockTime(int64_t time, int32_t precision) {
    timeAtStart = time - Clock::MillisWithSleep();
}
int64_t GetClockTime() {
    return timeAtStart ? *timeAtStart + Clock::MillisWithSleep() : Clock::UnixMillis();
}

// 2 while charging, and the level in percent. A machine without a battery is always charged.
std::vector<int32_t> GetBatteryInfo() {
    int percent = -1;
    SDL_PowerState state = SDL_GetPowerInfo(nullptr, &percent);
    return {state == SDL_POWERSTATE_ON_BATTERY ? 1 : 2, percent < 0 ? 100 : percent};
}

// A desktop has no vibrator of its own, but its controllers do.
void Vibrator(const std::vector<int64_t>& pattern) {
    Input::Vibrate(pattern);
}

std::map<std::string, std::string> params;

void SetParam(const std::string& key, const std::string& value) {
    params[key] = value;
}
std::string GetParam(const std::string& key) {
    return params[key];
}

// The maker's companion program, of which there is none here.
bool ClosePeltaClub() {
    return false;
}

// A desktop's programs may do what their user may, and have no page of settings for it.
bool HasPermission(const std::string& name) {
    return true;
}
bool CheckPermissionConfirmAfter(const std::string& name) {
    return false;
}
void RequestPermission(const std::string& name) {}
void ShowDetailsSettings() {}
void LaunchSetting() {}

} // namespace

JavaMethods MachineMethods() {
    return {Java("setClockTime", SetClockTime),
            Java("getClockTime", GetClockTime),
            Java("getBatteryInfo", GetBatteryInfo),
            Java("vibrator", Vibrator),
            Java("setParam", SetParam),
            Java("getParam", GetParam),
            Java("closePeltaClub", ClosePeltaClub),
            Java("hasPermission", HasPermission),
            Java("checkPermissionConfirmAfter", CheckPermissionConfirmAfter),
            Java("requestPermission", RequestPermission),
            Java("launchSetting", LaunchSetting),
            Java("showDetailsSettings", ShowDetailsSettings)};
}

} // namespace platform
