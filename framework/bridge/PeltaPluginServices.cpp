// Notifications, the launch, and the advertising id.
#include "framework/bridge/PeltaPlugin.h"
#include "framework/bridge/PluginBase.h"

namespace pelta {

void PeltaPlugin::CancelNotifications(bool notify, bool alarm) {
    if ((notify || alarm) && PluginBase::OnDevice()) {
        PluginBase::Utility("cancelNotifications", notify, alarm);
    }
}

void PeltaPlugin::SetNotificationBackground(bool enable) {
    if (PluginBase::OnDevice()) {
        PluginBase::Utility("setNotificationBackground", enable);
    }
}

std::vector<String> PeltaPlugin::GetNotificationData() {
    return PluginBase::OnDevice() ? PluginBase::Utility<std::vector<String>>("getNotificationData")
                                  : std::vector<String>();
}

void PeltaPlugin::RemoveNotificationData() {
    if (PluginBase::OnDevice()) {
        PluginBase::Utility("removeNotificationData");
    }
}

String PeltaPlugin::GetLaunchArguments() {
    return PluginBase::OnDevice() ? PluginBase::Utility<String>("getLaunchArguments") : String();
}

void PeltaPlugin::StartAdvertisingId() {
    if (PluginBase::OnDevice()) {
        PluginBase::Utility("startAdvertisingId");
    }
}

int32_t PeltaPlugin::CheckAdvertisingId() {
    return PluginBase::OnDevice() ? PluginBase::Utility<int32_t>("checkAdvertisingId") : 0;
}

String PeltaPlugin::GetAdvertisingId() {
    return PluginBase::OnDevice() ? PluginBase::Utility<String>("getAdvertisingId") : String();
}

} // namespace pelta
