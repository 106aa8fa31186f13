// Notifications, the launch, and the advertising id.
#include <unistd.h>

#include "framework/bridge/PeltaPlugin.h"
#include "framework/bridge/PluginBase.h"
#include "framework/core/Log.h"

namespace pelta {
namespace {

String MachineName() {
    std::array<char, 256> name{};
    gethostname(name.data(), name.size() - 1);
    return ToUtf16(name.data());
}

} // namespace

void PeltaPlugin::CancelNotifications(bool notify, bool alarm) {
    if (notify || alarm) {
        PluginBase::UtilityOnDevice("cancelNotifications", notify, alarm);
    }
}

void PeltaPlugin::SetNotificationBackground(bool enable) {
    PluginBase::UtilityOnDevice("setNotificationBackground", enable);
}

std::vector<String> PeltaPlugin::GetNotificationData() {
    return PluginBase::UtilityOnDevice<std::vector<String>>("getNotificationData");
}

void PeltaPlugin::RemoveNotificationData() {
    PluginBase::UtilityOnDevice("removeNotificationData");
}

String PeltaPlugin::GetLaunchArguments() {
    return PluginBase::UtilityOnDevice<String>("getLaunchArguments");
}

void PeltaPlugin::StartAdvertisingId() {
    PluginBase::UtilityOnDevice("startAdvertisingId");
}

int32_t PeltaPlugin::CheckAdvertisingId() {
    return PluginBase::UtilityOnDevice<int32_t>("checkAdvertisingId");
}

String PeltaPlugin::GetAdvertisingId() {
    return Config::ENGINE_EDITOR ? MachineName() : PluginBase::UtilityOnDevice<String>("getAdvertisingId");
}

bool PeltaPlugin::IsInstalledApplication(StringView packageName) {
    return PluginBase::UtilityOnDevice<bool>("isInstalledApplication", packageName);
}

void PeltaPlugin::AchievementResetAll() {
    Log::Info(u"AchievementResetAll failed"); // there is no service that could
    Log::Info(u"[AchievementResetAll]End");
}

} // namespace pelta
