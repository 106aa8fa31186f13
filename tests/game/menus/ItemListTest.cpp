// What the travelling seller sells, and what items are good for.
#include "game/catalogue/Shop.h"
#include "game/state/ContractState.h"
#include "game/state/ShopState.h"
#include "tests/game/menus/Company.h"

namespace game {
namespace {

using namespace pelta;

// Both lists, the shop and the player's own items, share one screen. The tests set the static
// state directly and press keys, so each starts on a list with a single row.
class ItemListTest : public CompanyTest, public ShopState, public ContractState {
protected:
    static constexpr int32_t Items = ScreenNumber::ItemList;
    // In the table further down these serve as item kinds and as indexes into KikakuPara.
    enum Value { Fun, Graphics = 2 };
    using enum ItemKind::Kind;

    // The item of that kind.
    static int32_t Open(int32_t kind, bool shop) {
        List[0] = ItemPointIndex[kind];
        ListMax = 1;
        StatusX = 0;
        // As a number the flag is the page: 1 for buying, 0 for using what one has.
        FormPageNow = shop;
        ModeForm = Items;
        return List[0];
    }
};

TEST_F(ItemListTest, SellsUpTo99OfAKind) {
    const int32_t item = Open(Drink, true);
    ItemHave[item] = 98;
    // Three are for sale but only one more fits under the limit of 99, so the later refusal can't
    // come from an empty shelf: two are still left then.
    ItemKounyuMax = 3;
    Shikin = 0;
    Press(Select);
    ExpectMessage(MessageNumber::NoMoney, Items);
    Shikin = 1'000'000;
    Press(Select);
    ExpectTalk(0, u"ありがとうございました");
    EXPECT_EQ(KaiwaNextAction, 13);
    EXPECT_EQ(ItemHave[item], 99);
    EXPECT_EQ(ItemKounyuMax, 2);
    const int32_t left = Shikin;
    EXPECT_LT(left, 1'000'000);
    // The purchase has led to a conversation. Without going back by hand, the next key would not
    // reach the list.
    ModeForm = Items;
    Press(Select);
    ExpectTalk(Items, u"これ以上所有できない");
    EXPECT_EQ(Shikin, left);
    Press(Back);
    ExpectTalk(0, u"毎度ありがとう");
}

TEST_F(ItemListTest, IsUsedWhereItHelps) {
    using enum Project::Kind;
    constexpr StringView NoGame = u"開発中のゲームがありません", NoUse = u"使用しても効果はありません",
                         NoData = u"研究データが足りません", Fine = u"";
    // Mode is the kind of project under way, or -1 for none. Value is what the project already has
    // of the thing that the item raises, and Data the research data in hand.
    struct Case {
        int32_t Kind, Mode, Value, Data;
        StringView Refusal;
    };
    const Case cases[] = {
        {Fun, -1, 0, 999, NoGame},
        {Textbook, -1, 0, 0, Fine},
        {Fun, Game, 500, 999, Fine},
        {Fun, Game, 500, 0, NoData},
        {Fun, Contract, 49, 999, Fine},
        {Fun, Contract, 50, 0, NoUse},
        {Bugs, Contract, 0, 999, NoUse},
        {Bugs, Game, 0, 999, Fine},
        {Graphics, ConsoleFirstHalf, 30, 999, NoUse},
        {Graphics, ConsoleFirstHalf, 29, 999, Fine},
    };
    // These are the limits for the cases: with 49 of 50 the contract still takes the item, with 50
    // it is refused. For the console, 29 passes and 30 doesn't.
    ZyuchuPara[0][Fun] = 50;
    KikakuNewHardPara[Graphics] = 30;
    for (const Case& c : cases) {
        // A mode of -1 means that no work is in progress; the mode itself is then raised to 0, so
        // that it stays a valid kind.
        KikakuSigotoNow = c.Mode >= 0;
        KikakuMode = std::max(c.Mode, 0);
        KikakuPara[c.Kind] = c.Value;
        KaishaData = c.Data;
        Open(c.Kind, false);
        Press(Select);
        if (c.Refusal.empty()) {
            EXPECT_EQ(ModeForm, ScreenNumber::StaffChoice) << &c - cases;
            EXPECT_EQ(KoyoListMax, 2);
        } else {
            ExpectTalk(Items, c.Refusal);
        }
    }
}

TEST_F(ItemListTest, RefreshesEverybody) {
    const int32_t item = Open(Drink, false);
    ItemHave[item] = 2;
    // Everybody starts low, so the last check can tell that the employee was brought up to their
    // own full figure.
    HumanTairyoku.Fill(3);
    Press(Select);
    ExpectTalk(0, ItemName[item]);
    EXPECT_EQ(KaiwaNextAction, 14);
    EXPECT_EQ(ItemHave[item], 1);
    EXPECT_EQ(HumanTairyoku[SyainHuman[employee]], SyainTaikyu[employee]);
}

} // namespace
} // namespace game
