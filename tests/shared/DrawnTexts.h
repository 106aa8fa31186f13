#pragma once

#include <set>
#include <span>

#include "framework/core/Text.h"

namespace pelta {

// The texts that were drawn, or only translated, in those programs that tests/CMakeLists.txt lets read them.
struct DrawnTexts {
    static std::set<String> Take(); // since the last time
    // Fails for each text since the last time that holds Japanese letters, unless they are part of a
    // name that the player gave.
    static void ExpectEnglish(std::span<const StringView> names = {});
};

} // namespace pelta
