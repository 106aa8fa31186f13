#pragma once

#include <atomic>
#include <memory>
#include <mutex>

#include "framework/core/Masked.h"
#include "game/store/Purchase.h"

namespace pelta {
class InputStream;
class OutputStream;
} // namespace pelta

namespace game {

// Something that the store sells, whether it is owned, and whether the player has its effect. Any thread may
// ask and change it.
//
// A product's id says what it grants: "ticket_10_case0_01" is ten tickets, the second of a series of offers
// ("ticket_10_case0"). With "base" in place of "case" it is a test product.
class BillingItem {
public:
    static constexpr int32_t TYPE_INAPP = 0, TYPE_SUBSCRIPTION = 1;
    static constexpr int32_t STATE_SALE = 0, STATE_PURCHASED = 1; // owned, and not consumed yet
    static constexpr int32_t FLAG_CONSUME = 1,                    // can be bought again and again
        FLAG_GAMEONLY = 2,                                        // belongs to the running game
        FLAG_NOTSALE = 4, FLAG_NEW = 8;

    // An id of four parts whose last is no number is a FormatException. The name is the Japanese one, and
    // `otherName` that of all other languages.
    BillingItem(int32_t id, int32_t flag, pelta::StringView productId, pelta::StringView name,
                pelta::StringView otherName);

    int32_t GetId() const { return id_; }
    pelta::String GetProductId() const { return productId_; }
    // A ticket's name is three texts with "|" between them: what stands before the number, and the unit after
    // it in the list and on the item's own screen.
    const pelta::String& GetName() const;                                    // in the player's language
    pelta::String GetProvisionType() const { return provisionType_; }        // "ad", "ticket"
    pelta::String GetProvisionValueText() const { return provisionValueS_; } // "off", "10"
    int32_t GetProvisionValue() const { return provisionValueI_; }           // see ReadValue
    pelta::String GetSeriesName() const { return seriesName_; }              // empty: no series
    int32_t GetSeriesNumber() const { return seriesNumber_; }                // -1: no series
    bool CheckTestProduct() const { return testProduct_; }

    // What the store says of the item; the price is empty until then.
    int32_t GetItemType() const;
    pelta::String GetPrice() const;
    pelta::String GetExplain() const;
    void SetDetails(pelta::StringView price, int32_t type, pelta::StringView explain);

    int32_t GetState() const { return state_; }
    void ChangeState(int32_t state) { state_ = state; }
    bool Check(int32_t bits) const { return flag_ & bits; } // any of them
    void On(int32_t bits) { flag_ = flag_ | bits; }
    void Off(int32_t bits) { flag_ = flag_ & ~bits; }

    // The purchase behind the owned state; none after it was loaded, until the store has been asked.
    std::shared_ptr<const Purchase> GetPurchase() const;
    void SetPurchase(std::shared_ptr<const Purchase> purchase);
    // The purchases that are being turned into grants, oldest first. For each of them the item has a mark.
    using Marks = std::vector<std::shared_ptr<const Purchase>>;
    Marks GetConsuming() const;
    void SetConsuming(Marks marks);
    void Mark(std::shared_ptr<const Purchase> purchase);
    void Unmark(const std::shared_ptr<const Purchase>& purchase);

    // Whether the player has the item's effect. What belongs to a game counts while one is played, unless
    // `force`.
    bool CheckProvision(bool force = false) const;
    void SetProvision(bool provision) { provision_ = provision; }

    // The item was bought in this run: the servers hear of its grant at once, and the store's list may not
    // have it yet.
    std::atomic<bool> purchaseNow_ = false;
    std::atomic<bool> recovery_ = false; // owned by the server's word alone

    // A grant's value: "on" is 1, "off" and what is no number 0.
    static int32_t ReadValue(pelta::StringView text);

    // The item's state as it is saved; of marks, only that there are any.
    void Serialize(pelta::OutputStream& os) const;
    void Deserialize(pelta::InputStream& stream);
    static void Skip(pelta::InputStream& stream); // one that isn't known any more

private:
    const int32_t id_;
    const pelta::SecureString productId_;
    const pelta::String name_, otherName_;
    pelta::SecureString provisionType_, provisionValueS_, seriesName_;
    pelta::SecureInt provisionValueI_, seriesNumber_ = -1;
    bool testProduct_ = false;

    pelta::SecureInt flag_, state_ = STATE_SALE;
    std::atomic<bool> provision_ = false;
    mutable std::mutex lock_; // guards what follows
    int32_t type_ = TYPE_INAPP;
    pelta::String price_, explain_;
    std::shared_ptr<const Purchase> purchase_;
    Marks consuming_;
};

using BillingItemPtr = std::shared_ptr<BillingItem>;

} // namespace game
