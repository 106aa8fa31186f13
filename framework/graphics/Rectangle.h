#pragma once

#include <concepts>
#include <cstdint>

namespace pelta {

// An area by its edges. After a mirroring transform, right can lie left of left.
template <class T> struct BasicRectangle {
    T left = 0, top = 0, right = 0, bottom = 0;

    T Width() const { return right - left; }
    T Height() const { return bottom - top; }
    bool operator==(const BasicRectangle&) const = default;
    operator BasicRectangle<float>() const requires std::integral<T> {
        return {float(left), float(top), float(right), float(bottom)};
    }
};

using Rectangle = BasicRectangle<int32_t>;
using RectangleF = BasicRectangle<float>;

} // namespace pelta
