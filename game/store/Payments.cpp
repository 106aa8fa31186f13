#include "game/store/Payments.h"

#include <algorithm>

#include "framework/app/IApplication.h"
#include "framework/core/ClockTime.h"
#include "framework/core/EncodeUtil.h"
#include "framework/core/JLocale.h"
#include "framework/core/Log.h"
#include "framework/core/RecordFields.h"
#include "framework/core/StringUtil.h"
#include "framework/online/PeltaBase.h"
#include "game/state/MyConfig.h"
#include "game/store/PurchaseRecord.h"

namespace game {

using namespace pelta;

namespace {

// None: the server sent neither a text nor a code.
std::optional<int32_t> ReadResult(const std::vector<Bytes>& reply) {
    int32_t result = Payments::QUEUED;
    for (const Bytes& part : reply) {
        if (part.size() > 4) {
            result = Payments::CONFIRMED;
        } else if (part.size() == 4) {
            result = EncodeUtil::ByteAryTo<int32_t>(part, true);
        } else if (!part.empty()) {
            return std::nullopt;
        }
    }
    return reply.empty() ? std::nullopt : std::optional(result);
}

int32_t Send(int32_t mode, const Bytes& body) {
    constexpr int32_t Pause = 100;
    for (int32_t tries = PeltaBase::CONNECT_TRY[mode]; tries > 0; tries--) {
        try {
            if (const auto result = ReadResult(PeltaBase::Connect(PeltaBase::PAYMENT_CGI, body, false))) {
                return *result;
            }
        } catch (const std::exception& error) {
            Log::Info(u"the payment server", error);
        }
        UiThread::Sleep(Pause);
    }
    return Payments::FAILED;
}

int32_t Queue(const Bytes& body) {
    constexpr int32_t MostTries = 15;
    PeltaBase::ConnectAsync(
        Text(PeltaBase::PAYMENT_CGI, PeltaBase::MakeQuery(PeltaBase::PAY_ASYNC_TAG, u"1")), body, MostTries,
        -1);
    return Payments::QUEUED;
}

bool QueueAndSave(int32_t mode, const Payments::Records& records) {
    if (Payments::ConnectPaymemtMoney(mode, records, true) != Payments::QUEUED) {
        return false;
    }
    try {
        PeltaBase::GetInstance().Save();
    } catch (const std::exception& error) {
        Log::Error(u"a queued payment", error); // it is sent all the same, while the game runs
    }
    return true;
}

bool Pay(int32_t mode, const Payments::Records& records, bool async) {
    try {
        if (async) {
            return QueueAndSave(mode, records);
        }
        const int32_t result =
            UiThread::IsCurrent() ? Payments::FAILED : Payments::ConnectPaymemtMoney(mode, records, false);
        if (result == Payments::CONFIRMED) {
            return true;
        }
        if (mode == PeltaBase::PAY_MODE_ADD && (result == 2 || result == 3)) {
            throw IllegalPurchaseException();
        }
        QueueAndSave(mode, records);
    } catch (const IllegalPurchaseException&) {
        throw;
    } catch (const std::exception& error) {
        Log::Info(u"a payment", error);
    }
    return false;
}

PaymentDataRecord NewRecord(StringView productId, StringView orderId, StringView token, int32_t amount,
                            int32_t action) {
    PaymentDataRecord record(productId, orderId, amount, action);
    record.SetPurchaseToken(token);
    record.SetTimeStamp(ClockTime::GetTime());
    record.SetSendFlags(true);
    return record;
}

// A day's coins, at the time of the first change.
struct CoinEntry {
    int64_t Time, Gained, Spent;
};

bool IsSameDay(int64_t a, int64_t b) {
    constexpr int64_t Japan = 9 * 3'600'000, Day = 24 * 3'600'000;
    return (a + Japan) / Day == (b + Japan) / Day;
}

void AddCoins(std::vector<CoinEntry>& entries, const CoinEntry& change) {
    constexpr int64_t Most = 999'999'999;
    if (!entries.empty()) {
        CoinEntry& last = entries.back();
        if (IsSameDay(last.Time, change.Time) && last.Gained + change.Gained <= Most &&
            last.Spent + change.Spent <= Most) {
            last.Gained += change.Gained;
            last.Spent += change.Spent;
            return;
        }
    }
    entries.push_back(change);
}

} // namespace

String PaymentDataRecord::GetTimeStamp(bool dayling) const {
    return PurchaseRecord::TimeText(timestamp_, dayling);
}

String PaymentDataRecord::ToString() const {
    return Text(productId_, u"[", timestamp_, u"]\n", orderId_);
}

String PaymentDataRecord::ToLine(int32_t mode) const {
    return Text(mode, u",", orderId_, u",", productId_, u",", IApplication::GetPackageName(), u",", amount_,
                u",", actCode_, u",", timestamp_, u",", purchaseToken_,
                mode == PeltaBase::PAY_MODE_ADD ? u",1" : u"");
}

auto PaymentDataRecord::Fields(auto& record) {
    return std::tie(record.productId_, record.orderId_, record.purchaseToken_, record.timestamp_,
                    record.send_, record.amount_, record.actCode_);
}

void PaymentDataRecord::Serialize(OutputStream& os) const {
    WriteFields(os, Fields(*this));
}

void PaymentDataRecord::Deserialize(InputStream& stream) {
    ReadFields(stream, Fields(*this));
}

bool Payments::AddPaymentMoney(StringView productId, StringView orderCode, StringView purchaseToken,
                               int32_t amount, int32_t action, bool async) {
    return Pay(PeltaBase::PAY_MODE_ADD, {NewRecord(productId, orderCode, purchaseToken, amount, action)},
               async);
}

bool Payments::UsePaymentMoney(int32_t useAmount, int32_t action, bool async) {
    return UsePaymentMoney({NewRecord(u"", u"", u"ex", useAmount, action)}, async);
}

bool Payments::UsePaymentMoney(const Records& payList, bool async) {
    return Pay(PeltaBase::PAY_MODE_USE, payList, async);
}

int32_t Payments::GetPaymentMoney() {
    PaymentDataRecord record(u"get_product", u"get_order", 0, PaymentDataRecord::ACT_NONE);
    record.SetSendFlags(true);
    try {
        return ConnectPaymemtMoney(PeltaBase::PAY_MODE_GET, {record}, false);
    } catch (const std::exception& error) {
        Log::Info(u"the balance", error);
        return FAILED;
    }
}

int32_t Payments::ConnectPaymemtMoney(int32_t mode, const Records& records, bool async) {
    std::vector<String> lines;
    for (const PaymentDataRecord& record : records) {
        if (record.GetSendFlags()) {
            lines.push_back(record.ToLine(mode));
        }
    }
    PeltaBase& client = PeltaBase::GetInstance();
    if (!client.CheckUserId() || lines.empty() || mode < PeltaBase::PAY_MODE_GET ||
        mode > PeltaBase::PAY_MODE_USE) {
        return FAILED;
    }
    if (mode == PeltaBase::PAY_MODE_USE && !async) {
        // What was bought before has to be on the account first.
        try {
            PeltaBase::ExecuteAsyncConnects();
        } catch (const std::exception& error) {
            Log::Info(u"waiting payments", error);
        }
    }
    const Bytes body = StringEx::GetBytes(StringUtil::Join(u"\t", lines));
    const int32_t result = async ? Queue(body) : Send(mode, body);
    if (mode != PeltaBase::PAY_MODE_GET && PeltaBase::IsAutoBackup()) {
        client.BackupUploadReserve();
    }
    return result;
}

std::optional<String> Payments::VerificationReceipt(StringView productId, StringView orderCode,
                                                    StringView purchaseToken, bool subs) {
    constexpr int32_t Verify = 5;
    const String line = Text(Verify, u",", orderCode, u",", productId, u",", IApplication::GetPackageName(),
                             u",0,0,", ClockTime::GetTime(), u",", purchaseToken, u",1,", subs ? 1 : 0);
    try {
        const std::vector<Bytes> reply =
            PeltaBase::Connect(PeltaBase::PAYMENT_CGI, StringEx::GetBytes(line), false);
        if (!reply.empty() && reply.front().size() > 4) {
            return JString::New(reply.front());
        }
    } catch (const std::exception& error) {
        Log::Info(u"a receipt", error);
    }
    return std::nullopt;
}

void Payments::SendCoinLog(std::span<const CoinChange> log, bool async) {
    constexpr int64_t Most = 1'000'000'000; // in one entry
    PeltaBase& client = PeltaBase::GetInstance();
    int64_t newest = 0;
    std::vector<CoinEntry> entries;
    for (const CoinChange& change : log) {
        newest = std::max(newest, change.Time);
        if (change.Time <= client.GetLastCoinTime()) {
            continue;
        }
        for (int64_t rest = change.Change; rest != 0;) {
            const int64_t part = std::clamp(rest, -Most, Most);
            AddCoins(entries, {change.Time, std::max<int64_t>(part, 0), std::max<int64_t>(-part, 0)});
            rest -= part;
        }
    }
    if (entries.empty()) {
        return;
    }
    ByteArrayOutputStream body;
    for (const CoinEntry& entry : entries) {
        StreamUtil::WriteInt(body, int32_t(entry.Time / 1000));
        StreamUtil::WriteInt(body, int32_t(entry.Gained));
        StreamUtil::WriteInt(body, int32_t(entry.Spent));
    }
    if (ConnectCoinLog(body.ToByteArray(), async)) {
        client.SetLastCoinTime(newest);
    }
}

bool Payments::ConnectCoinLog(const Bytes& send, bool async) {
    if (PeltaBase::OfflineMode) {
        return true;
    }
    const PeltaBase& client = PeltaBase::GetInstance();
    const Config::Server coins{MyConfig::COIN_SERVER, client.GetCommonServer()};
    const String& server = coins.InForce();
    if (server.empty() || !client.CheckUserId()) {
        return false;
    }
    const String url = Text(server, u"com/cgi/coin.php", PeltaBase::MakeQuery(u"userid", client.GetUserId()),
                            PeltaBase::MakeQuery(u"pkg", IApplication::GetPackageName()),
                            PeltaBase::MakeQuery(u"c", JLocale::GetDefault().GetCountry()));
    if (async) {
        PeltaBase::ConnectAsync(url, send, -1, -1);
    } else {
        PeltaBase::Connect(url, send);
    }
    return true;
}

} // namespace game
