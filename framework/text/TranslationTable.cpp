/*
 * Builds lookup tables from pairs of source and translation, and holds the text rewriting that
 * makes differently written sources meet at one key. Lines of a table file become pairs, and the
 * constructor enters each pair in up to three spellings. Colours pass through one scanner,
 * RewriteColors, which takes the conversion as a function. The helpers for positions, colours and
 * backslashes serve lookups as well, so a change to one of them must suit both the keys and the
 * texts looked up.
 */
#include "framework/text/TranslationTable.h"

#include <cstdio>

#include "framework/core/JString.h"
#include "framework/core/StringUtil.h"

namespace pelta {
namespace {

// Rewrites what stands in each colour tag.
template <class F> String RewriteColors(StringView text, F rewrite) {
    // The color ends at the next angle bracket. Only one that ends with ">" is rewritten; a tag
    // that is cut off, or that runs into another "<", is copied as it is.
    constexpr StringView Tag = u"<co=";
    String out;
    size_t done = 0;
    for (size_t at = text.find(Tag); at != text.npos; at = text.find(Tag, done)) {
        size_t begin = at + Tag.size();
        size_t end = std::min(text.find_first_of(u"<>", begin), text.size());
        StringView color = text.substr(begin, end - begin);
        out.append(text, done, begin - done)
            .append(end < text.size() && text[end] == u'>' ? rewrite(color) : String(color));
        done = end;
    }
    return out.append(text, done);
}

bool Consists(StringView text, StringView of) {
    return !text.empty() && text.find_first_not_of(of) == text.npos;
}

// "60, 100,200" as "3c64c8".
String HexadecimalColor(StringView color) {
    unsigned red, green, blue;
    int end = 0;
    std::string digits = Consists(color, u"0123456789, ") ? ToUtf8(color) : "";
    // The %n count shows that the three numbers fill the whole value, so "1,2,3,4" stays
    // unchanged. A value above 255 would need more than two digits and stays too. The numbers are
    // read only once all three are known to be set.
    if (std::sscanf(digits.c_str(), "%u ,%u ,%u %n", &red, &green, &blue, &end) != 3 ||
        size_t(end) != digits.size() || std::max({red, green, blue}) > 255) {
        return String(color);
    }
    char out[7];
    std::snprintf(out, sizeof out, "%02x%02x%02x", red, green, blue);
    return ToUtf16(out);
}

// "3c64c8" as "60,100,200".
String DecimalColor(StringView color) {
    unsigned red, green, blue;
    // Upper case isn't taken here, so LowerCaseColors has to come first. Digits after the sixth
    // are ignored.
    if (!Consists(color, u"0123456789abcdef") || color.size() < 6) {
        return String(color);
    }
    std::sscanf(ToUtf8(color).c_str(), "%2x%2x%2x", &red, &green, &blue);
    return Text(red, u',', green, u',', blue);
}

// A translation's own position gives way to that of the text it stands for.
String WithoutPosition(const String& text) {
    size_t position = PositionTagLength(text);
    return position == 0 ? text : AdjustMacroScope(StringView(text).substr(position));
}

} // namespace

TranslationTable::TranslationTable(std::vector<TextPair> pairs, bool japanese) {
    texts_.reserve(pairs.size() * 2);
    for (auto& [key, translation] : pairs) {
        String source = RewriteColors(LowerCaseColors(key), HexadecimalColor);
        source.erase(0, PositionTagLength(source));
        String text =
            source == u"Lite版" || source == u"Lite Version" ? u"Lite Version" : WithoutPosition(translation);

        // "<co=3C64C8>A～B" is entered as "<co=3c64c8>A～B", as "<co=60,100,200>A～B</co>", and as
        // the latter with the other wave. Where the forms are equal, Add keeps the first.
        String closed = RewriteColors(AdjustMacroScope(source), DecimalColor);
        String dashed = closed;
        std::replace(dashed.begin(), dashed.end(), u'～', u'〜');
        for (String* form : {&source, &closed, &dashed}) {
            if (!japanese) {
                ReplaceBackslashes(*form);
                ReplaceBackslashes(text);
            }
            Add(*form, text);
        }
    }
}

const String* FindText(const TextMap& texts, StringView source) {
    auto found = texts.find(source);
    return found == texts.end() ? nullptr : &found->second;
}

std::vector<TextPair> ReadSoftLabelTable(std::span<const String> lines) {
    std::vector<TextPair> pairs;
    for (const String& line : lines) {
        std::vector<String> fields = StringUtil::Split(line, u"\t", false, false, false);
        if (fields.size() >= 2) {
            pairs.push_back({fields[0], fields[1]});
        }
    }
    return pairs;
}

std::vector<TextPair> ReadTextTable(std::span<const String> lines) {
    std::vector<TextPair> pairs = ReadSoftLabelTable(lines);
    for (auto& [source, text] : pairs) {
        source = StringUtil::Replace(source, u"\\n", u"\n");
        text = StringUtil::Replace(text, u"\\n", u"\n");
    }
    return pairs;
}

String AdjustMacroScope(StringView text) {
    static constexpr std::pair<StringView, StringView> Tags[] = {
        {u"<co=", u"</co>"}, {u"<si=", u"</si>"}, {u"<st=", u"</st>"}};
    std::vector<StringView> open;
    for (size_t at = text.find(u'<'); at != text.npos; at = text.find(u'<', at + 1)) {
        for (auto [opening, closing] : Tags) {
            if (text.substr(at).starts_with(opening)) {
                open.push_back(closing);
            } else if (text.substr(at).starts_with(closing)) {
                auto last = std::find(open.rbegin(), open.rend(), closing);
                // A closing tag ends the latest open tag of its own kind, even if another kind was
                // opened after it.
                if (last != open.rend()) {
                    // The base of a reverse iterator points one element further on, hence the step
                    // before it is taken.
                    open.erase(std::next(last).base());
                }
            }
        }
    }
    String out(text);
    // They follow in the order of opening: "<co=1><si=2>A" gets "</co></si>".
    for (StringView closing : open) {
        out += closing;
    }
    return out;
}

String LowerCaseColors(StringView text) {
    return RewriteColors(text, [](StringView color) {
        // Mixed case and decimal values with commas don't pass and keep their spelling.
        bool upper = Consists(color, u"0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ");
        return upper ? StringEx::ToLowerCase(color) : String(color);
    });
}

size_t PositionTagLength(StringView text) {
    return text.starts_with(u"<po=") ? text.find(u'>') + 1 : 0; // without an end: npos + 1, no tag
}

void ReplaceBackslashes(String& text) {
    std::replace(text.begin(), text.end(), u'\\', u'¥');
}

} // namespace pelta
