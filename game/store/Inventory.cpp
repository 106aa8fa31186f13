#include "game/store/Inventory.h"

#include "game/store/Json.h"

namespace game {

using namespace pelta;

namespace {

template <class Map> auto Find(const Map& map, StringView sku) {
    const auto found = map.find(sku);
    return found == map.end() ? nullptr : &found->second;
}

} // namespace

SkuDetails::SkuDetails(StringView itemType, StringView jsonSkuDetails)
    : mItemType(itemType), mSku(Json::ReadMember(jsonSkuDetails, u"productId")),
      mType(Json::ReadMember(jsonSkuDetails, u"type")), mPrice(Json::ReadMember(jsonSkuDetails, u"price")),
      mTitle(Json::ReadMember(jsonSkuDetails, u"title")),
      mDescription(Json::ReadMember(jsonSkuDetails, u"description")), mJson(jsonSkuDetails) {}

String SkuDetails::ToString() const {
    return Text(u"SkuDetails:", mJson);
}

const SkuDetails* Inventory::GetSkuDetails(StringView sku) const {
    return Find(mSkuMap, sku);
}

const Purchase* Inventory::GetPurchase(StringView sku) const {
    return Find(mPurchaseMap, sku);
}

std::vector<String> Inventory::GetAllOwnedSkus() const {
    std::vector<String> skus;
    for (const auto& [sku, purchase] : mPurchaseMap) {
        skus.push_back(sku);
    }
    return skus;
}

std::vector<String> Inventory::GetAllOwnedSkus(StringView itemType) const {
    std::vector<String> skus;
    for (const auto& [sku, purchase] : mPurchaseMap) {
        if (purchase.GetItemType() == itemType) {
            skus.push_back(sku);
        }
    }
    return skus;
}

std::vector<Purchase> Inventory::GetAllPurchases() const {
    std::vector<Purchase> purchases;
    for (const auto& [sku, purchase] : mPurchaseMap) {
        purchases.push_back(purchase);
    }
    return purchases;
}

void Inventory::AddSkuDetails(SkuDetails details) {
    String sku = details.GetSku().value_or(u"");
    mSkuMap.insert_or_assign(std::move(sku), std::move(details));
}

void Inventory::AddPurchase(Purchase purchase) {
    String sku = purchase.GetSku().value_or(u"");
    mPurchaseMap.insert_or_assign(std::move(sku), std::move(purchase));
}

void Inventory::ErasePurchase(StringView sku) {
    if (const auto found = mPurchaseMap.find(sku); found != mPurchaseMap.end()) {
        mPurchaseMap.erase(found);
    }
}

} // namespace game
