#include "framework/text/LanguagePackFile.h"

#include "framework/core/JNumber.h"
#include "framework/core/StringUtil.h"
#include "framework/text/TranslationTable.h"

namespace pelta {
namespace {

// A pack may be a little newer than the game: records are numbered in blocks of this size.
constexpr int32_t RecordBlock = 512;

StringView Unquote(StringView field) {
    bool quoted = field.size() >= 2 && field.starts_with(u'"') && field.ends_with(u'"');
    return quoted ? field.substr(1, field.size() - 2) : field;
}

void ReadInfo(const PackRow& row, LanguagePackInfo& info) {
    if (row.Key == u"@title") {
        info.Title = row.Value;
    } else if (row.Key == u"@author") {
        info.Author = row.Value;
    } else if (row.Key == u"@scale") {
        info.Scale = row.Value;
    } else if (row.Key == u"@appli") {
        info.Appli = row.Value;
    } else if (row.Key == u"@version") {
        const size_t begin = std::min(row.Value.find_first_of(u"0123456789"), row.Value.size());
        const size_t end = row.Value.find_first_not_of(u"0123456789.", begin);
        info.Version = row.Value.substr(begin, end - begin); // of "Ver.1.2 (beta)": "1.2"
    } else if (row.Key == u"@language") {
        info.Code = row.Value;
        std::erase_if(info.Code, [](char16_t c) { return c != u'-' && !(c < 0x80 && std::isalpha(c)); });
    }
}

String ReadWords(StringView value, const LangPackRecord& record) {
    if (value.size() > LONGEST_PACK_TEXT) {
        throw FormatException(Text(u"#", record.Id));
    }
    String words = StringUtil::Replace(value, u"\"\"", u"\"");
    return IsPackFormula(words) ? words : PositionedWords(std::move(words), record);
}

} // namespace

std::optional<PackRow> ReadPackRow(StringView line) {
    size_t comma = line.find(u',');
    if (comma == line.npos) {
        return std::nullopt;
    }
    return PackRow{Unquote(line.substr(0, comma)), Unquote(line.substr(comma + 1))};
}

String PositionedWords(String words, const LangPackRecord& record) {
    constexpr StringView Closing = u"</po>";
    StringView source = record.From.empty() ? StringView() : record.From.front();
    StringView prefix = source.substr(0, PositionTagLength(source));
    if (prefix.size() > StringView(u"<po=>").size()) {
        if (!words.starts_with(prefix)) {
            words.insert(0, prefix);
        }
        while (StringView(words).substr(prefix.size()).starts_with(prefix)) {
            words.erase(0, prefix.size());
        }
    }
    if (source.ends_with(Closing) && !words.ends_with(Closing)) {
        words += Closing;
    }
    return words;
}

LanguagePackInfo ReadPackInfo(StringView source) {
    LanguagePackInfo info;
    while (!source.empty()) {
        StringView line = StringUtil::Trim(TakeField(source, u'\n'));
        if (line.empty()) {
            continue;
        }
        std::optional<PackRow> row = ReadPackRow(line);
        String key = row ? StringEx::ToLowerCase(Unquote(StringUtil::Trim(row->Key))) : String();
        if (!key.starts_with(u'@')) {
            break;
        }
        ReadInfo({key, row->Value}, info);
    }
    return info;
}

void ReadPackWords(StringView source, LanguagePack& pack) {
    const auto& records = pack.Texts.Records;
    int64_t limit = records.empty() ? 0 : (int64_t(records.rbegin()->first) / RecordBlock + 1) * RecordBlock;
    // Few records have any. An empty segment takes two bytes here, and many times that in memory.
    size_t segments = 1000 + 10 * records.size();
    std::shared_ptr<LangPackRecord> record;
    while (!source.empty()) {
        std::optional<PackRow> row = ReadPackRow(TakeField(source, u'\n'));
        if (!row) {
            continue;
        }
        if (row->Key.starts_with(u'#')) {
            std::optional<int32_t> id = JInteger::TryParse(row->Key.substr(1));
            if (!id) {
                continue;
            }
            if (*id < 0 || *id >= limit) {
                throw FormatException(Text(u"#", *id));
            }
            auto found = records.find(*id);
            record = found == records.end() ? nullptr : found->second;
            if (record) {
                *record->To = {ReadWords(row->Value, *record)};
            }
        } else if (row->Key.empty() && record) {
            if (segments-- == 0) {
                throw FormatException(Text(u"#", record->Id));
            }
            record->To->push_back(ReadWords(row->Value, *record));
        } else {
            ReadInfo(*row, pack.Info);
        }
    }
}

} // namespace pelta
