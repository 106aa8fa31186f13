#pragma once

#include "framework/app/TouchOption.h"

namespace pelta {

class SurfaceBase;
class UIComponent;

// A region of a surface that can be touched, in the surface's own pixels. Its id is its kind, its value tells
// it from others of the kind: by convention a type in the upper 16 bits and a signed number in the lower
// ones.
struct TouchComponent {
    static constexpr int32_t HighestPriority = 3;
    static constexpr int32_t NoPaint = std::numeric_limits<int32_t>::max();

    SurfaceBase* surface_ = nullptr;
    int32_t id = -1;
    int32_t x = 0, y = 0, width = 0, height = 0;
    int32_t value = 0;
    TouchOption option;
    // Where and in which form its control was drawn: touch effects start from there.
    int32_t paintX = NoPaint, paintY = NoPaint, paintFrame = 0;
    // The part of a screen that it belongs to, if it does: the first to be asked for the value behind it.
    std::weak_ptr<UIComponent> component;

    void SetPaint(int32_t x, int32_t y, int32_t frame = 0) {
        paintX = x;
        paintY = y;
        paintFrame = frame;
    }

    static int64_t GetKey(int32_t id, int32_t value) {
        return int64_t(uint64_t(uint32_t(id)) << 32 | uint32_t(value));
    }
    static int32_t GetId(int64_t key) { return int32_t(key >> 32); }
    static int32_t GetValue(int64_t key) { return int32_t(key); }
    int64_t GetKey() const { return GetKey(id, value); }
    bool Check(int32_t flag) const { return option.Check(flag); }
    bool Contains(int32_t px, int32_t py) const {
        return px >= x && px < x + width && py >= y && py < y + height;
    }
    // From 0. The highest gets a touch first; among equals, the one that was registered last.
    int32_t GetPriority() const;
};

} // namespace pelta
