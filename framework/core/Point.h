/*
 * Does arithmetic on a pair of plane coordinates plus a height. Sums, products and quotients take
 * in the height, while lengths, dot and cross products use X and Y alone. The operators that build
 * a new point from X, Y and H give one that isn't marked empty, even from an empty operand; steps
 * by ++ and -- and calls of Set change the coordinates in place and keep the mark.
 */
#pragma once

#include <cmath>

#include "framework/core/GeometryValue.h"

namespace pelta {

// Naming the class is enough here, since the constructor below takes it by reference.
class Vector3D;

// A place on the plane, with a height above it that the lengths leave out.
template <class T> class BasicPoint : public NumericValue<BasicPoint, T> {
public:
    T X = 0, Y = 0, H = 0;

    static constexpr auto Fields() {
        return std::tuple(std::pair(u" X:", &BasicPoint::X), std::pair(u" Y:", &BasicPoint::Y),
                          std::pair(u" H:", &BasicPoint::H));
    }
    // Zeros with the empty mark; BasicPoint(0, 0) has the same coordinates without it.
    static constexpr BasicPoint Null() { return BasicPoint(0, 0, 0, true); }

    constexpr BasicPoint() = default;
    constexpr BasicPoint(T x, T y, T h = 0, EmptyFlag empty = false)
        : BasicPoint::NumericValue(empty), X(x), Y(y), H(h) {}
    // The vector's upright axis becomes the height.
    BasicPoint(const Vector3D& vector) requires std::is_floating_point_v<T>;

    constexpr void Set(T x, T y, T h) {
        X = x;
        Y = y;
        H = h;
    }
    float Length() const { return std::sqrt(Length2()); }
    // The sum is formed in T before it becomes a float, so for whole numbers X * X + Y * Y must
    // fit into T.
    constexpr float Length2() const { return float(X * X + Y * Y); }
    void SetLength(float length) { *this = Normalize() * length; }
    // The sign tells the turn from this point to v: (1, 0) with (0, 1) gives 1, the other way
    // round -1.
    constexpr T Cross(const BasicPoint& v) const { return X * v.Y - Y * v.X; }
    constexpr T Dot(const BasicPoint& v) const { return X * v.X + Y * v.Y; }
    // Divides X and Y by the length and keeps H: (3, 4, 2) becomes (0.6, 0.8, 2). At length 0
    // nothing is divided, and the point comes back with its empty mark.
    BasicPoint<float> Normalize() const {
        float length = Length();
        return length > 0 ? BasicPoint<float>(float(X) / length, float(Y) / length, float(H))
                          : BasicPoint<float>(float(X), float(Y), float(H), this->IsEmpty());
    }

    // Points of whole numbers are never empty.
    constexpr explicit operator BasicPoint<int32_t>() const requires std::is_floating_point_v<T> {
        return {ToInt(X), ToInt(Y), ToInt(H)};
    }

    constexpr BasicPoint operator+(const BasicPoint& b) const { return {X + b.X, Y + b.Y, H + b.H}; }
    constexpr BasicPoint operator-(const BasicPoint& b) const { return {X - b.X, Y - b.Y, H - b.H}; }
    constexpr BasicPoint operator*(const BasicPoint& b) const { return {X * b.X, Y * b.Y, H * b.H}; }
    constexpr BasicPoint operator/(const BasicPoint& b) const {
        return {Quotient(X, b.X), Quotient(Y, b.Y), Quotient(H, b.H)};
    }
    constexpr BasicPoint operator+(T b) const { return {X + b, Y + b, H + b}; }
    constexpr BasicPoint operator-(T b) const { return {X - b, Y - b, H - b}; }
    constexpr BasicPoint operator*(T b) const { return {X * b, Y * b, H * b}; }
    constexpr BasicPoint operator/(T b) const { return {Quotient(X, b), Quotient(Y, b), Quotient(H, b)}; }
    constexpr BasicPoint operator+() const { return {X, Y, H}; }
    constexpr BasicPoint operator-() const { return {-X, -Y, -H}; }
    constexpr BasicPoint& operator++() { return Move(1); }
    constexpr BasicPoint& operator--() { return Move(-1); }
    // The copy is moved and then stored, so the caller gets the point as it was before the step.
    constexpr BasicPoint operator++(int) { return std::exchange(*this, BasicPoint(*this).Move(1)); }
    constexpr BasicPoint operator--(int) { return std::exchange(*this, BasicPoint(*this).Move(-1)); }

private:
    // An empty point stays so.
    constexpr BasicPoint& Move(T by) {
        Set(X + by, Y + by, H + by);
        return *this;
    }
};

using Point = BasicPoint<int32_t>;
using PointF = BasicPoint<float>;

} // namespace pelta
