// What the phone's services know of the application: its notifications, how it was started, what other
// applications want of it, and the player's advertising id.
#include <fstream>

#include "platform/device/Classes.h"
#include "platform/device/TextList.h"
#include "platform/engine/Files.h"
#include "platform/engine/Folders.h"

namespace platform {
namespace {

// A desktop shows no notifications of a program that may not run any more, so no server can send it any.
void SendNotification(int64_t time, const std::string& text, const std::string& option) {}
void CancelNotifications(bool shown, bool scheduled) {}
void SetNotificationBackground(bool enable) {}
std::vector<std::string> GetNotificationData() {
    return {};
}
void RemoveNotificationData() {}
JavaValue GetGCMRegistrationId() {
    return {};
}
void SetGCMRegistrationId(const std::string& id) {}
bool CheckPlayServices() {
    return false;
}

// The player's choice is kept all the same: one byte.
constexpr uint64_t FilterSize = 1;
std::filesystem::path FilterFile() {
    return DeviceRoot() / "notification-level";
}
void SetNotificationFilter(int32_t level) {
    ReplaceFile(FilterFile(), std::array{uint8_t(level)}, FilterSize);
}
int32_t GetNotificationFilter(const std::optional<std::string>& unused) {
    constexpr int32_t All = 3;
    const auto stored = FileSize(FilterFile()) == FilterSize ? ReadWholeFile(FilterFile()) : std::nullopt;
    return stored && !stored->empty() ? stored->front() : All;
}

// The words that the program was called with, in quotes and with blanks between them. A quote within a word
// has no form there.
std::string GetLaunchArguments() {
    std::ifstream words("/proc/self/cmdline", std::ios::binary);
    std::string word, text;
    std::getline(words, word, '\0'); // the program's own name
    while (std::getline(words, word, '\0')) {
        std::erase(word, '"');
        text += (text.empty() ? "\"" : " \"") + word + "\"";
    }
    return text;
}

// A desktop has no advertising id, which is known at once.
void StartAdvertisingId() {}
int32_t CheckAdvertisingId() {
    return 0;
}
std::string GetAdvertisingId() {
    return "";
}

// The maker's other applications, of which a desktop has none.
bool IsInstalledApplication(const std::string& packageName) {
    return false;
}
JavaValue InstalledApplicationList() {
    return {};
}
bool LaunchApplication(const std::string& packageName, const std::string& arguments) {
    return false;
}
bool LaunchLobi(const std::string& action, const std::string& data) {
    return false;
}
std::string NoBonus() {
    return WriteTextList({"-2", "", std::nullopt});
}
bool IsRunning() {
    return false;
}
std::shared_ptr<const JavaObject> LaunchBonusFlow(const std::string& data, int32_t requestCode) {
    return std::make_shared<JavaObject>(
        "BonusFlow", JavaMethods{Java("isRunning", IsRunning), Java("getResult", NoBonus)});
}

// No other application has started this program, waits for its result, or sold it.
bool HasIntent() {
    return false;
}
void SetEmptyIntent() {}
void SetResult(int32_t code, const std::string& extras) {}
JavaValue GetInstallReferrer() {
    return {};
}

} // namespace

JavaMethods ServiceMethods() {
    return {Java("sendNotification", SendNotification),
            Java("getGCMRegistrationId", GetGCMRegistrationId),
            Java("setGCMRegistrationId", SetGCMRegistrationId),
            Java("checkPlayServices", CheckPlayServices),
            Java("setNotificationFilter", SetNotificationFilter),
            Java("getNotificationFilter", GetNotificationFilter),
            Java("isInstalledApplication", IsInstalledApplication),
            Java("installedApplicationList", InstalledApplicationList),
            Java("launchApplication", LaunchApplication),
            Java("launchLobi", LaunchLobi),
            Java("launchBonusFlowAsync", LaunchBonusFlow),
            Java("hasIntent", HasIntent),
            Java("setEmptyIntent", SetEmptyIntent),
            Java("setResult", SetResult),
            Java("getInstallReferrer", GetInstallReferrer),
            Java("cancelNotifications", CancelNotifications),
            Java("setNotificationBackground", SetNotificationBackground),
            Java("getNotificationData", GetNotificationData),
            Java("removeNotificationData", RemoveNotificationData),
            Java("getLaunchArguments", GetLaunchArguments),
            Java("startAdvertisingId", StartAdvertisingId),
            Java("checkAdvertisingId", CheckAdvertisingId),
            Java("getAdvertisingId", GetAdvertisingId)};
}

} // namespace platform
