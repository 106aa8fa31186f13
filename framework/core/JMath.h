#pragma once

#include <cmath>
#include <numbers>
#include <type_traits>

namespace pelta {

class JMath {
    // The type in which both are added up. An unsigned one would lose the other's sign.
    template <class A, class B, class T = decltype(A() + B())>
    requires(std::is_signed_v<T> || std::is_signed_v<A> == std::is_signed_v<B>) using Wider = T;

public:
    static constexpr double E = std::numbers::e;
    static constexpr double PI = std::numbers::pi;

    // The smallest whole number stays itself.
    template <class T> static constexpr T Abs(T a) { return a < 0 ? T(-a) : a; }
    // Of two types, the wider one is compared and answered.
    template <class A, class B, class T = Wider<A, B>> static constexpr T Max(A a, B b) {
        return T(a) >= T(b) ? T(a) : T(b);
    }
    template <class A, class B, class T = Wider<A, B>> static constexpr T Min(A a, B b) {
        return T(a) <= T(b) ? T(a) : T(b);
    }
    // Where the bounds are crossed, the lower one wins; what is no number becomes the upper one.
    static constexpr auto Clamp(auto value, auto min, auto max) { return Max(Min(value, max), min); }

    static double Ceil(double a) { return std::ceil(a); }
    static double Floor(double a) { return std::floor(a); }
    static double Sin(double radians) { return std::sin(radians); }
    static double Cos(double radians) { return std::cos(radians); }
    static double Tan(double radians) { return std::tan(radians); }
    static double Sqrt(double a) { return std::sqrt(a); }
    static constexpr double ToDegrees(double radians) { return radians * 180 / PI; }
    static constexpr double ToRadians(double degrees) { return degrees * PI / 180; }
};

} // namespace pelta
