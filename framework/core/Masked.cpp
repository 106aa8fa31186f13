#include "framework/core/Masked.h"

#include <random>

namespace pelta {

uint64_t NextMask() {
    constexpr uint64_t ForcedBits = 0x5A;
    // Each thread has a source of its own: a mask costs a few instructions and no lock.
    static thread_local std::mt19937_64 random(std::random_device{}());
    return random() | ForcedBits;
}

} // namespace pelta
