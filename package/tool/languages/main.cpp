// Makes the files that language packs need: the numbers by which packs know the texts, and the packs
// themselves.
#include <cstdio>
#include <map>

#include "framework/core/StringUtil.h"
#include "framework/text/BuiltInTexts.h"
#include "framework/text/TranslationTable.h"
#include "package/tool/Archive.h"
#include "package/tool/Texts.h"

namespace {

using namespace pelta;
using package::Entry;
using package::SourceError;

// One text under its pack number. File and Position go into the templates, and MakePacks tells the
// framework's texts by File.
struct Record {
    int32_t Id;
    String File, Position, Japanese, English;
};

package::Bytes ToBytes(StringView text) {
    std::string utf8 = ToUtf8(text);
    return package::Bytes(utf8.begin(), utf8.end());
}

std::vector<std::vector<String>> ReadTable(const std::filesystem::path& file) {
    std::vector<std::vector<String>> rows;
    for (const String& line :
         StringUtil::Split(StringUtil::GetString(package::ReadFile(file)), u"\n", true)) {
        rows.push_back(StringUtil::Split(line, u"\t", false, false, false));
    }
    return rows;
}

// Players' packs count on these numbers, so a line that was ever released keeps its place in its file.
class Records {
public:
    // The order here is the order of the templates. Texts of softkey.txt get numbers from 2000 to
    // 9999, those of text.txt from 10000 to 999999.
    explicit Records(const std::filesystem::path& tables) {
        AddBuiltIn(BUILTIN_TRANSLATE_TABLE, 0, u"0");
        AddBuiltIn(BUILTIN_SOFTLABEL_TABLE, 1000, u"1");
        AddTable(tables / "softkey.txt", u"softkey", 2000, 10000);
        AddTable(tables / "text.txt", u"text", 10000, 1000000);
    }

    // The member pointer picks the column, so one loop serves the templates of both languages. The
    // third line of softkey.txt begins with 2002,softkey,2-1 there.
    String Template(String Record::*source) const {
        String out;
        for (const Record& record : all_) {
            out += Text(record.Id, u',', record.File, u',', record.Position, u',', record.*source, u'\n');
        }
        return out;
    }

    // Several records may share one Japanese text, so all of them are returned. The pointers lead
    // into all_ and hold as long as this object lives and its list does not grow.
    std::vector<const Record*> Find(StringView japanese) const {
        std::vector<const Record*> found;
        for (const Record& record : all_) {
            if (record.Japanese == japanese) {
                found.push_back(&record);
            }
        }
        return found;
    }

private:
    void AddBuiltIn(std::span<const BuiltInText> table, int32_t first, StringView segment) {
        for (int32_t row = 0; row < int32_t(table.size()); row++) {
            // A line break inside a text is written as a backslash and an n, or it would split the
            // template's line. Find compares this form, so words.txt has to use it too.
            auto line = [](StringView text) { return StringUtil::Replace(text, u"\n", u"\\n"); };
            const BuiltInText& text = table[size_t(row)];
            all_.push_back({first + row, u"lib.language", Text(row, u'-', segment), line(text.Japanese),
                            line(text.English)});
        }
    }
    void AddTable(const std::filesystem::path& file, StringView name, int32_t first, int32_t end) {
        package::CheckTexts(file);
        int32_t line = 0;
        for (const auto& row : ReadTable(file)) {
            if (row.size() >= 2) {
                all_.push_back({first + line, String(name), Text(line, u"-1"), row[0], row[1]});
            }
            line++;
        }
        // Here line is the number of rows: 8000 of them from 2000 on end at 9999, and the sum of
        // 10000 just passes.
        if (first + line > end) {
            throw SourceError("too many lines: " + file.string());
        }
    }

    std::vector<Record> all_;
};

// A quote inside a cell is doubled, as CSV wants: a"b becomes "a""b".
String Quoted(StringView text) {
    return Text(u'"', StringUtil::Replace(text, u"\"", u"\"\""), u'"');
}

// Packs of the game's texts, and the framework's own texts in the same languages, which serve players' packs
// too.
void MakePacks(const Records& records, const std::filesystem::path& folder,
               const std::filesystem::path& data) {
    std::vector<std::vector<String>> words = ReadTable(folder / "words.txt");
    std::vector<Entry> packs = {{"config.inf", package::ReadFile(folder / "config.inf")}};
    std::map<int32_t, String> sources;
    std::vector<Entry> own;
    // Column 0 holds the Japanese; each further one is a language whose code stands in the first
    // row. Without rows, at() throws instead of reading beyond the table.
    for (size_t column = 1; column < words.at(0).size(); column++) {
        String pack, framework;
        // The first row passes through here as well, so its first cell must start with @ or be a
        // known text.
        for (const auto& row : words) {
            // Equal widths keep row[column] within the row.
            if (row.size() != words[0].size()) {
                throw SourceError("words.txt: " + ToUtf8(row[0]) + " has " + std::to_string(row.size()) +
                                  " columns");
            }
            if (row[0].starts_with(u'@')) {
                pack += Text(Quoted(row[0]), u',', Quoted(row[column]), u'\n');
                continue;
            }
            std::vector<const Record*> found = records.Find(row[0]);
            if (found.empty()) {
                throw SourceError("words.txt: no such text: " + ToUtf8(row[0]));
            }
            // The game's pack has quoted cells and puts a # before the number; the framework's has
            // bare numbers and texts. Each language brings sources the same entries again, and the
            // map keeps them once, in the order of their numbers.
            for (const Record* record : found) {
                pack += Text(Quoted(Text(u'#', StringUtil::Format(record->Id, 5, u'0'))), u',',
                             Quoted(row[column]), u'\n');
                if (record->File == u"lib.language") {
                    framework += Text(record->Id, u',', row[column], u'\n');
                    sources[record->Id] = row[0];
                }
            }
        }
        std::string code = ToUtf8(words[0][column]);
        packs.push_back({code + ".csv", ToBytes(pack)});
        // The region is dropped except for Chinese: pt-BR becomes pt.csv, while zh-TW stays
        // zh-TW.csv.
        own.push_back(
            {(code.starts_with("zh") ? code : code.substr(0, code.find('-'))) + ".csv", ToBytes(framework)});
    }
    String japanese;
    for (const auto& [id, source] : sources) {
        japanese += Text(id, u',', source, u'\n');
    }
    own.push_back({"ja.csv", ToBytes(japanese)});
    package::WriteFile(data / "language.dat", package::PackArchive(packs));
    package::WriteFile(data / "langpack.dat", package::PackArchive(own));
}

void MakeLanguages(const std::filesystem::path& package, const std::filesystem::path& data) {
    Records records(package / "xls/english.lproj");
    package::WriteFile(data / "language_pack_template_ja.txt", ToBytes(records.Template(&Record::Japanese)));
    package::WriteFile(data / "language_pack_template_en.txt", ToBytes(records.Template(&Record::English)));
    package::WriteFile(data / "language_pack_format.txt", ToBytes(u"softkey,10,9\ntext,10,9\n"));
    MakePacks(records, package / "language", data);
}

} // namespace

int main(int count, char** words) {
    if (count != 3) {
        std::fprintf(stderr, "usage: languages PACKAGE DATA\n");
        return 2;
    }
    // Errors end here as a message and exit code 1; wrong usage gives 2.
    try {
        MakeLanguages(words[1], words[2]);
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
