#pragma once

#include <span>

#include "framework/core/Text.h"

namespace pelta {

// A text of the framework itself, in the source's Japanese and in English.
struct BuiltInText {
    StringView Japanese;
    StringView English;
};

// A text that every build needs in more languages; English stands in for an empty one.
struct MultiLanguageText {
    StringView Japanese;
    StringView English;
    StringView Chinese;
    StringView TraditionalChinese;
    StringView Korean;
    StringView Thai;
};

// The rows keep their order and number: packs are made against them.
extern const std::span<const BuiltInText> BUILTIN_TRANSLATE_TABLE;
extern const std::span<const BuiltInText> BUILTIN_SOFTLABEL_TABLE;
extern const std::span<const MultiLanguageText> BUILTIN_MULTI_LANG_TABLE;

} // namespace pelta
