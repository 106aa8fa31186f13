/*
 * Turns a choice of language into a LanguageState and makes it the current one. SetLanguagePack
 * collects the bytes of a pack, StateOf builds a whole state from them with templates, words and
 * tables, and only when that has succeeded are the preferences written and the state published. A
 * pack that can't be read or parsed therefore leaves the language as it was. The table method, if
 * one is registered, takes the place of loading the resource tables and has to run after the state
 * is published, since it works on the current one.
 */
#include "framework/bridge/AnalyticsTracker.h"
#include "framework/bridge/PeltaPlugin.h"
#include "framework/core/Config.h"
#include "framework/core/JNumber.h"
#include "framework/core/Log.h"
#include "framework/core/PeltaException.h"
#include "framework/core/StringUtil.h"
#include "framework/core/Types.h"
#include "framework/core/URLEncoder.h"
#include "framework/graphics/Font.h"
#include "framework/graphics/Stage.h"
#include "framework/storage/JarInflater.h"
#include "framework/storage/PlayerPrefs.h"
#include "framework/storage/Storage.h"
#include "framework/text/BuiltInTexts.h"
#include "framework/text/LanguagePackFile.h"
#include "framework/text/LanguagePrefs.h"
#include "framework/text/LanguageState.h"

namespace pelta {
namespace {

constexpr StringView CUSTOM_LANG_FILE = u"_custom_lang_pack.csv"; // the player's own pack
// The templates list the framework's own texts under this name as if it were a resource file, and
// FrameworkWords finds them by it.
constexpr StringView FrameworkTexts = u"lib.language";

// While this is set, StateOf loads no resource tables and SetLanguagePack calls it after
// publishing instead.
std::function<void()> translateTableMethod; // see Language::RegistTranslateTable

String Decode(std::span<const uint8_t> data) {
    String text = StringUtil::GetString(data);
    // Lines are split at "\n" alone, so a "\r" left in would stick to the last field of each line.
    std::erase(text, u'\r');
    return text;
}

PackTemplate ReadTemplate(StringView file) {
    std::optional<Bytes> data = Storage::Read(Storage::MEDIA_RESOURCE, file);
    if (!data) {
        throw FileNotFoundException(file);
    }
    return PackTemplate(Decode(*data));
}

// What is packaged comes from us, under the usual names.
void NameAsOurs(LanguagePackInfo& info) {
    // Languages that GetTitle doesn't know keep the title written in the pack; the author is
    // replaced in either case.
    if (StringView title = Language::GetTitle(info.Code); !title.empty()) {
        info.Title = title;
    }
    info.Author = u"Peltasoft";
}

// Whether the name is one file of the language archive, or two.
bool IsSystemPack(StringView file) {
    // "fr-FR.csv" and "a.csv,b.csv" pass. A web address fails at its ":" or "/", which is how
    // SetLanguagePack tells the player's own pack from a packaged one.
    std::vector<String> names = StringUtil::Split(file, u",", false, false, false);
    return names.size() <= 2 && std::all_of(names.begin(), names.end(), [](StringView name) {
               bool csv = name.size() > 4 && name.ends_with(u".csv");
               return csv && std::all_of(name.begin(), name.end() - 4, [](char16_t c) {
                          // The test for ASCII has to come first, because std::isalnum is
                          // undefined for values beyond unsigned char.
                          return c < 0x80 &&
                                 (std::isalnum(c) || StringView(u"_-()").find(c) != StringView::npos);
                      });
           });
}

// The files of a pack, in the order in which they are read: a later one goes over an earlier.
std::vector<Bytes> ReadPackFiles(StringView file) {
    std::vector<Bytes> files;
    if (!IsSystemPack(file)) {
        // The address itself isn't opened: the player's pack is read from the copy that
        // KeepCustomPack stored.
        if (std::optional<Bytes> own = Storage::Read(Storage::MEDIA_DATAFOLDER, CUSTOM_LANG_FILE)) {
            files.push_back(std::move(*own));
        }
        return files;
    }
    std::optional<Bytes> archive = Storage::Read(Storage::MEDIA_RESOURCE, u"language.dat");
    if (!archive) {
        return files;
    }
    JarInflater packs(std::move(*archive));
    for (const String& name : StringUtil::Split(file, u",")) {
        std::optional<Bytes> data = packs.GetData(name);
        if (!data) {
            // One missing file voids the whole choice; SetLanguagePack takes the empty list as a
            // failure and changes nothing.
            return {};
        }
        // Puts the names in reverse, so that the first one named wins: for "a.csv,b.csv", b is
        // read first and the words of a go over it.
        files.insert(files.begin(), std::move(*data));
    }
    return files;
}

// "FR-fr" as "fr-FR".
String NormalCode(const String& code) {
    // Only codes of exactly two parts are changed; "ko" or a code of three parts stays as it is.
    std::vector<String> parts = StringUtil::Split(code, u"-");
    return parts.size() == 2 ? Text(StringEx::ToLowerCase(parts[0]), u'-', StringEx::ToUpperCase(parts[1]))
                             : code;
}

// The closest folder comes first: "zh-HK" gives "zh-HK", "zh-TW", "zh", while "fr-FR" gives
// "fr-FR", "fr" and "ko" just itself. The comparisons heed case, so the code must have been
// through NormalCode.
std::vector<String> FoldersOf(const String& code) {
    std::vector<String> folders = {code};
    if (code == u"zh-SG") {
        folders.push_back(u"zh-CN");
    } else if (code == u"zh-HK" || code == u"zh-MO") {
        folders.push_back(u"zh-TW");
    }
    if (size_t country = code.find(u'-'); country != code.npos) {
        folders.push_back(code.substr(0, country));
    }
    return folders;
}

// How the resource files are divided: a line of the list is a file, the code of the character that ends its
// lines, and that of the one between segments.
std::map<String, PackFile, std::less<>> ReadFormats() {
    std::map<String, PackFile, std::less<>> files;
    std::optional<Bytes> list = Storage::Read(Storage::MEDIA_RESOURCE, PACK_FORMAT_FILE);
    // Without the list there are no formats, and PlaceWords then finds no file to put words in.
    for (const String& line : StringUtil::Split(Decode(list.value_or(Bytes())), u"\n", true)) {
        try {
            std::vector<String> fields = StringUtil::Split(line, u",");
            PackFile file;
            // For the line "a.txt,10,9", lines end with "\n" (10) and a tab (9) stands between
            // segments. A number that can't be parsed costs this line alone, as the error is
            // caught inside the loop.
            file.LineCode = char16_t(JInteger::ParseInt(At(fields, 1)));
            file.SegCode = char16_t(JInteger::ParseInt(At(fields, 2)));
            // PlaceWords looks up a record's File as it stands, so a name finds its entry here
            // only if it is in lower case.
            files.insert_or_assign(StringEx::ToLowerCase(fields[0]), std::move(file));
        } catch (const Exception& error) {
            Log::Info(line, error);
        }
    }
    return files;
}

// Where the words belong in the resource files.
std::map<String, PackFile, std::less<>> PlaceWords(const PackTemplate& texts) {
    std::map<String, PackFile, std::less<>> files = ReadFormats();
    for (const auto& [id, record] : texts.Records) {
        auto file = files.find(record->File);
        // A record whose file has no known format gets an empty list of positions and is passed
        // over.
        for (TextPosition position : file == files.end() ? std::vector<TextPosition>() : record->Positions) {
            file->second.Lines[position.Line].push_back({position.Segment, record});
        }
    }
    for (auto& [name, file] : files) {
        for (auto& [line, replacements] : file.Lines) {
            // Replacements come in the order of the records, not of the line, so they are sorted
            // by segment; equal segments keep the order in which they were added.
            std::stable_sort(replacements.begin(), replacements.end(),
                             [](const auto& a, const auto& b) { return a.Segment < b.Segment; });
        }
    }
    return files;
}

// The pack's words for the framework's own texts. The template tells by the Japanese source which record is
// which; where several have the same, the English one decides.
class FrameworkWords {
public:
    explicit FrameworkWords(const PackTemplate& texts) : texts_(texts) {
        PackTemplate japanese = ReadTemplate(u"language_pack_template_ja.txt");
        // A template without this group yields an empty one here, and then For returns nothing but
        // empty words.
        for (const auto& record : japanese.Files[String(FrameworkTexts)]) {
            ids_[record->From.front()].push_back(record->Id);
        }
    }

    // Gives one word for each row, at the row's own index. A row without a record or translation
    // must still add an empty string, or all later words would move to the wrong rows.
    std::vector<String> For(std::span<const BuiltInText> table) const {
        std::vector<String> words;
        for (const BuiltInText& row : table) {
            const LangPackRecord* record = Find(row);
            words.push_back(record && !record->To->empty()
                                ? StringUtil::Replace(record->To->front(), u"\\n", u"\n")
                                : String());
        }
        return words;
    }

private:
    // Templates write a line break as a backslash and "n", so the row's texts are brought to that
    // form before comparing. If ids 5 and 8 share a Japanese source, the one whose English equals
    // the row's is returned; if neither does, the first that exists in the pack's template. Null
    // means that the Japanese is unknown.
    const LangPackRecord* Find(const BuiltInText& row) const {
        const LangPackRecord* found = nullptr;
        auto ids = ids_.find(StringUtil::Replace(row.Japanese, u"\n", u"\\n"));
        for (int32_t id : ids == ids_.end() ? std::vector<int32_t>() : ids->second) {
            auto record = texts_.Records.find(id);
            if (record == texts_.Records.end()) {
                continue;
            }
            if (record->second->From.front() == StringUtil::Replace(row.English, u"\n", u"\\n")) {
                return record->second.get();
            }
            found = found ? found : record->second.get();
        }
        return found;
    }

    // Only a reference: the template must outlive this object. In StateOf, the state's Pack holds
    // it.
    const PackTemplate& texts_;
    std::map<String, std::vector<int32_t>> ids_;
};

// Starts from the English template with its sources and lets each file add its words in turn, so a
// later file goes over an earlier one. Throws if nothing at all was translated, which holds for a
// template without records, too.
std::shared_ptr<const LanguagePack> LoadPack(const std::vector<Bytes>& files, bool custom) {
    auto pack = std::make_shared<LanguagePack>();
    pack->Texts = ReadTemplate(u"language_pack_template_en.txt");
    for (const Bytes& file : files) {
        ReadPackWords(Decode(file), *pack);
    }
    const auto& records = pack->Texts.Records;
    if (std::all_of(records.begin(), records.end(),
                    [](const auto& record) { return record.second->To->empty(); })) {
        throw FormatException(u"No language pack."); // such as an error page
    }
    ComputePackFormulas(pack->Texts);
    LanguagePackInfo& info = pack->Info;
    // The code has to be settled first: it stands in for a missing title, and GetTitle and
    // FoldersOf go by it.
    info.Code = info.Code.empty() ? u"en-US" : NormalCode(info.Code);
    info.Title = info.Title.empty() ? info.Code : info.Title;
    if (!custom) {
        NameAsOurs(info);
    }
    pack->Folders = FoldersOf(info.Code);
    pack->Files = PlaceWords(pack->Texts);
    return pack;
}

// Builds the state without touching the current one. With neither a built-in name nor files, it
// stays at what Initial gives, the language of the build or the device.
LanguageState StateOf(const std::optional<String>& file, const std::vector<Bytes>& files, bool custom) {
    LanguageState state = LanguageState::Initial();
    if (file == Language::PELTA_JAPANESE) {
        state.Number = Language::JAPANESE;
        state.Code = u"ja-JP";
    } else if (file == Language::PELTA_ENGLISH) {
        state.Number = Language::ENGLISH;
        state.Code = u"en-US";
    } else if (!files.empty()) {
        // Every pack counts as English here, whatever its language; only Code tells which one it
        // is.
        state.Number = Language::ENGLISH;
        state.Pack = LoadPack(files, custom);
        state.Code = state.Pack->Info.Code;
        FrameworkWords words(state.Pack->Texts);
        state.PackTexts = words.For(BUILTIN_TRANSLATE_TABLE);
        state.PackSoftLabels = words.For(BUILTIN_SOFTLABEL_TABLE);
    }
    state.File = file;
    std::shared_ptr<const LanguageState> now = Language::Current();
    // These two belong to the game rather than to the choice, so they are carried over from the
    // current state.
    state.Translate = now->Translate;
    state.Forced = now->Forced;
    // Number, Code and Pack must be set by now, since the tables are read in the words of the
    // state as it stands.
    if (!translateTableMethod && !state.LoadResourceTexts()) {
        throw FileNotFoundException(u"xls.dat");
    }
    return state;
}

// The player decides for each address whether its pack is shared.
void KeepCustomPack(const String& location, std::span<const uint8_t> data) {
    Storage::Write(Storage::MEDIA_DATAFOLDER, CUSTOM_LANG_FILE, data);
    // For the same address the earlier answer holds and the player isn't asked again. The new
    // address may be stored only after this comparison, or the two would always be equal.
    if (PlayerPrefs::GetString(PREF_CUSTOM_LANG_LOCATION) != location) {
        PlayerPrefs::SetInt(PREF_CUSTOM_LANG_SEND, 0); // until the player agrees
        Stage::Ask(u"Message",
                   u"Data downloaded.<br>Upload language pack and creator's name to Peltasoft for "
                   u"sharing?<br>No personal data will be sent.",
                   [](bool yes) { PlayerPrefs::SetInt(PREF_CUSTOM_LANG_SEND, yes ? 1 : 0); });
    }
    PlayerPrefs::SetString(PREF_CUSTOM_LANG_LOCATION, location);
}

void KeepChoice(const std::optional<String>& file, bool builtIn) {
    if (!file) {
        PlayerPrefs::DeleteKey(PREF_LANG_PACK);
    } else {
        PlayerPrefs::SetString(PREF_LANG_PACK, *file);
    }
    if (builtIn) {
        // Otherwise the next start would take the pack for its own makeshift and match the device's language
        // again.
        PlayerPrefs::SetInt(PREF_LANG_MATCH, 1);
    }
    PlayerPrefs::Save();
}

// A custom choice has always loaded a pack by now, so Pack and File can be dereferenced. The
// author and address are added only if the player has agreed to share.
void CountPageView(const LanguageState& state, bool custom) {
    std::vector<String> page = {state.Pack ? state.Code : state.File.value_or(u"")};
    if (custom && PlayerPrefs::GetInt(PREF_CUSTOM_LANG_SEND) == 1) {
        page.push_back(state.Pack->Info.Author);
        page.push_back(URLEncoder::Encode(*state.File));
    }
    AnalyticsTracker::TrackPageView(true, Config::LANGUAGE_PACK_TRACKER, page);
}

} // namespace

void Language::RegistTranslateTable(std::function<void()> method) {
    translateTableMethod = std::move(method);
}

// A game that fails to set its tables speaks the language as far as it is known without them.
void Language::LoadTranslateTable() {
    try {
        if (translateTableMethod) {
            translateTableMethod();
        } else if (LanguageState next = *Current(); next.LoadResourceTexts()) {
            // A copy of the current state reads the tables, and it is published only if the
            // package was there.
            Publish(std::move(next));
        }
    } catch (const std::exception& error) {
        Log::Info(u"translate table", error);
    }
}

// Returns false if the language couldn't be set. Bytes in `data` go before anything stored under
// the name; a missing or empty name goes back to the initial language.
bool Language::SetLanguagePack(const std::optional<String>& file, const std::optional<Bytes>& data,
                               bool save) {
    Log::Info(Text(u"SetLanguagePack[", file.value_or(u"null"), u"]"));
    bool builtIn = file == PELTA_JAPANESE || file == PELTA_ENGLISH;
    bool named = file && !file->empty() && !builtIn;
    bool custom = named && !IsSystemPack(*file);
    try {
        std::vector<Bytes> files = data    ? std::vector<Bytes>{*data}
                                   : named ? ReadPackFiles(*file)
                                           : std::vector<Bytes>();
        if (named && files.empty()) {
            return false;
        }
        // Throws before anything is saved, so a broken pack can't become the choice for the next
        // start.
        LanguageState next = StateOf(file, files, custom);
        // Has to be read now, because `next` is moved from when it is published.
        int32_t fontScale = next.Pack ? next.Pack->FontScale() : 100;
        if (save) {
            if (custom) {
                KeepCustomPack(*file, files.front());
            }
            KeepChoice(file, builtIn);
        }
        CountPageView(next, custom);
        // Must come before the table method: SetTextTable and SetSoftLabelTable change a copy of
        // the current state, which would still be the old language.
        Publish(std::move(next));
        PeltaPlugin::Init(Get(), Config::PRINT); // the device's own dialogs speak it, too
        if (translateTableMethod) {
            LoadTranslateTable();
        }
        Font::SetScale(fontScale);
        Font::SetOffset(0);
    } catch (const std::exception& error) {
        Log::Info(u"SetLanguagePack", error);
        if (custom || (save && file)) { // the player has chosen it
            String message(StringUtil::Trim(ToUtf16(error.what())));
            Stage::Tell(u"Error", message.empty() ? u"An error has occurred." : message);
        }
        return false;
    }
    if (save) {
        AnalyticsTracker::DispatchPageView();
    }
    return true;
}

std::optional<String> Language::GetLanguagePackFile() {
    return Current()->File;
}

std::optional<LanguagePackEntry> Language::GetCustomLanguagePack() {
    const String location = PlayerPrefs::GetString(PREF_CUSTOM_LANG_LOCATION);
    std::optional<Bytes> data;
    try {
        data = Storage::Read(Storage::MEDIA_DATAFOLDER, CUSTOM_LANG_FILE);
    } catch (const IllegalFileException& error) {
        Log::Info(CUSTOM_LANG_FILE, error); // the player can download it again
    }
    if (location.empty() || !data) {
        return std::nullopt;
    }
    const LanguagePackInfo info = ReadPackInfo(Decode(*data));
    String title = info.Title.empty() ? info.Code : info.Title;
    if (!info.Author.empty()) {
        title += u'@' + info.Author;
    }
    return LanguagePackEntry{title, location, info.Code};
}

// Prefixes are tried in order, so "zh-cn" and "zh-sg" must stand before "zh", which takes the
// rest, such as "zh-TW". English has to match whole: "en-GB" gives an empty title.
StringView Language::GetTitle(StringView code) {
    static constexpr std::pair<StringView, StringView> Titles[] = {
        {u"ja", u"日本語"},     {u"zh-cn", u"中文(简体)"}, {u"zh-sg", u"中文(简体)"},
        {u"zh", u"中文(繁體)"}, {u"ko", u"한국어"},
    };
    String name = StringEx::ToLowerCase(code);
    for (auto [prefix, title] : Titles) {
        if (name.starts_with(prefix)) {
            return title;
        }
    }
    return name == u"en" || name == u"en-us" ? u"English" : u"";
}

LanguagePackInfo Language::GetLanguagePackInfo(std::span<const uint8_t> data) {
    LanguagePackInfo info = ReadPackInfo(Decode(data));
    NameAsOurs(info);
    return info;
}

} // namespace pelta
