#include "framework/core/JNumber.h"
#include "framework/core/JString.h"
#include "framework/core/StringUtil.h"
#include "framework/text/LanguagePackFile.h"

namespace pelta {
namespace {

constexpr StringView Blanks = u" \u3000";
// Characters of all texts, several times what the largest game has. A small pack can say a long text again
// and again.
constexpr size_t MostText = 4'000'000;

void Spend(size_t& room, size_t length) {
    if (length > room) {
        throw FormatException(u"The language pack is too large.");
    }
    room -= length;
}

// The record behind "#12"; none for anything else.
const LangPackRecord* FindReferred(StringView reference, const PackTemplate& texts) {
    reference = StringUtil::Trim(reference);
    if (!reference.starts_with(u'#') || reference.size() < 2 ||
        reference.find_first_not_of(u"0123456789", 1) != reference.npos || reference.size() > 10) {
        return nullptr;
    }
    auto found = texts.Records.find(JInteger::ParseInt(reference.substr(1)));
    return found == texts.Records.end() ? nullptr : found->second.get();
}

// MID(text,start,length): positions count from 1, or from the end when they are negative.
String Middle(StringView arguments, const PackTemplate& texts) {
    std::vector<String> parts = StringUtil::Split(arguments, u",");
    if (parts.size() < 2) {
        throw FormatException(arguments);
    }
    const LangPackRecord* record = FindReferred(parts[0], texts);
    String text = record && !record->To->empty() ? record->To->front() : parts[0];
    int32_t size = StringEx::Length(text);
    auto fromEnd = [](StringView number) { return number.starts_with(u'-'); }; // "-0" too
    int32_t start = JInteger::ParseInt(parts[1]);
    start = fromEnd(parts[1]) ? size + start : start - 1;
    int32_t length = parts.size() < 3 ? size - start : JInteger::ParseInt(parts[2]);
    int32_t end = parts.size() >= 3 && fromEnd(parts[2]) ? size + length : start + length;
    return StringEx::SubstringJ(text, start, end);
}

// Terms follow each other: MID(...) and &'a text'. From one that is neither, nothing counts.
String Compute(StringView formula, const PackTemplate& texts) {
    String out;
    size_t at = formula.find_first_not_of(u'=', formula.find(u'='));
    while ((at = formula.find_first_not_of(Blanks, at)) < formula.size()) {
        bool middle = StringEx::ToUpperCase(formula.substr(at, 3)) == u"MID";
        if (!middle && formula[at] != u'&') {
            break;
        }
        size_t begin = at + (middle ? 3 : 1);
        size_t end = formula.find(middle ? u')' : u'\'', begin + 1);
        if (end == formula.npos) {
            break;
        }
        constexpr StringView Marks = u"()'\"";
        StringView term = StringUtil::Trim(formula.substr(begin, end + 1 - begin));
        term = term.substr(std::min(term.find_first_not_of(Marks), term.size()));
        term = term.substr(0, term.find_last_not_of(Marks) + 1);
        out += middle ? Middle(term, texts) : String(term);
        if (out.size() > LONGEST_PACK_TEXT) {
            throw FormatException(formula);
        }
        at = end + 1;
    }
    return out;
}

} // namespace

// "=" and, somewhere, a record.
bool IsPackFormula(StringView text) {
    size_t number = StringUtil::Trim(text).starts_with(u'=') ? text.find(u'#') : text.npos;
    while (number != text.npos && (number + 1 == text.size() || !JCharacter::IsDigit(text[number + 1]))) {
        number = text.find(u'#', number + 1);
    }
    return number != text.npos;
}

void ComputePackFormulas(PackTemplate& texts) {
    size_t room = MostText;
    for (auto& [id, record] : texts.Records) {
        for (String& text : *record->To) {
            if (!IsPackFormula(text)) {
                continue;
            }
            StringView formula = StringUtil::Trim(text);
            if (const LangPackRecord* other = FindReferred(formula.substr(1), texts)) {
                record->To = other->To;
                break;
            }
            text = PositionedWords(Compute(formula, texts), *record);
            Spend(room, text.size());
        }
    }
    // Records that share a text each put it into their files.
    room = MostText;
    for (const auto& [id, record] : texts.Records) {
        for (const String& text : *record->To) {
            Spend(room, text.size() + 1);
        }
    }
}

} // namespace pelta
