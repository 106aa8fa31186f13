#pragma once

#include <cstdint>
#include <vector>

namespace pelta {

// What fingers or the mouse did, on the screen: x runs to the right, y downward.
struct MotionEvent {
    static constexpr int32_t ACTION_DOWN = 0;
    static constexpr int32_t ACTION_UP = 1;
    static constexpr int32_t ACTION_MOVE = 2;
    static constexpr int32_t ACTION_CANCEL = 3;
    static constexpr int32_t ACTION_OUTSIDE = 4;
    // Further fingers. The event adds the bit 0x100 << id for each of them.
    static constexpr int32_t ACTION_POINTER_DOWN = 5;
    static constexpr int32_t ACTION_POINTER_UP = 6;
    // The names that phones give to some of these.
    static constexpr int32_t ACTION_POINTER_1_DOWN = 0x005, ACTION_POINTER_2_DOWN = 0x105,
                             ACTION_POINTER_3_DOWN = 0x205;
    static constexpr int32_t ACTION_POINTER_1_UP = 0x006, ACTION_POINTER_2_UP = 0x106,
                             ACTION_POINTER_3_UP = 0x206;

    struct Pointer {
        int32_t id = 0;
        float x = 0, y = 0;
        float deltaX = 0, deltaY = 0, deltaTime = 0; // since the device's last report; 0 where it gives none
    };

    int32_t action = -1; // -1: nothing happened
    std::vector<Pointer> pointers;
    // It comes from the mouse's right button; the left one counts as a finger.
    bool isMousePointer = false, isRightClick = false;
};

} // namespace pelta
