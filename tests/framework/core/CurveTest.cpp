/*
 * Pins the numbers that curves, angles and transforms give, including frames outside the range and
 * arguments that aren't finite.
 */
#include <gtest/gtest.h>

#include "framework/core/FastMath.h"
#include "framework/core/Graph.h"
#include "framework/core/Transform.h"

namespace pelta {
namespace {

TEST(Graph, MovesFromOneValueToAnother) {
    std::vector<int32_t> straight, steps;
    for (int32_t frame = 0; frame <= 8; frame++) {
        straight.push_back(Graph::Easing(255, 0, 8, frame, 0));
    }
    // Fractions are cut: frame 4 is at 127.5 and gives 127.
    EXPECT_EQ(straight, (std::vector<int32_t>{255, 223, 191, 159, 127, 95, 63, 31, 0}));
    EXPECT_EQ(Graph::Easing(0, 100, 10, 5, 100), 81);
    EXPECT_EQ(Graph::Easing(0, 100, 10, 9, 200), 100) << "held at its end";
    EXPECT_EQ(Graph::Easing(5, 100, 10, -1, 50), 5);
    // 0.159 above the straight 50. A bend of 100 percent gives about 31.8, hence the 81 above.
    EXPECT_NEAR(Graph::Easing(0.0f, 100.0f, 10.0f, 5.0f, 0.5f), 50.159f, 1e-3) << "half a percent bent";
    for (int32_t frame = 0; frame <= 11; frame++) {
        steps.push_back(Graph::Lerp(0, 55, 10, frame));
    }
    // The steps shrink from 10 to 2, then the value holds.
    EXPECT_EQ(steps, (std::vector<int32_t>{0, 10, 19, 27, 34, 40, 45, 49, 52, 54, 54, 54}));
    // 4096 stands for 1, so 2048 is half way: x = 4096 / 2 + 4096 / 4 = 3072.
    EXPECT_EQ(Graph::Bezier(0, 0, 4096, 0, 4096, 4096, 2048), (std::array{3072, 1024}));
}

TEST(FastMath, KnowsItsAngles) {
    EXPECT_NEAR(FastMath::Tan(45), 1, 1e-3);
    EXPECT_EQ(FastMath::Tan(NAN), 0);
    EXPECT_NEAR(FastMath::Atan2(1, -1), 135, 1e-2);
    // std::atan2 gives -135 degrees here, so it can't simply replace this function.
    EXPECT_NEAR(FastMath::Atan2(-1, -1), 45, 1e-2);
    EXPECT_NEAR(FastMath::Atan2(-1, 0), 180, 1e-2);
    EXPECT_EQ(FastMath::FloatToInnerInt(-0.5f), -2048);
    EXPECT_ANY_THROW(FastMath::Asin(1.5f));
}

void ExpectNear(const Vector3D& a, const Vector3D& b) {
    EXPECT_NEAR(a.X, b.X, 1e-3);
    EXPECT_NEAR(a.Y, b.Y, 1e-3);
    EXPECT_NEAR(a.Z, b.Z, 1e-3);
}

TEST(Transform, WhatWasAddedLastActsFirst) {
    Transform transform;
    transform.Translate(1, 2, 3);
    ExpectNear(transform.TransVector({0, 0, 0}), {1, 2, 3});
    transform.Scale(2, 2, 2);
    // Scaled to (2, 0, 0) first, then moved.
    ExpectNear(transform.TransVector({1, 0, 0}), {3, 2, 3});
    Transform turned;
    // The axis needn't have the length 1.
    turned.Rotate({0, 0, 2}, 90);
    ExpectNear(turned.TransVector({1, 0, 0}), {0, 1, 0});
    EXPECT_ANY_THROW(turned.Translate(INFINITY, 0, 0));
}

} // namespace
} // namespace pelta
