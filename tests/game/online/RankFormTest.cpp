// With GAME_PICTURES set to a folder, people can look at the pages.
#include "game/online/RankForm.h"

#include "framework/core/JSystem.h"
#include "tests/shared/Driver.h"

namespace game {
namespace {

using namespace pelta;

// Makes members public that the form keeps for itself, so that tests can read its page and
// rankings and call its rules directly.
struct Screen : RankForm {
    using RankForm::GetRankingRank;
    using RankForm::GetRankngEndTime;
    using RankForm::ListTime;
    using RankForm::page_;
    using RankForm::PageTime;
    using RankForm::rankings_;
};

class RankFormTest : public Driver {
protected:
    RankFormTest() {
        OpenTitle();
        // Chosen before the form opens, as the texts compared in these tests are English.
        Language::SetLanguagePack(String(Language::PELTA_ENGLISH), std::nullopt, true);
        FormManager::GetInstance().Push(screen);
        Steps(2);
    }
    void Load() {
        // The rankings come from another thread. The loop also ends when the program does, or it
        // would go on for good.
        while (screen->rankings_.empty() && Steps()) {
            std::this_thread::yield(); // to the loader
        }
        Steps(10);
    }
    int32_t Selected() { return screen->GetTouchValue(GameView::VALUE_SELECT, 0); }
    int32_t First() { return screen->GetTouchValue(GameView::VALUE_FORMY, 0); }

    std::shared_ptr<Screen> screen = std::make_shared<Screen>();
};

TEST_F(RankFormTest, ShowsAPageForEachRanking) {
    Load();
    Look("ranks");
    // From row 0 the selection wraps to the last, 4, and the first row in view moves from 0 to 1.
    Press(platform::KeyUp); // around
    EXPECT_EQ(Selected(), 4);
    EXPECT_EQ(First(), 1);
    Press(platform::KeyDown);
    EXPECT_EQ(Selected(), 0);
    EXPECT_EQ(First(), 0);
    Tap(110, 160);
    Steps(3);
    EXPECT_EQ(screen->page_, 2);
    Look("ranks-page");
    // The point of an amount doesn't end it.
    EXPECT_EQ(screen->rankings_[2].Users[0].Score, u"$5,692,402.6K");
    // From page 2 this goes over 3 and 4 and around to 0.
    for (int page = 0; page < 3; ++page) {
        Press(platform::KeyRight);
    }
    EXPECT_EQ(screen->page_, 0);
    Press(platform::KeyLeft);
    EXPECT_EQ(screen->page_, 4);
    // The list still has row 2, from which the pages were opened, though page 4 was the last one
    // seen.
    Press(platform::KeyEscape);
    EXPECT_EQ(Selected(), 2);
    Press(platform::KeyEscape);
    Steps(3);
    EXPECT_TRUE(IsOnTop<TitleForm>());
}

TEST_F(RankFormTest, LoadingCanBeCancelled) {
    // The rankings aren't waited for here, and the loop runs until the title is back on top.
    Press(platform::KeyRightShift);
    while (!IsOnTop<TitleForm>() && Steps()) {
        std::this_thread::yield();
    }
}

TEST_F(RankFormTest, SaysHowLongARankingLasts) {
    constexpr int64_t Minute = 60, Hour = 60 * Minute;
    // Only the largest whole unit is told: 73 hours are 3 days and 1 hour, so 3 days. The spare 30
    // seconds keep a case from dropping below its unit while the test runs. With 30 seconds left
    // the list says nothing and the page says 0 minutes.
    const struct {
        int64_t Left;
        StringView List, Page;
    } cases[] = {{73 * Hour, u"3 d left", u"Days left: 3"},
                 {2 * Hour + 30, u"2 hr left", u"Hours left: 2"},
                 {9 * Minute + 30, u"9 min left", u"Minutes left: 9"},
                 {30, u"", u"Minutes left: 0"},
                 {-1, u"Over", u"This ranking is over"}};
    for (const auto& c : cases) {
        const auto left = Screen::GetRankngEndTime(JSystem::CurrentTimeMillis() / 1000 + c.Left);
        EXPECT_EQ(Screen::ListTime(left), c.List);
        EXPECT_EQ(Screen::PageTime(left), c.Page);
    }
    // An end of -1 means that the ranking has none.
    EXPECT_EQ(Screen::ListTime(Screen::GetRankngEndTime(-1)), u"On now");
}

// Places among few players are praised more.
TEST_F(RankFormTest, PraisesGoodPlaces) {
    // The share decides among many: 15 of 500 is 3% and still in the best tier, 16 is 3.2% and
    // falls to the next, 36% is in tier 2 and 50% in tier 3. Among ten players even the fifth
    // place, also 50%, gets tier 0.
    const struct {
        int32_t Place, Players, Tier;
    } cases[] = {{5, 10, 0}, {15, 500, 0}, {16, 500, 1}, {100, 500, 2}, {324584, 894909, 2}, {250, 500, 3}};
    for (const auto& c : cases) {
        EXPECT_EQ(Screen::GetRankingRank(c.Place, c.Players), c.Tier) << c.Place << " of " << c.Players;
    }
}

} // namespace
} // namespace game
