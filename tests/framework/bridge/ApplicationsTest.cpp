/*
 * Checks the calls that go from the game to other applications of a phone, and the folder copy
 * beside them. Answer replaces one method of the Java utility class, so a test decides what the
 * phone replies and reads the arguments back from last. Pages that would open in a browser end up
 * in opened. That string is global and outlives each test, so a test that fills it has to empty it
 * again, which std::exchange does while reading.
 */
#include <SDL2/SDL_clipboard.h>

#include "framework/bridge/Bundle.h"
#include "framework/bridge/PeltaPlugin.h"
#include "framework/core/Config.h"
#include "framework/core/Exception.h"
#include "platform/device/Classes.h"
#include "platform/engine/Files.h"
#include "platform/engine/Headless.h"
#include "tests/shared/Speak.h"
#include "tests/shared/TemporaryHome.h"

namespace pelta {
namespace {

using platform::JavaValue;
using Pairs = std::vector<std::pair<String, String>>;

String opened; // in the browser

// A phone with other applications, which remembers what it was asked last.
struct ApplicationsTest : platform::HomeTest {
    std::vector<JavaValue> last;

    ApplicationsTest() {
        PeltaPlugin::OpenBrowser.Regist([](StringView url) {
            opened = url;
            return true;
        });
    }
    void Answer(const std::string& method, JavaValue answer) {
        // Starts from the standard methods each time, so a second call drops the answer that an
        // earlier one put in.
        platform::JavaMethods methods = platform::UtilityMethods();
        methods[method] = [this, answer](std::span<const JavaValue> arguments) {
            last.assign(arguments.begin(), arguments.end());
            return answer;
        };
        platform::JavaClass::Add(platform::JavaObject("pelta.android.plugin.Utility", methods));
    }
};

TEST_F(ApplicationsTest, TheReferrerIsReadByName) {
    EXPECT_EQ(PeltaPlugin::GetInstallReferrer(), std::nullopt);
    struct Case {
        const char* referrer;
        StringView key;
        std::optional<String> value;
    };
    // A key reaches up to its equals sign, so "a&b=c" holds the one key "a&b" and no "b". Spaces
    // around a key are dropped, but those of a value stay. No equals sign means no value, while
    // "k=" has an empty one.
    const Case cases[] = {
        {"k=v&m=w", u"k", u"v"},       {"k=v&m=w", u"m", u"w"}, {"a=1& k = v ", u"k", u" v "},
        {"a&b=c", u"b", std::nullopt}, {"a&b=c", u"a&b", u"c"}, {"k", u"k", std::nullopt},
        {"", u"", std::nullopt},       {"k=", u"k", u""},
    };
    for (const Case& c : cases) {
        Answer("getInstallReferrer", std::string(c.referrer));
        EXPECT_EQ(PeltaPlugin::GetInstallReferrer(String(c.key)), c.value) << c.referrer;
        EXPECT_EQ(PeltaPlugin::GetInstallReferrer(), ToUtf16(c.referrer));
    }
}

TEST_F(ApplicationsTest, ResultsKeepTheirQuotes) {
    Answer("setResult", {});
    PeltaPlugin::SetResult(1, {{u"a", u"x\"y"}, {u"b", u""}});
    // Each pair is written as name = "value" and a space, with quotes inside escaped by a
    // backslash. Pairs are joined by a space and a comma, which makes two spaces before the comma.
    EXPECT_EQ(last, (std::vector<JavaValue>{1, std::string("a = \"x\\\"y\"  , b = \"\" ")}));
    PeltaPlugin::SetResult(0, {});
    EXPECT_EQ(last[1], JavaValue(std::string()));
}

TEST_F(ApplicationsTest, ExtrasComeByName) {
    EXPECT_FALSE(PeltaPlugin::GetIntentExtras());
    platform::JavaMethods methods = platform::UtilityMethods();
    // Two methods are needed at once, which Answer can't provide.
    methods["hasIntent"] = [](auto) { return true; };
    methods["getIntentExtras"] = [](auto) { return std::string("from = \"a b\"  , coins = \"30\" "); };
    platform::JavaClass::Add(platform::JavaObject("pelta.android.plugin.Utility", methods));
    const auto extras = PeltaPlugin::GetIntentExtras();
    ASSERT_TRUE(extras);
    EXPECT_EQ(extras->GetString(u"from"), u"a b");
    EXPECT_EQ(extras->GetInt(u"coins"), 30);
}

TEST_F(ApplicationsTest, AMissingApplicationIsOfferedOnlyOnDemand) {
    EXPECT_FALSE(PeltaPlugin::LaunchApplication(u"a.b", u"", false));
    EXPECT_EQ(opened, u"");
    EXPECT_FALSE(PeltaPlugin::LaunchApplication(u"a.b", u"", true));
    // Only the last argument decides whether the store page opens; the result is false either way.
    EXPECT_EQ(std::exchange(opened, u""), u"market://details?id=a.b");
    Answer("launchApplication", true);
    EXPECT_TRUE(PeltaPlugin::LaunchApplication(u"a.b", u"", true));
    EXPECT_EQ(opened, u"");
}

TEST_F(ApplicationsTest, TheCommunityWithoutItsApplicationIsAPage) {
    Speak(u"fr");
    Config::PORTAL_SERVER = u"https://portal/";
    PeltaPlugin::LaunchLobi(u"data", 1);
    // There are pages by language, and French gets the English one.
    EXPECT_EQ(std::exchange(opened, u""), u"https://portal/android/peltaclub/guide_en.html");
    Answer("launchLobi", true);
    PeltaPlugin::LaunchLobi(u"data", 1);
    EXPECT_EQ(opened, u"");
    EXPECT_EQ(last[0], JavaValue(std::string("net.peltasoft.android.LOBI_RANKING")));
}

TEST_F(ApplicationsTest, ABonusComesWithItsStatus) {
    // The status when the flow can't be started, given as a result and not thrown.
    EXPECT_EQ(PeltaPlugin::LaunchBonusFlow(u"data", 11000).Status, u"-2");
    auto flow = [](const char* result) {
        // A flow that is over at once, so the call doesn't wait.
        return std::make_shared<const platform::JavaObject>(
            "Flow", platform::JavaMethods{{"isRunning", [](auto) { return false; }},
                                          {"getResult", [result](auto) { return std::string(result); }}});
    };
    // The fields are quoted and parted by commas. The backslash keeps the comma of the second one
    // inside it, and the empty third one becomes no bonus. A reply with just one field is refused
    // below.
    Answer("launchBonusFlowAsync", flow("\"0\",\"a\\,b\",\"\""));
    const PeltaPlugin::BonusResult result = PeltaPlugin::LaunchBonusFlow(u"data", 11000);
    EXPECT_EQ(result.Message, u"a,b");
    EXPECT_EQ(result.Bonus, std::nullopt);
    Answer("launchBonusFlowAsync", flow("\"0\""));
    EXPECT_THROW(PeltaPlugin::LaunchBonusFlow(u"data", 11000), Exception);
}

TEST_F(ApplicationsTest, WhatIsSharedIsCopied) {
    platform::Headless device;
    device.Open([] { return std::make_unique<platform::Application>(); });
    device.Frames();
    PeltaPlugin::ShowShareChooser(u"社", u"https://a/", std::nullopt);
    // SDL allocated the text, so it has to go back through SDL_free.
    std::unique_ptr<char, void (*)(void*)> text(SDL_GetClipboardText(), SDL_free);
    EXPECT_STREQ(text.get(), "社\thttps://a/");
    EXPECT_EQ(device.Shown().size(), 1u);
    // With nothing to share, nothing more is shown.
    PeltaPlugin::ShowShareChooser(u"", u"", u"");
    EXPECT_EQ(device.Shown().size(), 1u);
}

TEST_F(ApplicationsTest, ACopiedFolderIsTheSameAndLosesNothing) {
    auto put = [&](const char* file) { platform::ReplaceFile(home / file, Bytes{'x'}); };
    put("a/b/file");
    put("c/old");
    // A missing source must not cost the destination its files.
    PeltaPlugin::CopyDirectory(u"missing", u"c");
    EXPECT_TRUE(exists(home / "c/old"));
    PeltaPlugin::CopyDirectory(u"a", u"c");
    EXPECT_TRUE(exists(home / "c/b/file"));
    // The destination is replaced, not merged.
    EXPECT_FALSE(exists(home / "c/old"));
    // Neither folder may be or hold the other: replacing "a" by "a/b" would delete the source, and
    // copying "a" into "a/b/new" would copy it into itself. The slash at the end and the ".." show
    // that paths are resolved before they are compared.
    const std::pair<StringView, StringView> refused[] = {
        {u"a", u"a"}, {u"a/", u"a"}, {u"a/b", u"a"}, {u"a", u"a/b/new"}, {u"a/../a/b", u"a"},
    };
    for (const auto& [source, destination] : refused) {
        EXPECT_THROW(PeltaPlugin::CopyDirectory(source, destination), ArgumentException) << ToUtf8(source);
        EXPECT_TRUE(exists(home / "a/b/file")) << ToUtf8(source);
    }
    create_directory_symlink(home / "a", home / "link");
    put("c/new");
    // The link itself is replaced by a folder; what it pointed to keeps its content.
    PeltaPlugin::CopyDirectory(u"c", u"link");
    EXPECT_TRUE(exists(home / "link/new"));
    EXPECT_FALSE(exists(home / "a/new"));
}

TEST_F(ApplicationsTest, NotificationsAreTimedWhenTheyAreAskedFor) {
    platform::Headless device;
    device.Open([] { return std::make_unique<platform::Application>(); });
    Answer("sendNotification", {});
    auto timeOf = [&] {
        PeltaPlugin::SendNotification(500, u"text", u"@id 1");
        return std::get<int64_t>(last.at(0));
    };
    const int64_t first = timeOf();
    device.Frames(1, 1);
    // The start time and the delay of 500 cancel out, which leaves the one second that the
    // device's clock was moved on.
    EXPECT_EQ(timeOf() - first, 1000);
}

TEST_F(ApplicationsTest, TheNotificationLevelIsKept) {
    // The level as long as none was stored.
    EXPECT_EQ(PeltaPlugin::GetNotificationFilter(), 3);
    PeltaPlugin::SetNotificationFilter(1);
    EXPECT_EQ(PeltaPlugin::GetNotificationFilter(), 1);
    EXPECT_EQ(PeltaPlugin::GetGCMRegistrationId(), std::nullopt);
    Config::ENGINE_EDITOR = true;
    // In the editor the stored 1 is passed over.
    EXPECT_EQ(PeltaPlugin::GetNotificationFilter(), 0);
}

} // namespace
} // namespace pelta
