/*
 * Computes values along a path from a start to an end: eased, slowing in even steps, or bent
 * towards a middle point. All of it is stateless, and the whole-number forms of Lerp and Bezier
 * widen to 64 bits before they multiply and divide last.
 */
#include "framework/core/Graph.h"

#include "framework/core/FastMath.h"
#include "framework/core/Types.h"

namespace pelta {
namespace {

template <class T> T Ease(T v0, T v1, T length, T frame, float edging) {
    if (frame < 0) {
        return v0;
    }
    // Tested before the division below, so a length of 0 never reaches it.
    if (frame >= length) {
        return v1;
    }
    constexpr float Pi = 3.1415927f;
    float r = float(frame) / float(length);
    // Half a sine wave is added to the even share r, nothing at either end and most halfway. From
    // 0 to 100 with edging 100, r = 0.5 gives about 81.8.
    float x = (r + edging / 314.15927f * FastMath::Sin(r * Pi * 180 / Pi)) * float(v1 - v0) + float(v0);
    T value;
    if constexpr (std::is_integral_v<T>) {
        value = ToIntegral<T>(x);
    } else {
        value = x;
    }
    return std::clamp(value, std::min(v0, v1), std::max(v0, v1));
}

} // namespace

int32_t Graph::Easing(int32_t v0, int32_t v1, int32_t length, int32_t frame, int32_t edging) {
    return Ease(v0, v1, length, frame, float(edging));
}
int64_t Graph::Easing(int64_t v0, int64_t v1, int64_t length, int64_t frame, int32_t edging) {
    return Ease(v0, v1, length, frame, float(edging));
}
float Graph::Easing(float v0, float v1, float length, float frame, float edging) {
    return Ease(v0, v1, length, frame, edging);
}

int32_t Graph::Lerp(int32_t v1, int32_t v2, int32_t length, int32_t frame) {
    constexpr int64_t One = 100000000;
    // The steps weigh length, length - 1, down to 1, and all is their sum. For length 4 that is
    // 10, so frame 2 has covered 4 + 3 = 7 tenths of the way.
    int64_t f = std::min(frame, length - 1), all = int64_t(length) * (length + 1) / 2;
    if (f < 1) {
        return v1;
    }
    int64_t step = (int64_t(v2) - v1) * One / all;
    return int32_t((v1 * One + step * (f * length - f * (f - 1) / 2)) / One);
}

std::array<int32_t, 2> Graph::Bezier(int32_t x1, int32_t y1, int32_t x2, int32_t y2, int32_t x3, int32_t y3,
                                     int32_t t) {
    int64_t d = 4096 - t;
    auto at = [&](int64_t a, int64_t b, int64_t c) {
        // The three weights add up to 4096 * 4096, which is 1 << 24.
        return int32_t((t * c * t + (2 * b * t + d * a) * d) / (1 << 24));
    };
    return {at(x1, x2, x3), at(y1, y2, y3)};
}

std::array<float, 2> Graph::BezierF(float x1, float y1, float x2, float y2, float x3, float y3, int32_t t) {
    float u = float(t) / 4096, d = 1 - u;
    auto at = [&](float a, float b, float c) { return u * c * u + 2 * b * u * d + d * a * d; };
    return {at(x1, x2, x3), at(y1, y2, y3)};
}

} // namespace pelta
