#include "framework/online/NotifyManager.h"

#include "framework/bridge/PeltaPlugin.h"
#include "framework/core/Log.h"
#include "framework/core/StringUtil.h"
#include "framework/online/PeltaBase.h"
#include "platform/engine/Preferences.h"

namespace pelta {
namespace {

// The values as lines. All modules of a package share them.
constexpr std::string_view NOTIFY_DATA_PREFS = "_notification_data";

} // namespace

NotifyManager::NotifyManager() {
    instance_ = this;
    values_ = StringUtil::Split(ToUtf16(platform::Preferences::GetString(NOTIFY_DATA_PREFS)), u"\n", false,
                                true, false);
}

NotifyManager::~NotifyManager() {
    if (instance_ == this) {
        instance_ = nullptr;
    }
}

void NotifyManager::DoNotify() {
    if (PeltaBase::GetInstance().IsGamePlaying()) {
        PeltaPlugin::CancelNotifications(false, true);
        OnNotify();
    }
}

void NotifyManager::DoCancel() {
    PeltaPlugin::CancelNotifications(true, PeltaBase::GetInstance().IsGamePlaying());
}

void NotifyManager::UpdateValues() {
    try {
        std::vector<String> received = PeltaPlugin::GetNotificationData();
        if (received.empty()) {
            return;
        }
        values_.insert(values_.end(), received.begin(), received.end());
        SaveValues();
        PeltaPlugin::RemoveNotificationData();
        OnReceiveValue();
    } catch (const std::exception& error) {
        Log::Info(u"UpdateValues", error); // the step goes on
    }
}

void NotifyManager::SaveValues() const {
    platform::Preferences::SetString(NOTIFY_DATA_PREFS, ToUtf8(StringUtil::Join(u"\n", values_)));
    platform::Preferences::Save();
}

} // namespace pelta
