/*
 * Presses and releases gather in work fields, and DecideKeyState turns them into the state, the
 * pulses and a ring of past states that the queries read. It has to run once in each step before
 * the screen asks, since it replaces the last step's pulses. Repeats and double presses are worked
 * out from the ring alone, so their intervals count decisions, not time.
 */
#include "framework/app/Keypad.h"

#include "framework/app/Canvas.h"
#include "framework/app/UIComponent.h"

namespace pelta {

String Keypad::ToString() const {
    return Text(u"[", owner_ ? StringView(owner_->Name) : u"default", u"] ", keyPulse_);
}

void Keypad::KeyDown(int32_t keys, bool pulse, bool physical) {
    keyEventState_ |= keys;
    keyStateWork_ |= keys;
    keyPulseInvalid_ = pulse ? keyPulseInvalid_ & ~keys : keyPulseInvalid_ | keys;
    physicalInputWork_ = physical;
}

void Keypad::KeyUp(int32_t keys, bool physical) {
    keyStateWork_ &= ~keys;
    physicalInputWork_ = physical;
}

void Keypad::KeyClick(int32_t keys, bool physical) {
    keyEventState_ |= keys;
    physicalInputWork_ = physical;
}

// Goes past keyState_ and the ring, so such a click can't repeat or be half of a double press, and
// the next decision wipes it.
void Keypad::KeyClickImmediate(int32_t keys, bool physical) {
    keyPulse_ |= keys;
    physicalInput_ = physical;
}

// A pulse is a bit that is in the new state but not in the last one. keyEventState_ keeps a tap
// that ended before the decision.
void Keypad::DecideKeyState() {
    int32_t state = keyEventState_ | keyStateWork_;
    keyPulse_ = state & ~keyState_ & ~keyPulseInvalid_;
    keyState_ = state;
    keyBack_ = keyBackWork_;
    physicalInput_ = physicalInputWork_;
    keyBuffer_[size_t(keyBufIndex_)] = state;
    keyBufIndex_ = (keyBufIndex_ + 1) % KEYBUFFER_SIZE;

    // However long they are held, the soft keys count once.
    keyStateWork_ &= ~(Canvas::KEY_SOFT1 | Canvas::KEY_SOFT2);
    keyPulseInvalid_ = 0;
    keyEventState_ = 0;
    keyBackWork_ = false;
    physicalInputWork_ = false;
}

bool Keypad::CheckKeyPulse(int32_t key) {
    bool pressed = GetKeyPulse(key);
    // BACK overlaps real key bits, so it mustn't be used as a mask here. GetKeyPulse has already
    // used it up.
    if (key != BACK) {
        keyPulse_ &= ~key;
    }
    return pressed;
}

bool Keypad::GetKeyPulse(int32_t key) {
    return key == BACK ? std::exchange(keyBack_, false) : (keyPulse_ & key) != 0;
}

int32_t Keypad::Before(int32_t steps) const {
    // Adding the size keeps the index from going negative: with keyBufIndex_ 0, one step back is
    // (0 - 1 + 60) % 60 = 59.
    return keyBuffer_[size_t((keyBufIndex_ - steps % KEYBUFFER_SIZE + KEYBUFFER_SIZE) % KEYBUFFER_SIZE)];
}

// A key repeats once it alone has been held for the interval.
bool Keypad::CheckKeyRepeat(int32_t key, int32_t interval) const {
    if (!(Before(1) & key)) {
        return false;
    }
    if (repeatAlways_ || !(Before(2) & key)) {
        return true;
    }
    // With an interval of 5 this looks at steps 3 to 6, so the key must be in six decisions in a
    // row.
    for (int32_t steps = 3; steps <= std::min(interval + 1, KEYBUFFER_SIZE); steps++) {
        if ((Before(steps) & ~key) || !(Before(steps) & key)) {
            return false;
        }
    }
    return true;
}

// Another key in between makes them two presses of their own.
bool Keypad::CheckKeyDouble(int32_t key, int32_t interval) const {
    if (!(Before(1) & key) || (Before(2) & key)) {
        return false;
    }
    // The nearest earlier state that isn't empty decides. Key, nothing, nothing, key is a double
    // press if the interval is at least 2.
    for (int32_t steps = 3; steps <= std::min(interval + 2, KEYBUFFER_SIZE); steps++) {
        if (Before(steps) != 0) {
            return (Before(steps) & ~key) == 0;
        }
    }
    return false;
}

void Keypad::ClearKeyBuffer() {
    keyBuffer_.fill(0);
    keyBufIndex_ = 0;
    keyPulse_ = keyState_ = keyStateWork_ = keyEventState_ = 0;
}

} // namespace pelta
