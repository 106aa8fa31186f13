/*
 * Answers questions about time, memory and the device by passing them on to the platform, and
 * checks ranges for Arraycopy.
 */
#include "framework/core/JSystem.h"

#include <cstdlib>

#include "framework/core/Device.h"
#include "platform/engine/Clock.h"

namespace pelta {

int64_t JSystem::CurrentTimeMillis() {
    return platform::Clock::UnixMillis();
}

int64_t JSystem::UptimeMillis() {
    return platform::Clock::Millis();
}

void JSystem::Exit(int32_t status) {
    std::exit(status);
}

std::optional<String> JSystem::GetProperty(StringView key) {
    return key == u"Platform" || key == u"microedition.platform" ? std::optional(Device::GetModel())
                                                                 : std::nullopt;
}

void JSystem::CheckRange(int32_t position, int32_t length, size_t size) {
    // Added in 64 bits, as 2147483647 + 1 would overflow an int32_t. An empty range right at the
    // end passes.
    if (position < 0 || length < 0 || int64_t(position) + length > int64_t(size)) {
        throw IndexOutOfRangeException(Text(position, u" + ", length, u" of ", size));
    }
}

int64_t JRuntime::FreeMemory() {
    return Device::FreeMemory();
}
int64_t JRuntime::TotalMemory() {
    return Device::TotalMemory();
}

} // namespace pelta
