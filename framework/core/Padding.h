/*
 * Keeps four insets of one number type, lists them with their labels in Fields(), and adds up
 * opposite sides to the room they take together.
 */
#pragma once

#include "framework/core/Size.h"

namespace pelta {

// Insets from the four sides.
template <class T> class BasicPadding : public NumericValue<BasicPadding, T> {
public:
    T Left = 0, Top = 0, Right = 0, Bottom = 0;

    static constexpr auto Fields() {
        return std::tuple(std::pair(u" Left:", &BasicPadding::Left), std::pair(u" Top:", &BasicPadding::Top),
                          std::pair(u" Right:", &BasicPadding::Right),
                          std::pair(u" Bottom:", &BasicPadding::Bottom));
    }
    // Four zeros, but built with the empty flag set; the constructor hands that flag on to the
    // base.
    static constexpr BasicPadding Null() { return BasicPadding(0, 0, 0, 0, true); }

    constexpr BasicPadding() = default;
    constexpr explicit BasicPadding(T all) : BasicPadding(all, all, all, all) {}
    constexpr BasicPadding(T left, T top, T right, T bottom, EmptyFlag empty = false)
        : BasicPadding::NumericValue(empty), Left(left), Top(top), Right(right), Bottom(bottom) {}
    constexpr void Set(T all) { Set(all, all, all, all); }
    constexpr void Set(T left, T top, T right, T bottom) {
        Left = left;
        Top = top;
        Right = right;
        Bottom = bottom;
    }
    // Opposite sides add up: insets of 1, 2, 3 and 4 take a width of 4 and a height of 6.
    constexpr BasicSize<T> Size() const { return {Left + Right, Top + Bottom}; }
};

using Padding = BasicPadding<int32_t>;
using PaddingF = BasicPadding<float>;

} // namespace pelta
