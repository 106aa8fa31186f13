/*
 * Sends values to the rankings on the web and opens their pages. DrawButton notes what the button
 * stands for, and OnTouchEvent passes that to DoProcRanking when the finger is lifted. Requests
 * and pages first go through AccountServer::Encrypt, which gets the remaining work as a callback,
 * so the callbacks own copies of their texts. SetRankData leaves the server's reply in ret_, from
 * which ViewResult builds the result page before it clears it.
 */
#include "game/online/RankingForm.h"

#include "framework/app/TouchEvent.h"
#include "framework/core/Config.h"
#include "framework/core/Log.h"
#include "framework/core/StringUtil.h"
#include "framework/core/Types.h"
#include "framework/online/PeltaAccount.h"
#include "framework/resources/Peltalib.h"
#include "game/online/AccountServer.h"
#include "game/online/LoginForm.h"
#include "game/online/PageButton.h"

namespace game {

using namespace pelta;

namespace {

constexpr PageButton Button{20180209};

bool IsValue(StringView value) {
    return !value.empty() && value != u"0";
}

} // namespace

void RankingForm::DoProcRanking(int32_t proc, StringView type, StringView value) {
    switch (proc) {
    case PROC_TYPE_OPEN:
        OpenRankPage(type);
        break;
    case PROC_TYPE_SET:
        SetRankData(value, type);
        break;
    case PROC_TYPE_SET_VIEW:
        // SetRankData calls its callback even if it has sent nothing, so the account is asked for
        // here, before there is a result to show.
        if (LoginForm::IsLogined()) {
            SetRankData(value, type, [value = String(value)] { ViewResult(value); });
        }
        break;
    case PROC_TYPE_SET_OPEN:
        // The page is not passed as `then`, so nothing here makes it wait for the reply to the
        // value.
        SetRankData(value, type);
        OpenRankPage(type);
        break;
    }
}

void RankingForm::SetRankData(StringView value, StringView type, std::function<void()> then) {
    // Calling an empty std::function throws, and `then` is called on several paths below.
    if (!then) {
        then = [] {};
    }
    if (!LoginForm::IsLogined() || !IsValue(value)) {
        Log::Info(LoginForm::IsLogined() ? u"登録するランキングデータがありません。"
                                         : u"ランキング登録にはペルタアカウント連携が必要です。");
        then();
        return;
    }
    // "28,276,479" is sent as "28276479". The encrypted texts are used in the order of the list
    // given to Encrypt: the product, then the account.
    const auto send = [value = StringUtil::Replace(value, u",", u""), type = String(type),
                       then](const std::vector<String>& encrypted) {
        PeltaAccount::Ask(u"ranking/accessRankData.php", {encrypted[0], encrypted[1], type, value},
                          [then](const String& reply) {
                              ret_ = reply;
                              if (reply.empty()) {
                                  AccountServer::ShowError(u"E221");
                              }
                              then();
                          });
    };
    AccountServer::Encrypt({AccountServer::Product(u"2", u"E201"), AccountServer::Account(u"E211")}, send,
                           then);
}

void RankingForm::ViewResult(StringView value) {
    // An empty reply has already been reported by SetRankData, and there is no result to open.
    if (ret_.empty()) {
        return;
    }
    const String result = Text(ret_, u"#", value);
    AccountServer::Encrypt({{result, u"4", u"E222"}}, [](const std::vector<String>& encrypted) {
        AccountServer::OpenPage(Text(Config::PELTA_ACOUNT_SERVER, u"retSetRanking.php?keyword=<0>"),
                                encrypted);
        ret_.clear();
    });
}

// Without an account, the page has no place to show.
void RankingForm::OpenRankPage(StringView type) {
    std::vector<AccountServer::Value> values{AccountServer::Product(u"1", u"E202")};
    if (LoginForm::IsLogined()) {
        values.push_back(AccountServer::Account(u"E212"));
    }
    AccountServer::Encrypt(values, [type = String(type)](std::vector<String> encrypted) {
        // Without an account only the product was encrypted; this adds an empty text, so that <1>
        // has something to be filled with.
        encrypted.resize(2);
        AccountServer::OpenPage(
            Text(Config::PELTA_ACOUNT_SERVER, u"ranking.php?keyword1=<0>&keyword2=<1>&keyword3=", type),
            encrypted);
    });
}

void RankingForm::OpenAllRankPage() {
    std::vector<AccountServer::Value> values;
    if (LoginForm::IsLogined()) {
        values.push_back(AccountServer::Account(u"E213"));
    }
    AccountServer::Encrypt(values, [](std::vector<String> encrypted) {
        // Without an account the list is empty, and the page gets an empty keyword.
        encrypted.resize(1);
        AccountServer::OpenPage(Text(Config::PELTA_ACOUNT_SERVER, u"scoreRanking.php?keyword=<0>"),
                                encrypted);
    });
}

void RankingForm::DrawButton(Graphics& g, int32_t x, int32_t y, int32_t type, StringView value,
                             int32_t proc) {
    value_ = value;
    type_ = NumberText(int64_t(type));
    proc_ = proc;
    Button.Draw(g, Deref(Peltalib::Ranking()), x, y, OnTouchEvent);
}

bool RankingForm::OnTouchEvent(const TouchEvent& event) {
    if (!Button.Owns(event)) {
        return true;
    }
    // Only lifting the finger acts, but the button's other events are kept from the rest of the
    // screen too, by the false below.
    if (event.type == TouchEvent::TYPE_UP) {
        DoProcRanking(proc_, type_, value_);
    }
    return false;
}

} // namespace game
