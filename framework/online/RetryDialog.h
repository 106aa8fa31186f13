#pragma once

#include "framework/core/Text.h"

namespace pelta {

// Tells the player that there is no network, and answers whether to try again. The first line says what was
// noticed.
bool AskRetry(StringView japanese, StringView english);

} // namespace pelta
