/*
 * Holds the plain values that drawing code passes around: colours as floats or bytes, points,
 * rectangles and transforms. A colour without given channels is opaque white, and a matrix without
 * given numbers changes nothing.
 */
#pragma once

#include <array>
#include <cstdint>

namespace platform {

// A colour of four channels from 0 to 1.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;
    bool operator==(const Color&) const = default;
};

// A pixel or a vertex colour.
struct Color32 {
    uint8_t r = 255, g = 255, b = 255, a = 255;
    bool operator==(const Color32&) const = default;
};

constexpr uint8_t ToByte(float channel) {
    // Limits the channel, then rounds to the nearest: 0.5 gives 127.5 + 0.5 = 128. ToColor's
    // result comes back as the same byte.
    return uint8_t(channel <= 0 ? 0 : channel >= 1 ? 255 : channel * 255 + 0.5f);
}
constexpr Color32 ToColor32(const Color& c) {
    return {ToByte(c.r), ToByte(c.g), ToByte(c.b), ToByte(c.a)};
}
constexpr Color ToColor(Color32 c) {
    return {c.r / 255.f, c.g / 255.f, c.b / 255.f, c.a / 255.f};
}

struct Vector3 {
    float x = 0, y = 0, z = 0;
};

struct Area {
    float x = 0, y = 0, width = 0, height = 0;
    bool operator==(const Area&) const = default;
};

// A 4x4 transform of column vectors, stored column by column. `a * b` applies b first.
struct Matrix4 {
    std::array<float, 16> m = {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};

    static constexpr Matrix4 Translate(float x, float y, float z) {
        return {{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, x, y, z, 1}};
    }
    static constexpr Matrix4 Scale(float x, float y, float z) {
        return {{x, 0, 0, 0, 0, y, 0, 0, 0, 0, z, 0, 0, 0, 0, 1}};
    }
    // The order matters: Translate(5, 0, 0) * Scale(2, 2, 2) takes x = 1 to 7, and the other way
    // round to 12.
    constexpr Matrix4 operator*(const Matrix4& b) const {
        Matrix4 out;
        for (int column = 0; column < 4; column++) {
            for (int row = 0; row < 4; row++) {
                float sum = 0;
                for (int i = 0; i < 4; i++) {
                    sum += m[size_t(i * 4 + row)] * b.m[size_t(column * 4 + i)];
                }
                out.m[size_t(column * 4 + row)] = sum;
            }
        }
        return out;
    }
    // Treats v as a point, so the translation in m[12] to m[14] counts. The bottom row is ignored,
    // and nothing is divided by w.
    constexpr Vector3 Apply(const Vector3& v) const {
        return {m[0] * v.x + m[4] * v.y + m[8] * v.z + m[12], m[1] * v.x + m[5] * v.y + m[9] * v.z + m[13],
                m[2] * v.x + m[6] * v.y + m[10] * v.z + m[14]};
    }
    bool operator==(const Matrix4&) const = default;
};

} // namespace platform
