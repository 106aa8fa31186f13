#pragma once

#include <array>
#include <cstdint>

#include "framework/core/Text.h"

namespace pelta {

class UIComponent;

// The keys that a screen sees, as bits (Canvas::KEY_...). They are decided once in each step; what is pressed
// in between counts in the next one, even if it is released by then.
class Keypad {
public:
    // Not a bit: the device's back key, which can be asked once.
    static constexpr int32_t BACK = 0x8001;

    // A component's own keypad, or the screen's.
    explicit Keypad(const UIComponent* owner = nullptr) : owner_(owner) {}
    String ToString() const; // for developers: "[default] 0"

    // Presses and releases. Without a pulse, a key is held but doesn't count as newly pressed.
    void KeyDown(int32_t keys, bool pulse, bool physical);
    void KeyUp(int32_t keys, bool physical);
    void KeyClick(int32_t keys, bool physical);          // both at once
    void KeyClickImmediate(int32_t keys, bool physical); // counts in this very step
    void PressBack() { keyBackWork_ = true; }

    void DecideKeyState();
    int32_t GetKeyState() const { return keyState_; }
    int32_t GetKeypadState() const { return keyStateWork_; } // held now, decided or not
    bool IsPhysical() const { return physicalInput_; }       // the last input came from real keys
    bool CheckKeyState(int32_t key) const { return (keyState_ & key) != 0; }
    // Whether it was newly pressed in this step. "Check" answers true once.
    bool CheckKeyPulse(int32_t key);
    bool GetKeyPulse(int32_t key);
    // Newly pressed, or held for longer than the interval.
    bool CheckKeyRepeat(int32_t key, int32_t interval) const;
    // Whatever is held on any keypad repeats in every step.
    static void SetRepeatAlways(bool always) { repeatAlways_ = always; }
    static bool IsRepeatAlways() { return repeatAlways_; }
    // Newly pressed for the second time within the interval.
    bool CheckKeyDouble(int32_t key, int32_t interval) const;
    void ClearKeyBuffer();

private:
    static constexpr int32_t KEYBUFFER_SIZE = 60;

    // The state so many decisions ago; 1 is the latest.
    int32_t Before(int32_t steps) const;

    static inline bool repeatAlways_ = false;

    const UIComponent* owner_;
    std::array<int32_t, KEYBUFFER_SIZE> keyBuffer_{};
    int32_t keyBufIndex_ = 0; // to be written next
    int32_t keyStateWork_ = 0;
    int32_t keyEventState_ = 0; // pressed since the last decision
    int32_t keyPulseInvalid_ = 0;
    int32_t keyState_ = 0;
    int32_t keyPulse_ = 0;
    bool keyBackWork_ = false, keyBack_ = false;
    bool physicalInputWork_ = false, physicalInput_ = false;
};

} // namespace pelta
