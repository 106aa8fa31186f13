#include "platform/device/JavaClass.h"

#include <SDL2/SDL.h>
#include <gtest/gtest.h>

#include "platform/engine/Headless.h"
#include "tests/shared/Mishaps.h"

namespace platform {
namespace {

std::string Repeat(const std::string& text, int32_t times, const std::optional<std::string>& end) {
    std::string out;
    for (int32_t i = 0; i < times; i++) {
        out += text;
    }
    return out + end.value_or("|");
}

TEST(JavaClass, IsCalledByNameAndSaysWhatIsWrong) {
    JavaClass::Add(JavaObject("test.Text", {Java("repeat", Repeat)}, {{"LIMIT", 7}}));
    const JavaObject& text = JavaClass::Find("test.Text");
    const JavaValue good[] = {std::string("ab"), 2, {}}, bad[] = {std::string("ab"), int64_t(2), {}};
    EXPECT_EQ(text.Call("repeat", good), JavaValue(std::string("abab|")));
    EXPECT_EQ(text.Get("LIMIT"), JavaValue(7));
    EXPECT_NE(ErrorOf<Error>([&] { text.Call("repeat", bad); }).find("repeat"), std::string::npos);
    EXPECT_NE(ErrorOf<Error>([&] { text.Call("repeat", std::span(good, 2)); }).find("repeat"),
              std::string::npos);
    EXPECT_EQ(ErrorOf<Error>([&] { text.Call("shorten"); }), "test.Text has no shorten.");
    EXPECT_EQ(ErrorOf<Error>([&] { JavaClass::Find("test.Number"); }), "The device has no test.Number.");
}

TEST(Vibrator, ShakesTheControllers) {
    static std::vector<int> strengths;
    SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1"); // the window of a test has no focus
    Headless device;
    SDL_VirtualJoystickDesc about{.version = SDL_VIRTUAL_JOYSTICK_DESC_VERSION,
                                  .type = SDL_JOYSTICK_TYPE_GAMECONTROLLER,
                                  .naxes = SDL_CONTROLLER_AXIS_MAX,
                                  .nbuttons = SDL_CONTROLLER_BUTTON_MAX};
    about.Rumble = [](void*, Uint16 low, Uint16) {
        strengths.push_back(low);
        return 0;
    };
    SDL_Joystick* pad = SDL_JoystickOpen(SDL_JoystickAttachVirtualEx(&about));
    device.Open([] { return std::make_unique<Application>(); });
    device.Frames();
    const JavaValue pattern[] = {std::vector<int64_t>{100, 200, 300, 400}};
    JavaClass::Find("pelta.android.plugin.Utility").Call("vibrator", pattern);
    EXPECT_TRUE(strengths.empty());
    device.Frames(12, 0.1);
    EXPECT_EQ(strengths, (std::vector{0xFFFF, 0, 0xFFFF, 0}));
    SDL_JoystickClose(pad);
}

} // namespace
} // namespace platform
