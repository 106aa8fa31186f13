/*
 * Checks how a ripple moves and ends when it is given the time of each frame, and which ripples a
 * manager drops for each way of removing them. Both tests work on the objects directly, without a
 * window.
 */
#include "game/view/TouchEffectManager.h"

#include <gtest/gtest.h>

#include "game/view/GameView.h"

namespace game {
namespace {

// Whoever slows a ripple down wants it to stand still in the end, not to come back.
TEST(TouchEffectTest, MovesUntilItStopsOrEnds) {
    // The place moves by the old speed, and then the speed changes: after 0.1 s x is 1 and vx_ is
    // 12, which the next 0.2 s use. By then vy_ would have gone from -10 to 10, so it stops at 0.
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

// Two buttons of a surface, one of another one, and something that isn't a button.
TEST(TouchEffectTest, AreRemovedByWhatTheyBelongTo) {
    const GameView view, pad;
    using Manager = TouchEffectManager;
    const struct {
        std::function<void(Manager&)> remove;
        std::string left;
    } cases[] = {
        {[](Manager& m) { m.RemoveEffect(1); }, "acd"},
        {[](Manager& m) { m.RemoveEffect(m.effects[2]); }, "abd"},
        {[](Manager& m) { m.RemoveId(TouchEffect::ID_HUMAN); }, "abc"},
        {[&](Manager& m) { m.RemoveSurface(view); }, "c"},
        {[&](Manager& m) { m.RemoveComponentId(view, 5); }, "cd"},
        {[&](Manager& m) { m.RemoveComponentKey(view, pelta::TouchComponent::GetKey(5, -1)); }, "acd"},
        {[](Manager& m) { m.Clear(); }, ""},
    };
    for (const auto& c : cases) {
        Manager manager;
        const auto add = [&manager](const GameView& surface, int32_t id, int32_t value) -> TouchEffect& {
            // The place counts the ripples added so far, so the first becomes a and the fourth d
            // in the string of those left.
            const float place = float(manager.effects.size());
            return manager.AddEffect(surface, {.id = id, .value = value}, {place, 0, 1, 1}, nullptr, {});
        };
        add(view, 5, 1);
        add(view, 5, -1);
        add(pad, 5, -1);
        add(view, 6, 1).id_ = TouchEffect::ID_HUMAN;
        c.remove(manager);
        std::string left;
        for (const TouchEffect& effect : manager.effects) {
            left += char('a' + int(effect.place.X));
        }
        EXPECT_EQ(left, c.left) << &c - cases;
    }
}

} // namespace
} // namespace game
