/*
 * Moves a held clock by hand through two frames and checks the milliseconds that the panel reports
 * for them.
 */
#include "game/screen/TimingPanel.h"

#include <gtest/gtest.h>

#include "game/view/FormManager.h"
#include "platform/engine/Clock.h"

namespace game {
namespace {

using platform::Clock;

TEST(TimingPanelTest, MeasuresAnUpdateADrawAndTheTimeBetweenThem) {
    Clock::Hold(0);
    for (int frame = 0; frame < 2; ++frame) {
        {
            // The measuring lasts as long as this object, so the inner block ends it before the
            // half second passes.
            const auto measured = TimingPanel::MeasureUpdate();
            Clock::Advance(0.125);
        }
        Clock::Advance(0.5);
        const auto measured = TimingPanel::MeasureDraw();
        Clock::Advance(0.25);
    }
    const std::array<int64_t, 5> figures = TimingPanel::Figures();
    EXPECT_EQ(figures[0], 125);
    EXPECT_EQ(figures[1], 250);
    // A whole round is 125 + 500 + 250, and it takes the second round to measure one.
    EXPECT_EQ(figures[2], 875);
    Clock::Release();
}

} // namespace
} // namespace game
