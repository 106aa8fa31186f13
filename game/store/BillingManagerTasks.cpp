// What was bought becomes the player's: tasks, and the log of purchases that the server is told.
#include "framework/core/Finally.h"
#include "framework/core/JThread.h"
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
    const bool consumable = item->Check(BillingItem::FLAG_CONSUME), granted = item->CheckProvision(true);
    const bool owned = item->GetState() != BillingItem::STATE_SALE || item->consuming_;
    if ((item->Check(BillingItem::FLAG_GAMEONLY) && !playing) || HasTask(item, type)) {
        return false;
    }
    return type == ApplyTask::TYPE_PROVISION ? owned && (consumable || !granted)
                                             : !owned && !consumable && granted;
}

// After a start it isn't known by which order an item is owned, until the store was asked. The server
// wouldn't hear of the right one, and it would come again.
bool BillingManager::CanHandOver(const BillingItemPtr& item, bool playing) const {
    return item->Check(BillingItem::FLAG_CONSUME) && IsDue(item, ApplyTask::TYPE_PROVISION, playing) &&
           (refreshed_ || item->GetPurchase());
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
            if (!item->Check(BillingItem::FLAG_CONSUME) && IsDue(item, type, playing)) {
                changed |= AddApplyTask(std::make_shared<ApplyTask>(item, type, notice));
            }
        }
    }
    return changed;
}

bool BillingManager::HandOver(bool playing) {
    if (busy_.exchange(true)) {
        return false;
    }
    const Finally free([this] { busy_ = false; });
    bool consumed = false;
    for (const BillingItemPtr& item : itemList_) {
        consumed |= CanHandOver(item, playing) && HandOver(item);
    }
    if (consumed) {
        Unmark(true);
        TellServer();
    }
    return consumed;
}

// False: there is nothing to grant, or not yet. Then the mark stays, and the next pass goes on.
bool BillingManager::HandOver(const BillingItemPtr& item) {
    const auto giveUp = [&] {
        item->consuming_ = false;
        TrySave(false); // the mark may be stored already, and would grant it after a kill
        return false;
    };
    const bool again = item->consuming_.exchange(true);
    if (!again && !TrySave(true)) {
        return giveUp();
    }
    try {
        if (!Consume(*item, again)) {
            return giveUp(); // it was refunded
        }
    } catch (const std::exception& error) {
        Log::Info(u"consuming a purchase", error);
        return false;
    }
    AddPurchaseLog(item->GetProductId(), PurchaseRecord::CONSUME, item->GetPurchase().get());
    if (!TrySave(false)) { // or the store's list, if it's behind, would bring it again after a kill
        return false;
    }
    item->recovery_ = false;
    item->ChangeState(BillingItem::STATE_SALE);
    AddApplyTask(std::make_shared<ApplyTask>(item, ApplyTask::TYPE_PROVISION, true));
    return true;
}

// A marked item that the store doesn't list any more was struck off before a kill.
bool BillingManager::Consume(const BillingItem& item, bool again) {
    const std::shared_ptr<const game::Purchase> purchase = item.GetPurchase();
    if (item.recovery_ || !purchase) {
        return item.recovery_ || again;
    }
    return ConsumeItem(*purchase, again);
}

// Takes the marks off items whose grant is a task of the running game, once that game is saved. Until then
// the task waits. The UI thread does it in one piece, so that it stays the same game.
void BillingManager::Unmark(bool saveGame) {
    UiThread::Run([this, saveGame] {
        std::vector<BillingItemPtr> done = itemList_;
        std::erase_if(done, [this](const BillingItemPtr& item) {
            return !item->consuming_ || !HasTask(item, ApplyTask::TYPE_PROVISION);
        });
        if (done.empty() || (saveGame && !TrySave(true))) {
            return;
        }
        const auto mark = [&](bool consuming) {
            for (const BillingItemPtr& item : done) {
                item->consuming_ = consuming;
            }
        };
        mark(false);
        if (!TrySave(false)) {
            mark(true);
        }
    });
}

ApplyTaskPtr BillingManager::TakeTask(bool playing) {
    std::lock_guard guard(listLock_);
    for (const ApplyTaskPtr& task : applyTaskList_) {
        const bool waits =
            (task->IsGameApply() && !playing) || (task->GetItem() && task->GetItem()->consuming_);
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
        AddPurchaseLog(item->GetProductId(), PurchaseRecord::PROVISION, item->GetPurchase().get());
        if (item->purchaseNow_.exchange(false)) {
            UiThread::IsCurrent() ? JThread([this] { TellServer(); }).Start() : TellServer();
        }
    }
    PeltaBase::GetInstance().SetReserveSave(task->IsGameApply());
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
    std::lock_guard guard(listLock_);
    const auto record = std::find_if(purchaseLog_.rbegin(), purchaseLog_.rend(), [&](const auto& each) {
        return each.GetProductId() == productId && (orderId.empty() || each.GetOrderId() == orderId);
    });
    if (record != purchaseLog_.rend()) {
        record->ChangeState(state, purchase);
    } else if (!orderId.empty()) {
        purchaseLog_.emplace_back(productId, orderId).ChangeState(state, purchase);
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
