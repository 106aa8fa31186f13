#pragma once

#include "framework/core/Text.h"

namespace pelta {

// Whether a text has letters from right to left, or marks of direction, and so can change the order of what
// it is put into.
bool TurnsOthers(StringView text);
// Between these two marks, a text has a direction of its own.
constexpr char16_t IsolateBegin = 0x2068, IsolateEnd = 0x2069;
// The text as a piece of its own: whatever marks it holds, its direction ends with it.
String Isolated(StringView text);

} // namespace pelta
