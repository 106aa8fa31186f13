// A device that has to ask the player first.
#include "platform/device/Classes.h"
#include "tests/shared/Screens.h"

namespace pelta {
namespace {

using platform::Headless;

class PermissionTest : public ScreensTest {
protected:
    PermissionTest() {
        platform::JavaMethods methods = platform::UtilityMethods();
        auto answer = [&](const char* name, std::function<platform::JavaValue()> value) {
            methods[name] = [this, name, value](auto) { return asked += std::string(name) + " ", value(); };
        };
        answer("hasPermission", [] { return false; });
        answer("checkPermissionConfirmAfter", [this] { return tired; });
        answer("requestPermission", [] { return platform::JavaValue(); });
        answer("showDetailsSettings", [] { return platform::JavaValue(); });
        platform::JavaClass::Add(platform::JavaObject("pelta.android.plugin.Utility", methods));
        Push("a");
        device.Frames();
    }
    // What was asked of the device, and what the player was shown.
    std::string Request(const std::optional<String>& message, bool reboot = false) {
        asked.clear();
        IApplication::RequestPermission(IApplication::WRITE_EXTERNAL_STORAGE, message, reboot,
                                        [this](bool permitted) {
                                            result = permitted;
                                            return true;
                                        });
        return asked;
    }

    std::string asked;
    bool tired = false; // the player doesn't want to be asked again
    std::optional<bool> result;
};

TEST_F(PermissionTest, IsAskedForAndAnsweredLater) {
    Headless::AnswerDialog(0);
    EXPECT_EQ(Request(u"写真"), "hasPermission requestPermission ");
    EXPECT_EQ(Headless::Shown().size(), 1u);
    EXPECT_EQ(result, std::nullopt);
    IApplication::OnNotPermit(u"android.permission.CAMERA"); // nobody's
    EXPECT_EQ(result, std::nullopt);
    Headless::AnswerDialog(0); // how to allow it after all
    IApplication::OnNotPermit(IApplication::WRITE_EXTERNAL_STORAGE);
    EXPECT_EQ(result, false);
    EXPECT_EQ(Headless::Shown().size(), 2u);

    // The second time the device may know the answer.
    tired = true;
    Headless::AnswerDialog(0);
    EXPECT_EQ(Request(u"写真"), "hasPermission checkPermissionConfirmAfter showDetailsSettings ");
    IApplication::RequestPermission(IApplication::WRITE_EXTERNAL_STORAGE, std::nullopt, false); // nobody asks
    tired = false;
    EXPECT_EQ(Request(std::nullopt, true), "hasPermission checkPermissionConfirmAfter requestPermission ");
    Headless::AnswerDialog(0); // "restart"
    IApplication::OnPermit(IApplication::WRITE_EXTERNAL_STORAGE);
    EXPECT_EQ(result, true);
    EXPECT_FALSE(device.Frames(3));
}

} // namespace
} // namespace pelta
