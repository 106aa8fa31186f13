#pragma once

#include <cstdint>

namespace pelta {

// Trigonometry in degrees, and numbers with 4096 as 1.
class FastMath {
public:
    static float Sqrt(float x);
    static float Sin(float degrees);
    static float Cos(float degrees);
    static float Tan(float degrees);
    static float Asin(float x); // outside -1..1 an error
    static float Acos(float x);
    static float Atan(float x);
    // The line through the origin and (a, b) without its sense: 0 to 180.
    static float Atan2(float a, float b);
    static int32_t FloatToInnerInt(float value);
    static constexpr float InnerIntToFloat(int32_t value) { return float(value) / 4096; }
};

} // namespace pelta
