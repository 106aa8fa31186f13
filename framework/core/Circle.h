/*
 * Holds a circle and a cylinder as plain numbers, together with an empty flag that their common
 * base keeps. H is the height of the place itself, while Height belongs to the cylinder alone. The
 * shorter constructors and setters unpack a point or a circle and pass its numbers on to the full
 * ones, so that a new member has to be added there and in Fields.
 */
#pragma once

#include "framework/core/Point.h"

namespace pelta {

// A circle around a place, and a cylinder on it.
template <class T> class BasicCircle : public NumericValue<BasicCircle, T> {
public:
    T X = 0, Y = 0, H = 0, Radius = 0;

    // Pairs each label with a pointer to its member, so that the members can be walked in this
    // order without being named.
    static constexpr auto Fields() {
        return std::tuple(std::pair(u" X:", &BasicCircle::X), std::pair(u" Y:", &BasicCircle::Y),
                          std::pair(u" H:", &BasicCircle::H), std::pair(u" Radius:", &BasicCircle::Radius));
    }
    // The flag makes it null, not the zeros: a circle built from four zeros without the flag isn't
    // empty.
    static constexpr BasicCircle Null() { return BasicCircle(0, 0, 0, 0, true); }

    constexpr BasicCircle() = default;
    constexpr BasicCircle(T x, T y, T h, T radius, EmptyFlag empty = false)
        : BasicCircle::NumericValue(empty), X(x), Y(y), H(h), Radius(radius) {}
    constexpr BasicCircle(const BasicPoint<T>& position, T radius)
        : BasicCircle(position.X, position.Y, position.H, radius) {}
    // Constant, so that nobody writes to a copy.
    constexpr const BasicPoint<T> Position() const { return {X, Y, H}; }
    constexpr void SetPosition(const BasicPoint<T>& position) { Set(position, Radius); }
    // Writes only the numbers, so that a null circle stays null after it.
    constexpr void Set(T x, T y, T h, T radius) {
        X = x;
        Y = y;
        H = h;
        Radius = radius;
    }
    constexpr void Set(const BasicPoint<T>& position, T radius) {
        Set(position.X, position.Y, position.H, radius);
    }
};

template <class T> class BasicCylinder : public NumericValue<BasicCylinder, T> {
public:
    T X = 0, Y = 0, H = 0, Radius = 0, Height = 0;

    static constexpr auto Fields() {
        return std::tuple(std::pair(u" X:", &BasicCylinder::X), std::pair(u" Y:", &BasicCylinder::Y),
                          std::pair(u" H:", &BasicCylinder::H),
                          std::pair(u" Radius:", &BasicCylinder::Radius),
                          std::pair(u" Height:", &BasicCylinder::Height));
    }
    static constexpr BasicCylinder Null() { return BasicCylinder(0, 0, 0, 0, 0, true); }

    constexpr BasicCylinder() = default;
    constexpr BasicCylinder(T x, T y, T h, T radius, T height, EmptyFlag empty = false)
        : BasicCylinder::NumericValue(empty), X(x), Y(y), H(h), Radius(radius), Height(height) {}
    constexpr BasicCylinder(const BasicCircle<T>& circle, T height)
        : BasicCylinder(circle.X, circle.Y, circle.H, circle.Radius, height) {}
    // Leaves the height out; SetCircle is the way back and keeps the Height that the cylinder has.
    constexpr const BasicCircle<T> Circle() const { return {X, Y, H, Radius}; }
    constexpr void SetCircle(const BasicCircle<T>& circle) { Set(circle, Height); }
    // The assignment replaces the whole object, the flag included. IsEmpty is therefore read and
    // handed on first; without it a null cylinder would stop being null here.
    constexpr void Set(T x, T y, T h, T radius, T height) {
        *this = BasicCylinder(x, y, h, radius, height, this->IsEmpty());
    }
    constexpr void Set(const BasicCircle<T>& circle, T height) {
        Set(circle.X, circle.Y, circle.H, circle.Radius, height);
    }
    // The text names the height before the radius.
    String ToString() const {
        // The labels are written out again here, so a change in Fields doesn't reach this text. A
        // cylinder built with (1, 2, 3, 4, 5) has radius 4 and height 5, and shows the 5 first.
        return this->IsEmpty() ? String(u"null")
                               : Text(u"( X:", FieldText(X), u" Y:", FieldText(Y), u" H:", FieldText(H),
                                      u" Height:", FieldText(Height), u" Radius:", FieldText(Radius), u" )");
    }
};

using Circle = BasicCircle<int32_t>;
using CircleF = BasicCircle<float>;
using Cylinder = BasicCylinder<int32_t>;
using CylinderF = BasicCylinder<float>;

} // namespace pelta
