#include "framework/online/ConnectBatching.h"

#include <unicode/regex.h>

#include <algorithm>
#include <atomic>
#include <mutex>

#include "framework/core/JNumber.h"
#include "framework/core/JSystem.h"
#include "framework/core/Log.h"
#include "framework/core/StreamUtil.h"
#include "framework/core/StringUtil.h"
#include "framework/core/URLEncoder.h"
#include "framework/core/UiThread.h"
#include "framework/online/PeltaBase.h"
#include "framework/online/Servers.h"
#include "framework/storage/Encrypter.h"
#include "framework/storage/PlayerPrefs.h"

namespace pelta {
namespace {

constexpr StringView PREF_BATCH = u"BATCH_CONNECTION";

struct Command {
    String Url, Readable;
    std::optional<Bytes> Send;
    std::optional<Bytes> Result; // the reply, until it is handed out
};

struct Pattern {
    bool Keep; // also when a start doesn't ask
    std::shared_ptr<const icu::RegexPattern> Script;

    bool Matches(const Command& command) const {
        UErrorCode error = U_ZERO_ERROR;
        const icu::UnicodeString text(command.Readable.data(), int32_t(command.Readable.size()));
        const std::unique_ptr<icu::RegexMatcher> matcher(Script->matcher(text, error));
        return U_SUCCESS(error) && matcher->find();
    }
};

// What can be asked before anything else is known.
constexpr StringView BuiltIn[] = {
    u"login\\.php\\?userid=[0-9]+",
    u"counter\\.php\\?values=boot\\+1&",
    u"appli\\.php\\?mode=update",
    u"regist_friend\\.php",
    u"friend_get\\.php",
    u"arena_log\\.php\\?mode=list",
    u"gamedata\\.php\\?mode=get",
    u"1\tlineup\\.php\\?mode=list",
    u"friend_random\\.php",
};

std::atomic<bool> running = false;
std::mutex lock; // guards the rest
std::vector<Pattern> patterns;
std::vector<Command> known; // noted by the last start
std::vector<Command> noted; // by this one
std::vector<String> asked;  // for the log

// "KEY\tEXPRESSION" or the expression alone. Only whole words match.
Pattern MakePattern(StringView entry) {
    const size_t tab = entry.find(u'\t');
    const int32_t key = tab == entry.npos ? 0 : JInteger::ParseInt(entry.substr(0, tab));
    const String words = Text(u"\\b", entry.substr(tab + 1), u"\\b");
    UErrorCode error = U_ZERO_ERROR;
    std::shared_ptr<const icu::RegexPattern> script(
        icu::RegexPattern::compile(icu::UnicodeString(words.data(), int32_t(words.size())), 0, error));
    if (U_FAILURE(error)) {
        throw ArgumentException(words);
    }
    return {(key & 1) != 0, std::move(script)};
}

// Addresses carry user ids and passwords, which the log mustn't.
StringView ScriptName(StringView url) {
    url = url.substr(0, url.find(u'?'));
    return url.substr(url.rfind(u'/') + 1);
}

// The address with its query as it was before it was scrambled, less what all requests have.
String DecodeUrl(StringView url) {
    String plain(url);
    if (const size_t at = plain.find(u"_1="); at != plain.npos) {
        const size_t end = std::min(plain.find(u'&', at), plain.size());
        Bytes query =
            Base64::Decode(URLDecoder::Decode(plain.substr(at + 3, end - at - 3))).value_or(Bytes());
        Encrypter::Decode(query, Servers::QUERY_KEY);
        plain.replace(at, end - at, ToUtf16({reinterpret_cast<const char*>(query.data()), query.size()}));
    }
    plain = URLDecoder::Decode(plain);
    const size_t question = std::min(plain.find(u'?'), plain.size());
    std::vector<String> parameters;
    for (String& parameter : StringUtil::Split(plain.substr(std::min(question + 1, plain.size())), u"&")) {
        const bool common =
            parameter.starts_with(u"_2=") || parameter.starts_with(u"hl=") || parameter.starts_with(u"log=");
        if (!common && std::ranges::find(parameters, parameter) == parameters.end()) {
            parameters.push_back(std::move(parameter));
        }
    }
    return Text(plain.substr(0, question), u"?", StringUtil::Join(u"&", parameters));
}

// A count, and for each command its address, in the preference also the readable one, and its body.
Bytes Write(std::span<const Command> commands, bool readable) {
    ByteArrayOutputStream os;
    StreamUtil::WriteInt(os, int32_t(commands.size()));
    for (const Command& command : commands) {
        StreamUtil::WriteString(os, command.Url);
        if (readable) {
            StreamUtil::WriteString(os, command.Readable);
        }
        StreamUtil::WriteBlock(os, command.Send);
    }
    return os.ToByteArray();
}

std::vector<Command> ReadPreference() {
    std::vector<Command> commands;
    const String text = UiThread::Run([] { return PlayerPrefs::GetString(PREF_BATCH); });
    if (text.empty()) {
        return commands;
    }
    try {
        ByteArrayInputStream stream(Base64::Decode(text).value_or(Bytes()));
        for (int32_t count = StreamUtil::ReadInt(stream); count > 0; count--) {
            Command command;
            command.Url = StreamUtil::ReadString(stream).value_or(u"");
            command.Readable = StreamUtil::ReadString(stream).value_or(u"");
            command.Send = StreamUtil::ReadBlock(stream);
            commands.push_back(std::move(command));
        }
    } catch (const std::exception& error) {
        Log::Info(PREF_BATCH, error); // the start asks for everything by itself
        commands.clear();
    }
    return commands;
}

void AskAll(std::vector<Command>& commands) {
    const int64_t begin = JSystem::UptimeMillis();
    const Bytes post = Write(commands, false);
    const std::vector<Bytes> replies =
        PeltaBase::HttpConnect(PeltaBase::GetInstance().MakeUrl(u"batch.php", post), post, true, true);
    String log = Text(u"通信バッチの実行結果(", JSystem::UptimeMillis() - begin, u"ms)");
    for (size_t i = 0; i < std::min(commands.size(), replies.size()); i++) {
        commands[i].Result = replies[i];
        log += Text(u"\n", i, u"\t", ScriptName(commands[i].Url), u"\t", replies[i].size());
    }
    Log::Print(log);
}

// Notes the request for the next start, and takes the reply that the last one provided for.
std::optional<Bytes> Take(StringView url, const std::optional<Bytes>& send) {
    const auto same = [&](const Command& command) { return command.Url == url && command.Send == send; };
    std::lock_guard guard(lock);
    if (std::ranges::none_of(noted, same)) {
        Command command{String(url), DecodeUrl(url), send, std::nullopt};
        const bool matches =
            std::ranges::any_of(patterns, [&](const Pattern& pattern) { return pattern.Matches(command); });
        asked.push_back(Text(matches ? u"○" : u"×", u"\t", ScriptName(url)));
        if (matches) {
            noted.push_back(std::move(command));
        }
    }
    const auto found =
        std::ranges::find_if(known, [&](const Command& command) { return command.Result && same(command); });
    return found == known.end() ? std::nullopt : std::exchange(found->Result, std::nullopt);
}

} // namespace

void ConnectBatching::Start(std::span<const String> extCgiList) {
    if (PeltaBase::OfflineMode) {
        return;
    }
    running = false;
    std::vector<Pattern> scripts;
    std::ranges::transform(BuiltIn, std::back_inserter(scripts), MakePattern);
    std::ranges::transform(extCgiList, std::back_inserter(scripts), MakePattern);
    std::vector<Command> commands = ReadPreference();
    if (!commands.empty()) {
        AskAll(commands);
    }
    std::lock_guard guard(lock);
    patterns = std::move(scripts);
    known = std::move(commands);
    noted.clear();
    asked.clear();
    running = true;
}

void ConnectBatching::End() {
    if (!running.exchange(false)) {
        return;
    }
    std::unique_lock guard(lock);
    for (const Pattern& pattern : patterns) {
        const auto matches = [&](const Command& command) { return pattern.Matches(command); };
        const auto before = std::ranges::find_if(known, matches);
        if (pattern.Keep && before != known.end() && std::ranges::none_of(noted, matches)) {
            noted.push_back(*before);
        }
    }
    const String text = Base64::Encode(Write(noted, true));
    const String log = Text(u"バッチ記録\t接続先\n", StringUtil::Join(u"\n", asked));
    guard.unlock();
    UiThread::Run([&] {
        PlayerPrefs::SetString(PREF_BATCH, text);
        PlayerPrefs::Save();
    });
    Log::Print(log);
}

std::optional<std::vector<Bytes>> ConnectBatching::Regist(StringView url, const std::optional<Bytes>& send,
                                                          bool check, bool split) {
    if (!running || PeltaBase::OfflineMode || url.find(u".php") == url.npos) {
        return std::nullopt;
    }
    const std::optional<Bytes> reply = Take(url, send);
    if (!reply) {
        return std::nullopt;
    }
    if (!check) {
        return HttpObject::SplitReply(*reply, split);
    }
    if (reply->size() < 2 || (*reply)[0] != 'O' || (*reply)[1] != 'K') {
        return std::nullopt; // asked by itself, it may be answered
    }
    return HttpObject::SplitReply(std::span(*reply).subspan(std::min<size_t>(reply->size(), 3)), split);
}

} // namespace pelta
