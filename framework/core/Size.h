/*
 * Holds a width and a height, which may be marked empty through the base class.
 */
#pragma once

#include "framework/core/GeometryValue.h"

namespace pelta {

template <class T> class BasicSize : public NumericValue<BasicSize, T> {
public:
    T Width = 0, Height = 0;

    static constexpr auto Fields() {
        return std::tuple(std::pair(u" Width:", &BasicSize::Width),
                          std::pair(u" Height:", &BasicSize::Height));
    }
    // Zeros with the empty mark, to be told from a real size of 0 by 0.
    static constexpr BasicSize Null() { return BasicSize(0, 0, true); }

    constexpr BasicSize() = default;
    constexpr BasicSize(T width, T height, EmptyFlag empty = false)
        : BasicSize::NumericValue(empty), Width(width), Height(height) {}
    // Changes the measures only; a size marked empty stays so.
    constexpr void Set(T width, T height) {
        Width = width;
        Height = height;
    }
};

using Size = BasicSize<int32_t>;
using SizeF = BasicSize<float>;

} // namespace pelta
