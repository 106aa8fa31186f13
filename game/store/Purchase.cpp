#include "game/store/Purchase.h"

#include "framework/core/JNumber.h"
#include "game/store/Json.h"

namespace game {

using namespace pelta;

Purchase::Purchase(StringView itemType, StringView jsonPurchaseInfo, StringView signature)
    : mItemType(itemType), mOriginalJson(jsonPurchaseInfo), mSignature(signature) {
    const auto read = [&](StringView key) { return Json::ReadMember(mOriginalJson, key); };
    mOrderId = read(u"orderId");
    mPackageName = read(u"packageName");
    mSku = read(u"productId");
    mPurchaseTime = JLong::ParseLong(read(u"purchaseTime").value_or(u""));
    mPurchaseState = JInteger::ParseInt(read(u"purchaseState").value_or(u""));
    mDeveloperPayload = read(u"developerPayload");
    mToken = read(u"token");
    if (!mToken) {
        mToken = read(u"purchaseToken");
    }
    // The renewals of a subscription share the token's beginning.
    if (mItemType == IabHelper::ITEM_TYPE_SUBS && mOrderId.value_or(u"").empty() && mToken) {
        mOrderId = mToken->substr(0, mToken->find(u'.'));
    }
}

String Purchase::ToString() const {
    return Text(u"PurchaseInfo(type:", mItemType, u"):", mOriginalJson);
}

} // namespace game
