/*
 * Checks what choosing a booth at the expo costs and what it sets going. Choose() sets the funds
 * and the row, clears what an earlier choice has left, and presses Select. The tests then read the
 * funds, the booth taken, the planned follow-up and the state of the fans' letters.
 */
#include "game/menus/ExpoBooth.h"

#include "game/menus/FollowUps.h"
#include "game/menus/Message.h"
#include "game/state/CompanyState.h"
#include "game/state/EventState.h"
#include "tests/game/menus/ScreenTest.h"

namespace game {
namespace {

class ExpoBoothTest : public ScreenTest, protected ExpoBooth {
protected:
    static void Choose(int32_t booth, int32_t funds) {
        CompanyState::Shikin = funds;
        // Without clearing these two, a refused choice could seem to have worked because of the
        // one before it.
        TalkState::KaiwaNextAction = 0;
        DexIndex = 0;
        StatusY = booth;
        ModeForm = ScreenNumber::ExpoBooth;
        Press(Select);
    }
};

TEST_F(ExpoBoothTest, ABoothCostsItsPrice) {
    // The first row takes no booth: the funds stay and no follow-up is planned.
    Choose(0, 100);
    EXPECT_EQ(ModeForm, ScreenNumber::Conversation);
    EXPECT_EQ(CompanyState::Shikin, 100);
    EXPECT_EQ(TalkState::KaiwaNextAction, 0);

    // One less than the price is refused, and DexIndex stays 0. The exact price is enough and
    // leaves nothing.
    Choose(2, DexHiyou[2] - 1);
    EXPECT_EQ(ModeForm, ScreenNumber::Message);
    EXPECT_EQ(ModeCaption, Message::NoMoney);
    EXPECT_EQ(ModeFormBack, ScreenNumber::ExpoBooth);
    EXPECT_EQ(DexIndex, 0);

    Choose(2, DexHiyou[2]);
    EXPECT_EQ(CompanyState::Shikin, 0);
    EXPECT_EQ(DexIndex, 2);
    EXPECT_EQ(TalkState::KaiwaNextAction, FollowUps::OpenExpo);
}

// The letter about a celebrity follows the one about the first visit.
TEST_F(ExpoBoothTest, FansWriteAboutIt) {
    // The two letters as a pair: 0 is not due, 1 is waiting and 2 was sent.
    const auto letters = [] { return std::pair(EventState::NewsTalk[60], EventState::NewsTalk[61]); };
    // Booth 4 comes first here, but as the first letter hasn't been sent, its own must not be made
    // ready. The same choice does so at the end, when the first is at 2.
    Choose(4, 100'000);
    EXPECT_EQ(letters(), std::pair(int16_t(0), int16_t(0)));
    Choose(1, 100'000);
    EXPECT_EQ(letters(), std::pair(int16_t(1), int16_t(0)));
    EventState::NewsTalk[60] = 2; // it was sent
    Choose(4, 100'000);
    EXPECT_EQ(letters(), std::pair(int16_t(2), int16_t(1)));
}

} // namespace
} // namespace game
