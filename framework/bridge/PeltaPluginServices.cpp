// Notifications, the advertising id, and achievements.
#include <unistd.h>

#include "framework/bridge/PeltaPlugin.h"
#include "framework/bridge/PluginBase.h"
#include "framework/core/JSystem.h"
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

void PeltaPlugin::SendNotification(int64_t delay, StringView text, StringView option) {
    UiThread::Run([&] {
        PluginBase::UtilityOnDevice("sendNotification", JSystem::CurrentTimeMillis() + delay, text, option);
    });
}

void PeltaPlugin::SetNotificationFilter(int32_t level) {
    PluginBase::UtilityOnDevice("setNotificationFilter", level);
}

int32_t PeltaPlugin::GetNotificationFilter() {
    return PluginBase::UtilityOnDevice<int32_t>("getNotificationFilter", std::optional<String>());
}

std::optional<String> PeltaPlugin::GetGCMRegistrationId() {
    return PluginBase::UtilityOnDevice<std::optional<String>>("getGCMRegistrationId");
}

void PeltaPlugin::SetGCMRegistrationId(StringView id) {
    PluginBase::UtilityOnDevice("setGCMRegistrationId", id);
}

bool PeltaPlugin::CheckPlayServices() {
    return PluginBase::UtilityOnDevice<bool>("checkPlayServices");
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

void PeltaPlugin::AchievementResetAll() {
    Log::Info(u"AchievementResetAll failed"); // there is no service that could
    Log::Info(u"[AchievementResetAll]End");
}

} // namespace pelta
