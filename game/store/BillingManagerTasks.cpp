// What was bought becomes the player's: tasks, and the log of purchases that the server is told.
#include "framework/core/ClockTime.h"
#include "framework/core/Finally.h"
#include "framework/core/Log.h"
#include "framework/core/UiThread.h"
#include "framework/online/PeltaBase.h"
#include "game/store/BillingManager.h"

namespace game {

using namespace pelta;

bool BillingManager::TrySave(bool all) {
    try {
        all ? PeltaBase::GetInstance().SaveAll() : PeltaBase::GetInstance().Save();
        return true;
    } catch (const std::exception& error) {
        Log::Error(u"saving what was bought", error);
        return false;
    }
}

bool BillingManager::AddApplyTask(ApplyTaskPtr task, bool force) {
    std::lock_guard guard(listLock_);
    const bool known =
        std::ranges::any_of(applyTaskList_, [&](const auto& other) { return *other == *task; });
    if (known && !force) {
        return false;
    }
    applyTaskList_.push_back(std::move(task));
    return true;
}

bool BillingManager::RemoveApplyTask(const ApplyTask& task) {
    std::lock_guard guard(listLock_);
    const auto found =
        std::ranges::find_if(applyTaskList_, [&](const auto& other) { return *other == task; });
    if (found == applyTaskList_.end()) {
        return false;
    }
    applyTaskList_.erase(found);
    return true;
}

std::vector<ApplyTaskPtr> BillingManager::GetApplyTaskList(bool game) const {
    std::lock_guard guard(listLock_);
    std::vector<ApplyTaskPtr> tasks = applyTaskList_;
    std::erase_if(tasks, [game](const ApplyTaskPtr& task) { return task->IsGameApply() != game; });
    return tasks;
}

bool BillingManager::HasTask(const BillingItemPtr& item, int32_t type) const {
    std::lock_guard guard(listLock_);
    return std::ranges::any_of(applyTaskList_, [&](const ApplyTaskPtr& task) {
        return task->GetItem() == item && task->GetType() == type;
    });
}

bool BillingManager::IsDue(const BillingItemPtr& item, int32_t type, bool playing) const {
    const bool owned = item->GetState() != BillingItem::STATE_SALE, granted = item->CheckProvision(true);
    if (item->Check(BillingItem::FLAG_CONSUME) || (item->Check(BillingItem::FLAG_GAMEONLY) && !playing) ||
        HasTask(item, type)) {
        return false;
    }
    return type == ApplyTask::TYPE_PROVISION ? owned && !granted : !owned && granted;
}

// After a start it isn't known by which order an item is owned, until the store was asked. The server
// wouldn't hear of the right one, and it would come again.
bool BillingManager::CanHandOver(const BillingItemPtr& item, bool playing) const {
    if (!item->Check(BillingItem::FLAG_CONSUME) || (!playing && item->Check(BillingItem::FLAG_GAMEONLY))) {
        return false;
    }
    return item->GetConsuming().empty()
               ? item->GetState() == BillingItem::STATE_PURCHASED && item->GetPurchase()
               : !GetMarks(item, false).empty();
}

bool BillingManager::CheckNextConsume() const {
    const bool playing = CheckPlayingGame();
    return std::ranges::any_of(itemList_, [&](const auto& item) { return CanHandOver(item, playing); });
}

bool BillingManager::RegistApplyTask(bool notice) {
    const bool playing = CheckPlayingGame();
    bool changed = false;
    if (playing) {
        Unmark(true);
    }
    if (notice && !(UiThread::HasBegun() && UiThread::IsCurrent())) {
        changed = HandOver(playing);
    }
    for (const BillingItemPtr& item : itemList_) {
        for (const int32_t type : {ApplyTask::TYPE_PROVISION, ApplyTask::TYPE_CANCEL}) {
            if (IsDue(item, type, playing)) {
                changed |= AddApplyTask(std::make_shared<ApplyTask>(item, type, notice));
            }
        }
    }
    return changed;
}

bool BillingManager::HandOver(bool playing) {
    if (!CheckNextConsume()) { // then nobody waits for the store
        return false;
    }
    TakeTurn();
    const Finally free([this] { busy_ = false; });
    bool consumed = false;
    for (const BillingItemPtr& item : itemList_) {
        while (CanHandOver(item, playing) && HandOver(item)) {
            consumed = true;
        }
    }
    if (consumed) {
        TellServer();
    }
    return consumed;
}

// False: the item's purchase can't be settled yet. Once the item is marked, the mark stays, and the next pass
// goes on.
bool BillingManager::HandOver(const BillingItemPtr& item) {
    const BillingItem::Marks marks = GetMarks(item, false);
    const bool again = !marks.empty();
    const std::shared_ptr<const game::Purchase> purchase = again ? marks.front() : Mark(item);
    if (!purchase) {
        return false;
    }
    try {
        if (!ConsumeItem(*purchase, again)) { // it was refunded
            Settle(*item, *purchase);
            item->Unmark(purchase);
            return TrySave(false);
        }
    } catch (const std::exception& error) {
        Log::Info(u"consuming a purchase", error);
        return false;
    }
    AddPurchaseLog(item->GetProductId(), PurchaseRecord::CONSUME, purchase.get());
    Settle(*item, *purchase);
    if (!TrySave(false)) { // or the store's list, if it's behind, would bring it again after a kill
        return false;
    }
    AddApplyTask(std::make_shared<ApplyTask>(item, ApplyTask::TYPE_PROVISION, true,
                                             purchase->GetOrderId().value_or(u"")));
    Unmark(true);
    return true;
}

// None: the mark couldn't be stored. The UI thread does it in one piece, or the purchases of another record
// could be loaded over a mark that isn't stored yet.
std::shared_ptr<const Purchase> BillingManager::Mark(const BillingItemPtr& item) {
    return UiThread::Run([&]() -> std::shared_ptr<const game::Purchase> {
        const std::shared_ptr<const game::Purchase> purchase = item->GetPurchase();
        if (!purchase) { // they were loaded just now
            return nullptr;
        }
        if (!item->recovery_) { // it may have been found while an older one made the item owned
            AddPurchaseLog(item->GetProductId(), PurchaseRecord::PURCHASE, purchase.get());
        }
        item->Mark(purchase);
        if (TrySave(true)) {
            return purchase;
        }
        item->Unmark(purchase);
        TrySave(false); // the mark may be stored already
        return nullptr;
    });
}

// The purchase doesn't make the item owned any more. Another one may do so by now.
void BillingManager::Settle(BillingItem& item, const game::Purchase& purchase) {
    const std::shared_ptr<const game::Purchase> last = item.GetPurchase();
    if (!last || last->GetOrderId() == purchase.GetOrderId()) {
        item.recovery_ = false;
        item.ChangeState(BillingItem::STATE_SALE);
    }
}

// The item's marks whose grants are tasks of the running game, or else the others.
BillingItem::Marks BillingManager::GetMarks(const BillingItemPtr& item, bool granting) const {
    BillingItem::Marks marks = item->GetConsuming();
    std::lock_guard guard(listLock_);
    std::erase_if(marks, [&](const auto& marked) {
        return granting != std::ranges::any_of(applyTaskList_, [&](const ApplyTaskPtr& task) {
                   return task->GetItem() == item && task->GetMark() == marked;
               });
    });
    return marks;
}

// Takes the marks off items that are being granted, once that game is saved. Until then the task waits. The
// UI thread does it in one piece, so that it stays the same game.
void BillingManager::Unmark(bool saveGame) {
    UiThread::Run([this, saveGame] {
        std::vector<std::pair<BillingItemPtr, std::shared_ptr<const game::Purchase>>> done;
        for (const BillingItemPtr& item : itemList_) {
            for (const auto& marked : GetMarks(item, true)) {
                done.emplace_back(item, marked);
            }
        }
        // That game may have been left since, for another player's or another device's.
        if (done.empty() || (saveGame && !(CheckPlayingGame() && TrySave(true)))) {
            return;
        }
        for (const auto& [item, purchase] : done) {
            item->Unmark(purchase);
        }
        if (!TrySave(false)) {
            for (const auto& [item, purchase] : done) {
                item->Mark(purchase);
            }
        }
    });
}

ApplyTaskPtr BillingManager::TakeTask(bool playing) {
    std::lock_guard guard(listLock_);
    for (const ApplyTaskPtr& task : applyTaskList_) {
        const bool waits = (task->NeedsGame() && !playing) || task->GetMark();
        if (!waits && !task->lock_.exchange(true)) {
            return task;
        }
    }
    return nullptr;
}

// One that fails doesn't keep the others from the player, and comes again in the next pass.
void BillingManager::UpdateApplyTask(bool notice) {
    RegistApplyTask(notice);
    const bool playing = CheckPlayingGame();
    std::vector<ApplyTaskPtr> failed;
    std::exception_ptr failure;
    while (const ApplyTaskPtr task = TakeTask(playing)) {
        try {
            ExecuteApplyTask(task);
        } catch (const std::exception&) {
            failure = std::current_exception();
            failed.push_back(task);
        }
    }
    for (const ApplyTaskPtr& task : failed) {
        task->lock_ = false;
    }
    if (failure) {
        std::rethrow_exception(failure);
    }
}

void BillingManager::ExecuteApplyTask(const ApplyTaskPtr& task) {
    task->GetType() == ApplyTask::TYPE_CANCEL ? Cancel(task) : Provisioning(task);
}

void BillingManager::Provisioning(const ApplyTaskPtr& task) {
    RemoveApplyTask(*task);
    if (const BillingItemPtr& item = task->GetItem()) {
        item->SetProvision(true);
        const game::Purchase consumed(task->GetOrderId());
        AddPurchaseLog(item->GetProductId(), PurchaseRecord::PROVISION,
                       task->GetOrderId().empty() ? item->GetPurchase().get() : &consumed);
        if (item->purchaseNow_) {
            TellServer();
        }
    }
    PeltaBase::GetInstance().SetReserveSave(task->NeedsGame());
}

void BillingManager::Cancel(const ApplyTaskPtr& task) {
    RemoveApplyTask(*task);
    if (const BillingItemPtr& item = task->GetItem()) {
        item->SetProvision(false);
    }
    PeltaBase::GetInstance().SetReserveSave(task->IsGameApply());
}

void BillingManager::AddPurchaseLog(StringView productId, int32_t state, const game::Purchase* purchase) {
    const String orderId = purchase ? purchase->GetOrderId().value_or(u"") : String();
    // The UI thread tells the time, and may be saving the lists: it isn't asked under their lock.
    const int64_t time =
        state == PurchaseRecord::PURCHASE && purchase ? purchase->GetPurchaseTime() : ClockTime::GetTime();
    std::lock_guard guard(listLock_);
    const auto record = std::find_if(purchaseLog_.rbegin(), purchaseLog_.rend(), [&](const auto& each) {
        return each.GetProductId() == productId && (orderId.empty() || each.GetOrderId() == orderId);
    });
    if (record != purchaseLog_.rend()) {
        record->ChangeState(state, time);
    } else if (!orderId.empty()) {
        purchaseLog_.emplace_back(productId, orderId).ChangeState(state, time);
        known_ = true;
    }
}

std::vector<PurchaseRecord> BillingManager::GetPurchaseLog() const {
    std::lock_guard guard(listLock_);
    return purchaseLog_;
}

void BillingManager::ClearPurchaseLog() {
    std::lock_guard guard(listLock_);
    purchaseLog_.clear();
}

} // namespace game
