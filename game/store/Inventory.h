#pragma once

#include <map>

#include "game/store/Purchase.h"

namespace game {

// What the store says of a product. What its JSON doesn't name is none.
class SkuDetails {
public:
    using Value = std::optional<pelta::String>;

    explicit SkuDetails(pelta::StringView jsonSkuDetails)
        : SkuDetails(IabHelper::ITEM_TYPE_INAPP, jsonSkuDetails) {}
    SkuDetails(pelta::StringView itemType, pelta::StringView jsonSkuDetails);

    const Value& GetSku() const { return mSku; } // the product's id
    const Value& GetTypeA() const { return mType; }
    const Value& GetPrice() const { return mPrice; } // with its currency, to be shown as it is
    const Value& GetTitle() const { return mTitle; }
    const Value& GetDescription() const { return mDescription; }
    pelta::String ToString() const;

private:
    pelta::String mItemType;
    Value mSku, mType, mPrice, mTitle, mDescription;
    pelta::String mJson;
};

// The answer to one question to the store: products and purchases by the products' ids.
class Inventory {
public:
    // None where it has no such thing.
    const SkuDetails* GetSkuDetails(pelta::StringView sku) const;
    const Purchase* GetPurchase(pelta::StringView sku) const;
    bool HasPurchase(pelta::StringView sku) const { return GetPurchase(sku); }
    bool HasDetails(pelta::StringView sku) const { return GetSkuDetails(sku); }
    std::vector<pelta::String> GetAllOwnedSkus() const;
    std::vector<pelta::String> GetAllOwnedSkus(pelta::StringView itemType) const;
    std::vector<Purchase> GetAllPurchases() const;

    // The later one of a product stays.
    void AddSkuDetails(SkuDetails details);
    void AddPurchase(Purchase purchase);
    void ErasePurchase(pelta::StringView sku);

private:
    std::map<pelta::String, SkuDetails, std::less<>> mSkuMap;
    std::map<pelta::String, Purchase, std::less<>> mPurchaseMap;
};

} // namespace game
