// Notifications, the launch, and the advertising id.
#include "framework/bridge/PeltaPlugin.h"
#include "framework/bridge/PluginBase.h"

namespace pelta {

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
    return PluginBase::UtilityOnDevice<String>("getAdvertisingId");
}

} // namespace pelta
