/*
 * Answers questions of plane geometry, from hit tests and crossings to the circles of a triangle,
 * angles and throws, and adds a whole root, a grid line and a row sort. The functions share no
 * state, only helpers: Crossing and PlaceAt serve both forms of CheckHitLine, while SidesOf and
 * Weighted serve the three triangle circles. Where input has no answer, such as a way without
 * length, several of them return an empty Hit or NaN, so callers have to test for it.
 */
#include "framework/core/PeltaMath.h"

#include "framework/core/FastMath.h"
#include "framework/core/JMath.h"
#include "framework/core/Transform.h"

namespace pelta {
namespace {

float Square(float x) {
    return x * x;
}

// The parameter on a-b, or none. Both ways include their ends.
std::optional<float> Crossing(double ax, double ay, double bx, double by, double cx, double cy, double dx,
                              double dy) {
    // Zero when the ways run side by side, even on top of each other, or when one has no length.
    // For (0,0)-(4,0) and (1,-1)-(1,1) it is 8, which gives s = 0.5 on c-d and t = 0.25 on a-b.
    double parallel = (bx - ax) * (dy - cy) - (by - ay) * (dx - cx);
    if (parallel == 0) {
        return std::nullopt;
    }
    double s = ((cx - ax) * (by - ay) - (cy - ay) * (bx - ax)) / parallel,
           t = ((dy - cy) * (cx - ax) - (dx - cx) * (cy - ay)) / parallel;
    return s >= 0 && s <= 1 && t >= 0 && t <= 1 ? std::optional(float(t)) : std::nullopt;
}

// An upright or level way gives its own coordinate, without rounding.
template <class P> auto PlaceAt(const P& a, const P& b, const P& c, const P& d, float t) {
    float x = c.X == d.X ? float(c.X) : a.X == b.X ? float(a.X) : float(a.X) + t * float(b.X - a.X);
    float y = c.Y == d.Y ? float(c.Y) : a.Y == b.Y ? float(a.Y) : float(a.Y) + t * float(b.Y - a.Y);
    return std::pair(x, y);
}

struct Sides {
    float a, b, c;
};
// Each side is named after the corner across from it: a faces p1, b faces p2 and c faces p3.
// Weighted relies on that order.
Sides SidesOf(const PointF& p1, const PointF& p2, const PointF& p3) {
    return {(p3 - p2).Length(), (p1 - p3).Length(), (p2 - p1).Length()};
}

// A weighted mean of the corners; all has to be the sum of the weights, or the place is scaled
// away.
PointF Weighted(const PointF& p1, const PointF& p2, const PointF& p3, float a, float b, float c, float all) {
    return {(a * p1.X + b * p2.X + c * p3.X) / all, (a * p1.Y + b * p2.Y + c * p3.Y) / all, 0};
}

} // namespace

bool PeltaMath::CheckHitPointRect(const PointF& p, const RectF& rect) {
    return rect.Left() < p.X && p.X < rect.Right() && rect.Top() < p.Y && p.Y < rect.Bottom();
}

bool PeltaMath::CheckHitPointCircle(const PointF& p, const CircleF& circle) {
    // Comparing squares spares the root.
    return (circle.Position() - p).Length2() <= Square(circle.Radius);
}

bool PeltaMath::CheckHitCircle(const CircleF& a, const CircleF& b) {
    return (a.Position() - b.Position()).Length2() <= Square(a.Radius + b.Radius);
}

bool PeltaMath::CheckHitPointBox(const PointF& p, const PointF& min, const PointF& max) {
    return min.X <= p.X && p.X <= max.X && min.Y <= p.Y && p.Y <= max.Y && min.H <= p.H && p.H <= max.H;
}

bool PeltaMath::CheckHitPointTriangle(const PointF& p, const PointF& v1, const PointF& v2, const PointF& v3) {
    // The point is inside when it lies on the same side of all three edges. Both signs are
    // accepted, so the corners may run either way round.
    PointF a = v1 - p, b = v2 - p, c = v3 - p;
    float ab = a.Cross(b), bc = b.Cross(c), ca = c.Cross(a);
    return (ab >= 0 && bc >= 0 && ca >= 0) || (ab <= 0 && bc <= 0 && ca <= 0);
}

Hit PeltaMath::CheckHitLineCircle(const PointF& from, const PointF& to, const CircleF& circle) {
    PointF way = to - from, away = from - circle.Position();
    float a = way.Length2(), b = 2 * away.Dot(way),
          root = b * b - 4 * a * (away.Length2() - Square(circle.Radius));
    if (a == 0 || root < 0) {
        return {};
    }
    // The smaller root is the entry. From (0,0) to (10,0) with a circle of radius 3 at (5,0), a =
    // 100, b = -100 and root = 3600, so t = 0.2 and the place is (2,0). For a start inside, this
    // root is negative.
    float t = (-b - std::sqrt(root)) / (2 * a);
    return t >= 0 && t <= 1 ? Hit{from + way * t, t} : Hit();
}

Hit PeltaMath::CheckHitLine(const PointF& a, const PointF& b, const PointF& c, const PointF& d) {
    auto t = Crossing(a.X, a.Y, b.X, b.Y, c.X, c.Y, d.X, d.Y);
    if (!t) {
        return {};
    }
    auto [x, y] = PlaceAt(a, b, c, d, *t);
    // The 1 only says that the ways met; the share of the way is not passed on. The height is that
    // of a.
    return {{x, y, a.H}, 1};
}

std::optional<Point> PeltaMath::CheckHitLine(const Point& a, const Point& b, const Point& c, const Point& d) {
    auto t = Crossing(a.X, a.Y, b.X, b.Y, c.X, c.Y, d.X, d.Y);
    if (!t) {
        return std::nullopt;
    }
    auto [x, y] = PlaceAt(a, b, c, d, *t);
    return Point(ToInt(x), ToInt(y));
}

bool PeltaMath::CheckHitLineRect(const PointF& from, const PointF& to, const RectF& rect) {
    // The corners go round the rectangle, so that each and its successor make an edge.
    PointF corners[] = {{rect.Left(), rect.Top()},
                        {rect.Right(), rect.Top()},
                        {rect.Right(), rect.Bottom()},
                        {rect.Left(), rect.Bottom()}};
    // A way that lies wholly inside crosses no edge, so the ends are tested first.
    bool hit = CheckHitPointRect(from, rect) || CheckHitPointRect(to, rect);
    for (size_t i = 0; i < 4 && !hit; i++) {
        hit = CheckHitLinePlane(from, to, corners[i], corners[(i + 1) % 4]);
    }
    return hit;
}

bool PeltaMath::CheckLineCrossRough(const PointF& a1, const PointF& a2, const PointF& b1, const PointF& b2) {
    auto apart = [](float a, float b, float c, float d) {
        return std::max(a, b) < std::min(c, d) || std::min(a, b) > std::max(c, d);
    };
    return !apart(a1.X, a2.X, b1.X, b2.X) && !apart(a1.Y, a2.Y, b1.Y, b2.Y);
}

bool PeltaMath::CheckLineCrossLeftRight(const PointF& a1, const PointF& a2, const PointF& b1,
                                        const PointF& b2) {
    auto side = [](const PointF& from, const PointF& to, const PointF& p) {
        return (to - from).Cross(p - from);
    };
    // Ways on one endless line give 0 everywhere and pass here however far apart they are;
    // CheckLineCrossRough sorts those out in CheckHitLinePlane.
    return side(a1, a2, b1) * side(a1, a2, b2) <= 0 && side(b1, b2, a1) * side(b1, b2, a2) <= 0;
}

Hit PeltaMath::GetCrossPlane(const PointF& a1, const PointF& a2, const PointF& p) {
    PointF way = a2 - a1;
    float square = way.Length2();
    // For the line (0,0)-(4,0) and the point (1,3) the share is 4 / 16, so the foot is (1,0). It
    // may lie beyond either end.
    return square == 0 ? Hit() : Hit{a1 + way * (way.Dot(p - a1) / square), 1};
}

PointF PeltaMath::GetCrossLine(const PointF& p1, const PointF& p2, const PointF& p3, const PointF& p4) {
    // Each line becomes a * x + b * y + c = 0, and the two equations are solved together.
    float a1 = p2.Y - p1.Y, b1 = p1.X - p2.X, c1 = -a1 * p1.X - b1 * p1.Y;
    float a2 = p4.Y - p3.Y, b2 = p3.X - p4.X, c2 = -a2 * p3.X - b2 * p3.Y;
    float parallel = b1 * a2 - a1 * b2;
    return {(c1 * b2 - b1 * c2) / parallel, (a1 * c2 - c1 * a2) / parallel, 0};
}

bool PeltaMath::IsContainPoint(std::span<const PointF> convex, float x, float y) {
    float first = 0;
    for (size_t i = 0; i < convex.size(); i++) {
        PointF here = PointF(x, y) - convex[i], next = PointF(x, y) - convex[(i + 1) % convex.size()];
        float side = here.Cross(next - here);
        // The first edge sets the sign, and a later one of the opposite sign ends the search, so
        // the corners may run either way round.
        first = i == 0 ? side : first;
        if ((first >= 0 && side < 0) || (first <= 0 && side > 0)) {
            return false;
        }
    }
    return true;
}

float PeltaMath::VecToAngle(float x, float z) {
    if (x == 0) {
        return z < 0 ? 180 : 0;
    }
    float angle = float(JMath::ToDegrees(std::atan2(double(x), double(z))));
    // The arc tangent is negative for x below 0: -90 becomes 270. A tiny negative angle can round
    // up to 360 in the sum, which fmod brings back to 0.
    return x < 0 ? std::fmod(angle + 360, 360.0f) : angle;
}

float PeltaMath::VecToAngle(float v1x, float v1y, float v2x, float v2y) {
    float dot = (v1x * v2x + v1y * v2y) / std::sqrt((v1x * v1x + v1y * v1y) * (v2x * v2x + v2y * v2y));
    // A direction without length makes 0 / 0, which is returned as NaN.
    if (std::isnan(dot)) {
        return dot;
    }
    // Rounding can push the cosine just past 1, where no angle exists.
    float angle = FastMath::Acos(std::clamp(dot, -1.0f, 1.0f));
    return v1y * v2x - v1x * v2y > 0 ? 360 - angle : angle;
}

float PeltaMath::GetDifferenceAngle(float angle1, float angle2) {
    float difference = std::abs(angle2 - angle1);
    // From 350 to 10 the plain difference is 340, so one turn is taken off and 20 remains. One
    // turn is all it takes off: the result stays within 180 only for angles up to 540 apart.
    return difference <= 180 ? difference : std::abs(angle2 - (angle1 + (angle2 >= angle1 ? 360 : -360)));
}

Vector3D PeltaMath::TransPoint(float x, float y, float z, Transform viewMatrix, int32_t viewAngle) {
    constexpr float Half = 120; // of the 240-pixel view
    Vector3D seen = viewMatrix.TransVector({x, y, z});
    // At 90 degrees the tangent is 1 and the scale 120, so a place with X half of Z lands at 180.
    float scale = Half / FastMath::Tan(float(viewAngle / 2));
    return {Half + scale * seen.X / seen.Z, Half + scale * seen.Y / seen.Z, seen.Z};
}

int64_t PeltaMath::Sqrt(int64_t c) {
    if (c <= 0) {
        return 0;
    }
    int64_t root = int64_t(std::sqrt(double(c)));
    // The double may be off by one on either side, and just below a square the next root counts.
    while (root > 3037000499 || root * root > c) {
        root--;
    }
    // The limit is the largest whole number whose square fits in 64 signed bits, and testing it
    // first keeps the product from overflowing. For 8, root 2 rises to 3 since 3 * 3 - 1 <= 8; for
    // 7 it stays 2.
    while (root < 3037000499 && (root + 1) * (root + 1) - 1 <= c) {
        root++;
    }
    return root;
}

float PeltaMath::Cbrt(float c) {
    return std::cbrt(c);
}

float PeltaMath::GetTriangleArea(const PointF& p1, const PointF& p2, const PointF& p3) {
    return std::abs((p2 - p1).Cross(p3 - p1)) / 2;
}

CircleF PeltaMath::GetInscribedCircle(const PointF& p1, const PointF& p2, const PointF& p3) {
    auto [a, b, c] = SidesOf(p1, p2, p3);
    // The corners (0,0), (3,0) and (0,4) have sides 5, 4 and 3 and area 6, which gives the centre
    // (1,1) and radius 1.
    return {Weighted(p1, p2, p3, a, b, c, a + b + c), 2 * GetTriangleArea(p1, p2, p3) / (a + b + c)};
}

CircleF PeltaMath::GetCircumscribedCircle(const PointF& p1, const PointF& p2, const PointF& p3) {
    auto [a, b, c] = SidesOf(p1, p2, p3);
    float aa = a * a, bb = b * b, cc = c * c, area = GetTriangleArea(p1, p2, p3);
    // The three weights add up to 16 times the squared area. For sides 5, 4 and 3 they are 0, 288
    // and 288, together 576, and the radius is 60 / 24 = 2.5.
    return {
        Weighted(p1, p2, p3, aa * (bb + cc - aa), bb * (aa + cc - bb), cc * (aa + bb - cc), 16 * area * area),
        a * b * c / (4 * area)};
}

CircleF PeltaMath::GetEscribedCircle(const PointF& p1, const PointF& p2, const PointF& p3, int32_t side) {
    auto [a, b, c] = SidesOf(p1, p2, p3);
    // Turning the sign of the touched side moves the centre out beyond it. Side 0 is p1-p2, which
    // is c, hence the shifted numbers.
    a *= side == 1 ? -1 : 1;
    b *= side == 2 ? -1 : 1;
    c *= side == 0 ? -1 : 1;
    return {Weighted(p1, p2, p3, a, b, c, a + b + c), 2 * GetTriangleArea(p1, p2, p3) / (a + b + c)};
}

int32_t PeltaMath::GetLineSide(const PointF& p, const PointF& from, const PointF& to) {
    float side = (to - from).Cross(p - from);
    return (side > 0) - (side < 0);
}

Vector3D PeltaMath::GetNormalVector(const Vector3D& p1, const Vector3D& p2, const Vector3D& p3) {
    Vector3D normal = (p2 - p1).Cross(p3 - p1);
    normal.Normalize();
    return normal;
}

PointF PeltaMath::GetNormalVector2D(const PointF& from, const PointF& to) {
    PointF way = to - from;
    float length = way.Length();
    return length == 0 ? PointF() : PointF(way.Y / length, -way.X / length);
}

float PeltaMath::GetArrivalAngle(float speed, float gravity, float distance) {
    // This is the sine of twice the angle, so the half is taken; of the two angles that reach the
    // distance, the flatter one results.
    float q = gravity * distance / (speed * speed);
    return q > 1 ? NAN : FastMath::Asin(q) / 2;
}
float PeltaMath::GetArrivalDistance(float speed, float gravity, float angle) {
    return FastMath::Cos(angle) * speed * FastMath::Sin(angle) * speed * 2 / gravity;
}
float PeltaMath::GetArrivalSpeed(float gravity, float angle, float distance) {
    return std::sqrt(distance / (FastMath::Sin(2 * angle) / gravity));
}

std::vector<Point> PeltaMath::GetLine(int32_t x1, int32_t y1, int32_t x2, int32_t y2) {
    int32_t dx = std::abs(x2 - x1), dy = std::abs(y2 - y1), sx = x2 < x1 ? -1 : 1, sy = y2 < y1 ? -1 : 1;
    bool wide = dx >= dy;
    // The longer axis moves at each step, the shorter one when error is not negative. From (0,0)
    // to (3,1) error runs -1, 1, -3, and the cells are (0,0), (1,0), (2,1), (3,1).
    int32_t steps = wide ? dx : dy, small = wide ? dy : dx, error = 2 * small - steps;
    std::vector<Point> cells{{x1, y1}};
    for (int32_t i = 0; i < steps; i++) {
        bool aside = error >= 0;
        error += 2 * small - (aside ? 2 * steps : 0);
        x1 += wide || aside ? sx : 0;
        y1 += !wide || aside ? sy : 0;
        cells.push_back({x1, y1});
    }
    return cells;
}

void PeltaMath::QSort(std::vector<std::vector<int32_t>>& rows, int32_t column, bool upward) {
    // Rows with equal values keep their order, downward too, because the operands are swapped
    // instead of the result being negated.
    std::stable_sort(rows.begin(), rows.end(), [&](const auto& a, const auto& b) {
        return upward ? At(a, column) < At(b, column) : At(b, column) < At(a, column);
    });
}

} // namespace pelta
