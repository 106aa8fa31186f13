// In which order events are told, and when.
#include "tests/game/sim/Events.h"

namespace game {
namespace {

class EventQueueTest : public EventsTest {};

TEST_F(EventQueueTest, TellsOneEventAfterAnother) {
    AddEvent(Help, 9);
    AddEvent(Help, 13);
    AddEvent(Help, 15);
    DoEvent();
    EXPECT_TRUE(Has(Said(), u"研究データ"));
    EXPECT_EQ(EventMax, 2) << "the clock goes on";
    DoEvent();
    EXPECT_EQ(EventMax, 2) << "an open talk is interrupted";
    // Telling an event frees its place, and the next one added goes there. So this one comes
    // before 13 and 15, which have waited longer.
    AddEvent(MoveHint); // takes the place of the first one, and so its turn
    CloseScreens();
    DoEvent();
    EXPECT_TRUE(Has(Said(), u"移転"));
    FlowState::ModeForm = 0;
    // No screen is open now, but the stage alone is enough to hold events back.
    FlowState::MainMode = MainScreen::Stage;
    DoEvent();
    EXPECT_EQ(EventMax, 2) << "an event disturbs the stage";
    CloseScreens();
    DoEvent();
    EXPECT_TRUE(Has(Said(), u"ライセンス"));
    CloseScreens();
    DoEvent();
    EXPECT_TRUE(Has(Said(), u"潤沢"));
    EXPECT_EQ(EventMax, 0);
}

TEST_F(EventQueueTest, GoesOnAfterAnEventThatFails) {
    // There is no level 999, so telling it throws. The event has left the queue by then, or it
    // would fail again at each turn.
    AddEvent(LevelUp, 0, 999);
    AddEvent(6); // nobody tells it
    AddEvent(MoveHint);
    EXPECT_THROW(DoEvent(), std::exception);
    EXPECT_EQ(EventMax, 2);
    // This turn is spent on event 6, which says nothing; the hint comes with the next one.
    DoEvent();
    DoEvent();
    EXPECT_TRUE(Has(Said(), u"移転"));
    EXPECT_EQ(EventMax, 0);
}

TEST_F(EventQueueTest, HoldsThirtyTwo) {
    for (int32_t i = 0; i < 33; ++i) {
        AddEvent(Help, i);
    }
    // The last place still holds 31: the thirty-third event is dropped and overwrites nothing.
    EXPECT_EQ(EventTemp[31], 31);
}

} // namespace
} // namespace game
