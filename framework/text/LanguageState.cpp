/*
 * Decides which language applies before any choice, and loads the texts that the framework itself
 * has for a state's code. LoadBuiltInTexts picks a column by the code, maps Japanese sources to
 * that column's texts, lays the built-in language pack over them and, in the editor, may add the
 * wording for consoles. Initial sets just the number, the code and the flag for translating; it
 * loads no texts.
 */
#include "framework/text/LanguageState.h"

#include <unicode/uloc.h>

#include "framework/core/Config.h"
#include "framework/core/JLocale.h"
#include "framework/core/JString.h"
#include "framework/core/Log.h"
#include "framework/core/StringUtil.h"
#include "framework/storage/PlayerPrefs.h"
#include "framework/storage/Storage.h"
#include "framework/text/BuiltInTexts.h"

namespace pelta {
namespace {

// The columns of the multi-language texts, by how the codes of their languages begin. `File` names the
// wording on consoles.
struct Column {
    StringView Code;
    // Null for Japanese: the sources are Japanese already, so no map is made.
    StringView MultiLanguageText::*Text;
    StringView File;
};
constexpr Column Japanese = {u"ja", nullptr, u"ja"};
constexpr Column English = {u"en", &MultiLanguageText::English, u"en"};
// The first match wins, so "zh-cn" and "zh-sg" must stand before "zh".
constexpr Column Columns[] = {
    Japanese,
    English,
    {u"zh-cn", &MultiLanguageText::Chinese, u"zh-cn"},
    {u"zh-sg", &MultiLanguageText::Chinese, u"zh-cn"},
    {u"zh", &MultiLanguageText::TraditionalChinese, u"zh"},
    {u"ko", &MultiLanguageText::Korean, u"ko"},
    {u"th", &MultiLanguageText::Thai, u"th"},
};

// Expects the code in lower case. "zh-tw" finds the column "zh"; "fr-fr" finds none, and the
// language number then decides between Japanese and English.
const Column& ColumnOf(StringView code, int32_t language) {
    auto found = std::find_if(std::begin(Columns), std::end(Columns),
                              [&](const Column& c) { return code.starts_with(c.Code); });
    return found != std::end(Columns) ? *found : language == Language::JAPANESE ? Japanese : English;
}

TextMap MultiLanguageTexts(StringView MultiLanguageText::*column) {
    TextMap texts;
    for (const MultiLanguageText& row : BUILTIN_MULTI_LANG_TABLE) {
        StringView text = row.*column;
        texts.insert_or_assign(String(row.Japanese), String(text.empty() ? row.English : text));
    }
    return texts;
}

// Lines with a source and with its wording take turns; "//" begins a comment.
TextMap ConsoleWording(StringView file) {
    TextMap texts;
    std::optional<Bytes> data = Storage::Read(Storage::MEDIA_RESOURCE, Text(u"console_", file, u".txt"));
    // Holds a source until the line with its wording comes. Comments in between don't upset the
    // turns, and a last source without wording is dropped.
    std::optional<String> source;
    for (const String& line : StringUtil::Split(StringUtil::GetString(data.value_or(Bytes())), u"\n", true)) {
        if (line.starts_with(u"//")) {
            continue;
        }
        String text = line.substr(PositionTagLength(line));
        if (source) {
            texts.insert_or_assign(*source, text);
            source.reset();
        } else {
            source = text;
        }
    }
    return texts;
}

} // namespace

bool LanguageState::ReadsRightToLeft() const {
    return uloc_isRightToLeft(ToUtf8(Code).c_str());
}

int32_t LanguageState::NumberFor(const JLocale& locale) {
    return locale == JLocale::JAPAN || locale == JLocale::JAPANESE ? Language::JAPANESE : Language::ENGLISH;
}

LanguageState LanguageState::Initial() {
    bool translated = Config::TRANSLATE && Config::LANG_EN_ENABLE;
    // A language fixed by the build goes first; -1 leaves it to the device, though only where
    // translation into English is enabled. Otherwise it is Japanese.
    int32_t asked = Config::LANGUAGE != -1 ? Config::LANGUAGE
                    : translated           ? NumberFor(JLocale::GetDefault())
                                           : Language::JAPANESE;
    LanguageState state;
    state.Translate = translated;
    if (asked != Language::JAPANESE) {
        state.Number = Language::ENGLISH;
        state.Code = u"en-US";
    }
    return state;
}

void LanguageState::LoadBuiltInTexts() {
    String code = StringEx::ToLowerCase(Code);
    const Column& column = ColumnOf(code, Number);
    BuiltInCode = Code;
    MultiLanguage = column.Text ? MultiLanguageTexts(column.Text) : TextMap();
    ConsoleTexts.clear();
    try {
        if (column.Text) {
            // The pack's texts replace those of the table where both have the same source, so they
            // must be added after it.
            for (auto& [source, text] : Language::GetBuiltInLanguagePack(code, true)) {
                MultiLanguage.insert_or_assign(std::move(source), std::move(text));
            }
        }
        if (Config::ENGINE_EDITOR && PlayerPrefs::GetString(u"JOYSTICK_EMULATION") == u"joystick") {
            ConsoleTexts = ConsoleWording(column.File);
        }
    } catch (const std::exception& error) {
        // Texts are still shown, in English where the built-in texts would have helped.
        Log::Info(u"LoadBuiltInTexts", error);
    }
}

} // namespace pelta
