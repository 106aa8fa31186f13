// Virtual currency, as the payment server is told.
#include "framework/core/StreamUtil.h"
#include "game/state/MyConfig.h"
#include "game/store/Payments.h"
#include "platform/engine/Clock.h"
#include "tests/shared/StandIn.h"

namespace game {
namespace {

using namespace pelta;

// Plays the payment server and the coin server by scripts and compares what reaches them with what
// the caller is told. A payment runs on a worker, where it waits for the answer and ends
// confirmed, refused or failed; a failed one stays in the client's queue and goes out with a later
// request. The coin log is summed up before it is sent. The answers, the last body and the count
// of queued requests are shared between the script and the tests.
class PaymentThreads : public StandInTest {
protected:
    PaymentThreads() {
        Servers::PAYMENT.Production = ToUtf16(server.url) + u"/";
        client.userId_ = u"123";
        client.accountType_ = 1;
        client.login_ = true;
        platform::Clock::Hold(1'700'000'000'000);
        scripts["virtual_currency.php"] = [this](const std::string& request) {
            told = request.substr(request.find("\r\n\r\n") + 4);
            fromQueue += request.find("&sus=1") != request.npos;
            // Hands out the front answer and puts the last one in its place: "ab", "fine!" gives
            // "ab" once and "fine!" from then on.
            return answers.empty() ? "OK" : "OK\n" + std::exchange(answers.front(), answers.back());
        };
    }
    static bool Add(bool async = false) {
        return Payments::AddPaymentMoney(u"payment_5_case0", u"O-1", u"token", 5,
                                         PaymentDataRecord::ACT_NORMAL_BUY, async);
    }

    // Counts what waits together with what has come from the queue, so an entry that is sent
    // between two calls doesn't change the sum.
    int32_t Queued() const { return client.GetAsyncConnectNum() + fromQueue; }

    std::vector<std::string> answers; // the first one once, then the last one
    std::string told;
    int32_t fromQueue = 0;
};

TEST_F(PaymentThreads, AddWhatWasPaidFor) {
    // The length is given because the text begins with zero bytes, at which a plain literal would
    // end.
    const std::string refusal("\0\0\0\2", 4), busy("\0\0\0\5", 4);
    enum class End { Confirmed, Refused, Failed };
    const struct {
        std::vector<std::string> Answers;
        End Result;
        int32_t Queued;
    } cases[] = {{{"fine!"}, End::Confirmed, 0},
                 {{"ab", "fine!"}, End::Confirmed, 0}, // too short for an answer: asked again
                 {{refusal}, End::Refused, 0},
                 {{busy}, End::Failed, 1}, // and sent with the next request
                 {{"ab"}, End::Failed, 1}};
    for (const auto& c : cases) {
        answers = c.Answers;
        End result = End::Failed;
        const int32_t before = Queued();
        Run([&] {
            client.login_ = true;
            try {
                result = Add() ? End::Confirmed : End::Failed;
            } catch (const IllegalPurchaseException&) {
                result = End::Refused;
            }
        });
        EXPECT_EQ(int(result), int(c.Result)) << c.Answers.front();
        EXPECT_EQ(Queued() - before, c.Queued) << c.Answers.front();
    }
    // The time is the one at which the constructor holds the clock.
    EXPECT_EQ(told.substr(0, told.size() - 4), "2,O-1,payment_5_case0," +
                                                   ToUtf8(IApplication::GetPackageName()) +
                                                   ",5,1,1700000000000,token,1");
    const int32_t before = Queued();
    EXPECT_FALSE(Add()); // the UI thread doesn't wait: it is sent later
    EXPECT_EQ(Queued() - before, 1);
}

TEST_F(PaymentThreads, SumUpCoinsByDays) {
    constexpr int64_t Midnight = 1'700'060'400'000; // in Japan
    MyConfig::COIN_SERVER = ToUtf16(server.url) + u"/";
    std::vector<std::array<int32_t, 3>> entries;
    scripts["coin.php"] = [&](const std::string& request) {
        const std::string body = request.substr(request.find("\r\n\r\n") + 4);
        ByteArrayInputStream stream(Bytes(body.begin(), body.end() - 4));
        while (stream.Available() > 0) {
            // An entry is three integers: the time in seconds, what was gained and what was spent.
            const int32_t time = StreamUtil::ReadInt(stream), gained = StreamUtil::ReadInt(stream);
            entries.push_back({time, gained, StreamUtil::ReadInt(stream)});
        }
        return "OK";
    };
    const std::vector<Payments::CoinChange> log = {{Midnight - 2000, 5},
                                                   {Midnight - 1000, -3},
                                                   {Midnight, 2'500'000'000},
                                                   {Midnight + 1000, 0},
                                                   {Midnight + 2000, 7}};
    Run([&] { Payments::SendCoinLog(log, false); });
    const int32_t day = int32_t(Midnight / 1000);
    // The day before midnight gives 5 gained and 3 spent, under the time of its first change. The
    // next day gains 2,500,000,007, more than 32 bits with a sign can hold, so it goes out as two
    // entries of 1,000,000,000 and one of 500,000,007.
    EXPECT_EQ(entries,
              (std::vector<std::array<int32_t, 3>>{
                  {day - 2, 5, 3}, {day, 1'000'000'000, 0}, {day, 1'000'000'000, 0}, {day, 500'000'007, 0}}));
    entries.clear();
    Run([&] { Payments::SendCoinLog(log, false); }); // it has been told
    EXPECT_TRUE(entries.empty());
}

} // namespace
} // namespace game
