#pragma once

#include "framework/core/Log.h"

namespace pelta {

// For what others don't depend on: its error is logged, and goes no further.
template <class F> void Try(StringView what, F step) {
    try {
        step();
    } catch (const std::exception& error) {
        Log::Info(what, error);
    }
}

} // namespace pelta
