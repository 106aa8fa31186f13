#pragma once

#include "framework/core/Size.h"

namespace pelta {

// Insets from the four sides.
template <class T> class BasicPadding : public GeometryValue<BasicPadding<T>> {
public:
    T Left = 0, Top = 0, Right = 0, Bottom = 0;

    static constexpr auto Fields() {
        return std::tuple(std::pair(u" Left:", &BasicPadding::Left), std::pair(u" Top:", &BasicPadding::Top),
                          std::pair(u" Right:", &BasicPadding::Right),
                          std::pair(u" Bottom:", &BasicPadding::Bottom));
    }
    static constexpr BasicPadding Null() { return BasicPadding(0, 0, 0, 0, true); }

    constexpr BasicPadding() = default;
    constexpr explicit BasicPadding(T all) : BasicPadding(all, all, all, all) {}
    constexpr BasicPadding(T left, T top, T right, T bottom, bool empty = false)
        : GeometryValue<BasicPadding>(empty), Left(left), Top(top), Right(right), Bottom(bottom) {}
    constexpr void Set(T left, T top, T right, T bottom) {
        Left = left;
        Top = top;
        Right = right;
        Bottom = bottom;
    }
    constexpr BasicSize<T> Size() const { return {Left + Right, Top + Bottom}; }
    constexpr explicit operator BasicPadding<int32_t>() const requires std::is_floating_point_v<T> {
        return {ToInt(Left), ToInt(Top), ToInt(Right), ToInt(Bottom), this->IsEmpty()};
    }
    constexpr operator BasicPadding<float>() const requires std::is_integral_v<T> {
        return {float(Left), float(Top), float(Right), float(Bottom), this->IsEmpty()};
    }
};

using Padding = BasicPadding<int32_t>;
using PaddingF = BasicPadding<float>;

} // namespace pelta
