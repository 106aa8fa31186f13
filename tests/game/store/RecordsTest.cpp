// What is read of the store's words and kept of them.
#include <gtest/gtest.h>

#include "framework/core/StreamUtil.h"
#include "framework/storage/Encrypter.h"
#include "game/store/Inventory.h"
#include "game/store/Json.h"
#include "game/store/Receipt.h"
#include "tests/shared/Mishaps.h"

namespace game {
namespace {

using namespace pelta;

// Checks how the store's JSON is read, and how orders and receipts are made from it. Values are
// picked out by key, a purchase takes its order id from them, and a receipt is written to a stream
// in hidden form and loaded back. Most tests feed in a text and compare the result; damaged or
// incomplete input must end in an empty result or a FormatException, depending on the kind.
TEST(StoreJson, ReadsKeyByKey) {
    constexpr StringView json =
        uR"({"price" : "¥600", "time":1500, "done":true, "low":-5, "old"="x", "open":"y, "price":"2"})";
    const struct {
        // The first price counts, not the second one. A value that is neither a text nor a plain
        // number, such as true or -5, reads as empty, unlike a missing key, which gives no value.
        const char16_t *Key, *Value;
    } cases[] = {{u"price", u"¥600"}, {u"time", u"1500"}, {u"done", u""}, {u"low", u""}, {u"old", u"x"}};
    for (const auto& c : cases) {
        EXPECT_EQ(Json::ReadJSon(json, c.Key), c.Value) << ToUtf8(c.Key);
    }
    EXPECT_FALSE(Json::ReadJSon(json, u"none"));
    EXPECT_FALSE(Json::ReadMember(json, u"old")); // the store itself never writes it so
}

// The store knows an order by its id as it is, also where that looks like a number.
TEST(StoreJson, KeepsIdsInReceipts) {
    // The members come out in a fixed order without their escapes, and x is dropped.
    EXPECT_EQ(Json::AdjustJson(uR"({\"purchaseTime\":1500,\"orderId\":\"0012\",\"x\":1,)"
                               uR"(\"purchaseToken\":\"12345678901234567890\"})"),
              uR"({"orderId":"0012","purchaseTime":1500,"purchaseToken":"12345678901234567890"})");
    EXPECT_EQ(Json::AdjustJson(u"{}"), u"{}");
    // Record takes digits for a number and so loses the leading zeros, which an order id must not.
    EXPECT_EQ(Json::Record(u"a", u"0012", u""), uR"("a":12)");
    EXPECT_EQ(Json::Record(u"a", u"12a", u""), uR"("a":"12a")");
}

TEST(StorePurchase, KnowsItsOrder) {
    const auto order = [](StringView type, StringView json) {
        return Purchase(type, Text(u"{\"purchaseTime\":5,\"purchaseState\":0,", json, u"}"), u"")
            .GetOrderId();
    };
    EXPECT_EQ(order(u"inapp", uR"("orderId":"O-1","token":"t.1")"), u"O-1");
    // A subscription without an order id goes by its token up to the dot, so t.1 becomes t; a
    // product sold once has no such substitute.
    EXPECT_EQ(order(u"subs", uR"("token":"t.1")"), u"t");
    EXPECT_EQ(order(u"subs", uR"("purchaseToken":"t")"), u"t");
    EXPECT_FALSE(order(u"inapp", uR"("token":"t.1")"));
    EXPECT_THROW(Purchase(u"inapp", uR"({"purchaseState":0})", u""), FormatException);
}

TEST(Receipt, HidesItsTextsAndFindsDamage) {
    const Receipt receipt(u"ad_off_case0", uR"({"orderId":"O-1"})", ProductType::NonConsumable, 5);
    ByteArrayOutputStream os;
    receipt.Save(os);
    const std::string stored(os.Content().begin(), os.Content().end());
    EXPECT_EQ(stored.find("ad_off"), stored.npos);
    ByteArrayInputStream stream(os.Content());
    const auto loaded = Receipt::Load(stream);
    EXPECT_EQ(loaded->GetProductID(), u"ad_off_case0");
    EXPECT_EQ(loaded->GetOrderId(), u"O-1");
    loaded->Consume();
    EXPECT_FALSE(loaded->IsConsume()); // it is bought once

    const String text = Receipt::PasswordEncode(u"課金");
    EXPECT_EQ(Receipt::PasswordDecodeToString(text), u"課金");
    Bytes damaged = Base64::Decode(text).value();
    // One changed bit gives an empty result, while a text that doesn't have the right form throws.
    damaged.back() ^= 1;
    EXPECT_FALSE(Receipt::PasswordDecodeToBytes(Base64::Encode(damaged)));
    for (const char16_t* none : {u"?", u"", u"QUJD"}) {
        EXPECT_THROW(Receipt::PasswordDecodeToBytes(none), FormatException) << ToUtf8(none);
    }
}

} // namespace
} // namespace game
