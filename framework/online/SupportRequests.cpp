/*
 * Exchanges files with the support server and speaks to the language pack script. SpOut turns a
 * text about the device and the data into a list of pieces and sends them one request after the
 * other; SpIn asks for a file's size first and then fetches it by position and length. Both build
 * on the address from URL_SP, which throws while no server is set. The language pack calls use the
 * common server instead, through PeltaBase::Connect or, for the page, the browser.
 */
#include "framework/online/SupportRequests.h"

#include "framework/app/Canvas.h"
#include "framework/app/IApplication.h"
#include "framework/app/UIException.h"
#include "framework/bridge/PeltaPlugin.h"
#include "framework/core/ActionReplay.h"
#include "framework/core/Config.h"
#include "framework/core/JCalendar.h"
#include "framework/core/JLocale.h"
#include "framework/core/JNumber.h"
#include "framework/core/Progress.h"
#include "framework/core/StringUtil.h"
#include "framework/core/Try.h"
#include "framework/core/URLEncoder.h"
#include "framework/online/Http.h"
#include "framework/online/ScriptQuery.h"
#include "framework/online/Servers.h"

namespace pelta {
namespace {

constexpr size_t PieceSize = 1 << 20;

// The total must not be 0. SpOut has at least the info piece to count, and the loop in SpIn runs
// only for a size above 0.
void Tell(Progress* progress, size_t done, size_t all) {
    if (progress) {
        progress->Value = int32_t(done * 100 / all);
    }
}

String DeviceName() {
    const bool known = Config::ENGINE_EDITOR || Config::APPLI_TYPE == Config::APPLITYPE_ANDROID;
    return known ? PeltaPlugin::GetModel() : u"iOS";
}

// "login" for ".../login.php?a=1"
StringView ScriptName(StringView url) {
    // Without a query, find gives npos and substr takes everything. Without a slash, rfind gives
    // npos, and npos + 1 wraps to 0, so the name starts at the front.
    const StringView path = url.substr(0, url.find(u'?'));
    const StringView file = path.substr(path.rfind(u'/') + 1);
    return file.substr(0, file.rfind(u'.'));
}

String MakeInformation(StringView infomation, const std::exception* error) {
    String text =
        Text(u"dev=", Config::GetPlatform(), u"[", DeviceName(), u"]\nver=", Config::APPLI_VERSION, u"\n");
    if (const String userId = PeltaBase::GetInstance().GetUserId(); !userId.empty()) {
        text += Text(u"userid=", userId, u"\n");
    }
    text += Text(u"locale=", JLocale::GetDefault().ToString(), u"\n", infomation);
    // The caller's text may lack its last line break; without one the error would run on in the
    // same line.
    if (!text.ends_with(u'\n')) {
        text += u'\n';
    }
    return error ? Text(text, u"error=", SupportRequests::ErrorFacts(*error)) : text;
}

// "(2024.01.05_09.30.07)" and what the player calls it
String UploadName(StringView name) {
    String label(name);
    // Trimming works on the ends alone, so these characters are taken out wherever they stand in
    // the name.
    std::erase_if(label,
                  [](char16_t unit) { return StringView(u"\b\r\n\t").find(unit) != StringView::npos; });
    const StringView trimmed = StringUtil::Trim(label);
    // The blank is encoded along with the name. A name of nothing but blanks leaves just the time.
    return Text(JCalendar().GetString(u"([YYYY].[MM].[DD]_[HH].[mm].[ss])"),
                trimmed.empty() ? String() : URLEncoder::Encode(Text(u" ", trimmed)));
}

// None: there is no such file.
std::optional<size_t> AskSize(StringView url) {
    const String reply = JString::New(Http::Connect(Text(url, u"&size=1"), std::nullopt, false));
    if (const auto size = JInteger::TryParse(reply); size && *size >= 0) {
        return size_t(*size);
    }
    // A number from 0 up was the size. Of the other replies only "NG" with this code on the second
    // line means that there is no file; the rest are errors, so that a server in trouble isn't
    // taken for a missing file.
    constexpr int32_t NotFound = -200;
    const std::vector<String> lines = StringUtil::Split(reply, u"\n");
    if (lines.size() > 1 && lines[0] == u"NG" && JInteger::TryParse(lines[1]) == NotFound) {
        return std::nullopt;
    }
    throw IOException(u"The server doesn't tell the file's size.");
}

// The page about language packs knows them by such names.
String WithoutBlanks(StringView name) {
    String out(name);
    // U+3000 is the wide blank of Japanese text.
    std::erase_if(out, [](char16_t unit) { return unit == u' ' || unit == u'\u3000'; });
    return out;
}

String LangPackScript(QueryParameters query) {
    return ScriptQuery(PeltaBase::GetInstance().GetCommonServer() + u"com/cgi/langpack.php", query);
}

} // namespace

String SupportRequests::URL_SP() {
    const String& server = Servers::SUPPORT;
    if (server.empty()) {
        throw IOException(u"The server's address isn't set.");
    }
    const bool debug = Config::DEBUG || ActionReplay::Mode() != ActionReplay::Modes::None;
    // A server name without a scheme gets https, one with a scheme keeps it. The query is already
    // begun, so callers add their parameters with an ampersand.
    return Text(server.find(u"://") == server.npos ? u"https://" : u"", server, u"R5wnQe2b/",
                debug ? u"save_debug.php" : u"save.php", u"?pid=", Config::PID, u"&ver=",
                Config::APPLI_VERSION);
}

String SupportRequests::ErrorFacts(const std::exception& error) {
    String facts;
    // A failed request to ".../login.php?a=1" with code 404 puts "login,404" on the first line,
    // above the error's own text.
    if (const String url = Http::GetErrorUrl(); !url.empty()) {
        facts = Text(ScriptName(url), u",", Http::GetErrorCode(), u"\n");
    }
    facts += ErrorText(error);
    const auto* failure = dynamic_cast<const UIException*>(&error);
    return failure ? Text(facts, u",", failure->GetStatus()) : facts;
}

// The info piece comes first, also when there is no data. With pieces of 1048576 bytes, 2500000
// bytes become positions 0 and 1 in full and position 2 with 402848. The piece size must be above
// 0, or the data would never get shorter.
std::vector<SupportRequests::SpTask>
SupportRequests::CutIntoPieces(StringView infomation, std::span<const uint8_t> data, size_t pieceSize) {
    std::vector<SpTask> tasks = {{u"info", StringEx::GetBytes(infomation)}};
    for (int32_t position = 0; !data.empty(); position++) {
        const auto piece = data.first(std::min(pieceSize, data.size()));
        tasks.push_back({u"save", Bytes(piece.begin(), piece.end()), position});
        data = data.subspan(piece.size());
    }
    return tasks;
}

std::vector<SupportRequests::SpTask> SupportRequests::MakeSendDataTask(const std::optional<Bytes>& data,
                                                                       StringView infomation,
                                                                       const std::exception* error) {
    return CutIntoPieces(MakeInformation(infomation, error),
                         data ? std::span(*data) : std::span<const uint8_t>(), PieceSize);
}

void SupportRequests::SpOut(const Bytes& data, StringView name, StringView infomation,
                            const std::exception* error, Progress* progress) {
    Tell(progress, 0, 1);
    // The upload name contains the current time, so it is made once before the loop. Made anew for
    // each request, it could differ from piece to piece, and they would no longer belong together.
    const String package = IApplication::GetPackageName(), uploadName = UploadName(name);
    const String url = Text(URL_SP(), error ? u"&err=1" : u"", u"&pkg=", package);
    const std::vector<SpTask> tasks =
        MakeSendDataTask(data, Text(u"pkg=", package, u"\n", infomation), error);
    for (size_t i = 0; i < tasks.size(); i++) {
        Http::Connect(
            Text(url, u"&file=", tasks[i].File, u"&index=", tasks[i].Position, u"&name=", uploadName),
            tasks[i].Data, true);
        Tell(progress, i + 1, tasks.size());
    }
}

// Without a file the loop is skipped and the result is empty; a file of 0 bytes looks the same to
// the caller.
Bytes SupportRequests::SpIn(StringView code, Progress* progress) {
    Tell(progress, 0, 1);
    const String script = URL_SP();
    const String file = code.empty() ? u"save.bin" : URLEncoder::Encode(Text(code, u".bin"));
    const String url = Text(script, u"&load=", file);
    const std::optional<size_t> size = AskSize(url);
    Bytes data;
    while (size && data.size() < *size) {
        // The bytes already here are the next position. For a file of 2500000 bytes the third
        // request asks for pos=2097152 and len=402848.
        const size_t length = std::min(PieceSize, *size - data.size());
        const Bytes piece =
            Http::Connect(Text(url, u"&pos=", data.size(), u"&len=", length), std::nullopt, false);
        if (piece.size() != length) { // a refusal is short, too
            throw IOException(Text(u"wanted ", length, u" bytes, got ", piece.size()));
        }
        data.insert(data.end(), piece.begin(), piece.end());
        Tell(progress, data.size(), *size);
    }
    // Reached only after the last piece has arrived, since a piece of the wrong length throws. The
    // file fetched without a code, save.bin, is left on the server, and debug builds delete
    // nothing.
    if (size && !code.empty() && !Config::DEBUG) {
        // The player has the file, whatever becomes of the server's.
        Try(u"SpIn", [&] { Http::Connect(Text(script, u"&delete=", file), std::nullopt, true); });
    }
    return data;
}

bool SupportRequests::ConnectLangPackCheck(StringView file, int32_t ver, int32_t hash) {
    const Bytes reply = PeltaBase::Connect(LangPackScript({{u"mode", u"check"},
                                                           {u"file", file},
                                                           {u"ver", NumberText(int64_t(ver))},
                                                           {u"hash", NumberText(int64_t(hash))}}));
    return JInteger::Parse(JString::New(reply)) == 1;
}

void SupportRequests::ConnectLangPackSet(StringView file, int32_t ver, int32_t hash, StringView data) {
    PeltaBase::Connect(LangPackScript({{u"mode", u"set"},
                                       {u"file", file},
                                       {u"ver", NumberText(int64_t(ver))},
                                       {u"hash", NumberText(int64_t(hash))}}),
                       StringEx::GetBytes(data));
}

void SupportRequests::ConnectLangPackWeb(StringView file, StringView copyFile) {
    const String server = PeltaBase::GetInstance().GetCommonServer();
    // Without a common server there is no page to open, and the call ends quietly, unlike URL_SP.
    if (server.empty()) {
        return;
    }
    Canvas::OpenBrowser(Text(server, u"com/cgi/langpack.php?file=", WithoutBlanks(file),
                             copyFile.empty() ? u"" : u"&file2=", WithoutBlanks(copyFile)));
}

std::vector<Bytes> SupportRequests::ConnectLangPackLib() {
    // The empty source language leaves "from" out of the query; the target is the device's own
    // locale.
    return ConnectLangPackLib(u"", JLocale::GetDefault().ToString());
}

std::vector<Bytes> SupportRequests::ConnectLangPackLib(StringView fromLang, StringView toLang) {
    return PeltaBase::Connect(LangPackScript({{u"mode", u"lib"}, {u"from", fromLang}, {u"lang", toLang}}),
                              std::nullopt, true);
}

} // namespace pelta
