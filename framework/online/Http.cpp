#include "framework/online/Http.h"

#include <algorithm>
#include <list>

#include "framework/bridge/PeltaPlugin.h"
#include "framework/core/Config.h"
#include "framework/core/Finally.h"
#include "framework/core/JThread.h"
#include "framework/core/StringUtil.h"
#include "framework/core/UiThread.h"
#include "framework/online/Servers.h"

namespace pelta {
namespace {

// A thread and its latest request.
struct HttpThread {
    JThread Thread;
    std::shared_ptr<HttpObject> Http;
    bool Connecting;
};

constexpr size_t MostThreads = 20; // beyond that, those whose last request is the oldest are forgotten

std::mutex lock;               // nothing waits for another thread under it
std::list<HttpThread> threads; // the one that asked last is the first

// Notes the calling thread's latest request, in front of all others.
void Note(const std::shared_ptr<HttpObject>& http, bool connecting) {
    const JThread self = JThread::CurrentThread();
    std::lock_guard guard(lock);
    std::erase_if(threads, [&](const HttpThread& entry) { return entry.Thread == self; });
    threads.push_front({self, http, connecting});
    for (auto entry = threads.end(); threads.size() > MostThreads && entry != threads.begin();) {
        --entry;
        if (!entry->Connecting) {
            entry = threads.erase(entry);
        }
    }
}

// The calling thread's request. A thread that has made none asks for others', whose work has ended; so does
// the UI thread, because screens tell of what workers do.
std::shared_ptr<HttpObject> Last() {
    const bool isScreen = UiThread::HasBegun() && UiThread::IsCurrent();
    const JThread self = isScreen ? JThread() : JThread::CurrentThread();
    std::lock_guard guard(lock);
    auto found = std::ranges::find(threads, self, &HttpThread::Thread);
    if (found == threads.end()) {
        found = std::ranges::find(threads, false, &HttpThread::Connecting);
    }
    if (found == threads.end()) {
        found = threads.begin();
    }
    return found == threads.end() ? nullptr : found->Http;
}

template <class R> R Ask(R (HttpObject::*question)() const) {
    const std::shared_ptr<HttpObject> http = Last();
    return http ? (*http.*question)() : R();
}
template <class R> R Ask(R (HttpObject::*question)()) {
    const std::shared_ptr<HttpObject> http = Last();
    return http ? (*http.*question)() : R();
}

} // namespace

std::vector<Bytes> Http::Connect(StringView url, const std::optional<Bytes>& send, bool check, bool split,
                                 HttpOptions options) {
    const auto http = std::make_shared<HttpObject>();
    Note(http, true);
    Finally ended([&] { Note(http, false); });
    if (Config::DEBUG && UiThread::IsCurrent()) {
        PeltaPlugin::ShowToast(Text(u"UIスレッドで通信が行われました。\niOS版ではフリーズします。\n", url),
                               0);
    }
    return http->Connect(url, send, check, split, options);
}

void Http::Interrupt() {
    std::lock_guard guard(lock);
    for (const HttpThread& thread : threads) {
        if (thread.Connecting) {
            thread.Http->Interrupt();
        }
    }
}

int32_t Http::GetErrorCode() {
    return Ask(&HttpObject::GetErrorCode);
}
String Http::GetErrorText() {
    return Ask(&HttpObject::GetErrorText);
}
String Http::GetErrorText2() {
    return Ask(&HttpObject::GetErrorText2);
}
String Http::GetErrorUrl() {
    return Ask(&HttpObject::GetErrorUrl);
}
int32_t Http::PopErrorCode() {
    return Ask(&HttpObject::PopErrorCode);
}
String Http::PopErrorText() {
    return Ask(&HttpObject::PopErrorText);
}
String Http::PopErrorUrl() {
    return Ask(&HttpObject::PopErrorUrl);
}

String Http::GetHttpsUrl(StringView url) {
    if (!Config::HTTPS) {
        return String(url);
    }
    String moved(url);
    for (const auto& [before, now] : Servers::HTTP_TO_HTTPS) {
        if (!before.empty()) {
            moved = StringUtil::Replace(moved, before, now);
        }
    }
    return StringUtil::Replace(moved, u"http://", u"https://");
}

} // namespace pelta
