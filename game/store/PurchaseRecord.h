#pragma once

#include <array>

#include "game/store/Purchase.h"

namespace pelta {
class InputStream;
class OutputStream;
} // namespace pelta

namespace game {

// When something was bought, consumed and granted, for the server and the support.
class PurchaseRecord {
public:
    static constexpr int32_t NONE = -1, PURCHASE = 0, CONSUME = 1, PROVISION = 2;

    PurchaseRecord() = default;
    PurchaseRecord(pelta::StringView productId, pelta::StringView orderId)
        : productId_(productId), orderId_(orderId) {}

    const pelta::String& GetProductId() const { return productId_; }
    const pelta::String& GetOrderId() const { return orderId_; }
    int32_t GetState() const { return state_; }
    void ChangeState(int32_t state, int64_t millis); // when that was, since 1970

    // "2024-03-05 00:00:05" and the day alone; empty when it hasn't come to that.
    pelta::String GetTimeStamp(int32_t state) const;
    pelta::String GetTimeStampNengappi(int32_t state) const;
    // The text of a time in milliseconds since 1970; empty for none.
    static pelta::String TimeText(int64_t millis, bool day);
    pelta::String ToString() const;
    // As the server is told: "product,order,state" and the three times in seconds.
    pelta::String ToLine() const;

    bool operator==(const PurchaseRecord&) const = default;

    void Serialize(pelta::OutputStream& os) const;
    void Deserialize(pelta::InputStream& stream);

    bool send_ = false; // the server hasn't heard of the last change

private:
    static auto Fields(auto& record);

    pelta::String productId_, orderId_;
    std::array<int32_t, 3> timestamp_ = {-1, -1, -1}; // seconds since 1970, by state
    int8_t state_ = NONE;
};

// Shows purchases to developers, on the device's own screen.
class PurchaseLogView {
public:
    explicit PurchaseLogView(pelta::StringView title) : title_(title) {}
    // `log`: the stored ones, which the screen can delete.
    void SetLog(int32_t num, pelta::StringView text, bool log);
    void Show() const;

private:
    pelta::String title_, text_;
    int32_t num_ = 0;
    bool log_ = false;
};

} // namespace game
