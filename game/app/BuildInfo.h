/*
 * Holds a timestamp as constant text, year first, down to the second.
 */
#pragma once

#include "framework/core/Text.h"

namespace game {

struct BuildInfo {
    static constexpr pelta::StringView BUILD_TIMESTAMP = u"2022/05/24 12:56:03";
};

} // namespace game
