/*
 * Records when a purchase reached its states and turns those times into text for people and for
 * the server. ChangeState moves a record on and marks it as unsent, the text methods read the
 * stamps it left, and Serialize and Deserialize share one field list. PurchaseLogView shows such
 * text on the UI thread and, at the answer 1, empties the store's log and saves.
 */
#include "game/store/PurchaseRecord.h"

#include "framework/bridge/AppPlugin.h"
#include "framework/core/JCalendar.h"
#include "framework/core/Log.h"
#include "framework/core/RecordFields.h"
#include "framework/core/StringUtil.h"
#include "framework/core/UiThread.h"
#include "framework/online/PeltaBase.h"
#include "game/store/BillingManager.h"

namespace game {

using namespace pelta;

void PurchaseRecord::ChangeState(int32_t state, int64_t millis) {
    if (state == state_) {
        return;
    }
    const int32_t seconds = int32_t(millis / 1000);
    // A reference into the array, so that the old second can be compared before it is overwritten.
    // Milliseconds are cut off: 1709596805999 is kept as 1709596805.
    int32_t& stamp = At(timestamp_, state);
    state_ = int8_t(state);
    send_ |= stamp != seconds;
    stamp = seconds;
}

String PurchaseRecord::TimeText(int64_t millis, bool day) {
    // A state that wasn't reached holds -1, which the callers below hand over as -1000, so it ends
    // here as an empty text.
    if (millis < 1) {
        return String();
    }
    JCalendar calendar;
    calendar.SetTimeInMillis(millis);
    return calendar.GetString(day ? u"[YYYY]-[MM]-[DD]" : u"[YYYY]-[MM]-[DD] [HH]:[mm]:[ss]");
}

String PurchaseRecord::GetTimeStamp(int32_t state) const {
    return TimeText(int64_t(At(timestamp_, state)) * 1000, false);
}

String PurchaseRecord::GetTimeStampNengappi(int32_t state) const {
    return TimeText(int64_t(At(timestamp_, state)) * 1000, true);
}

String PurchaseRecord::ToString() const {
    return Text(productId_, u" (", GetState(), u") [", GetTimeStamp(PURCHASE), u"][", GetTimeStamp(CONSUME),
                u"][", GetTimeStamp(PROVISION), u"]\n", orderId_);
}

String PurchaseRecord::ToLine() const {
    return Text(productId_, u",", orderId_, u",", GetState(), u",", timestamp_[PURCHASE], u",",
                timestamp_[CONSUME], u",", timestamp_[PROVISION]);
}

auto PurchaseRecord::Fields(auto& record) {
    // The order is the saved layout for writing and reading alike; moving a field would make
    // earlier saves land in the wrong ones.
    auto& [bought, consumed, granted] = record.timestamp_;
    return std::tie(record.productId_, record.orderId_, bought, consumed, granted, record.state_,
                    record.send_);
}

void PurchaseRecord::Serialize(OutputStream& os) const {
    WriteFields(os, Fields(*this));
}

void PurchaseRecord::Deserialize(InputStream& stream) {
    ReadFields(stream, Fields(*this));
}

void PurchaseLogView::SetLog(int32_t num, StringView text, bool log) {
    num_ = num;
    text_ = StringUtil::Replace(text, u"<br>", u"\n");
    log_ = log;
}

void PurchaseLogView::Show() const {
    const int32_t answer =
        UiThread::Run([this] { return AppPlugin::ShowPurchaseLog(title_, num_, text_, log_); });
    BillingManager* store = BillingManager::GetInstance();
    if (answer != 1 || !store) {
        return;
    }
    store->ClearPurchaseLog();
    try {
        PeltaBase::GetInstance().Save();
    } catch (const std::exception& error) {
        Log::Error(u"the purchase log", error); // the next save has it
    }
}

} // namespace game
