#include "game/view/TouchEffectManager.h"

#include <gtest/gtest.h>

namespace game {
namespace {

// Whoever slows a ripple down wants it to stand still in the end, not to come back.
TEST(TouchEffectTest, MovesUntilItStopsOrEnds) {
    TouchEffect effect{.vx_ = 10, .vy_ = -20, .ax_ = 20, .ay_ = 100, .time_ = 1000, .lastFrameTime_ = 1000};
    EXPECT_FALSE(effect.Frame(1100));
    EXPECT_FLOAT_EQ(effect.place.X, 1);
    EXPECT_FLOAT_EQ(effect.place.Y, -2);
    EXPECT_FALSE(effect.Frame(1300));
    EXPECT_FLOAT_EQ(effect.place.X, 1 + 0.2f * 12);
    EXPECT_FLOAT_EQ(effect.vy_, 0);
    EXPECT_FALSE(effect.Frame(1399));
    EXPECT_TRUE(effect.Frame(1400));
    EXPECT_TRUE(effect.Frame(900)) << "the clock was set back";
}

} // namespace
} // namespace game
