/*
 * Queues page views, stores the queue and sends it hit by hit on a thread of its own. Before Setup
 * has set its flag, tracking and dispatching do nothing; Setup then restores the stored queue or
 * counts the installation, and dispatches. TrackPageView only appends and stores, so sending waits
 * for DispatchPageView. The sending thread takes a hit from the queue only after Send has
 * returned, and stores the queue after each success or failure. One mutex guards the queue and the
 * flag of the running sender.
 */
#include "framework/bridge/AnalyticsTracker.h"

#include <openssl/rand.h>

#include <atomic>
#include <deque>
#include <mutex>

#include "framework/bridge/PeltaPlugin.h"
#include "framework/core/ClockTime.h"
#include "framework/core/Config.h"
#include "framework/core/JLocale.h"
#include "framework/core/JNumber.h"
#include "framework/core/JRandom.h"
#include "framework/core/JThread.h"
#include "framework/core/Log.h"
#include "framework/core/StringUtil.h"
#include "framework/core/Types.h"
#include "framework/core/UiThread.h"
#include "framework/storage/PlayerPrefs.h"

namespace pelta {
namespace {

constexpr StringView ANALYTICS_KEY = u"_AnalyticsTracker";
constexpr StringView INSTALL_ID = u"UA-64190315-7";

struct Hit {
    String Url;
    int32_t Retry; // failures so far
    int64_t Date;
};

std::atomic<bool> isSetup = false;
std::mutex lock;      // guards what follows; nothing is sent or stored under it
std::deque<Hit> hits; // oldest first; the sender alone takes them away
bool sending = false;

// Percent-encodes all but letters, digits and four signs, as addresses want it.
String Encode(StringView text) {
    String encoded;
    for (const char c : ToUtf8(text)) {
        const bool stays = (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') ||
                           c == '-' || c == '.' || c == '_' || c == '~';
        constexpr char16_t Digits[] = u"0123456789ABCDEF";
        if (stays) {
            encoded += char16_t(c);
        } else {
            // The cast keeps a byte from 0x80 up from becoming a negative index. 0xE7 takes digits
            // 14 and 7 and becomes "%E7".
            encoded += {u'%', Digits[uint8_t(c) >> 4], Digits[c & 15]};
        }
    }
    return encoded;
}

// Page views of one player can't be told from those of others: each has a random UUID of its own.
String MakeClientId() {
    std::array<uint8_t, 16> bytes;
    if (RAND_bytes(bytes.data(), int(bytes.size())) != 1) {
        throw Exception(u"There is no randomness for an id.");
    }
    // A random UUID carries its version, 4, in the high half of byte 6 and the bits 10 at the top
    // of byte 8. 0xFF becomes 0x4F in the first and 0xBF in the second.
    bytes[6] = (bytes[6] & 0x0F) | 0x40;
    bytes[8] = (bytes[8] & 0x3F) | 0x80;
    String id;
    for (size_t i = 0; i < bytes.size(); i++) {
        // Hyphens before bytes 4, 6, 8 and 10 give groups of 8, 4, 4, 4 and 12 digits, as long as
        // each byte fills two.
        id += i == 4 || i == 6 || i == 8 || i == 10 ? u"-" : u"";
        id += StringUtil::FormatString(RadixText(bytes[i], 16), 2, u'0');
    }
    return id;
}

String MakeUrl(StringView id, StringView page) {
    const String package = PeltaPlugin::GetPackageName();
    // Of the package only the last part is sent as the name: "com.example.game" gives "game".
    // Without a dot, npos + 1 is 0 and the whole name stays.
    return Text(AnalyticsTracker::COLLECT_SERVER, u"?&v=1&tid=", id, u"&cid=", MakeClientId(),
                u"&t=pageview&dl=", Encode(Config::SITE_SERVER), u"&an=",
                package.substr(package.rfind(u'.') + 1), u"&dp=", Encode(page), u"&z=", JRandom().NextInt());
}

// "1" and the hits as lines "address\tretries\tdate". The first start has stored nothing yet, not even the
// "1".
void Save() {
    try {
        // The text is built on the UI thread as well, not before it. When two threads save at
        // once, the later store therefore also has the later queue.
        UiThread::Run([] {
            String text = u"1";
            {
                std::lock_guard guard(lock);
                for (const Hit& hit : hits) {
                    // The first hit follows the "1" directly, without a line break, which is why
                    // Load cuts off just one character.
                    text += Text(text.size() > 1 ? u"\n" : u"", hit.Url, u"\t", hit.Retry, u"\t", hit.Date);
                }
            }
            PlayerPrefs::SetString(ANALYTICS_KEY, text);
            PlayerPrefs::Save();
        });
    } catch (const std::exception& error) {
        Log::Info(ANALYTICS_KEY, error); // the hits are still sent by this run
    }
}

// The text must not be empty, or substr throws. Setup gives an empty one to CountInstallation
// instead.
void Load(StringView stored) {
    for (const String& line : StringUtil::Split(stored.substr(1), u"\n", true)) {
        const std::vector<String> fields = StringUtil::Split(line, u"\t");
        Hit hit{At(fields, 0), JInteger::ParseInt(At(fields, 1)), JLong::ParseLong(At(fields, 2))};
        // The set-up flag is already true here, so other threads may be appending meanwhile.
        std::lock_guard guard(lock);
        hits.push_back(std::move(hit));
    }
}

void CountInstallation(StringView referrer) {
    // A referrer is counted in every build, a missing one only in an Android build that is neither
    // the editor's nor for debugging.
    if (!referrer.empty()) {
        AnalyticsTracker::TrackPageView(true, INSTALL_ID, {u"referrer", String(referrer)});
    } else if (!Config::ENGINE_EDITOR && !Config::DEBUG && Config::APPLI_TYPE == Config::APPLITYPE_ANDROID) {
        AnalyticsTracker::TrackPageView(true, INSTALL_ID, {u"noreferrer", JLocale::GetDefault().ToString()});
    }
    // Stores at least the "1", even if nothing was counted. Otherwise the next start would find no
    // text and take itself for the installation.
    Save();
}

// The next hit. Without one, the sender has ended.
std::optional<Hit> Next() {
    std::lock_guard guard(lock);
    // The check and the flag change under one lock. A hit that is appended after the sender found
    // nothing meets a cleared flag, so the next dispatch starts a new thread.
    sending = !hits.empty();
    return sending ? std::optional(hits.front()) : std::nullopt;
}

void Run() {
    while (const std::optional<Hit> hit = Next()) {
        try {
            AnalyticsTracker::Send(hit->Url);
        } catch (const std::exception& error) {
            Log::Info(ANALYTICS_KEY, error);
            {
                std::lock_guard guard(lock);
                // The front is still the hit that failed, as other threads append only at the
                // back.
                hits.front().Retry++;
            }
            Save();
            // Save takes the lock itself, so it's released before and taken again here. The flag
            // stays set until the failure is stored, which keeps a second sender from starting.
            // The hits then wait for the next dispatch.
            std::lock_guard guard(lock);
            sending = false;
            return;
        }
        {
            std::lock_guard guard(lock);
            hits.pop_front();
        }
        Save();
    }
}

} // namespace

void AnalyticsTracker::Setup(StringView installReferrer) {
    // The exchange lets only one call through, even when threads compete. Without a server the
    // flag stays false, so nothing is queued either.
    if (COLLECT_SERVER.empty() || isSetup.exchange(true)) {
        return;
    }
    try {
        const String stored = PlayerPrefs::GetString(ANALYTICS_KEY);
        stored.empty() ? CountInstallation(installReferrer) : Load(stored);
        DispatchPageView();
    } catch (const std::exception& error) {
        Log::Info(ANALYTICS_KEY, error); // the game starts all the same
    }
}

void AnalyticsTracker::TrackPageView(bool packageName, StringView id, const std::vector<String>& parts) {
    if (!isSetup) {
        return;
    }
    // The parts "referrer" and "x" give "/referrer/x", and with the package
    // "/com.example.game/referrer/x".
    String page = StringUtil::Join(u"/", parts);
    page.insert(0, page.starts_with(u'/') ? u"" : u"/");
    if (packageName) {
        page.insert(0, u"/" + PeltaPlugin::GetPackageName());
    }
    Hit hit{MakeUrl(id, page), 0, ClockTime::GetTime()};
    {
        std::lock_guard guard(lock);
        hits.push_back(std::move(hit));
    }
    Save();
}

void AnalyticsTracker::DispatchPageView() {
    std::lock_guard guard(lock);
    if (isSetup && !hits.empty() && !sending && !Config::ENGINE_EDITOR) {
        // The new thread's first step needs this lock, so it can't clear the flag before it is set
        // below. If the start throws, the flag stays false and a later call can try again.
        JThread(Run).Start();
        sending = true;
    }
}

} // namespace pelta
