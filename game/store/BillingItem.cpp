/*
 * Takes a product's id apart once, when the item is made, and then keeps what changes: state,
 * flags, grant, store details, purchase and marks. Details, purchase and marks are reached only
 * under lock_, and their getters return copies, so a caller can go on using them after the lock is
 * released. Serialize, Deserialize and Skip share one layout of four bytes and have to change
 * together.
 */
#include "game/store/BillingItem.h"

#include <algorithm>

#include "framework/core/BitUtil.h"
#include "framework/core/JNumber.h"
#include "framework/core/StreamUtil.h"
#include "framework/core/StringUtil.h"
#include "framework/text/Language.h"
#include "game/store/BillingManager.h"

namespace game {

using namespace pelta;

BillingItem::BillingItem(int32_t id, int32_t flag, StringView productId, StringView name,
                         StringView otherName)
    : id_(id), productId_(productId), name_(name), otherName_(otherName), flag_(flag) {
    if (productId.empty()) {
        return;
    }
    const std::vector<String> tokens = StringUtil::Split(productId, u"_");
    const auto marker = std::ranges::find_if(
        tokens, [](const String& token) { return token.starts_with(u"base") || token.starts_with(u"case"); });
    testProduct_ = marker != tokens.end() && marker->starts_with(u"base");
    provisionType_ = tokens[0];
    // The marker ends the part that says what is granted. In "ticket_10_case0_01" it has index 2,
    // so tokens[1], "10", is the value; in "ad_case0" it has index 1, and there is no value.
    // Without a marker the end counts as its place.
    if (marker - tokens.begin() > 1) {
        provisionValueS_ = tokens[1];
        provisionValueI_ = ReadValue(tokens[1]);
    }
    // "ticket_10_case0_01" gives the series "ticket_10_case0" and the number 1. Shorter ids keep
    // the empty series, which BuildGroups puts into a group of its own.
    if (tokens.size() > 3) {
        seriesName_ = StringUtil::Join(u"_", std::span(tokens).first(3));
        seriesNumber_ = JInteger::ParseInt(tokens[3]);
    }
}

const String& BillingItem::GetName() const {
    return Language::Japanese() ? name_ : otherName_;
}

int32_t BillingItem::ReadValue(StringView text) {
    return text == u"on" ? 1 : JInteger::TryParse(text).value_or(0);
}

int32_t BillingItem::GetItemType() const {
    std::lock_guard guard(lock_);
    return type_;
}

String BillingItem::GetPrice() const {
    std::lock_guard guard(lock_);
    return price_;
}

String BillingItem::GetExplain() const {
    std::lock_guard guard(lock_);
    return explain_;
}

void BillingItem::SetDetails(StringView price, int32_t type, StringView explain) {
    std::lock_guard guard(lock_);
    price_ = price;
    type_ = type;
    explain_ = explain;
}

std::shared_ptr<const Purchase> BillingItem::GetPurchase() const {
    std::lock_guard guard(lock_);
    return purchase_;
}

void BillingItem::SetPurchase(std::shared_ptr<const Purchase> purchase) {
    std::lock_guard guard(lock_);
    purchase_ = std::move(purchase);
}

BillingItem::Marks BillingItem::GetConsuming() const {
    std::lock_guard guard(lock_);
    return consuming_;
}

void BillingItem::SetConsuming(Marks marks) {
    std::lock_guard guard(lock_);
    consuming_ = std::move(marks);
}

void BillingItem::Mark(std::shared_ptr<const Purchase> purchase) {
    std::lock_guard guard(lock_);
    consuming_.push_back(std::move(purchase));
}

// Compares pointers, not order ids: only the very object that GetConsuming returned is removed,
// not another one with the same order.
void BillingItem::Unmark(const std::shared_ptr<const Purchase>& purchase) {
    std::lock_guard guard(lock_);
    std::erase(consuming_, purchase);
}

bool BillingItem::CheckProvision(bool force) const {
    // The manager is only needed for a granted item of a game without `force`.
    return provision_ &&
           (force || !Check(FLAG_GAMEONLY) || Deref(BillingManager::GetInstance()).CheckPlayingGame());
}

void BillingItem::Serialize(OutputStream& os) const {
    StreamUtil::WriteByte(os, state_);
    StreamUtil::WriteByte(os, flag_);
    StreamUtil::WriteBoolean(os, provision_);
    StreamUtil::WriteBoolean(os, !GetConsuming().empty());
}

// All flags but one are the product table's.
void BillingItem::Deserialize(InputStream& stream) {
    state_ = StreamUtil::ReadByte(stream);
    BitUtil::Check(StreamUtil::ReadByte(stream), int8_t(FLAG_NEW)) ? On(FLAG_NEW) : Off(FLAG_NEW);
    provision_ = StreamUtil::ReadBoolean(stream);
    // A placeholder without an order stands for the marks until BillingManager::ReadMarks replaces
    // it.
    SetConsuming(Marks(StreamUtil::ReadBoolean(stream) ? 1 : 0, std::make_shared<const Purchase>(u"")));
    SetPurchase(nullptr);
    recovery_ = false;
}

// Four bytes, as Serialize writes them, so that the next item is read from the right place.
void BillingItem::Skip(InputStream& stream) {
    StreamUtil::ReadInt(stream);
}

} // namespace game
