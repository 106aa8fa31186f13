#pragma once

#include <memory>
#include <optional>
#include <unordered_set>
#include <vector>

#include "framework/text/Language.h"
#include "framework/text/TranslationTable.h"

namespace pelta {

class ForcedTexts;
struct LanguagePack;

// The chosen language with the texts that were loaded for it. It never changes, because worker threads
// translate with it: to choose another, change a copy and publish that (Language::Publish).
struct LanguageState {
    int32_t Number = Language::JAPANESE; // what Language::Get answers
    String Code = u"ja-JP";
    std::optional<String> File; // as it was chosen; none before
    // The pack that was loaded; none for the two that are built in.
    std::shared_ptr<const LanguagePack> Pack;

    // The tables of the resources, as the pack has rewritten them.
    std::shared_ptr<const TranslationTable> Texts;
    std::shared_ptr<const TextMap> SoftLabels;
    // With a pack: the sources for which these tables hold its own words. For others the multi-language texts
    // go first.
    std::optional<std::unordered_set<String, TextHash, std::equal_to<>>> PackDefines;
    // The pack's words for the rows of the built-in tables; English stands in for what is empty or missing.
    std::vector<String> PackTexts;
    std::vector<String> PackSoftLabels;

    bool Translate = true;
    std::shared_ptr<const ForcedTexts> Forced;

    // What the framework itself has for the code. Publish brings it up to date.
    String BuiltInCode;
    TextMap MultiLanguage;
    TextMap ConsoleTexts;

    bool ReadsRightToLeft() const;

    // Before a choice: the language that the build or else the device asks for.
    static LanguageState Initial();
    static int32_t NumberFor(const JLocale& locale);

    void SetTexts(std::vector<TextPair> texts);
    void SetSoftLabels(std::vector<TextPair> labels);
    // Reads both tables from the package, in the words of the pack. False where there is no such package.
    bool LoadResourceTexts();
    void LoadBuiltInTexts();

private:
    void AddDefines(const std::vector<TextPair>& pairs, const std::vector<TextPair>& stored);
};

// Has this thread alone speak another language, to read the resources that belong to it before it is
// published.
class LanguageTrial {
public:
    explicit LanguageTrial(LanguageState state);
    ~LanguageTrial();
    LanguageTrial(const LanguageTrial&) = delete;
};

} // namespace pelta
