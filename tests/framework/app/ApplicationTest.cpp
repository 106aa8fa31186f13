// What the application does beside its screens: while the player is away, and with what the device knows.
#include "framework/core/Config.h"
#include "framework/core/JThread.h"
#include "framework/online/NotifyManager.h"
#include "framework/online/PeltaAccount.h"
#include "framework/online/PeltaBase.h"
#include "platform/device/Classes.h"
#include "tests/shared/Browser.h"
#include "tests/shared/Screens.h"
#include "tests/shared/WebServer.h"

namespace pelta {
namespace {

using platform::JavaValue;

class ApplicationTest : public ScreensTest {
protected:
    ApplicationTest() { Push("a"); }

    // Lets an operation of the device answer so.
    void Answer(const char* operation, std::function<JavaValue(std::span<const JavaValue>)> answer) {
        // The class is added again with the whole table, so answers set earlier in the test stay
        // in force.
        device_[operation] = std::move(answer);
        platform::JavaClass::Add(platform::JavaObject("pelta.android.plugin.Utility", device_));
    }

private:
    platform::JavaMethods device_ = platform::UtilityMethods();
};

TEST_F(ApplicationTest, CallsThePlayerBackWithNotifications) {
    struct Notifications : NotifyManager {
        explicit Notifications(std::string& log) : Log(log) {}
        void OnNotify() override { Log += " schedule"; }
        void OnReceiveValue() override { Log += " value"; }
        std::string& Log;
    };
    // The first flag stands for notifications already shown, the second for scheduled ones.
    Answer("cancelNotifications", [this](auto flags) {
        log += std::string(" cancel") + (std::get<bool>(flags[0]) ? " shown" : "") +
               (std::get<bool>(flags[1]) ? " scheduled" : "");
        return JavaValue();
    });
    device.Frames();
    log.clear();
    device.Pause(true); // without a manager
    device.Pause(false);
    EXPECT_EQ(log, "event a, suspend a, event a, resume a,");

    // A manager exists from here on, so the same leaving and returning now reach it.
    Notifications notifications(log);
    auto leave = [&] {
        log.clear();
        device.Pause(true);
        log += " |";
        device.Pause(false);
        return log;
    };
    // Until the game state is set, leaving schedules nothing and the return clears only what is
    // shown.
    EXPECT_EQ(leave(), "event a, suspend a, | cancel shown event a, resume a,");
    PeltaBase::GetInstance().SetGameState(true);
    // Old schedules are dropped before new ones are made, and both happen before the screen hears
    // of the pause. The return then drops the schedules too.
    EXPECT_EQ(leave(),
              " cancel scheduled schedule event a, suspend a, | cancel shown scheduled event a, resume a,");

    // What came with notifications is kept until the next start.
    std::vector<std::string> received{"gift 1", " gift 2"};
    Answer("getNotificationData", [&](auto) { return received; });
    Answer("removeNotificationData", [&](auto) { return received.clear(), JavaValue(); });
    log.clear();
    notifications.UpdateValues();
    // The first call took the values off the device, so this one finds none and OnReceiveValue
    // runs once.
    notifications.UpdateValues();
    EXPECT_EQ(log, " value");
    // A second manager gets them too, in order and with the leading space kept.
    EXPECT_EQ(Notifications(log).GetValues(), (std::vector<String>{u"gift 1", u" gift 2"}));
}

TEST_F(ApplicationTest, LearnsTheAccountWhenThePlayerReturnsFromItsPage) {
    std::string asked, reply = "P8/";
    // The question for the player's id gets "user7"; whatever else is asked gets `reply`, which
    // changes further down.
    platform::WebServer server([&](const std::string& request) {
        asked += request;
        return platform::WebServer::Reply(request.find("getUsrObjId.php") == request.npos ? reply : "user7");
    });
    Config::HTTPS = false;
    Config::PID = 8;
    Config::NUMB_SERVER = ToUtf16(server.url) + u"/";
    device.Frames();
    device.Pause(false);
    EXPECT_FALSE(PeltaAccount::IsLogined());
    EXPECT_THROW(PeltaAccount::OpenLoginPage(), InvalidOperationException); // the frames would stand still

    const platform::Browser browser(home);
    // OpenLoginPage waits for the player's return, so it runs on a worker while this thread keeps
    // the frames going. An exception's text becomes the result, which is read only after the
    // worker has ended.
    const auto login = [&] {
        std::string result;
        JThread worker([&] {
            try {
                result = PeltaAccount::OpenLoginPage() ? "yes" : "no";
            } catch (const std::exception& error) {
                result = error.what();
            }
        });
        worker.Start();
        for (bool left = false; worker.IsRunning(); device.Frames()) {
            // Once the page is opened, the device loses and regains focus a single time, with a
            // frame between, as when the player goes to the browser and comes back.
            if (!left && std::filesystem::exists(home / "opened")) {
                left = true;
                device.Focus(false);
                device.Frames();
                device.Focus(true);
            }
        }
        return result;
    };
    EXPECT_EQ(login(), "yes");
    const std::string key = ToUtf8(PeltaAccount::Key());
    // The server's reply goes into the address with each byte escaped: P is 50, 8 is 38 and the
    // slash is 2F in hexadecimal.
    EXPECT_EQ(browser.Opened(),
              server.url + "/html/login.html?keyword1=%50%38%2F&keyword2=" + key + "&_lh=en-US");
    EXPECT_EQ(PeltaAccount::UserObjectId(), u"user7");
    EXPECT_EQ(key.size(), 12u);
    EXPECT_NE(asked.find("keyword1=8&keyword2=0"), asked.npos);
    EXPECT_NE(asked.find("keyword1=" + key), asked.npos);

    // Without a page, nobody can return from it.
    setenv("PATH", "", 1);
    EXPECT_NE(login().find("ブラウザ"), std::string::npos);
    // An empty reply and a missing server address end in the same error.
    reply.clear();
    EXPECT_NE(login().find("(E101)"), std::string::npos);
    Config::NUMB_SERVER.clear();
    EXPECT_NE(login().find("(E101)"), std::string::npos);
    EXPECT_FALSE(PeltaAccount::IsOpendLoginPage);
}

TEST_F(ApplicationTest, TakesTheAdvertisingIdWhenTheDeviceHasFoundIt) {
    int32_t state = -1;
    // `state` is captured by reference, so each call sees its present value: at -1 the id stays
    // empty over two frames, at 1 a single frame brings it.
    Answer("checkAdvertisingId", [&](auto) { return state; });
    Answer("getAdvertisingId", [&](auto) { return std::string("ad"); });
    Config::USE_ADVERTISING_ID = true;
    device.Frames(2);
    EXPECT_EQ(IApplication::GetCurrentApp()->GetAdvertisingId(), u"");
    state = 1;
    device.Frames();
    EXPECT_EQ(IApplication::GetCurrentApp()->GetAdvertisingId(), u"ad");
}

TEST_F(ApplicationTest, SplitsTheWordsItWasStartedWith) {
    // Blanks part words, the wide U+3000 too, and a run of them counts as one. Quotes keep blanks,
    // allow an empty word and part words by themselves, so e"f"g makes three. An unclosed quote
    // runs to the end.
    Answer("getLaunchArguments", [](auto) { return std::string("a \"b c\" \"\"  d\u3000e\"f\"g \"h i"); });
    EXPECT_EQ(IApplication::GetLaunchArguments(),
              (std::vector<String>{u"a", u"b c", u"", u"d", u"e", u"f", u"g", u"h i"}));
}

// A slow device draws fewer pixels; the game's own stay where they are.
TEST_F(ApplicationTest, DrawsAtALowerResolution) {
    device.Resize(720, 840);
    device.Frames(2);
    EXPECT_EQ(IApplication::GetScreenScale(), 300);
    // 66.67 percent of the scale 300 is 200.
    EXPECT_FLOAT_EQ(IApplication::GetHalfResolutionScaleRatio(), 200 / 3.0f);
    IApplication::SetResolutionScaleRatio(50);
    device.Frames(2);
    // Half of 720. The scale halves with it from 300 to 150, while GetHeight2 keeps the full 840.
    EXPECT_EQ(device.Picture()->Width(), 360);
    EXPECT_EQ(IApplication::GetWidth(), 360);
    EXPECT_EQ(IApplication::GetHeight2(), 840);
    EXPECT_EQ(IApplication::GetScreenScale(), 150);
    // The 200 takes the place of 300, and the 50 percent still apply to it, hence 100.
    IApplication::GetCurrentApp()->SetScaleRatio(200);
    EXPECT_EQ(IApplication::GetScreenScale(), 100);
}

// Global, so that the lambda that counts it needs no capture and can pass as a plain function.
int updates = 0;

TEST_F(ApplicationTest, TellsWhoeverAskedOfEachUpdate) {
    device.Frames();
    IApplication& app = *IApplication::GetCurrentApp();
    auto count = [] { updates++; };
    app.AddUpdated(count);
    app.AddUpdated(count);
    device.Frames();
    EXPECT_EQ(updates, 2);
    app.RemoveUpdated(count);
    int own = 0; // of an object
    // This lambda captures, so the object's address names the entry for its removal.
    app.AddUpdated(&own, [&own] { own++; });
    device.Frames();
    app.RemoveUpdated(&own);
    device.Frames();
    EXPECT_EQ(own, 1);
    // Two in the first counted frame, then one in each of the next two, as RemoveUpdated took away
    // just one of the two equal entries.
    EXPECT_EQ(updates, 4);
}

} // namespace
} // namespace pelta
