/*
 * Holds the shop's items, the grants that wait and the log of purchases, and turns them into two
 * saves: Write and Load for what outlasts a game, WriteGame and LoadGame for what belongs to one.
 * Build has to come first, because loading only fills in items that exist. Load drops all waiting
 * tasks, a game's too, so LoadGame comes after it. Join merges two saves in a second manager and
 * leaves this one as it is.
 */
#include "game/store/BillingManager.h"

#include "framework/core/Config.h"
#include "framework/core/Finally.h"
#include "framework/core/Log.h"
#include "framework/core/StreamUtil.h"

namespace game {

using namespace pelta;

void BillingManager::Init(std::span<const Product> table, StringView paymentProducts) {
    Build(table);
    StoreBase::Init(itemList_, paymentProducts);
}

void BillingManager::Build(std::span<const Product> table) {
    items_ = {};
    itemList_.clear();
    for (const Product& row : table) {
        const auto item =
            std::make_shared<BillingItem>(row.Id, row.Flags, row.ProductId, row.Name, row.OtherName);
        // The same object is in both: items_ finds it by id, itemList_ keeps the order of the
        // table.
        At(items_, row.Id) = item;
        itemList_.push_back(item);
    }
    BuildGroups();
    {
        std::lock_guard guard(listLock_);
        applyTaskList_.clear();
        purchaseLog_.clear();
    }
    known_ = false;
}

void BillingManager::BuildGroups() {
    itemGroup_.clear();
    for (const BillingItemPtr& item : itemList_) {
        const String series = item->GetSeriesName();
        const auto group = std::ranges::find_if(
            itemGroup_, [&](const auto& other) { return other.front()->GetSeriesName() == series; });
        // All items without a series have the same empty name, so without the first test they
        // would end up in one group. No group is ever empty, which front() above relies on.
        if (series.empty() || group == itemGroup_.end()) {
            itemGroup_.push_back({item});
        } else {
            group->push_back(item);
        }
    }
    for (std::vector<BillingItemPtr>& group : itemGroup_) {
        std::ranges::stable_sort(group, {}, [](const auto& item) { return item->GetSeriesNumber(); });
    }
}

BillingItemPtr BillingManager::GetItem(int32_t id) const {
    // ApplyTask::Deserialize counts on the null for -1, the id that it reads for a gift.
    return id >= 0 && id < ITEM_MAX ? items_[size_t(id)] : nullptr;
}

BillingItemPtr BillingManager::GetItem(StringView productId) const {
    const auto item = std::ranges::find_if(
        itemList_, [&](const BillingItemPtr& each) { return each->GetProductId() == productId; });
    return item == itemList_.end() ? nullptr : *item;
}

std::vector<BillingItemPtr> BillingManager::GetItemList(bool game) const {
    std::vector<BillingItemPtr> items = itemList_;
    std::erase_if(items,
                  [game](const auto& item) { return item->Check(BillingItem::FLAG_GAMEONLY) != game; });
    return items;
}

std::vector<BillingItemPtr> BillingManager::GetSales() const {
    // Asked once, so that the whole list is filtered by the same answer.
    const bool playing = CheckPlayingGame();
    std::vector<BillingItemPtr> items = itemList_;
    std::erase_if(items, [playing](const BillingItemPtr& item) {
        return item->Check(BillingItem::FLAG_NOTSALE) ||
               (item->Check(BillingItem::FLAG_GAMEONLY) && !playing) ||
               (item->CheckTestProduct() && !Config::DEBUG);
    });
    return items;
}

//  int16 items       each: int16 id, and its state (see BillingItem)
//  int16 tasks       those that belong to no game
//  int16 purchases   the log
//  the receipts      see StoreBase
//  the marks         each: int16 item, text order; until the end
Bytes BillingManager::Write() const {
    ByteArrayOutputStream os;
    StreamUtil::WriteShort(os, int16_t(itemList_.size()));
    for (const BillingItemPtr& item : itemList_) {
        StreamUtil::WriteShort(os, int16_t(item->GetId()));
        item->Serialize(os);
    }
    const std::vector<ApplyTaskPtr> tasks = GetApplyTaskList(false);
    StreamUtil::WriteShort(os, int16_t(tasks.size()));
    for (const ApplyTaskPtr& task : tasks) {
        task->Serialize(os);
    }
    const std::vector<PurchaseRecord> log = GetPurchaseLog();
    StreamUtil::WriteShort(os, int16_t(log.size()));
    for (const PurchaseRecord& record : log) {
        record.Serialize(os);
    }
    StoreBase::Save(os);
    // No count is written, so the marks have to stay last: ReadMarks reads until the data ends,
    // and takes data that ends before them for an older save.
    for (const BillingItemPtr& item : itemList_) {
        for (const auto& marked : item->GetConsuming()) {
            StreamUtil::WriteShort(os, int16_t(item->GetId()));
            StreamUtil::WriteString(os, marked->GetOrderId().value_or(u""));
        }
    }
    return os.ToByteArray();
}

void BillingManager::Load(std::span<const uint8_t> data) {
    if (data.empty()) {
        return;
    }
    refreshed_ = recoveryCheck_ = false;
    ByteArrayInputStream stream(data);
    for (int32_t rest = StreamUtil::ReadShort(stream); rest > 0; rest--) {
        const BillingItemPtr item = At(items_, StreamUtil::ReadShort(stream));
        // An id that the table has no longer leaves an empty slot. Its state must still be read
        // past, or all that follows would be misread.
        item ? item->Deserialize(stream) : BillingItem::Skip(stream);
    }
    {
        std::lock_guard guard(listLock_);
        applyTaskList_.clear();
    }
    ReadTasks(stream, false);
    // Read into a local first: the lock is held only for the swap, and a read that throws leaves
    // the old log whole.
    std::vector<PurchaseRecord> log;
    for (int32_t rest = StreamUtil::ReadShort(stream); rest > 0; rest--) {
        log.emplace_back().Deserialize(stream);
    }
    {
        std::lock_guard guard(listLock_);
        purchaseLog_ = std::move(log);
    }
    StoreBase::Load(stream);
    ReadMarks(stream);
    // Comes last, so a read that throws doesn't get here.
    known_ = true;
}

Bytes BillingManager::Join(std::span<const uint8_t> theirs, std::span<const Product> table) const {
    BillingManager joined;
    // Their data is loaded first and this manager's is added to it, so the result starts from
    // their state. Only Build runs on it, not Init, so StoreBase::Init isn't called for a manager
    // that lives just for this call.
    joined.Build(table);
    try {
        joined.Load(theirs);
    } catch (const std::exception& error) {
        Log::Error(u"another device's purchases", error); // what was read of them holds
    }
    joined.AddPurchases(*this);
    return joined.Write();
}

// One player may have both devices: what was handed over on one of them doesn't come again on the other.
void BillingManager::AddPurchases(const BillingManager& own) {
    // Here `this` is the joined manager. No lock is taken for purchaseLog_ below, so it must be
    // one that no other thread knows, as the local one in Join. The loop can unmark as it goes,
    // since GetConsuming returned a copy.
    for (const BillingItemPtr& item : itemList_) {
        const BillingItemPtr here = own.GetItem(item->GetId());
        if (!here) {
            continue;
        }
        for (const auto& marked : item->GetConsuming()) {
            const String orderId = marked->GetOrderId().value_or(u"");
            // Their mark goes if the order was handed over here and is no longer marked here. If
            // it is still marked here, the grant isn't finished, and the mark stays.
            if (own.IsHandedOver(orderId) && !own.IsMarked(orderId)) {
                item->Unmark(marked);
            }
        }
        for (const auto& marked : here->GetConsuming()) {
            if (!IsHandedOver(marked->GetOrderId().value_or(u""))) {
                item->Mark(marked);
            }
        }
        // STATE_SALE is 0 and STATE_PURCHASED 1, so this is an item owned here but not there. The
        // joined save has no grant for it yet, so a task is added.
        if (here->GetState() > item->GetState()) {
            item->ChangeState(BillingItem::STATE_PURCHASED);
            AddApplyTask(std::make_shared<ApplyTask>(item, ApplyTask::TYPE_PROVISION, false)); // no news
        }
    }
    for (const ApplyTaskPtr& task : own.GetApplyTaskList(false)) {
        // Of the tasks only gifts are taken over; what items grant follows from the states and
        // marks above.
        if (task->IsGift()) {
            AddApplyTask(task, true);
        }
    }
    for (const PurchaseRecord& record : own.GetPurchaseLog()) {
        // One record for each order: an unknown one is added, and of two the one with the higher
        // state stays.
        const auto known = std::ranges::find(purchaseLog_, record.GetOrderId(), &PurchaseRecord::GetOrderId);
        if (known == purchaseLog_.end()) {
            purchaseLog_.push_back(record);
        } else if (known->GetState() < record.GetState()) {
            *known = record;
        }
    }
    TakeReceipts(own);
}

//  byte              confirm_
//  int32 items       those that belong to a game: int32 id, byte: granted
//  int16 tasks       those that belong to a game
Bytes BillingManager::WriteGame() const {
    ByteArrayOutputStream os;
    StreamUtil::WriteBoolean(os, confirm_);
    const std::vector<BillingItemPtr> items = GetItemList(true);
    StreamUtil::WriteInt(os, int32_t(items.size()));
    for (const BillingItemPtr& item : items) {
        StreamUtil::WriteInt(os, item->GetId());
        // Forced, because without it the grant would read as false whenever no game counts as
        // being played.
        StreamUtil::WriteBoolean(os, item->CheckProvision(true));
    }
    const std::vector<ApplyTaskPtr> tasks = GetApplyTaskList(true);
    StreamUtil::WriteShort(os, int16_t(tasks.size()));
    for (const ApplyTaskPtr& task : tasks) {
        task->Serialize(os);
    }
    return os.ToByteArray();
}

void BillingManager::LoadGame(std::span<const uint8_t> data) {
    // Comes before the check for empty data, so that a game without a save starts with no grants
    // or tasks from the one before.
    ClearGame();
    if (data.empty()) {
        return;
    }
    ByteArrayInputStream stream(data);
    confirm_ = StreamUtil::ReadBoolean(stream);
    for (int32_t rest = StreamUtil::ReadInt(stream); rest > 0; rest--) {
        const int32_t id = StreamUtil::ReadInt(stream);
        const bool granted = StreamUtil::ReadBoolean(stream);
        if (const BillingItemPtr item = GetItem(id)) {
            item->SetProvision(granted);
        }
    }
    ReadTasks(stream, true);
    Unmark(false);
}

void BillingManager::NewGame(bool take) {
    ClearGame();
    for (const BillingItemPtr& item : GetItemList(true)) {
        item->SetProvision(take && item->GetState() == BillingItem::STATE_PURCHASED);
    }
    // Set only while UpdateApplyTask runs, and taken back even if that throws.
    prepareGame_ = true;
    const Finally prepared([this] { prepareGame_ = false; });
    UpdateApplyTask(false);
}

void BillingManager::ClearGame() {
    confirm_ = false;
    for (const BillingItemPtr& item : GetItemList(true)) {
        item->SetProvision(false);
    }
    std::lock_guard guard(listLock_);
    // Gifts with forNextGame_ are no game's yet, so they stay and wait.
    std::erase_if(applyTaskList_, [](const ApplyTaskPtr& task) { return task->IsGameApply(); });
}

// Older saves only say that an item is marked. Then it is for the purchase that was logged last; without one
// for a purchase that only the server knows of, and names again.
void BillingManager::ReadMarks(InputStream& stream) {
    // A new save without marks ends here too and looks older. That does no harm: no item in it has
    // its mark byte set, so the loop passes over all of them.
    const bool older = stream.Available() == 0;
    const std::vector<PurchaseRecord> log = GetPurchaseLog();
    for (const BillingItemPtr& item : itemList_) {
        if (item->GetConsuming().empty()) {
            continue;
        }
        // Takes away the placeholder from BillingItem::Deserialize. Real marks come from the log
        // just below or from the stream at the end.
        item->SetConsuming({});
        const auto last = std::find_if(log.rbegin(), log.rend(), [&](const PurchaseRecord& record) {
            return record.GetProductId() == item->GetProductId();
        });
        if (older && last != log.rend() && last->GetState() != PurchaseRecord::PROVISION) {
            item->Mark(std::make_shared<const game::Purchase>(last->GetOrderId()));
        }
    }
    while (stream.Available() > 0) {
        const BillingItemPtr item = GetItem(StreamUtil::ReadShort(stream));
        const String orderId = StreamUtil::ReadString(stream).value_or(u"");
        // The order was read before this test, so an unknown item costs only its own mark.
        if (item) {
            item->Mark(std::make_shared<const game::Purchase>(orderId));
        }
    }
}

void BillingManager::ReadTasks(InputStream& stream, bool game) {
    for (int32_t rest = StreamUtil::ReadShort(stream); rest > 0; rest--) {
        if (ApplyTaskPtr task = ApplyTask::Deserialize(stream, *this)) {
            // The flag isn't saved; the save that a task comes from tells it. A gift among the
            // tasks of no game was waiting for the next one, and without the flag ClearGame would
            // drop it.
            task->forNextGame_ = !game;
            AddApplyTask(std::move(task), true);
        }
    }
}

} // namespace game
