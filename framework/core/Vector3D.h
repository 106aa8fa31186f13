/*
 * Holds three floats; the operators return new vectors and leave their operands as they are, while
 * Normalize and Deserialize change the vector itself.
 */
#pragma once

#include "framework/core/GeometryValue.h"

namespace pelta {

class Vector3D {
public:
    float X = 0, Y = 0, Z = 0;

    constexpr Vector3D() = default;
    constexpr Vector3D(float x, float y, float z) : X(x), Y(y), Z(z) {}

    // The order counts, as swapping the two turns the sign: (1, 0, 0) cross (0, 1, 0) is (0, 0,
    // 1).
    constexpr Vector3D Cross(const Vector3D& v) const {
        return {Y * v.Z - Z * v.Y, Z * v.X - X * v.Z, X * v.Y - Y * v.X};
    }
    constexpr float Dot(const Vector3D& v) const { return X * v.X + Y * v.Y + Z * v.Z; }
    // Brings the vector to the length 1. The zero vector has no direction: an error.
    void Normalize();

    constexpr Vector3D operator+(const Vector3D& v) const { return {X + v.X, Y + v.Y, Z + v.Z}; }
    constexpr Vector3D operator-(const Vector3D& v) const { return {X - v.X, Y - v.Y, Z - v.Z}; }
    constexpr Vector3D operator*(float f) const { return {X * f, Y * f, Z * f}; }
    constexpr Vector3D operator/(float f) const { return {X / f, Y / f, Z / f}; }
    // Compares the floats exactly, so results that differ by rounding are unequal.
    constexpr bool operator==(const Vector3D&) const = default;

    void Serialize(OutputStream& stream) const;
    void Deserialize(InputStream& stream);
};

} // namespace pelta
