#pragma once

#include <optional>

#include "framework/core/Text.h"

namespace game {

// The store's words for the kinds of products.
struct IabHelper {
    static constexpr pelta::StringView ITEM_TYPE_INAPP = u"inapp", ITEM_TYPE_SUBS = u"subs";
};

// A purchase as the store reports it. What its JSON doesn't name is none.
class Purchase {
public:
    using Value = std::optional<pelta::String>;

    // A JSON without the time or the state in whole numbers is a FormatException.
    Purchase(pelta::StringView itemType, pelta::StringView jsonPurchaseInfo, pelta::StringView signature);
    // A purchase that only the maker's server knows of.
    explicit Purchase(pelta::StringView orderId) : mOrderId(orderId) {}

    const pelta::String& GetItemType() const { return mItemType; }
    const Value& GetOrderId() const { return mOrderId; }
    const Value& GetPackageName() const { return mPackageName; }
    const Value& GetSku() const { return mSku; }              // the product's id
    int64_t GetPurchaseTime() const { return mPurchaseTime; } // milliseconds since 1970
    void SetPurchaseTime(int64_t time) { mPurchaseTime = time; }
    int32_t GetPurchaseState() const { return mPurchaseState; }
    const Value& GetDeveloperPayload() const { return mDeveloperPayload; }
    const Value& GetToken() const { return mToken; }
    const pelta::String& GetOriginalJson() const { return mOriginalJson; }
    const pelta::String& GetSignature() const { return mSignature; }
    pelta::String ToString() const;

private:
    pelta::String mItemType;
    Value mOrderId, mPackageName, mSku;
    int64_t mPurchaseTime = 0;
    int32_t mPurchaseState = 0;
    Value mDeveloperPayload, mToken;
    pelta::String mOriginalJson, mSignature;
};

} // namespace game
