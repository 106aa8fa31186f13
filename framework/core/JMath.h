#pragma once

#include <cmath>
#include <numbers>
#include <type_traits>

namespace pelta {

class JMath {
public:
    static constexpr double E = std::numbers::e;
    static constexpr double PI = std::numbers::pi;

    // The smallest whole number stays itself.
    template <class T> static constexpr T Abs(T a) { return a < 0 ? T(-a) : a; }
    template <class T> static constexpr T Max(T a, std::type_identity_t<T> b) { return a >= b ? a : b; }
    template <class T> static constexpr T Min(T a, std::type_identity_t<T> b) { return a <= b ? a : b; }
    // Where the bounds are crossed, the lower one wins; what is no number becomes the upper one.
    template <class T>
    static constexpr T Clamp(T value, std::type_identity_t<T> min, std::type_identity_t<T> max) {
        return Max(Min(value, max), min);
    }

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
