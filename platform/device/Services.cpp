// What the phone's services know of the application: its notifications, how it was started, and the player's
// advertising id.
#include <fstream>

#include "platform/device/Classes.h"

namespace platform {
namespace {

// A desktop shows no notifications of a program that may not run any more.
void CancelNotifications(bool shown, bool scheduled) {}
void SetNotificationBackground(bool enable) {}
std::vector<std::string> GetNotificationData() {
    return {};
}
void RemoveNotificationData() {}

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

} // namespace

JavaMethods ServiceMethods() {
    return {Java("isInstalledApplication", IsInstalledApplication),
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
