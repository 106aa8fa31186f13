/*
 * Translates a text by asking several tables in a fixed order, with the player's language held in
 * State. Translate tries the tables first and then the multi-language texts. Below it,
 * TranslateByTables normalises the text, FindWhole and TranslateParts deal with tabs and line
 * feeds, FindWithoutClosingTags peels off tags at the end, and LookUp asks the tables themselves.
 * A result equal to its source counts as not found on the way. Nothing changes after construction.
 */
#include "framework/text/Translator.h"

#include "framework/core/Direction.h"
#include "framework/core/StringUtil.h"
#include "framework/text/BuiltInTexts.h"
#include "framework/text/ForcedTexts.h"

namespace pelta {
namespace {

// Marks a typed name, which is translated by force only and keeps its own direction.
constexpr char16_t Untranslated = u'\b';

// The built-in texts in the pack's words.
std::vector<TextPair> BuiltInPairs(std::span<const BuiltInText> table, const std::vector<String>& packTexts) {
    std::vector<TextPair> pairs;
    for (size_t i = 0; i < table.size(); i++) {
        // The pack's texts go by the position in the built-in table, so the order of the two must
        // agree. A missing or empty one falls back to English.
        bool translated = i < packTexts.size() && !packTexts[i].empty();
        pairs.push_back({String(table[i].Japanese), translated ? packTexts[i] : String(table[i].English)});
    }
    return pairs;
}

String WithBreakTags(StringView text) {
    // The pair goes first, or its carriage return would be left in front of the tag.
    return StringUtil::Replace(StringUtil::Replace(text, u"\r\n", u"<br>"), u"\n", u"<br>");
}

// Where the closing tag stands that the text ends with, or npos.
size_t LastClosingTag(StringView text) {
    size_t tag = text.ends_with(u'>') ? text.rfind(u"</") : text.npos;
    // "</>" has no name and doesn't count. In "A</co>" the tag stands at 1 and its name is the two
    // letters from 3 on.
    if (tag == text.npos || tag + 3 >= text.size()) {
        return text.npos;
    }
    StringView name = text.substr(tag + 2, text.size() - tag - 3);
    return std::all_of(name.begin(), name.end(), [](char16_t c) { return c >= u'a' && c <= u'z'; })
               ? tag
               : text.npos;
}

} // namespace

Translator::Translator(LanguageState state) : State(std::move(state)) {
    if (State.Number == Language::JAPANESE) {
        return;
    }
    std::vector<TextPair> texts = BuiltInPairs(BUILTIN_TRANSLATE_TABLE, State.PackTexts);
    for (auto& [source, text] : texts) {
        source = WithBreakTags(source);
        text = WithBreakTags(text);
    }
    builtInTexts_ = TranslationTable(std::move(texts), false);
    // Unlike the texts above, labels keep their line feeds, as SoftLabel looks them up without
    // rewriting.
    for (auto& [source, text] : BuiltInPairs(BUILTIN_SOFTLABEL_TABLE, State.PackSoftLabels)) {
        builtInSoftLabels_.try_emplace(std::move(source), std::move(text));
    }
}

String Translator::Translate(StringView text, bool tabCheck) const {
    String result = TranslateByTables(text, tabCheck);
    // A pack that lists what it defines gives way to the multi-language text for everything else,
    // even where the tables had an answer.
    if (result == text || (State.PackDefines && !State.PackDefines->contains(text))) {
        if (const String* found = FindText(State.MultiLanguage, text)) {
            return ConsoleText(*found);
        }
    }
    return result;
}

String Translator::TranslateByTables(StringView source, bool tabCheck) const {
    String text(source);
    ReplaceBackslashes(text);
    // The marks are taken out in either case; with forced texts the name goes on through the
    // tables like other text.
    if (std::erase(text, Untranslated) > 0 && !State.Forced) {
        return State.ReadsRightToLeft() || TurnsOthers(text) ? Isolated(text) : text;
    }
    if (!State.Translate) {
        return ConsoleText(text);
    }
    text = LowerCaseColors(text);
    // The whole text goes before its parts, so a table can translate a line with tabs as one.
    if (std::optional<String> whole = FindWhole(text)) {
        return *whole;
    }
    return tabCheck && text.find(u'\t') != text.npos ? TranslateParts(text) : text;
}

String Translator::TranslateParts(StringView text) const {
    std::vector<String> parts = StringUtil::Split(text, u"\t");
    for (String& part : parts) {
        part = FindWithoutClosingTags(part).value_or(part);
    }
    return StringUtil::Join(u"\t", parts);
}

// Tables write a tab as "¥t", and a line feed as it is or as a tag.
std::optional<String> Translator::FindWhole(StringView text) const {
    bool tabs = text.find(u'\t') != text.npos;
    String key = tabs ? StringUtil::Replace(text, u"\t", u"¥t") : String(text);
    std::optional<String> found = FindWithoutClosingTags(key);
    if (!found && key.find(u'\n') != key.npos) {
        found = FindWithoutClosingTags(WithBreakTags(key));
    }
    return found && tabs ? StringUtil::Replace(*found, u"¥t", u"\t") : found;
}

// Closing tags at the end follow the translation of what stands before them.
std::optional<String> Translator::FindWithoutClosingTags(StringView text) const {
    // "Save</co></si>" is tried whole, then as "Save</co>", then as "Save". The tags cut off are
    // put back behind the translation. Each round is shorter, so the loop ends.
    for (size_t length = text.size(); length != text.npos; length = LastClosingTag(text.substr(0, length))) {
        String found = LookUp(text.substr(0, length), true);
        if (found != text.substr(0, length)) {
            return found.append(text, length);
        }
    }
    return std::nullopt;
}

String Translator::LookUp(StringView text, bool force) const {
    size_t position = PositionTagLength(text);
    StringView source = text.substr(position);
    // The language's own texts win over the built-in ones, and soft labels come last. Position
    // tags aren't part of the keys, so the tag is cut off here and put back at the end.
    const String* known = State.Texts ? State.Texts->Find(source) : nullptr;
    known = known ? known : builtInTexts_.Find(source);
    String result = ConsoleText(known ? *known : SoftLabel(source));
    if (!known && force && State.Forced) {
        // Replacements are looked up without force, or a forced text could call for itself without
        // end.
        result = State.Forced->Apply(std::move(result),
                                     [this](StringView replacement) { return LookUp(replacement, false); });
    }
    return result.insert(0, text.substr(0, position));
}

String Translator::SoftLabel(StringView label) const {
    if (!State.Translate) {
        return String(label);
    }
    const String* found = State.SoftLabels ? FindText(*State.SoftLabels, label) : nullptr;
    // With a pack that lists its texts, the multi-language label comes before the built-in one.
    if (!found && State.PackDefines && (found = FindText(State.MultiLanguage, label))) {
        return ConsoleText(*found);
    }
    found = found ? found : FindText(builtInSoftLabels_, label);
    return found ? *found : String(label);
}

String Translator::ConsoleText(StringView text) const {
    size_t position = PositionTagLength(text);
    const String* found = FindText(State.ConsoleTexts, text.substr(position));
    return found ? Text(text.substr(0, position), *found) : String(text);
}

} // namespace pelta
