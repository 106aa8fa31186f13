// The screens on which the player looks things up.
#include "game/menus/ArticleReader.h"
#include "game/menus/MarketResearch.h"
#include "game/menus/PagedList.h"
#include "game/menus/ProductDetails.h"
#include "game/state/ProjectState.h"
#include "tests/game/menus/ScreenTest.h"

using namespace pelta;

namespace game {
namespace {

// The screen is a base here so that its fields and constants can be used by their bare names; the
// keys still reach it through ModeForm.
class MarketResearchTest : public ScreenTest, protected MarketResearch {};

TEST_F(MarketResearchTest, TheCursorRunsOverAllConsolesAndAround) {
    ModeForm = ScreenNumber::MarketResearch;
    HardListMax = 8;
    // A scroll position left over from another page must not shift the consoles: the first of them
    // has to be row 0.
    FormY = 2; // from the accounts of the year
    Press(Left);
    EXPECT_EQ(FormX, 2);
    for (int32_t row = 0; row < 8; ++row) {
        // FormY is the first console in view and StatusY the cursor's row in that view, so the
        // chosen console is their sum.
        EXPECT_EQ(FormY + StatusY, row);
        Press(Down);
    }
    EXPECT_EQ(FormY + StatusY, 0);
    Press(Up);
    EXPECT_EQ(FormY + StatusY, 7);
    Press(Select);
    EXPECT_EQ(ModeForm, ScreenNumber::ConsoleDetails);
    EXPECT_EQ(StatusX, 7);

    ModeForm = ScreenNumber::MarketResearch;
    HardListMax = 2;
    FormY = 0;
    // With two consoles the rows 0 and 1 are filled, and row 2 is the first empty one.
    StatusY = 2;
    Press(Select); // an empty row
    EXPECT_EQ(ModeForm, ScreenNumber::MarketResearch);
}

class ProductDetailsTest : public ScreenTest, protected ProductDetails {};

TEST_F(ProductDetailsTest, ChoosesTheGameThatGetsASequel) {
    List = {4, 9, 2};
    ListMax = 3;
    GameZyanru[2] = 6;
    FormPageNow = ProductDetails::Sequel;
    ModeForm = ScreenNumber::ProductDetails;
    // Left from the first entry goes around to the last, which is game 2. Choosing it also hands
    // its genre 6 to the project.
    Press(Left);
    Press(Select);
    EXPECT_EQ(ProjectState::KikakuSeries, 2);
    EXPECT_EQ(ProjectState::KikakuZyanru, 6);
    EXPECT_EQ(ModeForm, ScreenNumber::Sequel);

    FormPageNow = ProductDetails::Details;
    ModeFormBack = ScreenNumber::PagedList;
    ModeForm = ScreenNumber::ProductDetails;
    Press(Back);
    EXPECT_EQ(ModeForm, ScreenNumber::PagedList);
    // The details and the list share FormPageNow, so going back has to restore the kind of list as
    // well as the screen.
    EXPECT_EQ(FormPageNow, PagedList::PastGames);
}

class ArticleReaderTest : public ScreenTest, protected ArticleReader {
protected:
    static void Open(int32_t lines) {
        KaiwaMax = lines;
        ModeForm = ScreenNumber::Article;
    }
};

TEST_F(ArticleReaderTest, SelectReadsOnAndClosesTheLastPage) {
    // A page holds six lines, so the seventh opens a second page. Six lines fit on one, where
    // Right has nowhere to turn and the first Select closes the article.
    Open(7);
    Press(Select);
    EXPECT_EQ(KaiwaPage, 1);
    Press(Right);
    EXPECT_EQ(KaiwaPage, 0);
    Press(Left);
    Press(Select);
    EXPECT_EQ(ModeForm, 0);
    Open(6);
    Press(Right);
    EXPECT_EQ(ModeForm, ScreenNumber::Article);
    Press(Select);
    EXPECT_EQ(ModeForm, 0);
}

TEST_F(ArticleReaderTest, TellsWhetherFansWillComeOrGo) {
    // The groups are added up: -5 + 4 is -1 and means fewer fans. With 5 the sum is 0, which
    // already counts as growth.
    ZinkoHenka[0][0] = -5;
    ZinkoHenka[4][1] = 4;
    Open(1);
    Press(Select);
    EXPECT_EQ(ModeForm, ScreenNumber::Event);
    EXPECT_TRUE(Spoken().ends_with(u"減少傾向にあります…"));
    ZinkoHenka[4][1] = 5;
    Open(1);
    Press(Select);
    EXPECT_TRUE(Spoken().ends_with(u"増えているようです!!"));
}

} // namespace
} // namespace game
