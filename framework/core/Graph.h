#pragma once

#include <array>
#include <cstdint>

namespace pelta {

// Values that move from a start to an end over frames.
class Graph {
public:
    // The value moves evenly for edging 0; with a positive one it starts fast and ends slowly, with a
    // negative one the other way. Beyond 100 the value would run past its end, and is held there.
    static int32_t Easing(int32_t v0, int32_t v1, int32_t length, int32_t frame, int32_t edging);
    static int64_t Easing(int64_t v0, int64_t v1, int64_t length, int64_t frame, int32_t edging);
    static float Easing(float v0, float v1, float length, float frame, float edging);
    // Steps that shrink evenly. The last one is left out: the value stops just short of v2.
    static int32_t Lerp(int32_t v1, int32_t v2, int32_t length, int32_t frame);
    // From the first to the third point, pulled towards the second; t runs from 0 to 4096.
    static std::array<int32_t, 2> Bezier(int32_t x1, int32_t y1, int32_t x2, int32_t y2, int32_t x3,
                                         int32_t y3, int32_t t);
    static std::array<float, 2> BezierF(float x1, float y1, float x2, float y2, float x3, float y3,
                                        int32_t t);
};

} // namespace pelta
