#pragma once

#include <functional>
#include <span>
#include <unordered_map>
#include <vector>

#include "framework/core/Text.h"

namespace pelta {

// A source text and its translation.
struct TextPair {
    String Source;
    String Text;
};

// Translations by their exact source.
struct TextHash {
    using is_transparent = void;
    size_t operator()(StringView text) const { return std::hash<StringView>()(text); }
};
using TextMap = std::unordered_map<String, String, TextHash, std::equal_to<>>;
const String* FindText(const TextMap& texts, StringView source); // none: not known

// Finds the translation of a source text, whether its colours are written in decimal or hexadecimal digits,
// its last tags are closed or not, and its waves are tildes or dashes. The first pair with a source wins.
class TranslationTable {
public:
    // In languages other than Japanese a backslash stands for the yen sign.
    TranslationTable(std::vector<TextPair> pairs, bool japanese);

    const String* Find(StringView source) const { return FindText(texts_, source); }
    // Enters a source just as it is written, unless it is known.
    void Add(StringView source, StringView text) { texts_.try_emplace(String(source), text); }

private:
    TextMap texts_;
};

// Source and translation of each line, which tabs separate; a line without a translation is skipped.
std::vector<TextPair> ReadSoftLabelTable(std::span<const String> lines);
// Source and translation of each line, where "\n" stands for a line feed.
std::vector<TextPair> ReadTextTable(std::span<const String> lines);

// Appends the closing tags of the colours, sizes and styles that are left open.
String AdjustMacroScope(StringView text);
// The colours of tags in the form in which sources are looked up.
String LowerCaseColors(StringView text);
// The length of the position tag that the text begins with, or 0.
size_t PositionTagLength(StringView text);
void ReplaceBackslashes(String& text); // by yen signs

} // namespace pelta
