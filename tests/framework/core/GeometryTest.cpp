/*
 * Pins the arithmetic and geometry that game code builds on: points and shapes with an empty
 * state, numbers in hundredths, hit tests, roots, lines, path search and a map of things by place.
 * Many cases are borders, such as division by zero, overflow, NaN, touching edges and empty
 * values, where a defined result is expected instead of a trap or an endless loop. Some rules are
 * checked at compile time by static_assert.
 */
#include <gtest/gtest.h>

#include "framework/core/BspMap.h"
#include "framework/core/Circle.h"
#include "framework/core/Color.h"
#include "framework/core/EOFException.h"
#include "framework/core/FixedFloat.h"
#include "framework/core/InputStream.h"
#include "framework/core/Location.h"
#include "framework/core/Masked.h"
#include "framework/core/OutputStream.h"
#include "framework/core/Padding.h"
#include "framework/core/PassFinder.h"
#include "framework/core/PeltaMath.h"
#include "framework/core/Rect.h"
#include "framework/core/Transform.h"

namespace pelta {
namespace {

TEST(GeometryValues, TellNothingFromZero) {
    EXPECT_TRUE(Point::Null() == Point::Null());
    EXPECT_FALSE(Point() == Point::Null());
    Point none = Point::Null();
    // Set changes the numbers but not the emptiness, so the point still reads as null.
    none.Set(1, 2, 3);
    EXPECT_EQ(none.ToString(), u"null");
    ByteArrayOutputStream out;
    EXPECT_THROW(none.Serialize(out), NullReferenceException);
    // The exception comes before the first byte is written.
    EXPECT_EQ(out.Size(), 0);
    EXPECT_EQ(Point(1, -2, 3).ToString(), u"( X:1 Y:-2 H:3 )");
}

TEST(GeometryValues, NothingAPlayerDoesMakesThemTrap) {
    // A part divided by zero gives zero.
    EXPECT_EQ(Point(7, -7, 3) / Point(2, 0, 2), Point(3, 0, 1));
    // The true quotient doesn't fit into 32 bits, and the division would trap on some processors.
    EXPECT_EQ(Point(INT32_MIN, 0, 0) / -1, Point(INT32_MIN, 0, 0));
    EXPECT_EQ(Point(PointF(1.9f, -1.9f, 0.5f)), Point(1, -1, 0));
    // Casting such floats is undefined in C++. Here NaN becomes 0 and the others stop at the
    // nearest limit.
    EXPECT_EQ(Point(PointF(NAN, 1e20f, -1e20f)), Point(0, INT32_MAX, INT32_MIN));
    EXPECT_EQ(Rect(0, 0, -5, 3).Center(), Point(-2, 1, 0));
}

TEST(GeometryValues, AreEqualToTheirLikeAlone) {
    EXPECT_FALSE(Point(1, 2, 3) == PointF(1, 2, 3));
    EXPECT_TRUE(Point(1, 2, 3) != Location(1, 2, 3));
    // Even two empty values differ when their types do.
    EXPECT_FALSE(Circle::Null() == CircleF::Null());
    static_assert(!std::constructible_from<Size, int32_t, int32_t, int32_t>, "a number is no flag");
    static_assert(!std::is_assignable_v<decltype(Circle().Position()), Point>, "nobody writes to a copy");
}

TEST(GeometryValues, StayEmptyWhileTheyAreMovedOrSet) {
    Point point = Point::Null();
    EXPECT_TRUE((point++).IsEmpty());
    // The numbers move along although the point stays empty.
    EXPECT_TRUE(point.IsEmpty() && point.X == 1 && point.H == 1);
    // The unary plus gives a copy that is no longer empty.
    EXPECT_EQ(+point, Point(1, 1, 1));
    Location cell = Location::Null();
    --cell;
    EXPECT_TRUE(cell.IsEmpty() && cell.Yi == -1);
    // (12, 18, 24) less 1 is (11, 17, 23); divided, that is 5, 0 for the zero and -11, cut towards
    // zero.
    EXPECT_EQ((Location(4, 6, 8) * 3 - Location(1, 1, 1)) / Location(2, 0, -2), Location(5, 0, -11));
    Cylinder cylinder = Cylinder::Null();
    cylinder.Set(Circle(1, 2, 3, 4), 5);
    EXPECT_TRUE(cylinder.IsEmpty() && cylinder.Y == 2 && cylinder.Height == 5);
}

TEST(GeometryValues, ComeBackFromAStream) {
    ByteArrayOutputStream out;
    Rect(1, 2, 3, -4).Serialize(out);
    // Four numbers of four bytes, the highest byte first, -4 in two's complement.
    EXPECT_EQ(out.ToByteArray(), (Bytes{0, 0, 0, 1, 0, 0, 0, 2, 0, 0, 0, 3, 0xFF, 0xFF, 0xFF, 0xFC}));
    ByteArrayInputStream in(out.ToByteArray());
    Rect back;
    back.Deserialize(in);
    EXPECT_EQ(back, Rect(1, 2, 3, -4));
    EXPECT_THROW(back.Deserialize(in), EOFException);
}

TEST(Rect, LeavesItsFarEdgesOut) {
    Rect rect(0, 0, 10, 5);
    EXPECT_TRUE(rect.Contains(9, 4));
    EXPECT_FALSE(rect.Contains(10, 0));
    EXPECT_FALSE(rect.Contains(0, 5));
    // An empty rectangle contains no point, not even its own corner.
    EXPECT_FALSE(Rect::Null().Contains(0, 0));
}

// The flag asks for a neighbouring cell: three cells up is UP without it and -1 with it.
static_assert(Dir::GetDirect({5, 5}, {5, 2}, false) == Dir::UP && Dir::GetDirect({5, 5}, {5, 2}, true) == -1);
static_assert(Dir::GetDirect({5, 5}, {6, 5}, true) == Dir::RIGHT &&
              Dir::GetDirect({5, 5}, {6, 6}, false) == -1);
// Parts are held within 0 to 255, and the colour is opaque: 300 becomes FF, -5 becomes 00 and 128
// becomes 80.
static_assert(Color(300, -5, 128) == int32_t(0xFFFF0080));

TEST(FixedFloat, ReckonsInHundredths) {
    // The second number is in hundredths, so 5 means 0.05.
    EXPECT_EQ(FixedFloat(1, 5).ToString(), u"1.05");
    // A minus on either part counts for the whole number.
    EXPECT_EQ(FixedFloat(-1, 5), FixedFloat(1, -5));
    EXPECT_EQ(FixedFloat(1.9995f).ToString(), u"2.00") << "carried into the whole part";
    // The sign must survive a whole part of zero.
    EXPECT_EQ(FixedFloat::Parse(u"-0.05").ToString(), u"-0.05");
    EXPECT_EQ(FixedFloat(3) / FixedFloat(1, 50), FixedFloat(2));
    EXPECT_EQ(FixedFloat(1, 50) * FixedFloat(1, 50), FixedFloat(2, 25));
    EXPECT_EQ(FixedFloat(1) / FixedFloat(3), FixedFloat(0, 33));
    // The float must not be rounded to hundredths first: 0.33 would give 330.
    EXPECT_EQ(FixedFloat(1000) * 0.333f, FixedFloat(333));
    EXPECT_EQ(FixedFloat(333) / 0.333f, FixedFloat(1000));
    EXPECT_EQ(FixedFloat(1, 50) * 3 / 2, FixedFloat(2, 25));
    EXPECT_EQ(FixedFloat(1) / FixedFloat(0), FixedFloat(0));
}

TEST(FixedFloat, StandsBesideOtherNumbers) {
    const FixedFloat two = 2, half(0, 50);
    // Rounded to hundredths, 1.999 would be 2.00 and the comparison true.
    EXPECT_FALSE(two <= 1.999f);
    EXPECT_TRUE(FixedFloat(1) < 1.005f);
    EXPECT_TRUE(two == 2.0f && two != 1.999f && two > 1 && two < int64_t(1) << 40);
    EXPECT_EQ(10 - half, 10);
    EXPECT_EQ(3 / FixedFloat(1, 50), 2);
    EXPECT_EQ((int64_t(1) << 40) * half, int64_t(1) << 39);
    EXPECT_EQ(1.5f * half, 0.75f);
    EXPECT_EQ(5 / FixedFloat(), 0);
    EXPECT_EQ(two * (int64_t(1) << 40) + int64_t(1), FixedFloat((int64_t(1) << 41) + 1));
    // In hundredths this is 100000100, beyond the 2^24 up to which a float holds each whole
    // number, so a detour through float would lose digits.
    const XInt large = 1'000'001;
    for (const FixedFloat& number : {FixedFloat(large), FixedFloat(1'000'001u), FixedFloat(1'000'001.0)}) {
        EXPECT_EQ(number.ToString(), u"1000001.00");
    }
    EXPECT_EQ((two * large / large + large).ToString(), u"1000003.00");
}

TEST(PeltaMath, FindsWhatMeets) {
    // A point on the corner is outside, but rectangles that merely touch, below, do meet.
    EXPECT_FALSE(PeltaMath::CheckHitPointRect({10, 10, 0}, {10, 10, 5, 5}));
    EXPECT_TRUE(PeltaMath::CheckHitPointRect({11, 11, 0}, {10, 10, 5, 5}));
    EXPECT_TRUE(PeltaMath::CheckHitRect({0, 0, 10, 10}, {10, 0, 5, 5}));
    Hit hit = PeltaMath::CheckHitLine(PointF(0, 0, 0), PointF(10, 0, 0), PointF(10, -5, 0), PointF(10, 5, 0));
    ASSERT_TRUE(hit);
    EXPECT_EQ(hit.CrossPoint.X, 10);
    EXPECT_FALSE(
        PeltaMath::CheckHitLine(PointF(0, 0, 0), PointF(10, 0, 0), PointF(0, 1, 0), PointF(10, 1, 0)));
    // The lines cross at (1.5, 0.5), and the whole-number version cuts that to (1, 0).
    EXPECT_EQ(PeltaMath::CheckHitLine(Point(0, 0, 0), Point(3, 1, 0), Point(0, 1, 0), Point(3, 0, 0)),
              Point(1, 0, 0));
    // The line starts inside the circle and crosses its border just on the way out, which is no
    // hit.
    EXPECT_FALSE(PeltaMath::CheckHitLineCircle({0, 0, 0}, {10, 0, 0}, {1, 0, 0, 3}));
    EXPECT_EQ(PeltaMath::VecToAngle(1, 0), 90);
    EXPECT_EQ(PeltaMath::VecToAngle(-1, 0), 270);
    // The short way, across 0.
    EXPECT_EQ(PeltaMath::GetDifferenceAngle(10, 350), 20);
}

TEST(PeltaMath, TakesVectorsForTheirPlacesOnTheGround) {
    // Heights of 9 and -9 must not count: on the ground the distance is the root of 25 + 9, about
    // 5.83.
    const Vector3D from(0, 9, 0), way(10, 0, 0), side(5, -9, 3);
    EXPECT_TRUE(PeltaMath::CheckHitPointCircle(from, side, 6));
    EXPECT_FALSE(PeltaMath::CheckHitCircle(from, 1, side, 4));
    // The centre lies 3 beside the line, so half the chord is 4 and the line enters at x = 1, a
    // tenth of its way.
    EXPECT_FLOAT_EQ(PeltaMath::CheckHitLineCircle(from, way, side, 5).DeltaTime, 0.1f);
    // The second line runs from z = 3 to z = 4 and is extended to reach the crossing.
    EXPECT_EQ(PeltaMath::GetCrossLine(from, way, side, Vector3D(5, 0, 4)), PointF(5, 0, 0));
    const Vector3D corners[] = {{0, 0, 0}, {4, 0, 0}, {4, 0, 4}};
    EXPECT_TRUE(PeltaMath::IsContainPoint(corners, 3, 1));
    EXPECT_FALSE(PeltaMath::IsContainPoint(corners, 1, 3));
}

TEST(Transform, BringsTheCallersUpToTheLengthOne) {
    Vector3D up(0, 2, 0);
    // LookAt writes the shortened vector back into its argument.
    Transform().LookAt({0, 0, 0}, {0, 0, 1}, up);
    EXPECT_EQ(up, Vector3D(0, 1, 0));
}

// Some numbers once kept the roots searching for ever.
TEST(PeltaMath, RootsEnd) {
    // Whole roots are rounded to the nearest number, so 8 gives 3 and 10 gives 3. Below zero the
    // answer is 0.
    for (auto [number, root] :
         {std::pair<int64_t, int64_t>{0, 0}, {10, 3}, {16, 4}, {3, 2}, {8, 3}, {-5, 0}}) {
        EXPECT_EQ(PeltaMath::Sqrt(number), root) << number;
    }
    EXPECT_NEAR(double(PeltaMath::Sqrt(INT64_MAX)), 3037000499.0, 1);
    EXPECT_NEAR(PeltaMath::Cbrt(-8), -2, 1e-4);
    for (float number : {-2.0f, 1e15f, 3e30f, NAN, INFINITY}) {
        float root = PeltaMath::Cbrt(number);
        // For NaN and infinity it is enough that the search ends.
        EXPECT_TRUE(!std::isfinite(number) || std::abs(root * root * root / number - 1) < 1e-4f) << number;
    }
}

TEST(PeltaMath, DrawsLinesCellByCell) {
    EXPECT_EQ(PeltaMath::GetLine(0, 0, 3, 1),
              (std::vector<Point>{{0, 0, 0}, {1, 0, 0}, {2, 1, 0}, {3, 1, 0}}));
    EXPECT_EQ(PeltaMath::GetLine(2, 2, 2, 2).size(), 1u);
}

using Map = std::vector<std::vector<int32_t>>;

TEST(PassFinder, GoesAroundWallsAndStaysOnCheapGround) {
    PassFinder finder;
    // Rows are y and columns are x, and -1 is a wall. The path includes both its start and its
    // goal.
    finder.Init(Map{{1, -1, 1}, {1, -1, 1}, {1, 1, 1}});
    EXPECT_EQ(finder.Search({0, 0}, {{2, 0}}, -1),
              (std::vector<Location>{{0, 0}, {0, 1}, {0, 2}, {1, 2}, {2, 2}, {2, 1}, {2, 0}}));
    EXPECT_EQ(finder.Search({1, 2}, {{1, 2}}, -1), (std::vector<Location>{{1, 2}}));
    finder.Init(Map{{1, 1, 1}, {-1, -1, -1}, {1, 1, 1}});
    EXPECT_TRUE(finder.Search({0, 0}, {{2, 2}}, -1).empty());
    finder.Init(Map{{1, 30000000, 1}, {1, 1, 1}});
    // Straight across would be 3 cells, the cheap way around is 5.
    EXPECT_EQ(finder.Search({0, 0}, {{2, 0}}, -1).size(), 5u) << "a dear cell isn't a cheap one";
}

TEST(PassFinder, CrossesALargeOpenMap) {
    PassFinder finder;
    finder.Init(Map(200, std::vector<int32_t>(200, 1)));
    // There are no diagonal steps: 199 + 199 steps and the first cell.
    EXPECT_EQ(finder.Search({0, 0}, {{199, 199}}, -1).size(), 399u);
    // Where no step costs anything, every way is as good as the next.
    finder.Init(Map(50, std::vector<int32_t>(50, 0)));
    // The nearer goal wins: (49, 49) is 48 steps away, (0, 0) is 50. Free ground must still give
    // the shortest path.
    EXPECT_EQ(finder.Search({25, 25}, {{0, 0}, {49, 49}}, -1).size(), 49u);
}

struct Thing {
    std::optional<RectF> place;
    std::optional<RectF> GetBspRect() const { return place; }
};

TEST(BspMap, FindsEachThingOnceWhereItIs) {
    BspMap<Thing> map(16, 16);
    auto wide = std::make_shared<Thing>(RectF(-20, -20, 40, 40)),
         small = std::make_shared<Thing>(RectF(100, 100, 1, 1));
    auto nowhere = std::make_shared<Thing>();
    // One thing is added twice and one has no place; the first must be found once, the other not
    // at all.
    for (const auto& thing : {wide, small, nowhere, wide}) {
        map.Add(thing);
    }
    using Things = std::vector<std::shared_ptr<Thing>>;
    EXPECT_EQ(map.GetRange(-30, -30, 60, 60), Things{wide});
    small->place = RectF(0, 0, 1, 1);
    // The map doesn't see that a thing has moved until it is told.
    map.Update(small);
    EXPECT_EQ(map.GetRange(0, 0, 1, 1).size(), 2u);
    EXPECT_TRUE(map.GetRange(100, 100, 1, 1).empty());
    map.Remove(wide);
    // A repeated Update at the same place must not enter the thing again, and one Remove was
    // enough for the thing added twice.
    map.Update(small);
    EXPECT_EQ(map.GetRange(-500, -500, 1000, 1000), Things{small});
}

} // namespace
} // namespace pelta
