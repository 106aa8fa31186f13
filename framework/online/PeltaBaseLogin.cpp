// Who the player is to the servers, and the small things that the client asks them.
#include "framework/app/IApplication.h"
#include "framework/core/ActionReplay.h"
#include "framework/core/ClockTime.h"
#include "framework/core/Config.h"
#include "framework/core/Finally.h"
#include "framework/core/JLocale.h"
#include "framework/core/JNumber.h"
#include "framework/core/JSystem.h"
#include "framework/core/Log.h"
#include "framework/core/StringUtil.h"
#include "framework/online/ScriptQuery.h"

namespace pelta {
namespace {

constexpr int32_t Precision = 10; // of the trusted clock, in milliseconds

std::vector<String> Lines(std::span<const uint8_t> reply, bool zeroSkip = false) {
    return StringUtil::Split(JString::New(reply), u"\n", zeroSkip);
}

} // namespace

// What the server says to a login, a line each. A reply that was cut off would make the player somebody else,
// so all of it is read before any of it counts.
struct PeltaBase::LoginReply {
    explicit LoginReply(const std::vector<String>& lines)
        : LatestVersion(JInteger::ParseInt(At(lines, 0))), Time(JLong::ParseLong(At(lines, 1))),
          UserId(At(lines, 2)), FriendId(At(lines, 3)), PackageId(JInteger::ParseInt(At(lines, 4))) {
        if (UserId.empty()) {
            throw IOException(u"login.php names no user.");
        }
        if (lines.size() > 6) { // the one before isn't for the client
            Arguments = StringUtil::Split(lines[6], u",");
        }
    }

    int32_t LatestVersion;
    int64_t Time;
    String UserId, FriendId;
    int32_t PackageId;
    std::vector<String> Arguments;
};

bool PeltaBase::ConnectLogin(bool enforce, bool retry) {
    const bool again = login_;
    {
        // Two that log in at once would give a new player two accounts.
        UiThread::Wait([this] { return !loggingIn_.exchange(true); }, 10, 0);
        Finally ended([this] { loggingIn_ = false; });
        const bool done = !again && login_; // by another thread meanwhile
        if (!done && !Login(enforce, retry)) {
            return false;
        }
    }
    if (!OfflineMode) {
        Connect(u"", std::nullopt, false);
    }
    SetSystemStartProgress(50);
    SetTaskIndex(u"login", 2);
    return true;
}

bool PeltaBase::Login(bool enforce, bool retry) {
    if (!OfflineMode) {
        std::vector<String> lines;
        try {
            lines = CgiLogin(retry);
        } catch (const std::exception& error) {
            if (enforce || networkLevel_ >= NETLEVEL_HIGH ||
                (networkLevel_ == NETLEVEL_MIDDLE && !CheckNetwork())) {
                throw;
            }
            Log::Info(u"ConnectLogin", error);
            return false;
        }
        SetSystemStartProgress(25);
        SetTaskIndex(u"login", 1);
        TakeOver(LoginReply(lines));
    }
    if (accountType_ == -1) {
        accountType_ = IsDevelopment() ? 0 : 1;
    }
    SaveOnUiThread();
    login_ = true;
    return true;
}

std::vector<String> PeltaBase::CgiLogin(bool retry) {
    String cgi = ScriptQuery(u"login.php", {{u"userid", GetUserId()},
                                            {u"c", JLocale::GetDefault().GetCountry()},
                                            {u"pkg", IApplication::GetPackageName()},
                                            {u"r", u"0"}});
    std::optional<Bytes> send;
    OnPreConnection(cgi, send);
    const Bytes reply = HttpConnect(MakeUrl(cgi, send), send, true, {.Retry = retry});
    OnPostConnection(cgi, send, reply);
    return Lines(reply);
}

void PeltaBase::TakeOver(const LoginReply& reply) {
    latestVersion_ = reply.LatestVersion;
    userId_ = reply.UserId;
    friendId_ = reply.FriendId;
    pkgId_ = reply.PackageId;
    {
        std::lock_guard guard(lock_);
        arguments_ = reply.Arguments;
    }
    ClockTime::SetTime(reply.Time, Precision);
}

bool PeltaBase::IsDevelopment() {
    return Config::DEBUG || ActionReplay::Mode() != ActionReplay::Modes::None;
}

void PeltaBase::ConnectAccessCounter() {
    if (!login_ || OfflineMode) {
        return;
    }
    SendCounters(accessCounter_, u"counter.php", MakeQuery(u"pkg", IApplication::GetPackageName()));
    SendCounters(userCounter_, u"user_counter.php", u"");
}

void PeltaBase::SendCounters(AccessCounters& counters, StringView cgi, StringView query) {
    const std::vector<AccessCounters::AccessCount> counts = counters.Take();
    if (counts.empty()) {
        return;
    }
    std::vector<String> values;
    std::ranges::transform(counts, std::back_inserter(values), &AccessCounters::AccessCount::ToString);
    bool told = false;
    {
        const Finally ended([&] { counters.EndTelling(told); });
        HttpConnect(MakeUrl(Text(cgi, MakeQuery(u"values", StringUtil::Join(u",", values)), query)),
                    std::nullopt, true);
        told = true;
    }
    SaveOnUiThread();
}

void PeltaBase::ConnectTime() {
    const bool asks = !OfflineMode && host_.Length() > 0;
    ClockTime::SetTime(
        asks ? JLong::ParseLong(JString::New(HttpConnect(MakeUrl(u"time.php"), std::nullopt, true)))
             : JSystem::CurrentTimeMillis(),
        Precision);
}

void PeltaBase::ConnectVersion() {
    latestVersion_ =
        OfflineMode
            ? 100
            : JInteger::ParseInt(JString::New(HttpConnect(MakeUrl(u"version.php"), std::nullopt, true)));
}

std::vector<String> PeltaBase::ConnectGift(StringView pw) {
    return OfflineMode ? std::vector<String>() : Lines(Connect(u"gift.php" + MakeQuery(u"pw", pw)), true);
}

} // namespace pelta
