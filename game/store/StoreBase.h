#pragma once

#include <span>

#include "game/store/BillingItem.h"
#include "game/store/Inventory.h"
#include "game/store/Receipt.h"

namespace game {

// What lies between the game's items and the device's store: receipts, payments that the payment server has
// yet to hear of, and the restore. What asks the store waits for its answer, on a worker; a store that can't
// be reached is an error.
class StoreBase {
public:
    static constexpr int32_t VERSION = 103; // of what is saved
    static constexpr pelta::StringView RESTORE_KEY = u"_restore_transactions";

    virtual ~StoreBase() = default;
    StoreBase(const StoreBase&) = delete;

    // Whether the device has a store at all. Without one nothing is for sale, and nothing is owned.
    static bool IsStoreConfigured();

    // Virtual currency, by the words in a product's id.
    static bool IsPaymentProduct(pelta::StringView productId);

    using ReceiptPtr = std::shared_ptr<Receipt>;
    std::vector<ReceiptPtr> GetReceipts() const;

    // Payments that the payment server has yet to hear of.
    bool HasIncompletePayments() const { return !GetIncompletePayments().empty(); }
    std::vector<ReceiptPtr> GetIncompletePayments() const;
    void CompletePayment(const Purchase& purchase);
    bool IsCompletePayment(const Purchase& purchase) const;
    // The server refuses it: its receipts are put aside, and it never hears of them again.
    void IllegalPayment(const Purchase& purchase);
    void ProcessIncompletePayments();

    // Brings back what the player owns. Answers whether that went well, with words for the player.
    bool CallRestoreFlow(pelta::String& message);
    // Kept by the device: -1 not decided yet, 1 the player wants a restore.
    static int32_t GetRestoreRequest();
    static void SetRestoreRequest(int32_t request);

    // Receipts of other platforms: the elements of a list, the value of the purchase with this order id, and
    // when a subscription began and ends.
    static std::vector<pelta::String> GetSplitReceipt(pelta::StringView json, pelta::StringView key);
    static std::optional<pelta::String> GetPlatformJson(pelta::StringView json, pelta::StringView orderId,
                                                        pelta::StringView key);
    struct Period {
        int64_t Start, Expiry; // milliseconds since 1970
    };
    static std::optional<Period> GetSubscriptionTime(pelta::StringView json);
    static pelta::String GetRealTimeStr(int64_t milis); // "2024年3月5日0時0分5秒"

protected:
    StoreBase() = default;

    // Connects the store. The words mark virtual currency, with "," between them.
    void Init(std::span<const BillingItemPtr> items, pelta::StringView paymentProducts);
    // What the player owns and hasn't had yet.
    Inventory QueryInventory();
    // What the store says of these products.
    static Inventory QueryInventory(std::span<const pelta::String> skus);
    // Asks the player and charges; none when it was declined.
    std::shared_ptr<const Purchase> LaunchPurchaseFlow(pelta::StringView productId);
    // Strikes a purchase off at the store, so that the product can be bought again. One that was struck off
    // before isn't there to be granted, unless `again`.
    bool ConsumeItem(const Purchase& purchase, bool again);
    // Whether the payment server has refused a payment of virtual currency, or has yet to confirm it.
    bool IsUnpaid(const std::optional<pelta::String>& orderId) const;
    // An error, once the player was told, while the payment server can't be reached.
    static void CheckPaymentMaintenance();

    // This device's receipts replace another one's, of which its store knows nothing. Payments stay that the
    // payment server has yet to hear of, or that it has refused on either device.
    void TakeReceipts(const StoreBase& own);
    void Save(pelta::OutputStream& stream) const;
    void Load(pelta::InputStream& stream);

    virtual BillingItemPtr GetItem(pelta::StringView productId) const = 0;
    virtual void ProcessIncompletePayment(const BillingItemPtr& item, const Purchase& purchase) = 0;
    virtual void RestoreItems() = 0;
    // Whether a consumable that was bought with this order is the player's by now, or about to be.
    virtual bool IsHandedOver(pelta::StringView orderId) const = 0;

private:
    ReceiptPtr Keep(const pelta::String& json, const pelta::String& signature);
    std::vector<ReceiptPtr> FindOrder(const std::optional<pelta::String>& orderId) const;
    std::vector<ReceiptPtr> FindEvenRefused(const std::optional<pelta::String>& orderId) const;
    std::vector<ReceiptPtr> GetRefused() const;

    static inline std::vector<pelta::String> PAYMENT_PRODUCTS;

    mutable std::mutex receiptsLock_; // held for the access alone
    std::vector<ReceiptPtr> receipts_;
    std::vector<ReceiptPtr> illegalReceipts_;
};

} // namespace game
