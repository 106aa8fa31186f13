/*
 * Sends notifications to this device, to other players and to the notification server, and checks
 * what arrives there. The device is a set of Java methods whose answers a test can replace, and
 * the servers are scripts that keep the body of a request. What the manager must remember between
 * runs goes through the preferences, so the tests read it there or from a second manager.
 */
#include "framework/online/NotifyManager.h"

#include "platform/device/Classes.h"
#include "platform/engine/Preferences.h"
#include "tests/shared/StandIn.h"

namespace pelta {
namespace {

using platform::JavaValue;

class NotifyThreads : public StandInTest {
protected:
    struct Manager : NotifyManager {};

    // Lets an operation of the device answer so.
    void Answer(const char* operation, std::function<JavaValue(std::span<const JavaValue>)> answer) {
        device_[operation] = std::move(answer);
        // The class is registered again after each change, with the standard methods and the
        // answers given so far.
        platform::JavaClass::Add(platform::JavaObject("pelta.android.plugin.Utility", device_));
    }

private:
    platform::JavaMethods device_ = platform::UtilityMethods();
};

TEST_F(NotifyThreads, TellTheDeviceWhatANotificationIs) {
    std::string option;
    Answer("sendNotification", [&](auto arguments) {
        // The third argument carries the options and the custom text in one string.
        option = std::get<std::string>(arguments[2]);
        return JavaValue();
    });
    // A level of 0 is put in unless the custom text has its own @level, wherever it stands and
    // whether a blank or a tab follows. @levels is another word, so the default stays.
    const struct {
        StringView CustomField;
        std::string Option;
    } cases[] = {
        {u"", "@id 7 @level 0 "},
        {u"@level 2 gift", "@id 7 @level 2 gift"},
        {u"gift @level\t2", "@id 7 gift @level\t2"},
        {u"@levels 2", "@id 7 @level 0 @levels 2"},
    };
    for (const auto& c : cases) {
        NotifyManager::SendString(7, 1000, u"text", c.CustomField);
        EXPECT_EQ(option, c.Option);
    }
    // The text of two lines adds @multiline on, and the id 7 comes after an @id 0.
    NotifyManager::SendText(7, 1000, u"two\nlines", u"gift");
    EXPECT_EQ(option, "@id 0 @level 0 @id 7 @multiline on gift");
}

TEST_F(NotifyThreads, SendMessagesToOtherPlayers) {
    std::string body;
    scripts["notification.php"] = [&](const std::string& request) {
        // The body begins after the empty line that ends the headers, four characters on.
        body = request.substr(request.find("\r\n\r\n") + 4);
        return "OK";
    };
    client.login_ = true;
    Manager manager;
    Run([&] {
        NotifyManager::SendPushString(5, 42, u"hi", u"");
        EXPECT_EQ(Asked(), ""); // this player takes no part
        manager.SetPushEnable(true);
        NotifyManager::SendPushString(5, 42, u"hi", u"");
        EXPECT_TRUE(body.starts_with("@id 5@text hi @level 1 ")) << body;
        // A key of -1 is left out of the address.
        NotifyManager::SendPushString(-1, 42, u"hi", u"");
        EXPECT_EQ(Asked(), "notification.php?mode=send&to_friendid=42&key=5 "
                           "notification.php?mode=send&to_friendid=42");
    });
}

TEST_F(NotifyThreads, TellTheServerHowTheDeviceIsReached) {
    std::string body;
    scripts["notification.php"] = [&](const std::string& request) {
        body = request.substr(request.find("\r\n\r\n") + 4);
        return "";
    };
    Answer("getGCMRegistrationId", [](auto) { return std::string("a/1"); });
    const auto told = [] { return platform::Preferences::GetString("@GCM_ID"); };
    Config::PELTA_NOTIFICATION_SERVER = ToUtf16(server.url) + u"/";
    NotifyManager::RegistFcmToken();
    // The registration ends in UI methods, which nobody else runs here. The id is stored even
    // though the server's reply is empty.
    while (told().empty()) {
        IApplication::ExecuteUIMethods();
    }
    EXPECT_EQ(told(), "a/1");
    // Letters and digits are escaped too, only the dots stay: "a/1" becomes %61%2F%31.
    EXPECT_EQ(
        body,
        "fcm=%61%2F%31&adid=&country=%55%53&pkg=%67%61%6D%65.%63%6F%6D%70%61%6E%79&pid=%38&lang=%65%6E");
}

TEST_F(NotifyThreads, KeepTheValuesUntilTheyAreRemoved) {
    platform::Preferences::SetString("_notification_data", "a\n\nb\nc\n");
    Manager manager;
    // 5 and -1 name no entry and are passed over. The empty line leaves no value behind, and the
    // doubled 0 doesn't cost "b" its place.
    manager.RemoveValues(std::array{5, 0, 0, -1});
    EXPECT_EQ(manager.GetValues(), (std::vector<String>{u"b", u"c"}));
    EXPECT_EQ(platform::Preferences::GetString("_notification_data"), "b\nc");
    manager.SetFilterLevel(NotifyManager::FilterLevel::Important);
    // A new manager knows the level, so it isn't kept in the first one alone.
    EXPECT_EQ(Manager().GetFilterLevel(), NotifyManager::FilterLevel::Important);
}

} // namespace
} // namespace pelta
