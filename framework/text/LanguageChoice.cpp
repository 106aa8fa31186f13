/*
 * Settles which language pack the program starts with and answers questions about the current
 * language. ListPacks gathers two built-in packs and those of language.dat, sorts them by priority
 * and parts the disabled ones from the selectable ones; the result stays in `list` until
 * InitStaticFields drops it. Init tests the pack stored in PlayerPrefs against that list, picks
 * one by the device's locale if the stored one doesn't stand, and passes it to SetLanguagePack.
 * The order within Init matters, as later steps read the list and the preferences that earlier
 * ones left.
 */
#include "framework/bridge/PeltaPlugin.h"
#include "framework/core/ActionReplay.h"
#include "framework/core/Config.h"
#include "framework/core/JLocale.h"
#include "framework/core/JString.h"
#include "framework/core/Log.h"
#include "framework/core/StringUtil.h"
#include "framework/graphics/Font.h"
#include "framework/storage/AssetReader.h"
#include "framework/storage/JarInflater.h"
#include "framework/storage/PlayerPrefs.h"
#include "framework/storage/Storage.h"
#include "framework/text/LanguageConfig.h"
#include "framework/text/LanguagePack.h"
#include "framework/text/LanguagePrefs.h"
#include "framework/text/LanguageState.h"

namespace pelta {
namespace {

// The packs of the package, in the order in which they are offered.
struct PackList {
    LanguageConfig Config;
    bool Archive = false; // there are packs beside the built-in ones
    std::vector<LanguagePackEntry> Selectable, Disabled;

    // The build's defaults depend on Archive, so the same code can get other settings once
    // ReadArchive has set it.
    LanguageConfig::Settings SettingsOf(const String& code) const {
        return Config.GetLanguageSettings(code, Archive);
    }
    bool IsSwitchable() const {
        return std::any_of(Selectable.begin(), Selectable.end(), [this](const auto& pack) {
            return SettingsOf(pack.Code).Check(LanguageConfig::Switch);
        });
    }
};

// Empty until the first Init. GetSystemLanguagePackFiles hands out a reference into it, which
// mustn't be held across InitStaticFields.
std::optional<PackList> list;

// A language that the build leaves out.
bool IsLeftOut(StringView code) {
    // The table holds pointers, so a switch is read at the time of the call. Codes are compared
    // whole, which lets "zh-cn" and "zh" have a switch each.
    static constexpr std::pair<StringView, const bool*> Switches[] = {
        {u"zh-cn", &Config::LANG_CN_ENABLE}, {u"zh", &Config::LANG_TW_ENABLE},
        {u"th", &Config::LANG_TH_ENABLE},    {u"ko", &Config::LANG_KR_ENABLE},
        {u"fr", &Config::LANG_FR_ENABLE},    {u"de", &Config::LANG_DE_ENABLE},
        {u"it", &Config::LANG_IT_ENABLE},    {u"es", &Config::LANG_ES_ENABLE},
        {u"pt", &Config::LANG_PT_ENABLE},    {u"ru", &Config::LANG_RU_ENABLE},
        {u"ar", &Config::LANG_AR_ENABLE},    {u"hi", &Config::LANG_HI_ENABLE},
        {u"tr", &Config::LANG_TR_ENABLE},
    };
    return std::any_of(std::begin(Switches), std::end(Switches),
                       [&](const auto& s) { return s.first == code && !*s.second; });
}

// Adds a pack, or joins it to the one that it is a part of. The part whose name has "(cpy)" is read first.
void AddPack(const String& file, const LanguagePackInfo& info, std::vector<LanguagePackEntry>& packs) {
    // Title and code must both agree. An entry whose name begins with '*' takes no parts.
    auto whole = std::find_if(packs.begin(), packs.end(), [&](const auto& pack) {
        return !pack.File.starts_with(u'*') && pack.Title == info.Title && pack.Code == info.Code;
    });
    if (whole == packs.end()) {
        packs.push_back({info.Title, file, info.Code});
    } else if (file.find(u"(cpy)") != file.npos) {
        whole->File += u"," + file;
    } else {
        // The names form one comma-separated list: "a.csv" and "a (cpy).csv" give "a.csv,a
        // (cpy).csv", whichever of them comes first in the archive.
        whole->File.insert(0, file + u",");
    }
}

void ReadArchive(PackList& packs, std::vector<LanguagePackEntry>& entries) {
    std::optional<Bytes> data = Storage::Read(Storage::MEDIA_RESOURCE, u"language.dat");
    if (!data) {
        return;
    }
    JarInflater archive(std::move(*data));
    // Set before config.inf is parsed: if that throws, Config stays without entries, but the packs
    // still get the defaults for a build with an archive.
    packs.Archive = true;
    try {
        packs.Config =
            LanguageConfig(StringUtil::GetString(archive.GetData(u"config.inf").value_or(Bytes())));
    } catch (const std::exception& error) {
        Log::Info(u"config.inf", error);
    }
    for (const String& file : archive.GetFiles()) {
        if (!file.ends_with(u".csv") || file.find(u'/') != file.npos) {
            continue;
        }
        // An exception from here ends the loop and is caught in ListPacks; the packs added before
        // it stay in the list.
        LanguagePackInfo info = Language::GetLanguagePackInfo(archive.GetData(file).value());
        if (info.Code.empty()) {
            Log::Info(file + u": no @language");
        } else {
            AddPack(file, info, entries);
        }
    }
}

PackList ListPacks() {
    PackList packs;
    std::vector<LanguagePackEntry> entries = {
        {u"日本語", String(Language::PELTA_JAPANESE), u"ja-JP"},
        {u"English", String(Language::PELTA_ENGLISH), u"en-US"},
    };
    try {
        ReadArchive(packs, entries);
    } catch (const std::exception& error) {
        Log::Info(u"language.dat", error);
    }
    // Higher priorities come first. As the sort is stable, equals stay as they were gathered:
    // Japanese, English, then the order of the archive.
    std::stable_sort(entries.begin(), entries.end(), [&](const auto& a, const auto& b) {
        return packs.SettingsOf(a.Code).priority_ > packs.SettingsOf(b.Code).priority_;
    });
    for (LanguagePackEntry& entry : entries) {
        LanguageConfig::Settings settings = packs.SettingsOf(entry.Code);
        // code_ belongs to the settings that were found, so a pack for "fr-FR" is tested as "fr"
        // where the config has an entry for "fr" alone.
        bool disabled = settings.Check(LanguageConfig::Disable) || IsLeftOut(settings.code_);
        (disabled ? packs.Disabled : packs.Selectable).push_back(std::move(entry));
    }
    return packs;
}

// Whether what was stored is still the player's choice. A choice that was only a makeshift is made anew, and
// so is any after the device has changed its language.
bool IsChoiceKept(const PackList& packs) {
    String stored = PlayerPrefs::GetString(PREF_LANG_PACK);
    // ChooseForDevice stores 0 when it had to fall back. That alone isn't enough: a stored name
    // without the '*' still counts as a choice.
    bool makeshift =
        PlayerPrefs::GetInt(PREF_LANG_MATCH) == 0 && (stored.empty() || stored.starts_with(u'*'));
    bool disabled = std::any_of(packs.Disabled.begin(), packs.Disabled.end(),
                                [&](const auto& pack) { return pack.File == stored; });
    // Without a switchable pack the answer is false, so the language follows the device at each
    // Init.
    return packs.IsSwitchable() && !makeshift && !disabled &&
           PlayerPrefs::GetString(PREF_LAST_LOCALE) == JLocale::GetDefault().ToString();
}

// The pack for the device's language and country, or else for its language.
const LanguagePackEntry* MatchLocale(const PackList& packs) {
    String language = StringEx::ToLowerCase(JLocale::GetDefault().GetLanguage());
    String country = StringEx::ToLowerCase(JLocale::GetDefault().GetCountry());
    // A device set to zh-SG looks for "zh-cn", one set to zh-HK or zh-MO for "zh-tw"; other
    // countries stay as they are.
    if (language == u"zh") {
        country = country == u"sg" ? u"cn" : country == u"hk" || country == u"mo" ? u"tw" : country;
    }
    // The null makes ChooseForDevice take the first selectable pack and record that there was no
    // match.
    if (Config::LANGUAGE == 1 && language == u"ja") {
        return nullptr;
    }
    const LanguagePackEntry *exact = nullptr, *near = nullptr;
    for (const LanguagePackEntry& pack : packs.Selectable) {
        String code = StringEx::ToLowerCase(pack.Code);
        // For a device set to fr-CA, "fr-CA" is exact and "fr-FR" is near. The loop doesn't stop
        // at a match, so the last of several near ones is kept.
        if (code == Text(language, u'-', country)) {
            exact = &pack;
        } else if (code.substr(0, code.find(u'-')) == language) {
            near = &pack;
        }
    }
    return exact ? exact : near;
}

void ChooseForDevice(const PackList& packs) {
    const LanguagePackEntry* match = MatchLocale(packs);
    // Stored before the fallback below, so that a first pack taken for want of a match is recorded
    // as 0, which IsChoiceKept looks at on the next Init.
    PlayerPrefs::SetInt(PREF_LANG_MATCH, match ? 1 : 0);
    if (!match && !packs.Selectable.empty()) {
        match = &packs.Selectable.front();
    }
    if (match) {
        PlayerPrefs::SetString(PREF_LANG_PACK, match->File);
    }
}

} // namespace

void Language::Init() {
    // In this case the list is built anew at each Init; otherwise that of the first call is
    // reused.
    if (Config::MULTIPLE_PACKAGE) {
        InitStaticFields();
    }
    if (!list) {
        list = ListPacks();
    }
    // Must come before PREF_LAST_LOCALE is overwritten, since IsChoiceKept compares it with the
    // device's locale. Deleting the key is what makes the HasKey test below choose again.
    if (!IsChoiceKept(*list)) {
        PlayerPrefs::DeleteKey(PREF_LANG_PACK);
    }
    PlayerPrefs::SetString(PREF_LAST_LOCALE, JLocale::GetDefault().ToString());
    if (!PlayerPrefs::HasKey(PREF_LANG_PACK)) {
        ChooseForDevice(*list);
    }
    // If the stored pack can't be set, a second call names none. Without PACK_FORMAT_FILE neither
    // call is made.
    if (AssetReader::Exist(PACK_FORMAT_FILE) &&
        !SetLanguagePack(PlayerPrefs::GetString(PREF_LANG_PACK), std::nullopt, false)) {
        SetLanguagePack(std::nullopt, std::nullopt, true);
    }
    // Counts the selectable packs, so the list must have been built by now.
    CheckNewLanguage();
    bool developer = Config::DEBUG || ActionReplay::Mode() != ActionReplay::Modes::None;
    if (developer && PlayerPrefs::GetString(u"DEVCMD_FORCE_TRANSLATION") == u"on") {
        StartForceTranslation();
    }
}

// newState_ and the stored preferences aren't reset here.
void Language::InitStaticFields() {
    list.reset();
    RegistTranslateTable({});
    Publish(LanguageState::Initial());
    Font::SetScale(100);
    Font::SetOffset(0);
}

const std::vector<LanguagePackEntry>& Language::GetSystemLanguagePackFiles() {
    static const std::vector<LanguagePackEntry> None;
    return list ? list->Selectable : None;
}

Languages Language::GetLanguage() {
    static constexpr std::pair<StringView, Languages> Numbers[] = {
        {u"ja", Languages::Japanese}, {u"en", Languages::English},    {u"ko", Languages::Korean},
        {u"th", Languages::Thai},     {u"fr", Languages::French},     {u"de", Languages::German},
        {u"it", Languages::Italian},  {u"es", Languages::Spanish},    {u"pt", Languages::Portuguese},
        {u"ru", Languages::Russian},  {u"ar", Languages::Arabic},     {u"hi", Languages::Hindi},
        {u"tr", Languages::Turkish},  {u"zh-cn", Languages::Chinese}, {u"zh", Languages::TraditionalChinese},
    };
    String code = StringEx::ToLowerCase(GetLanguageCode());
    // The first prefix that fits wins, so "zh-cn" has to stand before "zh"; "zh-tw" and "zh-hk" go
    // on to the latter.
    for (auto [prefix, number] : Numbers) {
        if (code.starts_with(prefix)) {
            return number;
        }
    }
    return Languages::Other;
}

bool Language::IsJapaneseStyleCalendar() {
    Languages language = GetLanguage();
    return language == Languages::Japanese || language == Languages::Chinese ||
           language == Languages::TraditionalChinese || language == Languages::Korean;
}

// Lines break between any two characters.
bool Language::IsJapaneseStyleTextLayout() {
    // Unlike the calendar's list, this one has Thai and Arabic but not Korean.
    Languages language = GetLanguage();
    return language == Languages::Japanese || language == Languages::Chinese ||
           language == Languages::TraditionalChinese || language == Languages::Thai ||
           language == Languages::Arabic;
}

bool Language::JapanesePackage() {
    constexpr int32_t BothLanguages = 122, JapaneseAlone = 8; // products whose package's name doesn't tell
    String name = StringEx::ToLowerCase(PeltaPlugin::GetPackageName());
    // Japanese() decides here without a look at the name's ending. Further down the ending comes
    // first, and JapaneseAlone counts only if none of the four fits.
    if (name.empty() || Config::PID == BothLanguages) {
        return Japanese();
    }
    if (name.ends_with(u"ja") || name.ends_with(u"jal")) {
        return true;
    }
    if (name.ends_with(u"en") || name.ends_with(u"enl")) {
        return false;
    }
    return Config::PID == JapaneseAlone || Japanese();
}

bool Language::IsLanguageSwitch() {
    // Asks about the current language alone, while PackList::IsSwitchable looks through the
    // selectable packs. False as long as there is no list.
    return list && list->SettingsOf(GetLanguageCode()).Check(LanguageConfig::Switch);
}
bool Language::IsLanguageCreate() {
    return Config::DEBUG;
}

void Language::CheckNewLanguage() {
    // Decided once: newState_ leaves INIT here, and later calls change nothing. With 2 stored and
    // 3 packs selectable the notice is due; with 3 stored and 2 selectable it isn't.
    if (newState_ == LANGUAGENEW_STATE_INIT) {
        const bool unseen = !PlayerPrefs::HasKey(PREF_LANG_NEW) ||
                            PlayerPrefs::GetInt(PREF_LANG_NEW) < int32_t(GetSystemLanguagePackFiles().size());
        newState_ = unseen ? LANGUAGENEW_STATE_DISP : LANGUAGENEW_STATE_NONE;
    }
}

void Language::SaveNewLanguage() {
    PlayerPrefs::SetInt(PREF_LANG_NEW, int32_t(GetSystemLanguagePackFiles().size()));
    // Set before Save, so that a failed write still takes the notice away for this run.
    newState_ = LANGUAGENEW_STATE_NONE;
    try {
        PlayerPrefs::Save();
    } catch (const std::exception& error) {
        Log::Error(u"the languages that were seen", error); // the next start calls them new again
    }
}

void Language::DeleteNewLanguage() {
    // newState_ stays as it is, so this call alone doesn't bring the notice back. An exception
    // from Save goes on to the caller here.
    PlayerPrefs::DeleteKey(PREF_LANG_NEW);
    PlayerPrefs::Save();
}

} // namespace pelta
