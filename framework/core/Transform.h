#pragma once

#include <array>

#include "framework/core/Vector3D.h"

namespace pelta {

// A 4 x 4 matrix, row by row, applied to columns: what was added last acts first.
class Transform {
public:
    static constexpr std::array<float, 16> Identity = {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};

    constexpr Transform() = default;
    constexpr explicit Transform(const std::array<float, 16>& matrix) : mtx_(matrix) {}
    void SetIdentity() { mtx_ = Identity; }
    void Set(int32_t index, float value) { At(mtx_, index) = value; }
    float Get(int32_t index) const { return At(mtx_, index); }
    const std::array<float, 16>& Matrix() const { return mtx_; }

    void Multiply(const Transform& transform);
    // Infinite arguments are errors.
    void Translate(float x, float y, float z);
    void Translate(const Vector3D& v) { Translate(v.X, v.Y, v.Z); }
    void Scale(float x, float y, float z);
    void Scale(const Vector3D& v) { Scale(v.X, v.Y, v.Z); }
    void Rotate(Vector3D axis, float degrees);
    void Transpose();
    // The view looks along +z with +y pointing down. `up` is brought to the length 1.
    void LookAt(const Vector3D& position, const Vector3D& look, Vector3D& up);
    void LookAt(const Vector3D& position, const Vector3D& look, Vector3D&& up) { LookAt(position, look, up); }
    Vector3D TransVector(const Vector3D& v) const;
    // Points of a plane, that stay in it.
    void TransVectorXY(float& x, float& y) const;
    void TransVectorXZ(float& x, float& z) const;

private:
    std::array<float, 16> mtx_ = Identity;
};

} // namespace pelta
