#pragma once

#include <memory>
#include <unordered_map>
#include <unordered_set>

#include "framework/text/Language.h"
#include "framework/text/TranslationTable.h"

namespace pelta {

struct LanguagePack;

// The chosen language with all its texts. It is built aside and published whole (Language::Publish), because
// worker threads translate with it.
struct LanguageState {
    int32_t Number = Language::JAPANESE; // what Language::Get answers
    String Code = u"ja-JP";
    // The pack that was loaded; none for the two that are built in.
    std::shared_ptr<const LanguagePack> Pack;

    // The tables of the resources, as the pack has rewritten them.
    std::shared_ptr<const TranslationTable> Texts;
    std::shared_ptr<const TextMap> SoftLabels;
    // The sources whose text in these tables is the pack's own; others are looked up among the multi-language
    // texts first.
    std::shared_ptr<const std::unordered_set<String>> PackDefines;

    // What the pack has for the built-in texts and soft labels: their rows, in English where the pack has nothing.
    // Empty without a pack.
    std::vector<TextPair> PackTexts;
    std::vector<TextPair> PackSoftLabels;
};

} // namespace pelta
