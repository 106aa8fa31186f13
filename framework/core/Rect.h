/*
 * Describes an area by corner and size and derives the other two edges from them. Scaling gives a
 * new area in the common type of both operands, without the empty mark, while Set and the edge
 * setters work in place and keep it.
 */
#pragma once

#include "framework/core/Point.h"

namespace pelta {

// An area from its top left corner. The right and the bottom edge are the first column and row outside it;
// moving one changes the size.
template <class T> class BasicRect : public NumericValue<BasicRect, T> {
public:
    T X = 0, Y = 0, Width = 0, Height = 0;

    static constexpr auto Fields() {
        return std::tuple(std::pair(u" X:", &BasicRect::X), std::pair(u" Y:", &BasicRect::Y),
                          std::pair(u" Width:", &BasicRect::Width),
                          std::pair(u" Height:", &BasicRect::Height));
    }
    static constexpr BasicRect Null() { return BasicRect(0, 0, 0, 0, true); }

    constexpr BasicRect() = default;
    constexpr BasicRect(T x, T y, T width, T height, EmptyFlag empty = false)
        : BasicRect::NumericValue(empty), X(x), Y(y), Width(width), Height(height) {}

    constexpr void Set(T x, T y, T width, T height) {
        X = x;
        Y = y;
        Width = width;
        Height = height;
    }
    constexpr T Left() const { return X; }
    constexpr T Top() const { return Y; }
    constexpr T Right() const { return X + Width; }
    constexpr T Bottom() const { return Y + Height; }
    // Nothing is checked: a right edge of 5 with X at 10 leaves a width of -5, and such an area
    // contains no point.
    constexpr void SetRight(T right) { Width = right - X; }
    constexpr void SetBottom(T bottom) { Height = bottom - Y; }
    // Whole numbers drop the half: X 10 and Width 5 give 12.
    constexpr BasicPoint<T> Center() const { return {X + Width / 2, Y + Height / 2, 0}; }
    // With X 10 and Width 4 the columns 10 to 13 are inside and 14 isn't. An area marked empty
    // contains nothing, whatever its size.
    constexpr bool Contains(T x, T y) const {
        return !this->IsEmpty() && X <= x && x < Right() && Y <= y && y < Bottom();
    }

    // Both sides are converted before they are multiplied, so a Rect times 0.5f is a RectF and an
    // X of 3 becomes 1.5.
    template <class S> constexpr auto operator*(S b) const {
        using R = std::common_type_t<T, S>;
        return BasicRect<R>(R(X) * R(b), R(Y) * R(b), R(Width) * R(b), R(Height) * R(b));
    }
    template <class S> constexpr auto operator/(S b) const {
        using R = std::common_type_t<T, S>;
        return BasicRect<R>(Quotient(R(X), R(b)), Quotient(R(Y), R(b)), Quotient(R(Width), R(b)),
                            Quotient(R(Height), R(b)));
    }
};

using Rect = BasicRect<int32_t>;
using RectF = BasicRect<float>;

} // namespace pelta
