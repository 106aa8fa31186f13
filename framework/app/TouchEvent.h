#pragma once

#include "framework/app/TouchComponent.h"
#include "framework/core/Text.h"

namespace pelta {

// What happened to a touch region in a step.
struct TouchEvent {
    static constexpr int32_t TYPE_DOWN = 0;      // the finger went down on it
    static constexpr int32_t TYPE_UP = 1;        // ... and up
    static constexpr int32_t TYPE_ENTER = 2;     // came onto it
    static constexpr int32_t TYPE_LEAVE = 3;     // isn't on it any more
    static constexpr int32_t TYPE_MOVE = 4;      // moves on it, having gone down elsewhere
    static constexpr int32_t TYPE_CLICK = 5;     // went down and up at the same place
    static constexpr int32_t TYPE_LOST = 6;      // has left the region on which it went down
    static constexpr int32_t TYPE_DRAG = 7;      // dx, dy: from where it went down
    static constexpr int32_t TYPE_GRID_DRAG = 8; // dx, dy: steps of the grid
    static constexpr int32_t TYPE_CELL_DRAG = 9; // dx, dy: column and row
    static constexpr int32_t TYPE_CANCEL = 10;   // the region has gone from under it
    static constexpr int32_t TYPE_PINCH_START = 11;
    static constexpr int32_t TYPE_PINCH = 12; // pinch: how much wider the two fingers stand
    static constexpr int32_t TYPE_ON = 13;    // rests on it

    struct Point {
        int32_t x, y;
    };

    int32_t type = TYPE_DOWN;
    TouchComponent component;
    int32_t x = 0, y = 0; // of the finger, in the surface's pixels
    int32_t dx = 0, dy = 0;
    float speedX = 0, speedY = 0; // in pixels of the screen for each second
    int32_t pinch = 0;
    std::array<Point, 2> pinchPointBegin_{}, pinchPointNow_{}; // on the screen

    static constexpr bool IsPositive(int32_t type) {
        return type == TYPE_DOWN || type == TYPE_ENTER || type == TYPE_MOVE ||
               (type >= TYPE_DRAG && type <= TYPE_CELL_DRAG);
    }
    String ToString() const; // for developers: "TouchEvent:TYPE_CLICK (2,131073)"
    // Whether it means that the finger is on the region.
    bool IsPositive() const { return IsPositive(type); }
};

} // namespace pelta
