/*
 * Reads pack templates and puts translations into the text files they belong to. PackTemplate
 * turns a table into records, indexed by number and by file. ConvertLanguagePack finds the
 * PackFile for a file's name, and its Convert splits the text into lines and segments, swaps the
 * replaced segments and joins everything again. GetBuiltInLanguagePack is apart from this: it
 * pairs two columns of the library's own archive by their numbers.
 */
#include "framework/text/LanguagePack.h"

#include "framework/core/JNumber.h"
#include "framework/core/StringUtil.h"
#include "framework/storage/JarInflater.h"
#include "framework/text/LanguageState.h"

namespace pelta {
namespace {

std::vector<TextPosition> ReadPositions(StringView text) {
    std::vector<TextPosition> positions;
    for (const String& position : StringUtil::Split(text, u"&")) {
        StringView segment = position;
        int32_t line = JInteger::ParseInt(TakeField(segment, u'-'));
        positions.push_back({line, JInteger::ParseInt(segment)});
    }
    return positions;
}

std::vector<String> SplitAt(StringView text, char16_t separator) {
    return StringUtil::Split(text, StringView(&separator, 1), false, false, false);
}

// An empty part counts, wherever it stands.
String JoinAt(const std::vector<String>& parts, char16_t separator) {
    String text;
    for (const String& part : parts) {
        // The first part is told by its address and not its text, so an empty or repeated part
        // still gets its separator: "a", "" and "b" give "a,,b".
        text.append(&part == &parts.front() ? 0 : 1, separator).append(part);
    }
    return text;
}

// What would part a line or a segment in two shifts all that follows it.
String WithoutSeparators(String text, const PackFile& file) {
    std::replace(text.begin(), text.end(), file.LineCode, u' ');
    std::replace(text.begin(), text.end(), file.SegCode, u' ');
    return text;
}

String ConvertLine(const String& line, const PackFile& file,
                   const std::vector<PackFile::Replacement>& replacements) {
    std::vector<String> segments = SplitAt(line, file.SegCode);
    // From the end, so that the segments before keep their places.
    for (auto replacement = replacements.rbegin(); replacement != replacements.rend(); ++replacement) {
        const LangPackRecord& record = *replacement->Record;
        if (record.To->empty()) {
            continue;
        }
        int64_t end = int64_t(replacement->Segment) + int64_t(record.From.size());
        // One replacement that doesn't fit gives up the whole line: the original is returned,
        // without those already made.
        if (replacement->Segment < 0 || end > int64_t(segments.size())) {
            return line;
        }
        // A copy, as the record is shared and must keep its text.
        std::vector<String> words = *record.To;
        for (String& text : words) {
            text = WithoutSeparators(std::move(text), file);
        }
        // From and To may differ in length: at segment 1, two segments replaced by one turn a, b,
        // c, d into a, X, d.
        auto at = segments.erase(segments.begin() + replacement->Segment, segments.begin() + end);
        segments.insert(at, std::make_move_iterator(words.begin()), std::make_move_iterator(words.end()));
    }
    return JoinAt(segments, file.SegCode);
}

// The texts of one language by their numbers; a line is a number, a comma and the text.
std::map<int32_t, String> ReadBuiltInColumn(const JarInflater& archive, StringView file) {
    std::map<int32_t, String> texts;
    for (const String& line :
         StringUtil::Split(StringUtil::GetString(archive.GetData(file).value_or(Bytes())), u"\n", true)) {
        StringView text = line, number = TakeField(text, u',');
        // For a field of nothing but quotes, begin is the field's size, and the result is empty.
        auto unquoted = [](StringView field) {
            size_t begin = std::min(field.find_first_not_of(u'"'), field.size());
            return field.substr(begin, field.find_last_not_of(u'"') + 1 - begin);
        };
        // TakeField stops at the first comma, so 12,"Yes, sir" keeps the comma in its text. A
        // repeated number takes the later text.
        texts.insert_or_assign(JInteger::ParseInt(unquoted(number)), String(unquoted(text)));
    }
    return texts;
}

} // namespace

StringView TakeField(StringView& rest, char16_t separator) {
    // Without a separator the whole rest is the field and `rest` becomes empty, which is what ends
    // loops such as that of PackTemplate.
    size_t end = std::min(rest.find(separator), rest.size());
    StringView field = rest.substr(0, end);
    rest.remove_prefix(std::min(end + 1, rest.size()));
    return field;
}

PackTemplate::PackTemplate(StringView source) {
    std::shared_ptr<LangPackRecord> record;
    while (!source.empty()) {
        StringView line = TakeField(source, u'\n');
        StringView id = StringUtil::Trim(TakeField(line, u',')), file = TakeField(line, u','),
                   positions = TakeField(line, u',');
        // A line with a number opens a record; one with an empty number adds a further source text
        // to the record before it. What follows the third comma is the text, with its own commas.
        if (!id.empty()) {
            record = std::make_shared<LangPackRecord>();
            record->Id = JInteger::ParseInt(id);
            record->File = StringEx::ToLowerCase(file);
            record->Positions = ReadPositions(positions);
            // Both indexes share the record. If a number comes twice, Records keeps the later one,
            // while Files keeps both.
            Records.insert_or_assign(record->Id, record);
            Files[record->File].push_back(record);
        }
        // Lines before the first number have no record to go to and are dropped.
        if (record) {
            record->From.emplace_back(line);
        }
    }
}

String PackFile::Convert(StringView text) const {
    std::vector<String> lines = SplitAt(text, LineCode);
    for (const auto& [line, replacements] : Lines) {
        // Line numbers outside the text are passed over, so a pack can be applied to a shorter
        // file.
        if (line >= 0 && size_t(line) < lines.size()) {
            lines[size_t(line)] = ConvertLine(lines[size_t(line)], *this, replacements);
        }
    }
    return JoinAt(lines, LineCode);
}

std::vector<String> Language::GetLanguagePackFolders() {
    std::shared_ptr<const LanguageState> now = Current();
    return now->Pack ? now->Pack->Folders : std::vector<String>();
}

Bytes Language::ConvertLanguagePack(StringView file, Bytes data) {
    constexpr StringView Extension = u".txt";
    // Holding the state keeps the pack alive while `found` points into it.
    std::shared_ptr<const LanguageState> now = Current();
    String name = StringEx::ToLowerCase(StringUtil::Trim(file));
    if (!now->Pack || !name.ends_with(Extension)) {
        return data;
    }
    // "Res/Menu.TXT" is looked up as "menu"; without a slash, npos + 1 wraps to 0.
    size_t begin = name.rfind(u'/') + 1; // 0 without a folder
    auto found =
        now->Pack->Files.find(StringView(name).substr(begin, name.size() - begin - Extension.size()));
    bool known = found != now->Pack->Files.end() && !found->second.Lines.empty();
    // Data without replacements is returned as it came, without being decoded and encoded again.
    return !known ? data : StringEx::GetBytes(found->second.Convert(StringUtil::GetString(data)));
}

std::vector<TextPair> Language::GetBuiltInLanguagePack(StringView code, bool japaneseSource) {
    JarInflater archive(u"PeltaLibrary", u"langpack.dat");
    String language = StringEx::ToLowerCase(code);
    String target = Text(language == u"zh" ? u"zh-tw" : language, u".csv");
    // "fr-CA" tries fr-ca.csv and then fr.csv. If neither is there, the result is empty.
    if (!archive.Exist(target)) {
        target = Text(StringView(language).substr(0, language.find(u'-')), u".csv");
    }
    std::vector<TextPair> pairs;
    if (archive.Exist(target)) {
        std::map<int32_t, String> texts = ReadBuiltInColumn(archive, target);
        for (auto& [number, source] : ReadBuiltInColumn(archive, japaneseSource ? u"ja.csv" : u"en.csv")) {
            // A number missing from either column makes no pair. The pairs come in rising order of
            // their numbers, as the map is sorted.
            if (auto text = texts.find(number); text != texts.end()) {
                pairs.push_back({source, text->second});
            }
        }
    }
    return pairs;
}

} // namespace pelta
