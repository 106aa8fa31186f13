#pragma once

#include <cstdint>

namespace pelta {

// A number that names something, such as a kind of event; -1 names nothing.
struct Id {
    int32_t Value = -1;

    bool operator==(const Id&) const = default;
};

} // namespace pelta
