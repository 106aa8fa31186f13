#pragma once

#include <functional>
#include <optional>
#include <span>

#include "framework/core/Text.h"

namespace pelta {

// For developers: a program that runs in the editor, where it was built, copies what the server has for the
// lineup into the package's sources ("package/lineup").
class LineupSources {
public:
    static void CopyList(std::span<const uint8_t> list, std::span<const uint8_t> time);
    // Asks for the picture if the sources lack it.
    using Download = std::function<std::optional<Bytes>(StringView name)>;
    static void CopyImage(StringView name, const Download& download);
};

} // namespace pelta
