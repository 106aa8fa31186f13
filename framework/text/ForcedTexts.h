#pragma once

#include <functional>
#include <memory>
#include <span>
#include <vector>

#include "framework/core/Text.h"

namespace pelta {

// Translations by pattern, for texts that are put together from pieces. Developers find with them what is
// left untranslated.
class ForcedTexts {
public:
    // Each line is a regular expression and, after the last tab, what its matches become; "//" begins a
    // comment. The Japanese game takes only patterns without Japanese.
    ForcedTexts(std::span<const String> lines, bool japanese);
    ~ForcedTexts();

    // The replacements are translated themselves.
    String Apply(String text, const std::function<String(StringView)>& translate) const;

private:
    struct Rule;
    std::vector<Rule> rules_;
};

} // namespace pelta
