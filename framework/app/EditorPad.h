#pragma once

#include <map>

#include "framework/core/Text.h"

namespace pelta {

// For developers (Config::ENGINE_EDITOR): which button of a controller is which of the phone's keys. A file
// says so in lines such as "A = 3", with the buttons counted from 1. The keys are Up, Right, Down, Left, A
// for select, B for back, L and R for the soft keys, and Num0 to Num9.
class EditorPad {
public:
    static constexpr const char* File = "joystick.txt"; // on the device

    void Load(); // nothing without the file
    void Read(StringView text);

    bool Has(StringView key) const { return buttons_.contains(key); }
    // False for a key that no button was given to.
    bool GetKey(StringView key) const;
    bool GetKeyDown(StringView key) const; // in this frame
    bool GetKeyUp(StringView key) const;

private:
    int32_t Button(StringView key) const; // as the platform counts them; -1: none

    std::map<String, int32_t, std::less<>> buttons_;
};

} // namespace pelta
