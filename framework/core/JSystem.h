#pragma once

#include <optional>

#include "framework/core/Types.h"

namespace pelta {

class JSystem {
public:
    // The device's clock, in milliseconds since 1970 UTC. What the game's time counts by is TimeUtil.
    static int64_t CurrentTimeMillis();
    // Since the program began. For all that is measured: the player can set the device's clock, but not this
    // one.
    static int64_t UptimeMillis();

    // Copies as if through a temporary copy, so ranges of one sequence may overlap. A range outside either
    // one is an error, and nothing is copied.
    template <class A, class B>
    static void Arraycopy(const A& from, int32_t fromPosition, B& to, int32_t toPosition, int32_t length) {
        CheckRange(fromPosition, length, std::size(from));
        CheckRange(toPosition, length, std::size(to));
        if (length == 0) {
            return;
        }
        auto source = std::begin(from) + fromPosition;
        auto target = std::begin(to) + toPosition;
        if (static_cast<const void*>(&*std::begin(from)) == static_cast<const void*>(&*std::begin(to)) &&
            toPosition > fromPosition) {
            std::copy_backward(source, source + length, target + length);
        } else {
            std::copy(source, source + length, target);
        }
    }

    [[noreturn]] static void Exit(int32_t status);
    // "Platform" and "microedition.platform" give the device's model; there is no other property.
    static std::optional<String> GetProperty(StringView key);

private:
    static void CheckRange(int32_t position, int32_t length, size_t size);
};

class JRuntime {
public:
    // In bytes.
    static int64_t FreeMemory();
    static int64_t TotalMemory();
};

} // namespace pelta
