/*
 * Fills the static settings in two steps. Create copies the fields of another reflected type into
 * those of the same name, and Init then joins the servers' addresses, the PID and the
 * application's type into the URLs. Create has to come first, because Init reads what it sets. The
 * URLs are finished strings: a later change of DEBUG or PID doesn't reach them until Init runs
 * again.
 */
#include "framework/core/Config.h"

#include <algorithm>
#include <cctype>

#include "framework/core/ActionReplay.h"
#include "framework/core/JSystem.h"
#include "framework/core/PlayerLanguage.h"
#include "framework/core/ReflectionUtil.h"
#include "framework/core/StringUtil.h"
#include "platform/engine/Files.h"
#include "platform/engine/Folders.h"

namespace pelta {

namespace {

// Fields that a hosted module can't override.
constexpr StringView SKIP_OVERRIDE_STATIC_FIELD_NAMES[] = {
    u"DEBUG",      u"PTW",      u"PRINT",    u"ENGINE_EDITOR", u"AD_UNIT_ID", u"DEBUG_CMD",
    u"SHOW_DEBUG", u"SHOW_FPS", u"SHOW_MEM", u"MUTE_SE",       u"DEBUG_SLOW", u"COUNT_ENABLE",
};

// A run that is recorded or replayed uses the debug account server even while DEBUG is off.
// Choices that read DEBUG directly, such as the notification server's, don't follow it.
bool IsDebugServer() {
    return Config::DEBUG || ActionReplay::Mode() != ActionReplay::Modes::None;
}

// An address at the host; nothing while that isn't set.
template <class... Parts> String At(StringView host, const Parts&... parts) {
    // Since an empty host gives an empty address instead of a bare path, whatever is joined to
    // that result through At is empty as well.
    return host.empty() ? String() : Text(host, parts...);
}

// The address of a host with its scheme and a "/" at the end.
StringView Root(StringView address) {
    size_t host = address.find(u"://");
    size_t end = host == address.npos ? address.npos : address.find(u'/', host + 3);
    return address.substr(0, end == address.npos ? 0 : end + 1);
}

String Site() {
    using C = Config;
    bool japanese = PlayerLanguage::JapanesePackage();
    switch (C::APPLI_TYPE) {
    case C::APPLITYPE_ANDROID: {
        // The campaign address is used as it is, without store, language or PID.
        if (C::BUILD_TYPE == C::BUILDTYPE_SUGO) {
            return C::DEBUG ? C::CAMPAIGN_SITE.Debug : C::CAMPAIGN_SITE.Production;
        }
        StringView store = C::BUILD_TYPE == C::BUILDTYPE_AMAZON ? u"amazon/"
                           : C::BUILD_TYPE == C::BUILDTYPE_AU   ? u"au/"
                                                                : u"";
        return At(C::SITE_SERVER, u"android/", store, japanese ? u"" : u"en/", u"?pid=", C::PID,
                  u"&from=on50");
    }
    case C::APPLITYPE_IPHONE:
        return At(C::SITE_SERVER, u"iphone/", japanese ? u"" : u"en/", u"?pid=", C::PID, u"&from=on50");
    case C::APPLITYPE_STEAM:
        return At(C::DEBUG ? C::DESKTOP_SITE.Debug : C::DESKTOP_SITE.Production, u"steam/?pid=", C::PID);
    default:
        // Reads URL_PACKAGE, so Init must have set that before it calls Site.
        return At(Root(C::URL_PACKAGE), u"?", C::CGI_COMMON_QUERY, u"&from=qj", C::PID);
    }
}

bool IsDevice() {
    return Config::APPLI_TYPE == Config::APPLITYPE_ANDROID ||
           Config::APPLI_TYPE == Config::APPLITYPE_IPHONE || Config::APPLI_TYPE == Config::APPLITYPE_STEAM;
}

} // namespace

const String& Config::Server::InForce() const {
    return IsDebugServer() ? Debug : Production;
}

// Registers the fields once, at the first call. Create finds a setting only if it is in this list;
// one that is left out keeps its own value whatever the application's type says.
const ReflectionType& Config::Fields() {
// Makes the reflected name from the member itself, so that the two can't differ in spelling.
#define FIELD(name) Field(u"" #name, &name)
    static const ReflectionType& type = []() -> const ReflectionType& {
        ReflectionUtil::Regist<Config>(u"pelta.Config")
            .FIELD(BUILD_TYPE)
            .FIELD(APPLI_VERSION)
            .FIELD(BUILD_TIMESTAMP)
            .FIELD(ENGINE_EDITOR)
            .FIELD(DEBUG)
            .FIELD(PTW)
            .FIELD(PRINT)
            .FIELD(COUNT_ENABLE)
            .FIELD(DEBUG_CMD)
            .FIELD(SHOW_DEBUG)
            .FIELD(SHOW_FPS)
            .FIELD(SHOW_MEM)
            .FIELD(TRACE_URL)
            .FIELD(MUTE_SE)
            .FIELD(DEBUG_SLOW)
            .FIELD(LOG_COMPRESS)
            .FIELD(USE_HEAP_STORAGE)
            .FIELD(ICLOUD_V2)
            .FIELD(FULLSCREEN)
            .FIELD(LANDSCAPE_GAME)
            .FIELD(FRAMEWORK)
            .FIELD(GUI_DIALOG)
            .FIELD(GUI_INPUTPANEL)
            .FIELD(FORM_LANGUAGESELECT)
            .FIELD(MULTIPLE_PACKAGE)
            .FIELD(MULTI_USER_ENABLE)
            .FIELD(USE_ADVERTISING_ID)
            .FIELD(SAVEDATA_LOCALIZE)
            .FIELD(ADMOB_ENABLE)
            .FIELD(AD_UNIT_ID)
            .FIELD(AD_SIZE)
            .FIELD(AD_LOCATION)
            .FIELD(LANGUAGE)
            .FIELD(TRANSLATE)
            .FIELD(LANG_EN_ENABLE)
            .FIELD(LANG_CN_ENABLE)
            .FIELD(LANG_TW_ENABLE)
            .FIELD(LANG_KR_ENABLE)
            .FIELD(LANG_TH_ENABLE)
            .FIELD(LANG_FR_ENABLE)
            .FIELD(LANG_DE_ENABLE)
            .FIELD(LANG_IT_ENABLE)
            .FIELD(LANG_ES_ENABLE)
            .FIELD(LANG_PT_ENABLE)
            .FIELD(LANG_RU_ENABLE)
            .FIELD(LANG_AR_ENABLE)
            .FIELD(LANG_HI_ENABLE)
            .FIELD(LANG_TR_ENABLE)
            .FIELD(PID)
            .FIELD(PID_NAME)
            .FIELD(APPLI_NAME)
            .FIELD(OUTPUT_CSV_NAME)
            .FIELD(INTERNET)
            .FIELD(HTTPS)
            .FIELD(POST_MARK)
            .FIELD(LOCALIZE_FONT_SCALE)
            .FIELD(ASIA_FONT_SCALE)
            .FIELD(CHANAKYA_FONT)
            .FIELD(ROOT_FOLDER)
            .FIELD(TOUCH_EFFECT_FPS)
            .FIELD(SAFEAREA_TYPE_BOTTOM)
            .FIELD(URL_STORE);
        return ReflectionUtil::GetType(u"pelta.Config");
    }();
#undef FIELD
    return type;
}

void Config::Create(const ReflectionType& config, bool rootApplication) {
    for (const ReflectionType::Field& field : config.Fields) {
        const ReflectionType::Field* own = Fields().FindField(field.Name);
        // Names that Config doesn't know are passed over. The root application may set every
        // listed field, a hosted module only those outside the skip list.
        if (own && (rootApplication ||
                    !std::ranges::count(SKIP_OVERRIDE_STATIC_FIELD_NAMES, StringView(field.Name)))) {
            own->Set(nullptr, field.Get(nullptr));
        }
    }
    // Comes after the copying, so that it sees the DEBUG now in force and overrides the language
    // switches just copied. The underscore keeps LANGUAGE out; a field that begins with "LANG_"
    // has to be a bool.
    if (DEBUG) {
        for (const ReflectionType::Field& field : Fields().Fields) {
            if (field.Name.starts_with(u"LANG_")) {
                field.Set(nullptr, true);
            }
        }
    }
}

void Config::Init(StringView sourceUrl) {
    URL_PACKAGE =
        IsDevice() ? At(APPLI_SERVER, u"R5wnQe2b/qj", PID, u"/", APPLI_NAME, u".jar") : String(sourceUrl);
    // Keeps everything up to the last "/". Without any, rfind gives npos, adding 1 wraps to 0, and
    // the base is empty, as are the addresses built on it.
    String base = URL_PACKAGE.substr(0, URL_PACKAGE.rfind(u'/') + 1);
    // Android has its scripts beside the package; the others go up two folders and into cgi.
    String scripts = APPLI_TYPE == APPLITYPE_ANDROID ? base : At(base, u"../../cgi/");
    auto script = [&](StringView folder, StringView name) {
        return At(folder, name, u"?", CGI_COMMON_QUERY, u"&pid=", PID);
    };
    URL_RANKING = script(scripts, u"ranking.php");
    URL_REGIST_SCORE = script(scripts, u"regist_score.php");
    URL_GET_SCORE = script(scripts, u"get_score.php");
    URL_SP = script(base, u"save.php");
    URL_DATA = At(base, u"903/");
    URL_PHP = At(base, u"php/");
    URL_SITE = Site();
    PELTA_ACOUNT_SERVER = At(ACCOUNT_SERVER.InForce(), u"web/");
    NUMB_SERVER = At(ACCOUNT_SERVER.InForce(), u"ncmb/");
    PELTA_NOTIFICATION_SERVER =
        At(DEBUG ? NOTIFICATION_SERVER.Debug : NOTIFICATION_SERVER.Production, u"android/notification/cgi/");
    // Overrides whatever Create copied into these three fields.
    if (BUILD_TYPE == BUILDTYPE_HATCH) {
        GUI_INPUTPANEL = GUI_DIALOG = FORM_LANGUAGESELECT = true;
    }
}

String Config::GetPlatform() {
    return JSystem::GetProperty(u"microedition.platform").value_or(String());
}

std::optional<String> Config::GetConfigValue(StringView key) {
    const std::filesystem::path path = platform::DeviceRoot() / "config.inf";
    if (platform::FileSize(path) > platform::LargestRecord) {
        return std::nullopt; // nobody has written that much by hand
    }
    // A file that can't be read counts as an empty one, so the key is simply not found.
    const Bytes file = platform::ReadWholeFile(path).value_or(Bytes());
    const String lines = ToUtf16({reinterpret_cast<const char*>(file.data()), file.size()});
    for (const String& line : StringUtil::Split(lines, u"\n")) {
        const std::vector<String> parts = StringUtil::Split(line, u"=");
        // The key must match exactly. The value must be ASCII letters and digits, so a space or a
        // carriage return in it rejects the line, and the search goes on with the next. The test
        // for 0x80 comes first because isalnum is undefined for larger characters than a byte
        // holds. The first line that passes wins.
        if (parts.size() == 2 && parts[0] == key && !parts[1].empty() &&
            std::ranges::all_of(parts[1], [](char16_t c) { return c < 0x80 && std::isalnum(c); })) {
            return parts[1];
        }
    }
    return std::nullopt;
}

String Config::ConvertExtension(StringView file) {
    // On devices "a.gif" becomes "a.png" and "b.mld" becomes "b.ogg"; elsewhere the name stays as
    // it is.
    return IsDevice() ? StringUtil::Replace(StringUtil::Replace(file, u".gif", u".png"), u".mld", u".ogg")
                      : String(file);
}

} // namespace pelta
