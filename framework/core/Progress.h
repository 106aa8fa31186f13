#pragma once

#include <atomic>
#include <cstdint>

namespace pelta {

// How far a long request has come, in percent. A screen may show it meanwhile.
struct Progress {
    std::atomic<int32_t> Value = 0;
};

} // namespace pelta
