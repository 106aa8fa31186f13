#pragma once

#include <ostream>

#include "platform/engine/Values.h"

namespace platform {

inline void PrintTo(const Color32& c, std::ostream* out) {
    *out << '(' << int(c.r) << ' ' << int(c.g) << ' ' << int(c.b) << ' ' << int(c.a) << ')';
}

} // namespace platform
