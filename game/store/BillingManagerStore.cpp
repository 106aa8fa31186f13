// What the store and the server say of the items, and buying them.
#include "framework/core/Config.h"
#include "framework/core/Finally.h"
#include "framework/core/JString.h"
#include "framework/core/JThread.h"
#include "framework/core/Log.h"
#include "framework/core/StringUtil.h"
#include "framework/core/Try.h"
#include "framework/core/UiThread.h"
#include "framework/online/PeltaBase.h"
#include "framework/text/Language.h"
#include "game/store/BillingManager.h"
#include "game/store/Payments.h"

namespace game {

using namespace pelta;

namespace {

// Runs the work, and stores what came of it before anything else is saved.
template <class F> void SaveAfter(F work) {
    PeltaBase& client = PeltaBase::GetInstance();
    client.SetReserveSaveEnable(false);
    const Finally enable([&client] { client.SetReserveSaveEnable(true); });
    std::exception_ptr failure;
    try {
        work();
    } catch (const std::exception&) {
        failure = std::current_exception();
    }
    client.Save();
    if (failure) {
        std::rethrow_exception(failure);
    }
}

// Whether a line of the server's list can name an order there: no store's has blanks, markup or characters
// beyond ASCII.
bool IsOrder(StringView id) {
    return !id.empty() && std::ranges::all_of(id, [](char16_t unit) {
        return unit > u' ' && unit < 0x7F && StringView(u"<>&\"").find(unit) == StringView::npos;
    });
}

} // namespace

void BillingManager::TakeTurn() {
    UiThread::Wait([this] { return !busy_.exchange(true); }, 10, 0);
}

void BillingManager::UpdateBillingItems(bool detail, bool askServer) {
    detail |= HasIncompletePayments();
    if (IsStoreConfigured()) { // without a store, nobody says what is owned, and all stays as it is
        UpdateStates(askServer);
    }
    if (detail) {
        TakeTurn();
        const Finally free([this] { busy_ = false; });
        UpdateDetails();
    }
    ProcessIncompletePayments();
}

// The server is asked once in a run, as soon as it knows the player, and not in turn: while it thinks, the
// store serves everybody else.
void BillingManager::UpdateStates(bool askServer) {
    const bool asks = askServer && PeltaBase::GetInstance().CheckUserId() && !recoveryCheck_.exchange(true);
    try {
        UpdateStates(asks ? AskServer() : Rows());
    } catch (...) {
        if (asks) {
            recoveryCheck_ = false;
        }
        throw;
    }
}

void BillingManager::UpdateStates(const Rows& rows) {
    TakeTurn();
    const Finally free([this] { busy_ = false; });
    const Inventory owned = QueryInventory();
    refreshed_ = true; // unless others are loaded meanwhile
    bool changed = false;
    for (const BillingItemPtr& item : itemList_) {
        changed |= TakeOver(item, owned, rows);
    }
    if (changed) {
        TrySave(false);
    }
}

BillingManager::Rows BillingManager::AskServer() {
    try {
        return ConnectGetMarketPurchase();
    } catch (const IOException& error) {
        if (!error.Message().starts_with(u"404 Not Found")) { // or this server keeps no purchases
            throw;
        }
        return {};
    }
}

// Virtual currency is granted once the payment server has confirmed it (see PayIn). Other goods need no such
// server.
bool BillingManager::AwaitsPayment(const BillingItem& item, const std::optional<String>& orderId) const {
    return IsPaymentProduct(item.GetProvisionType()) && IsUnpaid(orderId);
}

// Answers whether something was found that wasn't known to be owned.
bool BillingManager::TakeOver(const BillingItemPtr& item, const Inventory& owned, const Rows& rows) {
    const String productId = item->GetProductId();
    const bool consumable = item->Check(BillingItem::FLAG_CONSUME);
    if (const game::Purchase* purchase = owned.GetPurchase(productId)) {
        if (AwaitsPayment(*item, purchase->GetOrderId())) {
            return false;
        }
        item->recovery_ = false;
        item->SetPurchase(std::make_shared<const game::Purchase>(*purchase));
        if (item->GetState() == BillingItem::STATE_PURCHASED) {
            return false;
        }
        item->ChangeState(BillingItem::STATE_PURCHASED);
        RemoveApplyTask(ApplyTask(item, ApplyTask::TYPE_CANCEL, false));
        AddPurchaseLog(productId, PurchaseRecord::PURCHASE, purchase);
        return true;
    }
    bool changed = false;
    for (const std::vector<String>& row : rows) {
        if (consumable && row[0] == productId && !IsHandedOver(row[1]) && !AwaitsPayment(*item, row[1])) {
            item->SetPurchase(std::make_shared<const game::Purchase>(row[1]));
            item->recovery_ = true;
            item->ChangeState(BillingItem::STATE_PURCHASED);
            changed = true;
        }
    }
    if (!item->recovery_ && !item->purchaseNow_ && item->GetConsuming().empty()) {
        item->ChangeState(BillingItem::STATE_SALE);
    }
    // A consumable isn't owned any more once it's the player's: its grant stays, and so does the task for it.
    if (!consumable && item->GetState() == BillingItem::STATE_SALE) {
        RemoveApplyTask(ApplyTask(item, ApplyTask::TYPE_PROVISION, false));
        if (item->CheckProvision(true)) {
            AddApplyTask(std::make_shared<ApplyTask>(item, ApplyTask::TYPE_CANCEL, false));
        }
    }
    return changed;
}

bool BillingManager::IsMarked(StringView orderId) const {
    return std::ranges::any_of(itemList_, [&](const BillingItemPtr& item) {
        return std::ranges::any_of(item->GetConsuming(),
                                   [&](const auto& marked) { return marked->GetOrderId() == orderId; });
    });
}

bool BillingManager::IsHandedOver(StringView orderId) const {
    return IsMarked(orderId) || std::ranges::any_of(GetPurchaseLog(), [&](const PurchaseRecord& record) {
               return record.GetOrderId() == orderId && record.GetState() >= PurchaseRecord::CONSUME;
           });
}

// Takes over what the store says of the items, and answers those that it doesn't know; none when it refuses.
std::optional<std::vector<BillingItemPtr>> BillingManager::AskDetails(std::span<const BillingItemPtr> items) {
    std::vector<String> skus;
    std::ranges::transform(items, std::back_inserter(skus),
                           [](const auto& item) { return item->GetProductId(); });
    Inventory answer;
    try {
        answer = QueryInventory(skus);
    } catch (const std::exception& error) {
        Log::Info(u"the prices", error);
        return std::nullopt;
    }
    std::vector<BillingItemPtr> unknown;
    for (const BillingItemPtr& item : items) {
        if (const SkuDetails* details = answer.GetSkuDetails(item->GetProductId())) {
            const bool once = details->GetTypeA() == IabHelper::ITEM_TYPE_INAPP;
            item->SetDetails(details->GetPrice().value_or(u""),
                             once ? BillingItem::TYPE_INAPP : BillingItem::TYPE_SUBSCRIPTION,
                             StringUtil::Replace(details->GetDescription().value_or(u""), u"\\n", u"\n"));
        } else if (!item->Check(BillingItem::FLAG_NOTSALE)) {
            unknown.push_back(item);
        }
    }
    return unknown;
}

// Asks for one item of each group, many at once; a store that refuses gets fewer.
void BillingManager::UpdateDetails() const {
    std::vector<BillingItemPtr> items, unknown;
    std::ranges::transform(itemGroup_, std::back_inserter(items),
                           [](const auto& group) { return group.front(); });
    const std::span all(items);
    for (size_t begin = 0, count = 20; begin < all.size() && count > 0;) {
        const auto part = all.subspan(begin, std::min(count, all.size() - begin));
        if (const auto missing = AskDetails(part)) {
            unknown.insert(unknown.end(), missing->begin(), missing->end());
            begin += part.size();
        } else {
            count /= 2;
        }
    }
    // The store may know items by themselves that it didn't know together.
    std::erase_if(unknown, [](const BillingItemPtr& item) {
        const auto missing = AskDetails({&item, 1});
        return !missing || missing->empty();
    });
    for (const std::vector<BillingItemPtr>& group : itemGroup_) {
        const BillingItem& first = *group.front();
        for (const BillingItemPtr& item : std::span(group).subspan(1)) {
            item->SetDetails(first.GetPrice(), first.GetItemType(), first.GetExplain());
        }
    }
    if (!unknown.empty() && !Config::ENGINE_EDITOR) {
        throw IOException(Language::LT(u"存在しないサービスID:<0>", unknown.front()->GetProductId()));
    }
}

bool BillingManager::LaunchPurchaseFlow(const BillingItemPtr& item, const std::function<bool()>& isWanted) {
    const auto isPayment = [](const BillingItemPtr& each) {
        return !each->Check(BillingItem::FLAG_NOTSALE) && IsPaymentProduct(each->GetProductId());
    };
    if (std::ranges::any_of(itemList_, isPayment)) {
        CheckPaymentMaintenance();
    }
    if (!item->GetConsuming().empty()) {
        RegistApplyTask(true);
    }
    if (!item->GetConsuming().empty()) { // nobody pays for another while this one doesn't come
        return false;
    }
    std::shared_ptr<const game::Purchase> purchase;
    SaveAfter([&] {
        PeltaBase::GetInstance().AccessCounter(PeltaBase::ACCESSCOUNT_COMMON, u"shop", 1, false);
        purchase = Ask(item, isWanted);
        if (purchase && (!IsPaymentProduct(item->GetProvisionType()) || PayIn(*item, *purchase))) {
            Purchase(item, purchase);
        }
    });
    return purchase != nullptr;
}

std::shared_ptr<const Purchase> BillingManager::Ask(const BillingItemPtr& item,
                                                    const std::function<bool()>& isWanted) {
    TakeTurn();
    const Finally free([this] { busy_ = false; });
    return isWanted() ? StoreBase::LaunchPurchaseFlow(item->GetProductId()) : nullptr;
}

// What was paid for is granted, at once where that is possible.
void BillingManager::Purchase(const BillingItemPtr& item, std::shared_ptr<const game::Purchase> purchase) {
    PeltaBase::GetInstance().AccessCounter(PeltaBase::ACCESSCOUNT_COMMON, u"purchase", 1, false);
    RemoveApplyTask(ApplyTask(item, ApplyTask::TYPE_CANCEL, false));
    item->SetProvision(false); // so that it is granted anew
    item->SetPurchase(purchase);
    item->purchaseNow_ = true;
    item->ChangeState(BillingItem::STATE_PURCHASED);
    AddPurchaseLog(item->GetProductId(), PurchaseRecord::PURCHASE, purchase.get());
    TrySave(false); // what follows can take its time
    TellServer();
    UpdateApplyTask(true);
}

// Virtual currency is the player's once the payment server knows of it. False: it doesn't yet, and hears of
// it at the next refresh; or it has refused the purchase.
bool BillingManager::PayIn(const BillingItem& item, const game::Purchase& purchase) {
    try {
        if (!Payments::AddPaymentMoney(item.GetProductId(), purchase.GetOrderId().value_or(u""),
                                       purchase.GetToken().value_or(u""), item.GetProvisionValue(),
                                       PaymentDataRecord::ACT_NORMAL_BUY, false)) {
            return false;
        }
    } catch (const IllegalPurchaseException&) {
        IllegalPayment(purchase);
        return false;
    }
    CompletePayment(purchase);
    return true;
}

void BillingManager::ProcessIncompletePayment(const BillingItemPtr& item, const game::Purchase& purchase) {
    if (IsPaymentProduct(item->GetProvisionType())) {
        SaveAfter([&] {
            if (PayIn(*item, purchase)) {
                Purchase(item, std::make_shared<const game::Purchase>(purchase));
            }
        });
    }
}

void BillingManager::RestoreItems() {
    UpdateBillingItems(false);
    UpdateApplyTask(false);
}

// What the server hasn't heard of; nothing while it doesn't know the player.
std::vector<PurchaseRecord> BillingManager::GetUntold() const {
    std::vector<PurchaseRecord> log = GetPurchaseLog();
    const bool known = PeltaBase::GetInstance().CheckUserId();
    std::erase_if(log, [known](const PurchaseRecord& record) { return !known || !record.send_; });
    return log;
}

// Nobody waits for it, and it needs no login. One worker is enough: what changes meanwhile is told in its
// next round.
void BillingManager::TellServer() {
    if (PeltaBase::OfflineMode || GetUntold().empty() || telling_++ > 0) {
        return;
    }
    try {
        JThread([this] {
            const PeltaBase::ConnectObject connection = PeltaBase::GetInstance().ReadyConnection();
            int32_t told;
            do {
                told = telling_;
                Try(u"the purchases for the server", [this] { ConnectRegistMarketPurchase(); });
            } while (!telling_.compare_exchange_strong(told, 0));
        }).Start();
    } catch (const std::exception& error) {
        telling_ = 0; // the next request tells them
        Log::Info(u"the purchases for the server", error);
    }
}

void BillingManager::ConnectRegistMarketPurchase() {
    const PeltaBase& client = PeltaBase::GetInstance();
    const std::vector<PurchaseRecord> sent = GetUntold();
    if (sent.empty()) {
        return;
    }
    std::vector<String> lines;
    std::ranges::transform(sent, std::back_inserter(lines), &PurchaseRecord::ToLine);
    const Bytes body = StringEx::GetBytes(StringUtil::Join(u"\t", lines));
    PeltaBase::HttpConnect(client.MakeUrl(u"regist_market_purchase.php", body), body, true);
    // What has changed meanwhile is still to be told.
    std::lock_guard guard(listLock_);
    for (PurchaseRecord& record : purchaseLog_) {
        record.send_ = record.send_ && std::ranges::find(sent, record) == sent.end();
    }
}

// The server hears first of what was handed over, so that it doesn't name that.
BillingManager::Rows BillingManager::ConnectGetMarketPurchase() {
    ConnectRegistMarketPurchase();
    const String script = Text(u"get_market_purchase.php", PeltaBase::MakeQuery(u"state", u"0"));
    const Bytes reply = PeltaBase::HttpConnect(PeltaBase::GetInstance().MakeUrl(script), std::nullopt, true);
    Rows rows;
    for (const String& line : StringUtil::Split(JString::New(reply), u"\n")) {
        std::vector<String> row = StringUtil::Split(line, u",");
        if (row.size() > 1 && IsOrder(row[1])) {
            rows.push_back(std::move(row));
        }
    }
    return rows;
}

} // namespace game
