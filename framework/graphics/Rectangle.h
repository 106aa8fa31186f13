#pragma once

#include <cstdint>

namespace pelta {

// An area by its edges. After a mirroring transform, right can lie left of left.
template <class T> struct BasicRectangle {
    T left = 0, top = 0, right = 0, bottom = 0;

    T Width() const { return right - left; }
    T Height() const { return bottom - top; }
    bool operator==(const BasicRectangle&) const = default;
};

using Rectangle = BasicRectangle<int32_t>;
using RectangleF = BasicRectangle<float>;

} // namespace pelta
