#include "framework/text/LanguagePackMaker.h"

#include "framework/core/Config.h"
#include "framework/core/JLocale.h"
#include "framework/core/JNumber.h"
#include "framework/core/JString.h"
#include "framework/core/Log.h"
#include "framework/core/StringUtil.h"
#include "framework/storage/JarInflater.h"
#include "framework/storage/Storage.h"
#include "framework/text/BuiltInTexts.h"
#include "framework/text/LanguagePackFile.h"
#include "framework/text/LanguageState.h"
#include "framework/text/TranslationTable.h"
#include "platform/engine/Preferences.h"

namespace pelta {
namespace {

constexpr StringView JapaneseTemplate = u"language_pack_template_ja.txt",
                     EnglishTemplate = u"language_pack_template_en.txt";

String Decode(std::span<const uint8_t> data) {
    String text = StringUtil::GetString(data);
    std::erase(text, u'\r');
    return text;
}

String DoubleQuotes(StringView text) {
    return StringUtil::Replace(StringUtil::Replace(text, u"\"\"", u"\""), u"\"", u"\"\"");
}

String Row(StringView key, StringView value) {
    return Text(u'"', key, u"\",\"", value, u'"');
}

String Number(int32_t id) {
    return Text(u'#', StringUtil::Format(id, 5, u'0'));
}

// The record with its further segments.
void AddRecord(String& pack, int32_t id, const std::vector<String>& lines) {
    for (const String& line : lines) {
        pack += pack.empty() ? u"" : u"\n";
        pack += &line == &lines.front() ? Row(Number(id), line) : Text(u",\"", line, u'"');
    }
}

// The template in words

// Developers can have the file made for another language.
String EmulatedCode() {
    return Config::ENGINE_EDITOR ? ToUtf16(platform::Preferences::GetString("LANGUAGE_EMULATION")) : String();
}

StringView TitleOf(StringView code) {
    static constexpr std::pair<StringView, StringView> Titles[] = {
        {u"zh-cn", u"简体字"},     {u"zh-tw", u"繁體字"},       {u"ko-kr", u"한국어"},
        {u"th-th", u"ไทย"},        {u"fr-fr", u"フランス語"},   {u"de-de", u"ドイツ語"},
        {u"it-it", u"イタリア語"}, {u"es-es", u"スペイント語"}, {u"pt-br", u"ポルトガル語"},
        {u"ru-ru", u"ロシア語"},   {u"tr-tr", u"トルコ語"},     {u"hi-in", u"インディ語"},
    };
    const String name = StringEx::ToLowerCase(code);
    const auto found = std::ranges::find(Titles, StringView(name), [](const auto& row) { return row.first; });
    return found == std::end(Titles) ? StringView() : found->second;
}

String Header(const LanguagePackInfo& info, int32_t version) {
    constexpr StringView Keep = u" - Do not change";
    const std::pair<StringView, String> rows[] = {
        {u"@title", info.Title},
        {u"@language", info.Code},
        {u"@scale", u"auto"},
        {u"@appli", Text(Config::PID, Keep)},
        {u"@version", Text(version / 100, u'.', StringUtil::Format(version % 100, 2, u'0'), Keep)},
        {u"@author", u"peltasoft"},
    };
    String header;
    for (const auto& [key, value] : rows) {
        header += header.empty() ? u"" : u"\n";
        header += Row(key, value);
    }
    return header;
}

// Packs needn't say where a text stands; see PositionedWords.
StringView WithoutPosition(StringView text) {
    constexpr StringView Closing = u"</po>";
    for (size_t before = text.npos; before != text.size();) {
        before = text.size();
        text.remove_prefix(PositionTagLength(text));
        text.remove_suffix(text.ends_with(Closing) ? Closing.size() : 0);
    }
    return text;
}

// Every language has these texts already.
bool IsBuiltIn(StringView source) {
    return std::ranges::any_of(BUILTIN_MULTI_LANG_TABLE, [&](const MultiLanguageText& row) {
        return source == row.Japanese || source == StringUtil::Replace(row.Japanese, u"\n", u"\\n");
    });
}

// What translators begin with: the source, or what the framework has for it.
std::vector<String> Offered(const LangPackRecord& record, std::vector<TextPair>& builtIn) {
    std::vector<String> lines;
    for (StringView source : record.From) {
        String text(source);
        const auto known =
            record.File == u"lib.language"
                ? std::ranges::find(builtIn, text, [](const TextPair& pair) { return pair.Source; })
                : builtIn.end();
        if (known != builtIn.end()) {
            text = known->Text;
            builtIn.erase(known); // the next record with this source has the next one
        }
        lines.push_back(DoubleQuotes(WithoutPosition(text)));
    }
    const bool empty = std::ranges::all_of(lines, [](const String& line) { return line.empty(); });
    return empty ? std::vector<String>() : lines;
}

// Texts that differ in their numbers

struct Record {
    std::vector<String> From, To;
    String File;
    bool RefOther = false;             // translated by another pack
    const Record* RefRecord = nullptr; // whose words it is made from
};
using Records = std::map<int32_t, Record>;

Records ReadRecords(StringView pack) {
    Records records;
    Record* record = nullptr;
    while (!pack.empty()) {
        const std::optional<PackRow> row = ReadPackRow(TakeField(pack, u'\n'));
        const std::optional<int32_t> id =
            row && row->Key.starts_with(u'#') ? JInteger::TryParse(row->Key.substr(1)) : std::nullopt;
        record = id ? &records[*id] : record;
        if (record && row && (id || row->Key.empty())) {
            record->To.emplace_back(row->Value);
        }
    }
    return records;
}

// Where the number at the end begins.
size_t FooterAt(StringView text) {
    auto counts = [](char16_t c) {
        return c == u'+' || c == u'-' || (c >= u'0' && c <= u'9') || (c >= u'Ⅰ' && c <= u'Ⅹ');
    };
    size_t at = text.size();
    while (at > 0 && counts(text[at - 1])) {
        at--;
    }
    return at;
}

// Answers how many characters translators are spared. Words that were chosen otherwise stay.
size_t ShareNames(Records& records) {
    std::map<StringView, std::pair<int32_t, const Record*>> names;
    size_t spared = 0;
    for (auto& [id, record] : records) {
        if (record.From.size() != 1 || record.To.size() != 1) {
            continue;
        }
        const StringView source = record.From[0], name = source.substr(0, FooterAt(source)),
                         footer = source.substr(name.size());
        if (name.empty()) {
            continue;
        }
        const auto [entry, isFirst] = names.try_emplace(name, id, &record);
        const auto& [firstId, first] = entry->second;
        const size_t firstFooter = first->From[0].size() - name.size();
        const StringView words = first->To[0];
        if (isFirst || !words.ends_with(StringView(first->From[0]).substr(name.size())) ||
            record.To[0] != Text(words.substr(0, words.size() - firstFooter), footer)) {
            continue;
        }
        spared += record.To[0].size();
        String formula = Text(u"=", Number(firstId));
        if (firstFooter > 0) {
            formula = Text(u"=MID(", Number(firstId), u",1,-", firstFooter, u')');
        } else if (!footer.empty()) {
            formula = Text(u"=MID(", Number(firstId), u",1)");
        }
        record.To[0] = footer.empty() ? formula : Text(formula, u"&'", footer, u'\'');
        record.RefRecord = first;
    }
    return spared;
}

// Packs of our other games

struct SystemPack {
    String Name;
    LanguagePackInfo Info;
    Records Texts;
};

// The folder's pack in the device's language.
std::optional<SystemPack> FindPack(const JarInflater& archive, StringView folder) {
    const JLocale& locale = JLocale::GetDefault();
    const String language = StringEx::ToLowerCase(locale.GetLanguage()),
                 whole = Text(language, u'-', StringEx::ToLowerCase(locale.GetCountry()));
    std::optional<SystemPack> best;
    int32_t bestScore = 0;
    for (const String& name : archive.GetFiles()) {
        if (!name.starts_with(folder) || !name.ends_with(u".csv")) {
            continue;
        }
        const String text = Decode(archive.GetData(name).value());
        const LanguagePackInfo info = ReadPackInfo(text);
        const String code = StringEx::ToLowerCase(info.Code);
        const int32_t score = code == whole ? 2 : code == language ? 1 : 0;
        if (score > bestScore) {
            bestScore = score;
            best = {name, info, ReadRecords(text)};
        }
    }
    return best;
}

// Answers how many characters it translates.
size_t Translate(Records& records, const SystemPack& pack, const PackTemplate& texts) {
    auto isFormula = [](const String& line) { return line.starts_with(u'='); };
    size_t spared = 0;
    for (auto& [id, record] : records) {
        const auto file = record.RefRecord ? texts.Files.end() : texts.Files.find(record.File);
        if (file == texts.Files.end()) {
            continue;
        }
        for (const auto& other : file->second) {
            const auto words = pack.Texts.find(other->Id);
            if (other->From == record.From && words != pack.Texts.end() &&
                std::ranges::none_of(words->second.To, isFormula)) {
                for (const String& line : record.To) {
                    spared += line.size();
                }
                record.To = words->second.To;
                record.RefOther = true;
                break;
            }
        }
    }
    return spared;
}

void ReplaceValue(String& header, StringView key, StringView value) {
    const String begin = Text(u'"', key, u"\",\"");
    if (const size_t at = value.empty() ? header.npos : header.find(begin); at != header.npos) {
        const size_t from = at + begin.size();
        header.replace(from, header.find(u'"', from) - from, value);
    }
}

// The letters behind the last "_" of the file's name.
std::optional<String> Footer(StringView name) {
    name.remove_suffix(StringView(u".csv").size());
    const StringView letters = name.substr(name.rfind(u'_') + 1);
    const bool plain = letters.size() < name.size() && !letters.empty() &&
                       std::ranges::all_of(letters, [](char16_t c) { return c < 0x80 && std::isalpha(c); });
    return plain ? std::optional(String(letters)) : std::nullopt;
}

String FileName(StringView suffix) {
    String name = Config::OUTPUT_CSV_NAME;
    name += suffix.empty() || suffix.starts_with(u'_') ? u"" : u"_";
    name += suffix;
    std::erase_if(name, [](char16_t c) { return c != u'_' && !(c < 0x80 && std::isalnum(c)); });
    return name + u".csv";
}

} // namespace

LanguagePackMaker::Made LanguagePackMaker::MakeLangPackTemplate(bool japanese, int32_t version,
                                                                bool separate) {
    const std::shared_ptr<const LanguageState> now = Language::Current();
    const LanguagePack* pack = Config::DEBUG ? now->Pack.get() : nullptr;
    const String emulated = EmulatedCode();
    std::vector<TextPair> builtIn;
    if (!pack && !japanese) {
        builtIn = Language::GetBuiltInLanguagePack(now->Code, false);
    } else if (!emulated.empty()) {
        builtIn = Language::GetBuiltInLanguagePack(emulated, japanese);
    }
    const StringView file = japanese ? JapaneseTemplate : EnglishTemplate;
    const std::optional<Bytes> source = Storage::Read(Storage::MEDIA_RESOURCE, file);
    const PackTemplate texts(Decode(source ? *source : throw FileNotFoundException(file)));

    LanguagePackInfo info{.Code = japanese ? u"ja-JP" : u"en-US", .Title = japanese ? u"日本語" : u"English"};
    if (pack) {
        info = pack->Info;
    } else if (!emulated.empty()) {
        info.Code = emulated;
        info.Title = TitleOf(emulated).empty() ? info.Title : TitleOf(emulated);
    }
    Made made{{}, Header(info, version), {}};
    bool translated = false;
    for (const auto& [id, record] : texts.Records) {
        if (IsBuiltIn(record->From.front())) {
            continue;
        }
        const auto loaded = pack ? pack->Texts.Records.find(id) : texts.Records.end();
        if (pack && loaded != pack->Texts.Records.end() && !loaded->second->To->empty()) {
            std::vector<String> words;
            std::ranges::transform(*loaded->second->To, std::back_inserter(words), DoubleQuotes);
            AddRecord(made.Text, id, words);
            translated = true;
        } else {
            AddRecord(made.Text, id, Offered(*record, builtIn));
        }
    }
    Storage::Write(Storage::MEDIA_DATAFOLDER, u"text.txt", StringEx::GetBytes(made.Text));

    std::optional<String> suffix;
    try {
        Optimized optimized = OptimizeLanguagePack(made.Text, texts, separate && japanese && !now->Pack);
        made.Text = std::move(optimized.Text);
        made.Copy = std::move(optimized.Copy);
        suffix = optimized.FileFooter;
    } catch (const std::exception& error) {
        if (Config::DEBUG) {
            throw;
        }
        Log::Info(u"OptimizeLanguagePack", error); // the file is only longer
    }
    if (!suffix && !emulated.empty()) {
        const String code = StringEx::ToLowerCase(emulated);
        suffix = code == u"zh-cn" ? u"sc" : code == u"zh-tw" ? u"tc" : code.substr(0, code.find(u'-'));
    } else if (!suffix && japanese) {
        suffix = u"_ja";
    } else if (!suffix && translated && StringEx::ToLowerCase(info.Code) != u"en-us") {
        suffix = StringUtil::Replace(info.Code, u"-", u"_");
    }
    made.File = FileName(suffix.value_or(u""));
    Log::Info(Text(u"OUTPUT_NAME    file[", made.File, u"]"));
    return made;
}

LanguagePackMaker::Optimized
LanguagePackMaker::OptimizeLanguagePack(StringView pack, const PackTemplate& texts, bool separate) {
    Optimized made;
    String header(pack.substr(0, pack.find(u"\n\"#")));
    Records records = ReadRecords(pack);
    size_t total = 0;
    for (auto& [id, record] : records) {
        if (const auto known = texts.Records.find(id); known != texts.Records.end()) {
            record.File = known->second->File;
            record.From = known->second->From;
        }
        for (const String& line : record.To) {
            total += line.size();
        }
    }
    size_t spared = ShareNames(records);
    if (const auto data = Storage::Read(Storage::MEDIA_RESOURCE, u"language.dat")) {
        const JarInflater archive{Bytes(*data)};
        std::set<String> folders;
        for (const String& name : archive.GetFiles()) {
            if (const size_t slash = name.rfind(u'/'); slash != name.npos) {
                folders.insert(name.substr(0, slash + 1));
            }
        }
        for (const String& folder : folders) {
            const std::optional<SystemPack> other = FindPack(archive, folder);
            const std::optional<Bytes> source = archive.GetData(folder + String(JapaneseTemplate));
            if (!other || !source) {
                continue;
            }
            ReplaceValue(header, u"@title", other->Info.Title);
            ReplaceValue(header, u"@language", other->Info.Code);
            ReplaceValue(header, u"@author", other->Info.Author);
            made.FileFooter = Footer(other->Name) ? Footer(other->Name) : made.FileFooter;
            spared += Translate(records, *other, PackTemplate(Decode(*source)));
        }
    }
    made.Text = header;
    for (const auto& [id, record] : records) {
        const bool apart = separate && (record.RefRecord ? record.RefRecord : &record)->RefOther;
        if (apart && made.Copy.empty()) {
            made.Copy = header;
        }
        AddRecord(apart ? made.Copy : made.Text, id, record.To);
    }
    Log::Info(Text(u"言語パックの最適化:", total, u" => ", total - spared, u" 文字 (-",
                   total == 0 ? 0 : spared * 100 / total, u"%)"));
    return made;
}

} // namespace pelta
