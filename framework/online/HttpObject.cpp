/*
 * Carries one web request at a time for a thread that waits until the reply is there or an
 * exception ends it. Connect prepares body and address once, then repeats ConnectOnce while the
 * network fails and the player wants another try. ConnectOnce adds a time stamp, has Receive poll
 * the platform's request by way of the UI thread, checks the status and cuts up the rest. What
 * went wrong is thrown and also kept in failure_, which lock_ guards because other threads may
 * read it. The flags that cross threads are atomic, while networkFailed_ stays with the asking
 * thread.
 */
#include "framework/online/HttpObject.h"

#include "framework/core/ClockTime.h"
#include "framework/core/Config.h"
#include "framework/core/EOFException.h"
#include "framework/core/EncodeUtil.h"
#include "framework/core/Finally.h"
#include "framework/core/InterruptedException.h"
#include "framework/core/JCalendar.h"
#include "framework/core/JNumber.h"
#include "framework/core/JSystem.h"
#include "framework/core/JThread.h"
#include "framework/core/Log.h"
#include "framework/core/PeltaException.h"
#include "framework/core/StringUtil.h"
#include "framework/core/UiThread.h"
#include "framework/online/Http.h"
#include "framework/online/RetryDialog.h"
#include "framework/text/Language.h"
#include "platform/engine/WebRequest.h"

namespace pelta {
namespace {

constexpr int64_t TIMEOUT = 60'000;
constexpr int32_t MARK = 1'234'567'890;

// The platform's requests are made, asked and dropped on the UI thread. A worker that ends doesn't wait for
// it.
class Transfer {
public:
    Transfer(const std::string& url, const std::optional<Bytes>& send)
        : request_(UiThread::Run([&]() -> std::shared_ptr<platform::WebRequest> {
              // 2 * 60,000 ms / 1000 makes 120 seconds, against the 60 after which Receive throws.
              constexpr double Later = 2 * TIMEOUT / 1000; // who waits gives up first
              return send ? platform::WebRequest::Post(url, *send, Later)
                          : platform::WebRequest::Get(url, Later);
          })) {}
    ~Transfer() {
        JThread::Shelter untilItHasGone;
        // The request moves into the task, so that this thread is left without a reference to it.
        UiThread::Run([request = std::move(request_)] {}, false);
    }
    Transfer(const Transfer&) = delete;

    bool IsDone() const {
        return UiThread::Run([this] { return request_->IsDone(); });
    }
    // Both are fetched in one trip to the UI thread, as values that outlive the request.
    std::pair<String, Bytes> ErrorAndReply() const {
        return UiThread::Run([this] { return std::pair(ToUtf16(request_->Error()), request_->Reply()); });
    }

private:
    std::shared_ptr<platform::WebRequest> request_;
};

String Utf8(std::span<const uint8_t> bytes) {
    return ToUtf16({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
}

// Behind the two letters stands a separator, if anything follows.
std::span<const uint8_t> AfterStatus(std::span<const uint8_t> reply) {
    // "OK\n0,0" leaves "0,0". A bare "OK" has 2 bytes, and min keeps subspan within them, so
    // nothing is left.
    return reply.subspan(std::min<size_t>(reply.size(), 3));
}

} // namespace

std::vector<Bytes> HttpObject::Connect(StringView url, const std::optional<Bytes>& send, bool check,
                                       bool split, HttpOptions options) {
    // A copy, because the mark is added once, before the loop; each further try sends the same
    // bytes.
    std::optional<Bytes> body = send;
    if (body && options.Mark && Config::POST_MARK) {
        const auto mark = EncodeUtil::ToByteAry(MARK, true);
        body->insert(body->end(), mark.begin(), mark.end());
    }
    const String address = options.Https ? Http::GetHttpsUrl(url) : String(url);
    // Cleared before the first try only. An interruption that comes while the retry dialog is open
    // stays set, ends the next Receive before its first poll, and brings no further dialog, since
    // networkFailed_ is false by then.
    interrupted_ = false;
    for (bool asked = false;; asked = true) {
        try {
            return ConnectOnce(address, body, check, split);
        } catch (const std::exception&) {
            // Only a timeout or an error of the transfer sets networkFailed_. A refusal, a
            // malformed reply or an interruption goes straight to the caller.
            if (!options.Retry || !networkFailed_) {
                throw;
            }
            if (asked) {
                JThread::Sleep(500); // the next dialog is seen to be another one
            }
            if (!AskRetry(u"ネットワーク接続に失敗しました。", u"Failure to network connection. ")) {
                throw;
            }
        }
    }
}

// The address is taken by value, so that every try puts its own time stamp on the bare one.
std::vector<Bytes> HttpObject::ConnectOnce(String url, const std::optional<Bytes>& send, bool check,
                                           bool split) {
    // Without this, a refusal on the second try would still count as the network failure of the
    // first.
    networkFailed_ = false;
    if (url.find(u"get_score.php") != url.npos) {
        constexpr std::string_view NoScore = "OK\n0,0"; // the servers have no such script any more
        return {Bytes(NoScore.begin(), NoScore.end())};
    }
    {
        std::lock_guard guard(lock_);
        failure_ = {};
    }
    // Asked before the time stamp is added, after which the address can't be empty. The exception
    // itself waits for the try block, so that it is recorded too.
    const bool isSet = !url.empty();
    // "a.php" goes on with "?_ts=", "a.php?x=1" with "&_ts=".
    url += (url.find(u'?') == url.npos ? u"?" : u"&") + GetTimeStampParam();
    if (Config::TRACE_URL && Config::PRINT) {
        Log::Print(u"[URL] " + url.substr(0, url.find(u'?'))); // queries hold codes and passwords
    }
    try {
        if (!Config::INTERNET) {
            throw Exception(u"インターネット通信は無効です！。Config.INTERNETを確認してください。");
        }
        if (!isSet) {
            throw IOException(u"The server's address isn't set.");
        }
        const Bytes reply = Receive(url, send);
        if (!check) {
            return SplitReply(reply, split);
        }
        // The status test reads two bytes, so shorter replies end here. Without check, even an
        // empty one is passed on.
        if (reply.size() < 2) {
            throw IOException(Text(u"response ", reply.size(), u" bytes"));
        }
        if (reply[0] != 'O' || reply[1] != 'K') {
            Refuse(reply);
        }
        return SplitReply(AfterStatus(reply), split);
    } catch (const std::exception&) {
        std::lock_guard guard(lock_);
        failure_.Url = url;
        // Refuse may have stored the server's code already, and that one stays. A refusal with
        // code 0 would read as success, so it becomes HTTP_NG.
        if (failure_.Code == Http::HTTP_OK) {
            failure_.Code = Http::HTTP_NG;
        }
        throw;
    }
}

Bytes HttpObject::Receive(const String& url, const std::optional<Bytes>& send) {
    // Taken before the transfer exists, so the time until the UI thread has started it belongs to
    // the 60 seconds.
    const int64_t begin = JSystem::UptimeMillis();
    isConnect_ = true;
    Finally closed([this] { isConnect_ = false; });
    // Declared after closed and so destroyed before it: isConnect_ turns false last, on every way
    // out.
    Transfer transfer(ToUtf8(url), send);
    // The limit is looked at only while the reply is missing. One that is there at the next look
    // is taken, even if the time is up by then.
    while (!interrupted_ && !transfer.IsDone()) {
        if (JSystem::UptimeMillis() - begin >= TIMEOUT) {
            networkFailed_ = true;
            throw IOException(u"timeout");
        }
        JThread::Sleep(10);
    }
    if (interrupted_) {
        throw InterruptedException(u"interrupted");
    }
    auto [error, reply] = transfer.ErrorAndReply();
    if (!error.empty()) {
        networkFailed_ = true;
        throw IOException(error);
    }
    // reply is a structured binding, which a plain return would copy.
    return std::move(reply);
}

// NG, a separator, the code, a line feed, and words for the player with "|" between their lines. Anything
// else is mostly the page of a proxy or of a server that is being repaired: to the player, there is no
// connection.
void HttpObject::Refuse(std::span<const uint8_t> reply) {
    const String rest = Utf8(AfterStatus(reply));
    // Without a line feed, find gives npos, and min makes the whole rest the code's field.
    const size_t first = std::min(rest.find(u'\n'), rest.size());
    Failure failure;
    failure.Reply = Utf8(reply);
    // For "NG\n-5\nBusy|Wait" the rest is "-5\nBusy|Wait": first is 2, the code is -5, and the
    // words become two lines.
    if (auto code = JInteger::TryParse(StringView(rest).substr(0, first))) {
        failure.Code = *code;
        if (first < rest.size()) {
            // Without a second line feed, npos makes the length too large and substr stops at the
            // end. With one, what follows it is left out.
            const size_t second = rest.find(u'\n', first + 1);
            failure.Text = StringUtil::Replace(rest.substr(first + 1, second - first - 1), u"|", u"\n");
        }
    } else {
        failure.Code = Http::HTTP_NG;
        // For a reply that isn't an NG, Text stays empty, and GetErrorText then gives its words
        // about the connection.
        if (failure.Reply.starts_with(u"NG")) {
            failure.Text = rest; // its tags would be taken for those of texts
            std::ranges::replace(failure.Text, u'<', u'(');
            std::ranges::replace(failure.Text, u'>', u')');
            std::ranges::replace(failure.Text, u'\n', u' ');
        }
    }
    Log::Print(Text(u"Http\t\t[error]", failure.Code, u":", failure.Text));
    // Copied, because failure is moved away before the exception needs the words.
    const String text = failure.Text;
    {
        std::lock_guard guard(lock_);
        failure_ = std::move(failure);
    }
    throw PeltaException(u"http error", text);
}

std::vector<Bytes> HttpObject::SplitReply(std::span<const uint8_t> reply, bool split) {
    // Without split there is exactly one part, even for an empty reply; the shorter Connect relies
    // on that when it takes front().
    if (!split) {
        return {Bytes(reply.begin(), reply.end())};
    }
    std::vector<Bytes> parts;
    // A length of 2, two bytes and a length of 0 make two parts, the second one empty. An empty
    // reply makes none.
    while (!reply.empty()) {
        if (reply.size() < 4) {
            throw EOFException(u"The reply ends inside a length.");
        }
        const int32_t length = EncodeUtil::ByteAryTo<int32_t>(reply, true);
        reply = reply.subspan(4);
        if (length < 0 || size_t(length) > reply.size()) {
            throw EOFException(u"The reply ends inside a part.");
        }
        parts.emplace_back(reply.begin(), reply.begin() + length);
        reply = reply.subspan(size_t(length));
    }
    return parts;
}

// The request notices it when it looks for its reply the next time.
void HttpObject::Interrupt() {
    interrupted_ = true;
    std::lock_guard guard(lock_);
    failure_.Url.clear();
    failure_.Code = Http::HTTP_NG;
}

int32_t HttpObject::GetErrorCode() const {
    std::lock_guard guard(lock_);
    return failure_.Code;
}

String HttpObject::GetErrorText() const {
    {
        // The lock ends with this block, so it isn't held while Language looks for the words.
        std::lock_guard guard(lock_);
        if (!failure_.Text.empty()) {
            return failure_.Text;
        }
    }
    return Language::Japanese()
               ? Language::TranslateText(u"通信を許可し電波状況<br>を確認して下さい", false)
               : u"Make sure to allow connection to network and<br>check your signal quality.";
}

String HttpObject::GetErrorText2() const {
    std::lock_guard guard(lock_);
    return failure_.Reply;
}

String HttpObject::GetErrorUrl() const {
    std::lock_guard guard(lock_);
    return failure_.Url;
}

int32_t HttpObject::PopErrorCode() {
    std::lock_guard guard(lock_);
    return std::exchange(failure_.Code, Http::HTTP_OK);
}

String HttpObject::PopErrorText() {
    // GetErrorText locks by itself, and one thread can't take lock_ twice. Only the text is
    // forgotten; code and address stay until their own Pop.
    const String text = GetErrorText();
    std::lock_guard guard(lock_);
    failure_.Text.clear();
    return text;
}

String HttpObject::PopErrorUrl() {
    std::lock_guard guard(lock_);
    return std::exchange(failure_.Url, String());
}

String HttpObject::GetTimeStampParam() {
    JCalendar now;
    now.SetTimeInMillis(ClockTime::GetTime());
    return u"_ts=" + now.GetString(u"[YYYY][MM][DD][HH][mm][ss]");
}

} // namespace pelta
