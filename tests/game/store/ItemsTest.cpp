// What is for sale, and what a gift is called.
#include "tests/game/store/Shop.h"
#include "tests/shared/Speak.h"
#include "tests/shared/TemporaryHome.h"

namespace game {
namespace {

using namespace pelta;

// Checks that an item's grant follows from its id, that what is on sale depends on a running game,
// and that gifts share the names of the goods. The fixture sets its shop up before the test body
// runs; the tests then change the state around it, the save or the language, and ask again.
TEST(BillingItem, SaysWithItsIdWhatItGrants) {
    const struct {
        const char16_t *Id, *Kind;
        int32_t Value;
        const char16_t* Series;
        // Where the id names no series this is -1; ticket_10_case0_01 is number 1 of
        // ticket_10_case0.
        int32_t Number;
        bool Test;
    } cases[] = {{u"ad_off_case0", u"ad", 0, u"", -1, false},
                 {u"ad_on_base", u"ad", 1, u"", -1, true},
                 {u"ticket_10_case0_01", u"ticket", 10, u"ticket_10_case0", 1, false},
                 {u"ticket_case0", u"ticket", 0, u"", -1, false},
                 {u"", u"", 0, u"", -1, false}};
    for (const auto& c : cases) {
        const BillingItem item(1, 0, c.Id, u"", u"");
        EXPECT_EQ(item.GetProvisionType(), c.Kind) << ToUtf8(c.Id);
        EXPECT_EQ(item.GetProvisionValue(), c.Value) << ToUtf8(c.Id);
        EXPECT_EQ(item.GetSeriesName(), c.Series) << ToUtf8(c.Id);
        EXPECT_EQ(item.GetSeriesNumber(), c.Number) << ToUtf8(c.Id);
        EXPECT_EQ(item.CheckTestProduct(), c.Test) << ToUtf8(c.Id);
    }
    // A series number that can't be read is refused as the item is made.
    EXPECT_THROW(BillingItem(1, 0, u"ticket_10_case0_x", u"", u""), FormatException);
}

struct ItemsTest : platform::HomeTest {
    ItemsTest() { shop.Init(); }
    std::vector<int32_t> Sales() const {
        std::vector<int32_t> ids;
        std::ranges::transform(shop.GetSales(), std::back_inserter(ids), &BillingItem::GetId);
        return ids;
    }
    TicketShop shop;
};

TEST_F(ItemsTest, TicketsAreSoldInAGame) {
    EXPECT_EQ(Sales(), std::vector<int32_t>{0});
    AppData::GetInstance().save_.emplace();
    EXPECT_EQ(Sales(), (std::vector<int32_t>{0, 10, 20, 21}));
    EXPECT_FALSE(shop.GetItem(5));
    EXPECT_FALSE(shop.GetItem(-1));
    EXPECT_FALSE(shop.GetItem(BillingManager::ITEM_MAX));
}

// The shop stands before the player's language is known.
TEST_F(ItemsTest, GoodsAreNamedInThePlayersLanguage) {
    // Asks anew at each call, as the shop is set up once and the language changes after that.
    const auto name = [this] { return shop.GetItem(MyBilling::ITEM_AD_OFF)->GetName(); };
    Speak(u"en-US");
    EXPECT_EQ(name(), u"Remove ads");
    Speak(u"ja-JP");
    EXPECT_EQ(name(), u"広告OFF+横回転");
}

TEST_F(ItemsTest, GiftsAreNamedAfterWhatIsSold) {
    const String one = shop.GetItem(10)->GetName(), several = shop.GetItem(21)->GetName();
    const std::pair<StringView, StringView> cases[] = {
        {u"ticket_1", one}, {u"ticket_10", several}, {u"ticket_5", several}, {u"ticket_1,花束", u"花束"},
        {u"flower_1", u""}, {u"@party", u""},        {u"3\tやあ", u""}};
    // One ticket is called like item 10, five or ten like item 21, and a text after the comma goes
    // before both.
    for (const auto& [gift, name] : cases) {
        EXPECT_EQ(ApplyTask(gift).GetName(), name) << ToUtf8(gift);
    }
    // A number has to stand before the tab: 3 is read above, x is not.
    EXPECT_THROW(ApplyTask(u"x\tやあ"), FormatException);
}

} // namespace
} // namespace game
