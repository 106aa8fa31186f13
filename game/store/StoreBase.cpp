/*
 * Turns what the device's store reports into receipts and follows them until they are consumed,
 * paid or refused. Purchases from QueryInventory and LaunchPurchaseFlow go through Keep, which
 * holds one receipt for an order; later steps find it again by that order id. A receipt moves from
 * receipts_ to illegalReceipts_ when the payment server refuses it. Both lists are guarded by
 * receiptsLock_, which isn't recursive: lookups take it themselves and work on copies, so they
 * must be done before a method locks. Init has to run before the store is asked for anything.
 */
#include "game/store/StoreBase.h"

#include "framework/app/Dialog.h"
#include "framework/core/JCalendar.h"
#include "framework/core/JNumber.h"
#include "framework/core/Log.h"
#include "framework/core/StreamUtil.h"
#include "framework/core/StringUtil.h"
#include "framework/core/UiThread.h"
#include "framework/online/Http.h"
#include "framework/text/Language.h"
#include "game/store/Json.h"
#include "game/store/Payments.h"
#include "platform/engine/AppStore.h"
#include "platform/engine/Preferences.h"

namespace game {

using namespace pelta;
using platform::AppStore;

namespace {

AppStore& Store() {
    const std::shared_ptr<AppStore> store = AppStore::Find();
    if (!store) {
        throw IOException(u"This device has no store.");
    }
    return *store; // it stays for as long as the program
}

// A receipt that can't be read answers no question with yes, and mustn't keep the others from it.
template <class F> bool Says(const Receipt& receipt, F question) {
    try {
        return std::invoke(question, receipt);
    } catch (const std::exception& error) {
        Log::Info(u"a stored receipt", error);
        return false;
    }
}

template <class F>
std::vector<StoreBase::ReceiptPtr> Select(const std::vector<StoreBase::ReceiptPtr>& receipts, F question) {
    // The order is kept and the pointers are shared, so a change to a selected receipt is a change
    // to the stored one.
    std::vector<StoreBase::ReceiptPtr> selected;
    std::ranges::copy_if(receipts, std::back_inserter(selected),
                         [&](const auto& receipt) { return Says(*receipt, question); });
    return selected;
}

std::vector<StoreBase::ReceiptPtr> OfOrder(const std::vector<StoreBase::ReceiptPtr>& receipts,
                                           const std::optional<String>& orderId) {
    // Two missing ids compare as equal: a purchase without an order id finds the receipts without
    // one.
    return Select(receipts, [&](const Receipt& receipt) { return receipt.GetOrderId() == orderId; });
}

// A server says why it failed, a store doesn't.
String FailureText() {
    return Http::GetErrorCode() != Http::HTTP_OK ? Http::GetErrorText() : Language::LT(u"通信に失敗しました");
}

void WriteReceipts(OutputStream& stream, const std::vector<StoreBase::ReceiptPtr>& receipts) {
    StreamUtil::WriteInt(stream, int32_t(receipts.size()));
    for (const StoreBase::ReceiptPtr& receipt : receipts) {
        receipt->Save(stream);
    }
}

std::vector<StoreBase::ReceiptPtr> ReadReceipts(InputStream& stream) {
    std::vector<StoreBase::ReceiptPtr> receipts;
    // The count stands in front, as WriteReceipts puts it; zero or less reads nothing.
    for (int32_t rest = StreamUtil::ReadInt(stream); rest > 0; rest--) {
        receipts.push_back(Receipt::Load(stream));
    }
    return receipts;
}

} // namespace

bool StoreBase::IsStoreConfigured() {
    return AppStore::Find() != nullptr;
}

void StoreBase::Init(std::span<const BillingItemPtr> items, StringView paymentProducts) {
    // Set even where there is no store, since receipts can still be asked whether they are virtual
    // currency.
    PAYMENT_PRODUCTS = StringUtil::Split(paymentProducts, u",", true);
    if (!IsStoreConfigured()) {
        return;
    }
    std::vector<AppStore::Product> products;
    for (const BillingItemPtr& item : items) {
        const bool again = item->Check(BillingItem::FLAG_CONSUME);
        products.push_back(
            {ToUtf8(item->GetProductId()), again ? AppStore::Kind::Consumable : AppStore::Kind::OneOff});
    }
    Store().Connect(std::move(products), [](const std::function<void()>& window) { UiThread::Run(window); });
}

bool StoreBase::IsPaymentProduct(StringView productId) {
    // The underscores at both ends make whole words match, wherever they stand. With the word
    // "coin", "coin_100" becomes "_coin_100_" and matches, while "coins_100" doesn't.
    const String tokens = Text(u"_", productId, u"_");
    return std::ranges::any_of(PAYMENT_PRODUCTS, [&](const String& word) {
        return tokens.find(Text(u"_", word, u"_")) != tokens.npos;
    });
}

Inventory StoreBase::QueryInventory() {
    Inventory inventory;
    for (const AppStore::Purchase& owned : Store().Owned()) {
        // The store's list can be behind what it has struck off.
        const ReceiptPtr receipt = Keep(ToUtf16(owned.json), ToUtf16(owned.signature));
        Purchase purchase = receipt->GetPurchase();
        // A consumable that was handed over is left out, so that it isn't granted twice. Other
        // kinds are reported each time, because they stay owned.
        if (receipt->GetProductType() != ProductType::Consumable ||
            !IsHandedOver(purchase.GetOrderId().value_or(u""))) {
            inventory.AddPurchase(std::move(purchase));
        }
    }
    return inventory;
}

Inventory StoreBase::QueryInventory(std::span<const String> skus) {
    std::vector<std::string> ids;
    std::ranges::transform(skus, std::back_inserter(ids), ToUtf8);
    Inventory inventory;
    if (IsStoreConfigured()) {
        for (const std::string& details : Store().Details(ids)) {
            inventory.AddSkuDetails(SkuDetails(ToUtf16(details)));
        }
    }
    return inventory;
}

std::shared_ptr<const Purchase> StoreBase::LaunchPurchaseFlow(StringView productId) {
    if (!IsStoreConfigured()) {
        return nullptr;
    }
    const std::optional<AppStore::Purchase> bought = Store().Buy(ToUtf8(productId));
    // The receipt is stored before the purchase is returned, so the payment is on record whatever
    // the caller does next. A null stands for a declined purchase as well as for a missing store.
    return bought ? std::make_shared<const Purchase>(
                        Keep(ToUtf16(bought->json), ToUtf16(bought->signature))->GetPurchase())
                  : nullptr;
}

// What the store reports is kept as a receipt, one for each order.
StoreBase::ReceiptPtr StoreBase::Keep(const String& json, const String& signature) {
    // Only the fields are read from this one; the type given here doesn't reach the receipt, whose
    // kind comes from the item below.
    const Purchase reported(IabHelper::ITEM_TYPE_INAPP, json, signature);
    // Refused orders count as known too. Otherwise an order that the store still lists would come
    // back as a fresh, unpaid receipt.
    if (const std::vector<ReceiptPtr> known = FindEvenRefused(reported.GetOrderId()); !known.empty()) {
        return known.front();
    }
    const String productId = reported.GetSku().value_or(u"");
    const BillingItemPtr item = GetItem(productId);
    // A product that the game has no item for is taken as not consumable, so ConsumeItem won't
    // strike it off.
    const bool consumable = item && item->Check(BillingItem::FLAG_CONSUME);
    // The last brace is cut off and the signature added as one more field: {"orderId":"A"} with
    // the signature S becomes {"orderId":"A","signature":"S"}. Receipt::GetPurchase reads it back
    // from there.
    const String whole = Text(json.substr(0, json.rfind(u'}')), u",\"signature\":\"", signature, u"\"}");
    const auto receipt = std::make_shared<Receipt>(
        productId, whole, consumable ? ProductType::Consumable : ProductType::NonConsumable,
        reported.GetPurchaseTime());
    std::lock_guard guard(receiptsLock_);
    receipts_.push_back(receipt);
    return receipt;
}

std::vector<StoreBase::ReceiptPtr> StoreBase::GetReceipts() const {
    // The caller gets a copy of the list and can walk through it while other threads add or move
    // receipts. The receipts themselves are shared.
    std::lock_guard guard(receiptsLock_);
    return receipts_;
}

std::vector<StoreBase::ReceiptPtr> StoreBase::FindOrder(const std::optional<String>& orderId) const {
    return OfOrder(GetReceipts(), orderId);
}

std::vector<StoreBase::ReceiptPtr> StoreBase::GetRefused() const {
    std::lock_guard guard(receiptsLock_);
    return illegalReceipts_;
}

std::vector<StoreBase::ReceiptPtr> StoreBase::FindEvenRefused(const std::optional<String>& orderId) const {
    const std::vector<ReceiptPtr> found = FindOrder(orderId);
    // The refused ones are looked at only when the order has no receipt in the ordinary list.
    return found.empty() ? OfOrder(GetRefused(), orderId) : found;
}

bool StoreBase::IsUnpaid(const std::optional<String>& orderId) const {
    const std::vector<ReceiptPtr> receipts = FindEvenRefused(orderId);
    // Without a receipt, or with one that can't be read, the answer is no.
    return std::ranges::any_of(receipts, [](const auto& receipt) {
        return !receipt->IsPaymentComplete() && Says(*receipt, &Receipt::IsTicketProduct);
    });
}

bool StoreBase::ConsumeItem(const Purchase& purchase, bool again) {
    const std::string orderId = ToUtf8(purchase.GetOrderId().value_or(u""));
    const std::vector<ReceiptPtr> receipts = FindOrder(purchase.GetOrderId());
    if (receipts.empty()) {
        // Without a receipt, the maker's server or another device has named the purchase, and this store may
        // not know it.
        const bool named = purchase.GetOriginalJson().empty();
        if (named && IsStoreConfigured()) {
            Store().Consume(orderId);
        }
        return named;
    }
    Receipt& receipt = *receipts.front();
    if (receipt.GetProductType() != ProductType::Consumable) {
        // Nothing to strike off, so this counts as done without asking the store.
        return true;
    }
    if (receipt.IsConsume()) {
        return again;
    }
    // The receipt is marked only after the store has agreed. After a no it stays unconsumed, and a
    // later call asks the store again.
    if (!Store().Consume(orderId)) {
        return false;
    }
    receipt.Consume();
    return true;
}

std::vector<StoreBase::ReceiptPtr> StoreBase::GetIncompletePayments() const {
    return Select(GetReceipts(), [](const Receipt& receipt) {
        // The flag is tested first because it needs no decoding.
        return !receipt.IsPaymentComplete() && receipt.IsTicketProduct();
    });
}

void StoreBase::CompletePayment(const Purchase& purchase) {
    // A Purchase made from an order id alone has the time 0 until SetPurchaseTime is called, and
    // isn't accepted as paid before that.
    if (purchase.GetPurchaseTime() == 0) {
        throw ArgumentException(u"a purchase without a time");
    }
    for (const ReceiptPtr& receipt : FindOrder(purchase.GetOrderId())) {
        receipt->SetPaymentComplete(true);
    }
}

bool StoreBase::IsCompletePayment(const Purchase& purchase) const {
    const auto payments = Select(FindOrder(purchase.GetOrderId()), &Receipt::IsTicketProduct);
    // An order without a readable receipt of virtual currency isn't complete.
    return !payments.empty() && payments.front()->IsPaymentComplete();
}

void StoreBase::IllegalPayment(const Purchase& purchase) {
    // Looked up before the lock is taken: FindOrder locks the same mutex and would otherwise block
    // for good.
    const std::vector<ReceiptPtr> illegal = FindOrder(purchase.GetOrderId());
    std::lock_guard guard(receiptsLock_);
    for (const ReceiptPtr& receipt : illegal) {
        std::erase(receipts_, receipt);
        illegalReceipts_.push_back(receipt);
    }
}

void StoreBase::ProcessIncompletePayments() {
    // The loop runs over its own copy, so ProcessIncompletePayment may complete or refuse the
    // payment meanwhile. A payment whose item is unknown is passed over and stays incomplete.
    for (const ReceiptPtr& receipt : GetIncompletePayments()) {
        if (const BillingItemPtr item = GetItem(receipt->GetProductID())) {
            ProcessIncompletePayment(item, receipt->GetPurchase());
        }
    }
}

void StoreBase::CheckPaymentMaintenance() {
    if (Payments::GetPaymentMoney() != Payments::FAILED) {
        return;
    }
    const String text = FailureText();
    UiThread::Run([&] {
        ui::Dialog dialog(ui::Dialog::DIALOG_ERROR, u"ｴﾗｰ");
        dialog.SetText(text);
        dialog.Show({});
    });
    throw IOException(u"The payment server can't be reached.");
}

bool StoreBase::CallRestoreFlow(String& message) {
    try {
        // Called only for its exception: without a store the restore ends here as a failure,
        // before RestoreItems does anything.
        Store();
        RestoreItems();
        message = Language::Japanese() ? u"課金情報の復元が完了しました。" : u"Purchase info restored.";
        return true;
    } catch (const std::exception& error) {
        Log::Info(u"the restore", error);
        message = FailureText();
        return false;
    }
}

int32_t StoreBase::GetRestoreRequest() {
    return UiThread::Run([] { return platform::Preferences::GetInt(ToUtf8(RESTORE_KEY), -1); });
}

void StoreBase::SetRestoreRequest(int32_t request) {
    UiThread::Run([request] {
        platform::Preferences::SetInt(ToUtf8(RESTORE_KEY), request);
        platform::Preferences::Save();
    });
}

std::vector<String> StoreBase::GetSplitReceipt(StringView json, StringView key) {
    // The list is the first bracket after the key; a missing key or bracket gives no elements.
    const size_t begin = json.find(u'[', std::min(json.find(key), json.size()));
    std::vector<String> elements;
    if (begin == json.npos) {
        return elements;
    }
    // The first closing bracket ends the list and the first closing brace ends an element, so
    // elements must be flat. After "in_app", [{"a":"1"},{"a":"2"}] gives "a":"1" and "a":"2",
    // without their braces. Where an end is missing, the rest of the text is taken.
    const StringView list = json.substr(begin + 1, json.find(u']', begin) - begin - 1);
    for (size_t open = list.find(u'{'); open != list.npos; open = list.find(u'{', open)) {
        const size_t close = std::min(list.find(u'}', open), list.size());
        elements.push_back(String(list.substr(open + 1, close - open - 1)));
        open = close;
    }
    return elements;
}

std::optional<String> StoreBase::GetPlatformJson(StringView json, StringView orderId, StringView key) {
    for (const String& element : GetSplitReceipt(json, u"in_app")) {
        if (Json::ReadJSon(element, u"transaction_id") == orderId) {
            // The first element with this id decides, even when it lacks the key and the answer is
            // none.
            return Json::ReadJSon(element, key);
        }
    }
    return std::nullopt;
}

std::optional<StoreBase::Period> StoreBase::GetSubscriptionTime(StringView json) {
    const auto read = [&](StringView key) {
        return JLong::TryParse(Json::ReadJSon(json, key).value_or(u""));
    };
    const std::optional<int64_t> start = read(u"startTimeMillis"), expiry = read(u"expiryTimeMillis");
    // Half a period is none: both numbers have to be there and parse.
    return start && expiry ? std::optional(Period{*start, *expiry}) : std::nullopt;
}

String StoreBase::GetRealTimeStr(int64_t milis) {
    JCalendar calendar;
    calendar.SetTimeInMillis(milis);
    return calendar.GetString(u"[YYYY]年[M]月[D]日[H]時[m]分[s]秒");
}

void StoreBase::TakeReceipts(const StoreBase& own) {
    // Starts from this device's receipts and adds the other's unpaid ones whose order isn't among
    // them. The two locks are taken one after the other, never together.
    std::vector<ReceiptPtr> receipts = own.GetReceipts();
    std::ranges::copy_if(GetIncompletePayments(), std::back_inserter(receipts),
                         [&](const auto& payment) { return own.FindOrder(payment->GetOrderId()).empty(); });
    std::vector<ReceiptPtr> refused = GetRefused();
    const auto isRefused = [&refused](const Receipt& receipt) {
        return !OfOrder(refused, receipt.GetOrderId()).empty();
    };
    for (const ReceiptPtr& receipt : own.GetRefused()) {
        // The lambda sees the list as it grows, so an order enters it once. A receipt that can't
        // be read matches nothing and is carried over.
        if (!Says(*receipt, isRefused)) {
            refused.push_back(receipt);
        }
    }
    // An order refused on either device leaves the ordinary list, unless its receipt is marked as
    // paid.
    std::erase_if(receipts, [&](const auto& receipt) {
        return !receipt->IsPaymentComplete() && Says(*receipt, isRefused);
    });
    std::lock_guard guard(receiptsLock_);
    receipts_ = std::move(receipts);
    illegalReceipts_ = std::move(refused);
}

void StoreBase::Save(OutputStream& stream) const {
    // One lock for both lists, so that a receipt which IllegalPayment is just moving is written
    // exactly once.
    std::lock_guard guard(receiptsLock_);
    StreamUtil::WriteInt(stream, VERSION);
    WriteReceipts(stream, receipts_);
    WriteReceipts(stream, illegalReceipts_);
}

// Versions 100 and 101 had the restore's request with them, which the device keeps since.
void StoreBase::Load(InputStream& stream) {
    if (stream.Available() == 0) {
        return;
    }
    const int32_t version = StreamUtil::ReadInt(stream);
    std::vector<ReceiptPtr> receipts = ReadReceipts(stream);
    // Version 100 always means a wanted restore, while 101 wrote its request between the two
    // lists, so it must be read here even if it isn't used.
    std::optional<int32_t> request = version == 100 ? std::optional(1) : std::nullopt;
    if (version == 101) {
        request = StreamUtil::ReadInt(stream) == 1;
    }
    // A save that ends here has no refused receipts.
    std::vector<ReceiptPtr> illegal =
        stream.Available() > 0 ? ReadReceipts(stream) : std::vector<ReceiptPtr>();
    // The save's request counts only while the device has none; a decision already made there
    // stays.
    if (request && GetRestoreRequest() == -1) {
        SetRestoreRequest(*request);
    }
    // The lists are replaced only after everything was read, so an error in the stream leaves the
    // present ones untouched.
    std::lock_guard guard(receiptsLock_);
    receipts_ = std::move(receipts);
    illegalReceipts_ = std::move(illegal);
}

} // namespace game
