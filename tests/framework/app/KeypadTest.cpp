/*
 * Drives a Keypad by hand, without a canvas or a window. KeyDown and KeyUp report changes, and
 * DecideKeyState turns what came since the last step into the state of a new one. The checks ask
 * about that step, so they have to come after it.
 */
#include "framework/app/Keypad.h"

#include <gtest/gtest.h>

#include "framework/app/Canvas.h"

namespace pelta {
namespace {

constexpr int32_t Key = Canvas::KEY_SELECT, Other = Canvas::KEY_LEFT;

TEST(Keypad, SeesAPressThatIsOverBeforeTheStep) {
    Keypad keypad;
    keypad.KeyDown(Key, true, false);
    keypad.KeyUp(Key, false);
    keypad.DecideKeyState();
    EXPECT_TRUE(keypad.CheckKeyState(Key));
    // GetKeyPulse leaves the pulse of this key in place, CheckKeyPulse takes it.
    EXPECT_TRUE(keypad.GetKeyPulse(Key));
    EXPECT_TRUE(keypad.CheckKeyPulse(Key));
    EXPECT_FALSE(keypad.CheckKeyPulse(Key));
    keypad.DecideKeyState();
    EXPECT_FALSE(keypad.CheckKeyState(Key));
}

TEST(Keypad, SoftKeysCountOnceHoweverLongTheyAreHeld) {
    Keypad keypad;
    keypad.KeyDown(Canvas::KEY_SOFT1 | Canvas::KEY_SOFT3, false, false);
    keypad.PressBack();
    keypad.DecideKeyState();
    EXPECT_FALSE(keypad.GetKeyPulse(Canvas::KEY_SOFT1));
    // BACK is used up by its first GetKeyPulse, unlike the key in the test above. In the next step
    // just the held KEY_SOFT3 is left.
    EXPECT_TRUE(keypad.GetKeyPulse(Keypad::BACK));
    EXPECT_FALSE(keypad.GetKeyPulse(Keypad::BACK));
    keypad.DecideKeyState();
    EXPECT_EQ(keypad.GetKeyState(), Canvas::KEY_SOFT3);
}

// Each letter is a step: k the key, o another one, b both, - none.
std::string Answers(const std::string& steps, bool (Keypad::*ask)(int32_t, int32_t) const, int32_t interval) {
    Keypad keypad;
    std::string answers;
    for (char step : steps) {
        // Both keys go up and the held ones down again within one step. This doesn't break a hold,
        // or each k after a k would be a new press.
        keypad.KeyUp(Key | Other, false);
        keypad.KeyDown((step == 'k' || step == 'b' ? Key : 0) | (step == 'o' || step == 'b' ? Other : 0),
                       true, false);
        keypad.DecideKeyState();
        answers += (keypad.*ask)(Key, interval) ? '!' : '.';
    }
    return answers;
}

TEST(Keypad, RepeatsAHeldKeyAndSeesDoublePresses) {
    EXPECT_EQ(Answers("kkkkkkkkkkkkk", &Keypad::CheckKeyRepeat, 10), "!.........!!!");
    // The other key at step 2 makes the hold start over at step 3, so the repeats resume at 3 + 3
    // = 6.
    EXPECT_EQ(Answers("kkbkkkkk", &Keypad::CheckKeyRepeat, 3), "!..!..!!");
    EXPECT_EQ(Answers("kk-k", &Keypad::CheckKeyRepeat, 1), "!!.!");
    EXPECT_EQ(Answers("k-ko-k", &Keypad::CheckKeyDouble, 4), "..!...");
    // The interval counts the steps between the two presses: four fit into 4, the five of the next
    // line don't.
    EXPECT_EQ(Answers("k----k", &Keypad::CheckKeyDouble, 4), ".....!");
    EXPECT_EQ(Answers("k-----k", &Keypad::CheckKeyDouble, 4), ".......");
    // Intervals longer than what is remembered.
    EXPECT_EQ(Answers(std::string(70, 'k'), &Keypad::CheckKeyRepeat, 1000).back(), '!');
}

} // namespace
} // namespace pelta
