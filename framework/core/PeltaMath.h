#pragma once

#include <optional>
#include <span>

#include "framework/core/Circle.h"
#include "framework/core/Rect.h"
#include "framework/core/Vector3D.h"

namespace pelta {

class Transform;

// Where two things met: a place and how far along the way. It tests true where they did.
struct Hit {
    PointF CrossPoint{NAN, NAN, NAN};
    float DeltaTime = NAN;

    Hit() = default;
    Hit(std::same_as<bool> auto hit) : DeltaTime(hit ? 1 : NAN) {}
    Hit(const PointF& cross, float deltaTime) : CrossPoint(cross), DeltaTime(deltaTime) {}
    Hit(float x, float y, float h, float deltaTime) : Hit({x, y, h}, deltaTime) {}

    bool IsHit() const { return !std::isnan(DeltaTime); }
    explicit operator bool() const { return IsHit(); }
};

// Geometry of the plane. A vector stands for its place on the ground, x and z: it becomes such a point by
// itself. Angles are in degrees.
class PeltaMath {
public:
    // Edges don't belong to the rectangle here, and to everything else they do.
    static bool CheckHitPointRect(const PointF& p, const RectF& rect);
    static bool CheckHitPointCircle(const PointF& p, const CircleF& circle);
    static bool CheckHitPointCircle(const PointF& p, const PointF& centre, float radius) {
        return CheckHitPointCircle(p, {centre, radius});
    }
    static bool CheckHitCircle(const CircleF& a, const CircleF& b);
    static bool CheckHitCircle(const PointF& a, float radiusA, const PointF& b, float radiusB) {
        return CheckHitCircle({a, radiusA}, {b, radiusB});
    }
    static bool CheckHitPointBox(const PointF& p, const PointF& min, const PointF& max);
    static bool CheckHitPointTriangle(const PointF& p, const PointF& v1, const PointF& v2, const PointF& v3);
    static constexpr bool CheckHitRect(const RectF& a, const RectF& b) {
        return a.Left() <= b.Right() && a.Top() <= b.Bottom() && a.Right() >= b.Left() &&
               a.Bottom() >= b.Top();
    }
    // x, y, width and height
    static constexpr bool CheckHitRect(std::span<const int32_t, 4> a, std::span<const int32_t, 4> b) {
        return CheckHitRect(Rect(a[0], a[1], a[2], a[3]), Rect(b[0], b[1], b[2], b[3]));
    }

    // Where a way enters a circle; a way that begins inside enters none.
    static Hit CheckHitLineCircle(const PointF& from, const PointF& to, const CircleF& circle);
    static Hit CheckHitLineCircle(const PointF& from, const PointF& way, const PointF& centre, float radius) {
        return CheckHitLineCircle(from, from + way, {centre, radius});
    }
    // Where two ways cross.
    static Hit CheckHitLine(const PointF& a, const PointF& b, const PointF& c, const PointF& d);
    static std::optional<Point> CheckHitLine(const Point& a, const Point& b, const Point& c, const Point& d);
    static bool CheckHitLineRect(const PointF& from, const PointF& to, const RectF& rect);
    static bool CheckLineCrossRough(const PointF& a1, const PointF& a2, const PointF& b1, const PointF& b2);
    static bool CheckLineCrossLeftRight(const PointF& a1, const PointF& a2, const PointF& b1,
                                        const PointF& b2);
    static bool CheckHitLinePlane(const PointF& a1, const PointF& a2, const PointF& b1, const PointF& b2) {
        return CheckLineCrossRough(a1, a2, b1, b2) && CheckLineCrossLeftRight(a1, a2, b1, b2);
    }
    // The foot of a point on an endless line; none where the line has no direction.
    static Hit GetCrossPlane(const PointF& a1, const PointF& a2, const PointF& p);
    // Where two endless lines cross; nowhere finite when they run side by side.
    static PointF GetCrossLine(const PointF& a1, const PointF& a2, const PointF& b1, const PointF& b2);
    static bool IsContainPoint(std::span<const PointF> convex, float x, float y);
    static bool IsContainPoint(std::span<const Vector3D> convex, float x, float z) {
        return IsContainPoint(std::vector<PointF>(convex.begin(), convex.end()), x, z);
    }

    // 0 along +z, 90 along +x.
    static float VecToAngle(float x, float z);
    // The turn from one direction to another, 0 to 360, positive from +x to +y.
    static float VecToAngle(float v1x, float v1y, float v2x, float v2y);
    static float GetDifferenceAngle(float angle1, float angle2);
    // A place in space on the 240-pixel view, and its depth.
    static Vector3D TransPoint(float x, float y, float z, Transform viewMatrix, int32_t viewAngle);

    template <class T> static constexpr T DotProduct(T v1x, T v1y, T v2x, T v2y) {
        return v1x * v2x + v1y * v2y;
    }
    // The same for two ways: from a to b, and from c to d. Without c, both begin at a.
    template <class T> static constexpr T DotProduct(T ax, T ay, T bx, T by, T cx, T cy, T dx, T dy) {
        return DotProduct(bx - ax, by - ay, dx - cx, dy - cy);
    }
    template <class T> static constexpr T DotProduct(T ax, T ay, T bx, T by, T dx, T dy) {
        return DotProduct(ax, ay, bx, by, ax, ay, dx, dy);
    }
    static constexpr int32_t Pow(int32_t x, int32_t y) {
        int32_t out = 1;
        for (; y > 0; y--) {
            out *= x;
        }
        return out;
    }
    // The whole root; one less than a square gives the root of that square. 0 for negatives.
    static int64_t Sqrt(int64_t c);
    static float Cbrt(float c);

    static float GetTriangleArea(const PointF& p1, const PointF& p2, const PointF& p3);
    static CircleF GetInscribedCircle(const PointF& p1, const PointF& p2, const PointF& p3);
    static CircleF GetCircumscribedCircle(const PointF& p1, const PointF& p2, const PointF& p3);
    // The circle beyond the side p1-p2 (0), p2-p3 (1) or p3-p1 (2).
    static CircleF GetEscribedCircle(const PointF& p1, const PointF& p2, const PointF& p3, int32_t side = 0);

    // On which side of a line a point lies: 1, -1, or 0 on it.
    static int32_t GetLineSide(const PointF& p, const PointF& from, const PointF& to);
    static Vector3D GetNormalVector(const Vector3D& p1, const Vector3D& p2, const Vector3D& p3);
    static PointF GetNormalVector2D(const PointF& from, const PointF& to);

    // Throws: the angle for a distance (NaN when it is too far), the distance for an angle, the speed for
    // both.
    static float GetArrivalAngle(float speed, float gravity, float distance);
    static float GetArrivalDistance(float speed, float gravity, float angle);
    static float GetArrivalSpeed(float gravity, float angle, float distance);

    static float GetDistanceSq(float x1, float y1, float x2, float y2) {
        return (x2 - x1) * (x2 - x1) + (y2 - y1) * (y2 - y1);
    }
    static float GetDistance(float x1, float y1, float x2, float y2) {
        return std::sqrt(GetDistanceSq(x1, y1, x2, y2));
    }
    // The cells of a line, both ends included.
    static std::vector<Point> GetLine(int32_t x1, int32_t y1, int32_t x2, int32_t y2);
    // The same; isXInc tells whether each cell lies in a column of its own.
    static std::vector<Point> GetLine(int32_t x1, int32_t y1, int32_t x2, int32_t y2, bool& isXInc) {
        isXInc = std::abs(x2 - x1) >= std::abs(y2 - y1);
        return GetLine(x1, y1, x2, y2);
    }

    // Sorts rows by one of their columns; downward when asked for.
    static void QSort(std::vector<std::vector<int32_t>>& rows, int32_t column, bool upward);
};

} // namespace pelta
