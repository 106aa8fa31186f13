/*
 * Plays a magazine's review to its end and checks what the points lead to: a comment, or a place
 * among the best. Read puts the points into the shared state, opens the screen and runs it frame
 * by frame, and the test then looks at the words spoken or at the next screen. Nothing is reset
 * between two calls of Read, so their order within a test matters.
 */
#include "game/menus/MagazineReview.h"

#include "game/state/CompanyState.h"
#include "game/state/EventState.h"
#include "game/state/ProjectState.h"
#include "tests/game/menus/ScreenTest.h"

using namespace pelta;

namespace game {
namespace {

class MagazineReviewTest : public ScreenTest, protected MagazineReview {
protected:
    // The review of a game with so many points, read to its end.
    static void Read(int32_t points) {
        GameCrossTen[GameIndex] = points;
        FormTime = FormTime2 = 0;
        ModeForm = ScreenNumber::MagazineReview;
        // Select is pressed on each of these 174 frames, which must not cut the review short. Only
        // after two more frames does the key lead on.
        for (int32_t frame = 0; frame < 2 * 87; ++frame) {
            Step();
            Press(Select);
        }
        EXPECT_EQ(ModeForm, ScreenNumber::MagazineReview) << "can't be skipped";
        Step();
        Step();
        Press(Select);
    }
};

TEST_F(MagazineReviewTest, HonoursTheBestAndCommentsOnTheOthers) {
    ProjectState::KikakuSeries = -1;
    CompanyState::HoukouPoint = {2, 0, 3};
    Read(31);
    EXPECT_TRUE(Spoken().starts_with(u"あと一歩")) << ToUtf8(Spoken());
    Read(4);
    EXPECT_TRUE(Spoken().starts_with(u"低い点数でした…")) << ToUtf8(Spoken());
    // The same 31 points get other words once KikakuSeries is no longer negative.
    ProjectState::KikakuSeries = 1;
    Read(31);
    EXPECT_TRUE(Spoken().starts_with(u"殿堂入りできませんでした…")) << ToUtf8(Spoken());
    EXPECT_EQ(CompanyState::KaishaDendou, 0);
    // One point more than before makes the difference: 31 has left KaishaDendou at 0, and 32
    // raises it to 1.
    Read(32);
    EXPECT_EQ(ModeForm, ScreenNumber::Event);
    EXPECT_EQ(CompanyState::KaishaDendou, 1);
    EXPECT_EQ(CompanyState::KaishaHoukouData[2], 12);
}

TEST_F(MagazineReviewTest, TellsOnceThatTheOldestGamesWillBeForgotten) {
    GameMax = 30;
    Read(20);
    EXPECT_EQ(EventState::HelpTalk[Advice::OldGames], 0);
    Read(20);
    EXPECT_EQ(EventState::HelpTalk[Advice::OldGames], 1);
    // The value 2 is a marker: were the advice given again, it would go back to 1.
    EventState::HelpTalk[Advice::OldGames] = 2;
    GameMax = 31;
    Read(20);
    EXPECT_EQ(EventState::HelpTalk[Advice::OldGames], 2);
}

} // namespace
} // namespace game
