#include "game/store/ApplyTask.h"

#include "framework/core/JNumber.h"
#include "framework/core/StreamUtil.h"
#include "framework/core/StringUtil.h"
#include "game/store/BillingManager.h"

namespace game {

using namespace pelta;

ApplyTask::ApplyTask(BillingItemPtr item, int32_t type, bool notice, StringView orderId)
    : item_(std::move(item)), orderId_(orderId), type_(type), notice_(notice) {
    if (item_) {
        name_ = item_->GetName();
        productId_ = item_->GetProductId();
        provisionType_ = item_->GetProvisionType();
        provisionValueS_ = item_->GetProvisionValueText();
        provisionValueI_ = item_->GetProvisionValue();
    }
}

ApplyTask::ApplyTask(StringView gift) : gift_(gift) {
    if (gift.find(u'\t') != gift.npos) {
        const std::vector<String> parts = StringUtil::Split(gift, u"\t");
        talkCharaId_ = JInteger::ParseInt(parts[0]);
        talkText_ = parts[1];
    } else if (IsGift() && !IsGiftScript()) {
        ReadProduct(StringUtil::Split(gift, u","));
    }
}

void ApplyTask::ReadProduct(const std::vector<String>& parts) {
    const std::vector<String> tokens = StringUtil::Split(parts[0], u"_");
    productId_ = parts[0];
    provisionType_ = tokens[0];
    if (tokens.size() > 1) {
        provisionValueS_ = tokens[1];
        provisionValueI_ = BillingItem::ReadValue(tokens[1]);
    }
    name_ = parts.size() > 1 && !parts[1].empty() ? parts[1] : FindName();
}

// The name of one of the shop's items of this kind: one that grants as much, or else one that is named alike,
// as one piece or as several. The last one of the table counts.
String ApplyTask::FindName() const {
    String exact, plural, single;
    const BillingManager* store = BillingManager::GetInstance();
    for (int32_t id = 0; store && id < BillingManager::ITEM_MAX; id++) {
        const BillingItemPtr item = store->GetItem(id);
        if (!item || item->GetProvisionType() != provisionType_.Get()) {
            continue;
        }
        const bool several = item->GetProvisionValue() > 1 && provisionValueI_ > 1;
        (item->GetProvisionValueText() == provisionValueS_.Get() ? exact
         : several                                               ? plural
                                                                 : single) = item->GetName();
    }
    return !exact.empty() ? exact : !plural.empty() ? plural : single;
}

bool ApplyTask::operator==(const ApplyTask& other) const {
    if (item_ || other.item_) {
        return item_ == other.item_ && type_ == other.type_ && orderId_ == other.orderId_;
    }
    return gift_ == other.gift_;
}

// A grant that was saved by an older version names no order, and there was one mark.
std::shared_ptr<const Purchase> ApplyTask::GetMark() const {
    if (item_ && type_ == TYPE_PROVISION) {
        for (const auto& marked : item_->GetConsuming()) {
            if (orderId_.empty() || marked->GetOrderId() == orderId_) {
                return marked;
            }
        }
    }
    return nullptr;
}

//  int32 item        its id; -1: none
//  text              the gift; an item's order
//  byte type
//  byte notice
void ApplyTask::Serialize(OutputStream& os) const {
    StreamUtil::WriteInt(os, item_ ? item_->GetId() : -1);
    StreamUtil::WriteString(os, item_ ? orderId_ : gift_.Get());
    StreamUtil::WriteByte(os, type_);
    StreamUtil::WriteBoolean(os, notice_);
}

std::shared_ptr<ApplyTask> ApplyTask::Deserialize(InputStream& stream, const BillingManager& store) {
    const int32_t id = StreamUtil::ReadInt(stream);
    const String text = StreamUtil::ReadString(stream).value_or(u"");
    const int32_t type = StreamUtil::ReadByte(stream);
    const bool notice = StreamUtil::ReadBoolean(stream);
    if (const BillingItemPtr item = store.GetItem(id)) {
        return std::make_shared<ApplyTask>(item, type, notice, text);
    }
    return id >= 0 || text.empty() ? nullptr : std::make_shared<ApplyTask>(text);
}

} // namespace game
