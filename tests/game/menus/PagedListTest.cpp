// The lists with pages, and what advertising and recruiting bring.
#include "game/menus/PagedList.h"

#include "game/menus/GenreChoice.h"
#include "game/state/FanState.h"
#include "game/state/ShopState.h"
#include "tests/game/menus/Company.h"

namespace game {
namespace {

using namespace pelta;

class PagedListTest : public CompanyTest, public ShopState, public FanState {
protected:
    // The list holds its own indices, so an entry's value tells its place. ListMax is the loop
    // counter and ends as the number of entries. FormX is the page and StatusY the row on it.
    static void Open(int32_t kind, int32_t entries) {
        for (ListMax = 0; ListMax < entries; ++ListMax) {
            List[ListMax] = ListMax;
        }
        FormPageNow = kind;
        FormX = StatusY = 0;
        ModeForm = PagedList::Number;
    }
};

// With six rows to a page, seven entries leave one on the second page. Left from the first page
// goes around to the last. Up from its top row goes around to the bottom one, which is empty, and
// Down comes back to the entry, number 1 * 6 + 0 = 6.
TEST_F(PagedListTest, TurnsPagesAround) {
    Open(PagedList::PastGames, 7);
    Press(Left);
    EXPECT_EQ(FormX, 1);
    Press(Up);
    Press(Select);
    EXPECT_EQ(ModeForm, PagedList::Number) << "an empty row";
    Press(Down);
    Press(Select);
    EXPECT_EQ(ModeForm, ScreenNumber::ProductDetails);
    EXPECT_EQ(StatusX, 6);
    Open(PagedList::PastGames, 7);
    Press(Right);
    Press(Right);
    EXPECT_EQ(FormX, 0);
    Press(Back);
    EXPECT_EQ(ModeForm, 0);
}

TEST_F(PagedListTest, OpensWhereTheLastChoiceStands) {
    ZyanruEnabled.Fill(0);
    for (int32_t genre = 0; genre < PagedList::Rows; ++genre) {
        ZyanruEnabled[2 * genre] = Topic::Known;
    }
    // The known genres are 0, 2, 4 and so on, so genre 4 is the third entry and stands in row 2.
    // For a genre that isn't in the list the cursor falls back to the first row.
    for (const auto& [last, row] : {std::pair(4, 2), {5, 0}}) { // nobody here knows genre 5
        ProjectState::KikakuZyanru = last;
        GenreChoice::OpenGenres();
        EXPECT_EQ(FormX, 0) << last;
        EXPECT_EQ(StatusY, row) << last;
    }
}

TEST_F(PagedListTest, LooksForStaff) {
    Open(PagedList::Recruiting, 3);
    StatusY = 1;
    // One short of the price must leave the search unstarted; the exact price is enough and leaves
    // nothing.
    Shikin = BosyuHiyou[1] - 1;
    Press(Select);
    ExpectMessage(MessageNumber::NoMoney, PagedList::Number);
    EXPECT_EQ(BosyuKetteiDay, 0);
    ++Shikin;
    Press(Select);
    EXPECT_EQ(Shikin, 0);
    EXPECT_EQ(BosyuKetteiIndex, 1);
    EXPECT_EQ(BosyuKetteiDay, BosyuDay[1]);
    ExpectTalk(0, u"ゲーム雑誌");
}

TEST_F(PagedListTest, Advertises) {
    Open(PagedList::Advertising, 3);
    // The money is one short as well, but the talk about having no game yet comes first.
    Shikin = SendenHiyou[0] - 1;
    Press(Select);
    ExpectTalk(0, u"まだゲームを出してない");
    Open(PagedList::Advertising, 3);
    GameState::GameMax = 1;
    Press(Select);
    ExpectMessage(MessageNumber::NoMoney, PagedList::Number);

    SendenPoint[0] = 12; // fans go by the advertisement's number, wherever it stands in the list
    SendenZinkoMax[12].Fill(Ints<2>{100, 100});
    SendenZinkoPlus[12] = Ints<5, 2>{{0, 4}, {20, 20}, {20, 20}, {-2, 0}, {10, 10}};
    // This maximum doesn't cut the sum: 49 plus 6 gives 55 below, though the maximum is 50.
    SendenKikakuTimeiMax[0] = 50;
    SendenKikakuTimeiUp[0] = 6;
    GenreState::ZyanruNinkiNow[KikakuZyanru] = GenreState::NaiyoNinkiNow[KikakuNaiyo] = 30;
    for (int32_t seed = 0; seed < 50; ++seed) {
        Chance::Rnd.SetSeed(seed);
        GameZinko = {{0, 69}, {69, 70}, {94, 105}};
        // A mark that must survive: this group has 105 fans where 100 is the most, so it gets no
        // new value.
        ZinkoHenka[2][1] = 77;
        KikakuPara[5] = 18;
        KikakuPara[6] = 49;
        Shikin = SendenHiyou[0];
        Open(PagedList::Advertising, 3);
        Press(Select);
        ExpectTalk(PagedList::Number, SendenName[0]);
        EXPECT_EQ(KaiwaNextAction, 19);
        EXPECT_EQ(Shikin, 0);
        EXPECT_EQ(KikakuPara[5], 24) << "up to half of what the method reaches";
        EXPECT_EQ(KikakuPara[6], 55);
        // Apart from the mark, the changes aren't reset between seeds, so values that added up
        // would soon leave these ranges. A group with 69 of 100 fans gets about the full 20, while
        // 70 or 94 of 100 halve it to between 9 and 11.
        const auto expect = [&](int32_t generation, int32_t sex, int32_t least, int32_t most) {
            EXPECT_GE(ZinkoHenka[generation][sex], least) << generation << sex;
            EXPECT_LE(ZinkoHenka[generation][sex], most) << generation << sex;
        };
        expect(0, 0, 0, 0);
        expect(0, 1, 4, 5);
        expect(1, 0, 19, 22);
        expect(1, 1, 9, 11); // most of them are fans already
        expect(2, 0, 9, 11);
        expect(2, 1, 77, 77); // nobody is left to be won
        expect(3, 0, -2, -2);
    }
}

} // namespace
} // namespace game
