#pragma once

#include <atomic>

#include "game/store/BillingItem.h"

namespace game {

class BillingManager;

// Something that the player is about to get or to lose: the effect of an item, or a gift from the server.
//
// A gift is a product's id, maybe with "," and a name; or a talk, the number of who says it, a tab and the
// text; or a script, which begins with "@".
class ApplyTask {
public:
    static constexpr int32_t TYPE_PROVISION = 0, TYPE_CANCEL = 1;

    // With `notice`, a screen tells the player before the grant. A consumable is granted once for each order.
    ApplyTask(BillingItemPtr item, int32_t type, bool notice, pelta::StringView orderId = {});
    // A talk without a number is a FormatException.
    explicit ApplyTask(pelta::StringView gift);

    bool IsItem() const { return item_ != nullptr; }
    bool IsGift() const { return gift_.Length() > 0; }
    bool IsGiftScript() const { return IsGift() && gift_.CharAt(0) == u'@'; }
    bool IsTalk() const { return talkText_.has_value(); }
    // It is for a game that is being played.
    bool NeedsGame() const { return IsGift() || (item_ && item_->Check(BillingItem::FLAG_GAMEONLY)); }
    // It belongs to the running game, and is saved with it.
    bool IsGameApply() const { return NeedsGame() && !forNextGame_; }
    bool Enable() const { return IsItem() || IsGift(); } // there is something to do

    const BillingItemPtr& GetItem() const { return item_; }
    const pelta::String& GetOrderId() const { return orderId_; }
    // The purchase that its item is marked for and that it grants; none: the task can run.
    std::shared_ptr<const Purchase> GetMark() const;
    int32_t GetType() const { return type_; }
    bool GetNotice() const { return notice_; }
    pelta::String GetName() const { return name_; } // as BillingItem::GetName
    pelta::String GetProductId() const { return productId_; }
    pelta::String GetProvisionType() const { return provisionType_; }
    int32_t GetProvisionValue() const { return provisionValueI_; }

    // The same item, order and type, or the same gift.
    bool operator==(const ApplyTask& other) const;

    void Serialize(pelta::OutputStream& os) const;
    // None when the store doesn't know any more what it would grant.
    static std::shared_ptr<ApplyTask> Deserialize(pelta::InputStream& stream, const BillingManager& store);

    // A gift that came while no game was played. The next one gets it.
    std::atomic<bool> forNextGame_ = false;
    std::atomic<bool> lock_ = false; // under way; not saved, so that after a kill it comes again

private:
    void ReadProduct(const std::vector<pelta::String>& parts);
    pelta::String FindName() const;

    BillingItemPtr item_;
    pelta::SecureString gift_;
    pelta::String orderId_;
    int32_t type_ = TYPE_PROVISION;
    bool notice_ = true;
    pelta::SecureString name_, productId_, provisionType_, provisionValueS_;
    pelta::SecureInt provisionValueI_;
    int32_t talkCharaId_ = 0;
    std::optional<pelta::String> talkText_;
};

using ApplyTaskPtr = std::shared_ptr<ApplyTask>;

} // namespace game
