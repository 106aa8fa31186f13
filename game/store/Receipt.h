#pragma once

#include <atomic>
#include <memory>
#include <span>

#include "framework/core/Masked.h"
#include "game/store/Purchase.h"

namespace pelta {
class InputStream;
class OutputStream;
} // namespace pelta

namespace game {

enum class ProductType : int32_t { Consumable = 0, NonConsumable = 1, Subscription = 2 };

// The proof of a purchase, kept scrambled. One that can't be read (damaged, or written under another key)
// raises an error wherever its texts are asked for.
class Receipt {
public:
    enum class State : int32_t { None = 0, Consume = 1 };

    Receipt() = default;
    Receipt(pelta::StringView productId, pelta::StringView receipt, ProductType type, int64_t purchaseTime);

    pelta::String GetProductID() const;
    pelta::String GetReceipt() const; // the JSON as the store wrote it
    pelta::String GetJson() const;    // the same in the form of Json::AdjustJson
    std::optional<pelta::String> GetJsonParam(pelta::StringView tag) const;
    std::optional<pelta::String> GetOrderId() const;
    Purchase GetPurchase() const;
    static pelta::StringView GetItemType(ProductType type);
    ProductType GetProductType() const { return productType_; }

    void Consume();
    bool IsConsume() const;
    // Whether the purchase was one of virtual currency.
    bool IsTicketProduct() const;
    // What the payment server says of the receipt, asked once; none where it gave no answer.
    std::optional<pelta::String> VerificationReceipt(bool sub);
    // Takes over what was bought, and whether it is consumed.
    void Copy(const Receipt& r);

    bool IsPaymentComplete() const { return paymentComplete_; }
    void SetPaymentComplete(bool complete) { paymentComplete_ = complete; }

    void Save(pelta::OutputStream& stream) const;
    static std::shared_ptr<Receipt> Load(pelta::InputStream& stream);

    // The scrambled form: Base64 of the compressed bytes with their checksum in front.
    static pelta::String PasswordEncode(std::span<const uint8_t> bytes);
    static pelta::String PasswordEncode(pelta::StringView text);
    static std::optional<pelta::Bytes> PasswordDecodeToBytes(pelta::StringView text); // none: damaged
    static pelta::String PasswordDecodeToString(pelta::StringView text);

private:
    static auto Fields(auto& receipt);

    pelta::SecureString productID_, receipt_;
    pelta::SecureInt state_ = int32_t(State::None);
    ProductType productType_ = ProductType::Consumable;
    std::atomic<bool> paymentComplete_ = false; // the payment server knows of it
    pelta::SecureLong purchaseTime_;
    mutable std::atomic<int32_t> IsTicketProductTmp_ = -1; // -1: not known yet
    std::optional<pelta::String> verificationResultTmp_;
    pelta::String verificationJsonTmp_; // that the result is for
};

} // namespace game
