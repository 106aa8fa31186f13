/*
 * Checks calls by name into native functions: a class is registered with a method and a constant,
 * looked up again, and called with arrays of JavaValue whose number and types have to fit. The
 * second test sends a vibration pattern through such a class and watches which strengths a
 * controller receives as the frames pass.
 */
#include "platform/device/JavaClass.h"

#include <gtest/gtest.h>

#include "platform/engine/Headless.h"
#include "tests/shared/Controller.h"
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
    // The 64-bit 2 in bad isn't narrowed to the int32_t that Repeat takes, so that call is an
    // error. The empty third value arrives as no end at all, which adds "|".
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
    Headless device;
    const Controller controller;
    device.Open([] { return std::make_unique<Application>(); });
    device.Frames();
    const JavaValue pattern[] = {std::vector<int64_t>{100, 200, 300, 400}};
    JavaClass::Find("pelta.android.plugin.Utility").Call("vibrator", pattern);
    EXPECT_TRUE(controller.strengths.empty());
    // The pattern lasts 1.0 s, starting with a pause, and twelve frames of 0.1 s outlast it.
    device.Frames(12, 0.1);
    EXPECT_EQ(controller.strengths, (std::vector{0xFFFF, 0, 0xFFFF, 0}));
}

} // namespace
} // namespace platform
