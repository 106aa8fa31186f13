#pragma once

#include <optional>

#include "framework/text/LanguageState.h"

namespace pelta {

// Looks texts up in all the tables of one language. Any thread may use it.
class Translator {
public:
    explicit Translator(LanguageState state);

    const LanguageState State;

    // See the operations of Language.
    String Translate(StringView text, bool tabCheck) const;
    String SoftLabel(StringView label) const;
    String ConsoleText(StringView text) const;

private:
    String TranslateByTables(StringView source, bool tabCheck) const;
    String TranslateParts(StringView text) const;
    // These two find nothing where the translation is the text itself.
    std::optional<String> FindWhole(StringView text) const;
    std::optional<String> FindWithoutClosingTags(StringView text) const;
    String LookUp(StringView text, bool force) const;

    // The built-in texts; empty in Japanese.
    TranslationTable builtInTexts_{{}, true};
    TextMap builtInSoftLabels_;
};

} // namespace pelta
