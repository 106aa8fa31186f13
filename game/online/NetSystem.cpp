/*
 * Puts together the addresses of the old servers from the hosts in the settings, and reads a score
 * from their reply. The hosts must be set before SetUp, which copies the finished addresses into
 * fields: a later change reaches only the getters that build an address anew.
 */
#include "game/online/NetSystem.h"

#include "framework/core/Config.h"
#include "framework/core/JNumber.h"
#include "framework/core/JString.h"
#include "framework/core/StringUtil.h"
#include "framework/online/Http.h"
#include "framework/text/Language.h"
#include "game/state/Amounts.h"

namespace game {

using namespace pelta;

NetSystem& NetSystem::GetInstance() {
    static NetSystem instance;
    return instance;
}

void NetSystem::SetUp(int32_t pid, int32_t appVer) {
    // Comes first, because the script queries and GetSpInOutUrl below read these fields.
    PID = pid;
    APP_VER = appVer;
    PLATFROM_NAME = Config::GetPlatform();
    const auto script = [&](StringView name) {
        return Text(name, u"?sga=2&hfk=VH70&", Config::PID_NAME, u"=", PID, u"&ver=", APP_VER);
    };
    CGI = {u"", script(u"ranking.php"), script(u"regist_score.php"), script(u"get_score.php")};
    const String source = GetSourceURL();
    // Cuts off the file name but keeps the slash, so that the address ends in orchid3/bin/. For an
    // empty source rfind finds nothing, and its npos plus 1 wraps to 0, which leaves URL empty
    // too.
    URL = source.substr(0, source.rfind(u'/') + 1);
    HOST = SOURCE_SERVER;
    // Two steps up from appli/orchid3/bin/ lead to appli/, which holds the hidden folder.
    URL_CGI = URL.empty() ? String() : Text(URL, u"../../", HIDDEN_FOLDER, u"/");
    URL_DAT = URL.empty() ? String() : URL + u"903/";
    SITE_URL = GetSiteURL();
    VERSIONUP_URL = GetVersionURL();
    SP_OUT_URL = GetSpInOutUrl();
}

String NetSystem::GetSourceURL() {
    return SOURCE_SERVER.empty() ? String() : SOURCE_SERVER + u"appli/orchid3/bin/orchid3_sb.jar";
}

String NetSystem::GetSiteURL() {
    return Config::SITE_SERVER.empty()
               ? String()
               : Text(Config::SITE_SERVER, Language::Japanese() ? u"android/" : u"android/en/", u"?pid=",
                      Config::PID, u"&from=on50");
}

String NetSystem::GetSpInOutUrl() const {
    return SAVE_SERVER.empty() ? String()
                               : Text(SAVE_SERVER, u"SB/game/", HIDDEN_FOLDER, u"/spout/qj", PID, u"/");
}

String NetSystem::GetHttpErrorText() {
    return Http::GetErrorText();
}

int32_t NetSystem::UpdateScoreFromNetwork() const {
    return ReadScore(JString::New(CgiGetScore(u"0")));
}

// "OK", and in the next line numbers between commas; nothing between two counts as 0.
int32_t NetSystem::ReadScore(StringView reply) {
    const std::vector<String> lines = Split(reply, u"\n");
    int32_t score = 0;
    for (const String& number : Split(At(lines, 1), u",")) {
        // Each number replaces the one before: a second line of 120,95 gives 95, and 120, gives 0
        // for the empty piece at its end.
        score = number.empty() ? 0 : JInteger::ParseInt(number);
    }
    return score;
}

std::vector<String> NetSystem::Split(StringView text, StringView sep) {
    // An empty text counts as one empty piece, so an empty line of scores comes out as 0.
    return text.empty() ? std::vector{String()} : StringUtil::Split(text, sep);
}

String NetSystem::CommaSeparate(int64_t value) {
    return Amounts::Comma(value);
}

} // namespace game
