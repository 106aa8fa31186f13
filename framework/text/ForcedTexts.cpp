/*
 * Compiles lines of patterns once and then runs the rules over a text in the order of the lines,
 * each on what those before it have made. Lines that don't compile and rules that fail are passed
 * over, so one bad line doesn't stop the others.
 */
#include "framework/text/ForcedTexts.h"

#include <unicode/regex.h>

#include "framework/core/Log.h"
#include "framework/core/StringUtil.h"

namespace pelta {
namespace {

icu::UnicodeString Icu(StringView text) {
    return icu::UnicodeString(text.data(), int32_t(text.size()));
}

} // namespace

struct ForcedTexts::Rule {
    std::unique_ptr<icu::RegexPattern> Pattern;
    String Replacement;
};

ForcedTexts::ForcedTexts(std::span<const String> lines, bool japanese) {
    for (const String& line : lines) {
        std::vector<String> fields = StringUtil::Split(line, u"\t");
        if (fields.size() < 2 || fields[0].empty() || fields[0].starts_with(u"//")) {
            continue;
        }
        // Any sign above 0xFF rules the line out here, not just a Japanese one.
        if (japanese &&
            std::any_of(fields[0].begin(), fields[0].end(), [](char16_t c) { return c > 0xFF; })) {
            continue;
        }
        UErrorCode status = U_ZERO_ERROR;
        std::unique_ptr<icu::RegexPattern> pattern(icu::RegexPattern::compile(Icu(fields[0]), 0, status));
        if (U_FAILURE(status)) {
            Log::Info(Text(u"Not a pattern: ", fields[0]));
            continue;
        }
        // The replacement is the last field: of three, the middle one is ignored.
        rules_.push_back({std::move(pattern), fields.back()});
    }
}

ForcedTexts::~ForcedTexts() = default;

// A pattern that takes too long, or makes a text that is too long, doesn't count: with a few lines, either
// can go on for ever.
String ForcedTexts::Apply(String text, const std::function<String(StringView)>& translate) const {
    constexpr int32_t MostSteps = 100, LongestText = 100'000; // a step takes about a millisecond
    for (const Rule& rule : rules_) {
        UErrorCode status = U_ZERO_ERROR;
        // The matcher refers to this string without copying it, so the string has to outlive the
        // matcher.
        icu::UnicodeString input = Icu(text);
        std::unique_ptr<icu::RegexMatcher> matcher(rule.Pattern->matcher(input, status));
        if (U_FAILURE(status)) {
            continue;
        }
        matcher->setTimeLimit(MostSteps, status);
        // Looking first saves translating the replacement for a rule that doesn't match.
        // replaceAll starts again from the beginning, so the match found here isn't left out.
        if (matcher->find()) {
            icu::UnicodeString result = matcher->replaceAll(Icu(translate(rule.Replacement)), status);
            if (U_SUCCESS(status) && result.length() <= LongestText) {
                text.assign(result.getBuffer(), size_t(result.length()));
            }
        }
    }
    return text;
}

} // namespace pelta
