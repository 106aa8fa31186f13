/*
 * Builds the addresses of four scripts and of data files from two folders and a table of scripts,
 * and fetches them. The methods that end in URL take the script from GetCgiUrl and append
 * MakeQuery's pieces; their namesakes pass the result to Http::Connect. URL_CGI and URL_DAT have
 * to be filled in by the caller, as OfFirstVersion leaves them empty.
 */
#include "game/online/ScoreScripts.h"

#include "framework/online/Http.h"

namespace game {

using namespace pelta;

ScoreScripts ScoreScripts::OfFirstVersion() {
    ScoreScripts scripts;
    size_t number = 0;
    // The order has to match the CGI_ constants, which index CGI: regist lands at 0, get_score at
    // 3.
    for (const StringView script : {u"regist", u"ranking", u"regist_score", u"get_score"}) {
        scripts.CGI[number++] = Text(script, u".php?uid=NULLGWDOCOMO&pid=19&ver=254");
    }
    return scripts;
}

String ScoreScripts::GetCgiUrl(int32_t cgiId) const {
    const String& script = At(CGI, cgiId);
    if (script.empty()) {
        throw InvalidOperationException(Text(u"script ", cgiId));
    }
    return URL_CGI + script;
}

// query brings its own name and "&", so a missing value drops both. With m "3", s missing and r
// "7", CgiRegistScoreURL ends in "&m=3&r=7".
String ScoreScripts::MakeQuery(StringView query, const Value& param) {
    return param ? Text(query, *param) : String();
}

String ScoreScripts::CgiRegistScoreURL(const Value& m, const Value& s, const Value& r) const {
    return GetCgiUrl(CGI_REGIST_SCORE) + MakeQuery(u"&m=", m) + MakeQuery(u"&s=", s) + MakeQuery(u"&r=", r);
}

String ScoreScripts::CgiGetScoreURL(const Value& m) const {
    return GetCgiUrl(CGI_GET_SCORE) + MakeQuery(u"&m=", m);
}

String ScoreScripts::CgiRankingURL(const Value& m, const Value& r, const Value& p) const {
    return GetCgiUrl(CGI_RANKING) + MakeQuery(u"&m=", m) + MakeQuery(u"&r=", r) + MakeQuery(u"&p=", p);
}

Bytes ScoreScripts::CgiRegistScore(const Value& m, const Value& s, const Value& r) const {
    return Http::Connect(CgiRegistScoreURL(m, s, r), std::nullopt, false);
}

Bytes ScoreScripts::CgiGetScore(const Value& m) const {
    return Http::Connect(CgiGetScoreURL(m), std::nullopt, false);
}

Bytes ScoreScripts::CgiRanking(const Value& m, const Value& r, const Value& p) const {
    return Http::Connect(CgiRankingURL(m, r, p), std::nullopt, false);
}

std::vector<Bytes> ScoreScripts::PhpDlFile(const Value& dir, StringView file) const {
    return Http::Connect(Text(URL_DAT, dir ? *dir + u"/" : String(), file, u".dat"), std::nullopt, false,
                         true);
}

} // namespace game
