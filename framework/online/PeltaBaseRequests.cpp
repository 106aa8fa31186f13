#include "framework/app/IApplication.h"
#include "framework/bridge/PeltaPlugin.h"
#include "framework/core/ClockTime.h"
#include "framework/core/JThread.h"
#include "framework/core/Log.h"
#include "framework/core/StringUtil.h"
#include "framework/core/Try.h"
#include "framework/core/URLEncoder.h"
#include "framework/online/ConnectBatching.h"
#include "framework/online/Http.h"
#include "framework/online/NotifyManager.h"
#include "framework/online/PeltaBase.h"
#include "framework/online/Servers.h"
#include "framework/storage/Encrypter.h"
#include "framework/text/Language.h"

namespace pelta {
namespace {

// How much a server logs of a request by itself.
constexpr int32_t LogLevel = 222;

constexpr uint8_t SOURCE_KEY[] = {0x3A, 0x91, 0xC4, 0x5F};

Bytes First(std::vector<Bytes> parts) {
    return parts.empty() ? Bytes() : std::move(parts.front());
}

String Digest(std::span<const uint8_t> bytes) {
    return MD5::GetValue(bytes);
}

bool IsAddress(StringView cgi) {
    return cgi.starts_with(u"http://") || cgi.starts_with(u"https://");
}

// "a/b.php" is "b".
StringView ScriptName(StringView path) {
    size_t end = path.find(u".php");
    end = end == path.npos ? path.find(u".cgi") : end;
    if (end == path.npos) {
        return path;
    }
    path = path.substr(0, end);
    return path.substr(path.rfind(u'/') + 1);
}

// Whether the path names a product's folder by itself: "/android/qj904/cgi/user.php".
bool HasFolder(StringView path) {
    for (size_t at = path.find(u"/qj"); at != path.npos; at = path.find(u"/qj", at + 1)) {
        const size_t end = path.find_first_not_of(u"0123456789", at + 3);
        if (end != path.npos && end > at + 3 && path.substr(end).starts_with(u"/cgi/")) {
            return true;
        }
    }
    return false;
}

// "a=1&b=2" as the parameters that servers read it from.
String Scramble(StringView query) {
    const std::string plain = ToUtf8(query);
    Bytes bytes(plain.begin(), plain.end());
    Encrypter::Encode(bytes, Servers::QUERY_KEY);
    const String text = Base64::Encode(bytes);
    const std::string digits = ToUtf8(text);
    return Text(u"_1=", URLEncoder::Encode(text), u"&_2=", Digest(Bytes(digits.begin(), digits.end())));
}

} // namespace

String PeltaBase::MakeQuery(StringView name, StringView value) {
    if (value.empty()) {
        return String();
    }
    const bool first = name.starts_with(u'&'), last = name.ends_with(u'=');
    return Text(first ? u"" : u"&", name, last ? u"" : u"=",
                URLEncoder::Encode(StringUtil::Replace(value, u"\b", u"")));
}

String PeltaBase::MakeUrl(StringView cgi, const std::optional<Bytes>& send) const {
    return MakeUrl(this, GetAppliVersion(), userId_.Get(), host_.Get(), cgi, send);
}

// The script's own query and what all are told go scrambled. In clear follow a digest of the body, the
// language, how much to log, and who asks.
String PeltaBase::MakeUrl(const PeltaBase* client, int32_t version, StringView userId, StringView host,
                          StringView cgi, const std::optional<Bytes>& send) {
    const size_t question = cgi.find(u'?');
    const size_t end = std::min(question == cgi.npos ? cgi.find(u'&') : question, cgi.size());
    const StringView path = cgi.substr(0, end);
    String url = MakeAddress(client, host, path);
    if (url.empty()) {
        return url;
    }

    String query = end + 1 < cgi.size() ? Text(u"&", cgi.substr(end + 1)) : String();
    const String package = IApplication::GetPackageName();
    const std::pair<StringView, String> common[] = {{u"&pid=", NumberText(int64_t(Config::PID))},
                                                    {u"&ver=", NumberText(int64_t(version))},
                                                    {u"&userid=", String(userId)},
                                                    {u"&pkg=", package}};
    for (const auto& [name, value] : common) {
        if (query.find(name) == query.npos) {
            query += MakeQuery(name, value);
        }
    }
    query = StringUtil::Replace(query, u"&&", u"&").substr(1);

    url += u"?" + query;
    if (client && !IsAddress(path) && path.find(PAYMENT_CGI) == path.npos) {
        url = client->Proc_changeUrl(url, Text(path, u"?", query));
    }
    const size_t plain = std::min(url.find(u'?'), url.size());
    url = url.substr(0, plain) + u"?" + Scramble(StringView(url).substr(std::min(plain + 1, url.size())));
    if (send) {
        url += u"&_3=" + Digest(*send);
    }
    url += Text(u"&hl=", Language::Japanese() ? u"ja" : u"en", u"&log=",
                client ? client->GetLogLevel(ScriptName(path)) : LogLevel, u"&pkg=", package);
    if (cgi.find(PAY_ASYNC_TAG) != cgi.npos) {
        url += Text(u"&", PAY_ASYNC_TAG_S, u"=1");
    }
    return url;
}

String PeltaBase::MakeAddress(const PeltaBase* client, StringView host, StringView path) {
    if (IsAddress(path)) {
        return String(path);
    }
    if (path.find(PAYMENT_CGI) != path.npos) {
        const String payment = client ? client->GetPaymentHost() : Servers::PAYMENT.InForce();
        return payment.empty() ? payment : Text(payment, u"vc/cgi/", path);
    }
    // Without the common server's address, its scripts would be looked for on the application server.
    if (host.empty() || path.starts_with(u"com/cgi/")) {
        return String();
    }
    String rest(path);
    if (!HasFolder(path)) {
        const bool phone =
            Config::APPLI_TYPE == Config::APPLITYPE_ANDROID || Config::APPLI_TYPE == Config::APPLITYPE_IPHONE;
        rest = Text(phone ? u"android" : u"", u"/qj", Config::PID, u"/cgi/", path);
    }
    // Hosts are given with and without a "/" at their ends.
    host.remove_suffix(host.ends_with(u'/') ? 1 : 0);
    return Text(host, rest.starts_with(u'/') ? u"" : u"/", rest);
}

String PeltaBase::GetCommonServer() const {
    const String chosen = commonServer_;
    return chosen.empty() ? Servers::COMMON.InForce() : chosen;
}

String PeltaBase::GetPaymentHost() const {
    return accountType_ == 0 ? Servers::PAYMENT.Debug : Servers::PAYMENT.InForce();
}

String PeltaBase::Encode(StringView src) {
    if (!Config::DEBUG) {
        return String();
    }
    const std::string text = ToUtf8(src);
    const std::string digits = ToUtf8(Base64::Encode(Bytes(text.begin(), text.end())));
    Bytes bytes(digits.begin(), digits.end());
    Encrypter::Encode(bytes, SOURCE_KEY);
    std::vector<String> numbers;
    std::ranges::transform(bytes, std::back_inserter(numbers), [](uint8_t byte) { return Text(byte); });
    return StringUtil::Join(u",", numbers);
}

String PeltaBase::Decode(std::span<const int32_t> src) {
    Bytes bytes(src.begin(), src.end());
    Encrypter::Decode(bytes, SOURCE_KEY);
    const Bytes text = Base64::Decode(ToUtf16(std::string(bytes.begin(), bytes.end()))).value_or(Bytes());
    return ToUtf16(std::string(text.begin(), text.end()));
}

void PeltaBase::SetLogLevel(StringView cgi, int32_t send, int32_t recv, int32_t query) {
    const int32_t level =
        (send == -1 ? 2 : send) * 100 + (recv == -1 ? 2 : recv) * 10 + (query == -1 ? 3 : query);
    std::lock_guard guard(lock_);
    cgiLogLevel_.insert_or_assign(String(cgi), level);
}

int32_t PeltaBase::GetLogLevel(StringView cgi) const {
    std::lock_guard guard(lock_);
    const auto level = cgiLogLevel_.find(cgi);
    return level == cgiLogLevel_.end() ? LogLevel : level->second;
}

PeltaBase::ConnectObject::ConnectObject() : before_(std::exchange(connection_, this)) {}

PeltaBase::ConnectObject::~ConnectObject() {
    connection_ = before_;
}

std::vector<Bytes> PeltaBase::HttpConnect(StringView url, const std::optional<Bytes>& send, bool check,
                                          bool split, HttpOptions options) {
    if (auto parts = ConnectBatching::Regist(url, send, check, split)) {
        return std::move(*parts);
    }
    if (!connection_) {
        return Http::Connect(url, send, check, split, options);
    }
    options.Retry = false;
    return connection_->Connect(url, send, check, split, options);
}

Bytes PeltaBase::HttpConnect(StringView url, const std::optional<Bytes>& send, bool check,
                             HttpOptions options) {
    return First(HttpConnect(url, send, check, false, options));
}

std::vector<Bytes> PeltaBase::Connect(StringView cgi, const std::optional<Bytes>& send, bool split,
                                      bool autoLogin) {
    PeltaBase& client = GetInstance();
    const bool online = autoLogin && !OfflineMode;
    std::vector<Bytes> parts;
    if (!cgi.empty()) {
        if (online && !client.IsLogin()) {
            client.ConnectLogin(false, false);
        }
        parts = HttpConnect(client.MakeUrl(cgi, send), send, true, split);
    }
    if (online) {
        TellTheRest();
    }
    return parts;
}

// A server that hangs there would keep the player waiting for an answer that has come. One worker is enough:
// what came meanwhile is told in its next round.
void PeltaBase::TellTheRest() {
    if (answered_++ > 0) {
        return;
    }
    try {
        JThread([] {
            int32_t told;
            do {
                told = answered_;
                PeltaBase& client = GetInstance();
                const ConnectObject connection = client.ReadyConnection(); // no caller hears of its failures
                Try(u"Connected", [&] { client.Connected(); });
            } while (!answered_.compare_exchange_strong(told, 0));
        }).Start();
    } catch (const std::exception& error) {
        answered_ = 0; // the next one may succeed
        Log::Info(u"TellTheRest", error);
    }
}

Bytes PeltaBase::Connect(StringView cgi, const std::optional<Bytes>& send) {
    return First(Connect(cgi, send, false));
}

Bytes PeltaBase::SConnect(StringView host, StringView cgi, const std::optional<Bytes>& send) {
    constexpr int32_t Version = 100; // those scripts don't follow the game's
    if (cgi.empty()) {
        return Bytes();
    }
    const String address = host.empty() || host.starts_with(u"http") ? String(host) : Text(u"http://", host);
    return Http::Connect(MakeUrl(nullptr, Version, u"", Http::GetHttpsUrl(address), cgi, send), send, true);
}

void PeltaBase::Connected() {
    Try(u"RegistPush", [this] { RegistPush(); });
    Try(u"ConnectAccessCounter", [this] { ConnectAccessCounter(); });
    Try(u"ExecuteConnectTask", [this] { ExecuteConnectTask(); });
}

// Other players' messages reach this device by a name that it may change, and so may its player.
void PeltaBase::RegistPush() {
    const NotifyManager* notifications = NotifyManager::GetInstance();
    if (!notifications || !notifications->IsPushEnable()) {
        return;
    }
    const String id = PeltaPlugin::GetGCMRegistrationId().value_or(u"");
    const String known = Text(GetFriendId(), u",", id);
    if (!id.empty() && gcmId_.Get() != known) {
        ConnectNotificationRegist(id);
        gcmId_ = known;
    }
}

void PeltaBase::SetOfflineMode(bool offline) {
    OfflineMode = offline;
    IsUpdateAppList = IsUpdateLineup = !offline;
}

void PeltaBase::ConnectAsync(StringView cgi, const std::optional<Bytes>& send, int32_t count, int32_t day) {
    PeltaBase& client = GetInstance();
    const String url = client.MakeUrl(cgi, send);
    if (url.empty()) {
        throw IOException(u"The server's address isn't set."); // it would wait for ever
    }
    const auto limit = [](int32_t value) { return int8_t(std::clamp(value, -1, 100)); };
    client.connectTaskList_.Add({url, send, ClockTime::GetTime(), 0, limit(day), limit(count)});
}

void PeltaBase::ExecuteAsyncConnects() {
    Try(u"ExecuteAsyncConnects", [] { GetInstance().ExecuteConnectTask(); });
}

void PeltaBase::ExecuteConnectTask() {
    if (!IsLogin()) {
        return;
    }
    // Why one of these requests fails is nothing that the caller would tell the player.
    const ConnectObject connection = ReadyConnection();
    connectTaskList_.Execute([&](const ConnectTask& task) {
        String url = task.Url;
        if (url.find(u"&userid=") == url.npos) {
            url += u"&userid=" + userId_.Get(); // whoever has made the request, this player sends it
        }
        try {
            HttpConnect(url, task.Send, true);
            return ConnectTaskList::Result::Answered;
        } catch (const std::exception& error) {
            Log::Info(u"ExecuteConnectTask", error);
            return connection.GetErrorCode() == Servers::MAINTENANCE ? ConnectTaskList::Result::Maintenance
                                                                     : ConnectTaskList::Result::Failed;
        }
    });
}

} // namespace pelta
