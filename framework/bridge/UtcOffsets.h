#pragma once

#include <unordered_map>

#include "framework/core/Text.h"

namespace pelta {

// Time-zone ids and their standard offsets from UTC in milliseconds, for where the device can't be asked.
const std::unordered_map<StringView, int32_t>& UtcOffsets();

} // namespace pelta
