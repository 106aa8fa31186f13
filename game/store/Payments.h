#pragma once

#include <optional>
#include <span>

#include "framework/core/Exception.h"
#include "framework/core/Text.h"

namespace pelta {
class InputStream;
class OutputStream;
} // namespace pelta

namespace game {

// An amount of virtual currency that was bought or spent.
class PaymentDataRecord {
public:
    static constexpr int32_t ACT_NONE = 0, ACT_NORMAL_BUY = 1, ACT_NORMAL_USE = 2;

    PaymentDataRecord() = default;
    PaymentDataRecord(pelta::StringView productId, pelta::StringView orderId, int32_t amount, int32_t actCode)
        : productId_(productId), orderId_(orderId), amount_(amount), actCode_(actCode) {}

    const pelta::String& GetProductId() const { return productId_; }
    const pelta::String& GetOrderId() const { return orderId_; }
    int32_t GetAmount() const { return amount_; }
    int32_t GetActionCode() const { return actCode_; }
    void SetPurchaseToken(pelta::StringView token) { purchaseToken_ = token; }
    void SetTimeStamp(int64_t time) { timestamp_ = time; } // milliseconds since 1970
    void SetSendFlags(bool send) { send_ = send; }         // it goes into the next request
    bool GetSendFlags() const { return send_; }

    pelta::String GetTimeStamp(bool dayling) const; // with the day alone, or the time too
    pelta::String ToString() const;
    // As the payment server is told, in one of PeltaBase's modes.
    pelta::String ToLine(int32_t mode) const;

    void Serialize(pelta::OutputStream& os) const;
    void Deserialize(pelta::InputStream& stream);

private:
    static auto Fields(auto& record);

    pelta::String productId_, orderId_, purchaseToken_ = u" ";
    int64_t timestamp_ = -1;
    bool send_ = false;
    int32_t amount_ = 0, actCode_ = ACT_NONE;
};

// The payment server knows that a purchase isn't genuine.
class IllegalPurchaseException : public pelta::Exception {
public:
    using Exception::Exception;
};

// The player's virtual currency, which the payment server keeps. Requests wait for the answer; one from the
// UI thread is queued instead, and so is one that fails.
struct Payments {
    using Records = std::vector<PaymentDataRecord>;

    // Whether the server has confirmed the payment or, with `async`, will be told.
    static bool AddPaymentMoney(pelta::StringView productId, pelta::StringView orderCode,
                                pelta::StringView purchaseToken, int32_t amount, int32_t action, bool async);
    static bool UsePaymentMoney(int32_t useAmount, int32_t action, bool async = false);
    static bool UsePaymentMoney(const Records& payList, bool async);
    static int32_t GetPaymentMoney(); // -1: the server can't be reached

    static constexpr int32_t FAILED = -1, QUEUED = 0, CONFIRMED = 1; // any other is the server's own code
    static int32_t ConnectPaymemtMoney(int32_t mode, const Records& records, bool async);

    // What the server says of a receipt; none where it gave no answer.
    static std::optional<pelta::String> VerificationReceipt(pelta::StringView productId,
                                                            pelta::StringView orderCode,
                                                            pelta::StringView purchaseToken, bool subs);

    // Tells the coin-log server what was gained and spent, summed up by days in Japan. What it was told
    // before is left out.
    struct CoinChange {
        int64_t Time; // milliseconds since 1970
        int64_t Change;
    };
    static void SendCoinLog(std::span<const CoinChange> log, bool async);
    static bool ConnectCoinLog(const pelta::Bytes& send, bool async); // false: it has to be sent again
};

} // namespace game
