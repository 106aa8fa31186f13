#pragma once

#include <cstdint>

namespace pelta {

// What the touch regions of a screen read and write. A value's type stands in the upper 16 bits of a number
// whose lower ones are 0.
class TouchValueAccessor {
public:
    virtual ~TouchValueAccessor() = default;
    virtual int32_t GetTouchValue(int32_t type, int32_t index) = 0;
    virtual void SetTouchValue(int32_t type, int32_t value) = 0;
};

} // namespace pelta
