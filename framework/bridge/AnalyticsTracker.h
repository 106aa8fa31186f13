#pragma once

#include <vector>

#include "framework/core/Text.h"

namespace pelta {

// Counts which pages players look at. Before it is set up it counts nothing.
class AnalyticsTracker {
public:
    static void Setup() {} // when the application wakes
    static void TrackPageView(bool packageName, StringView id, const std::vector<String>& parts) {}
    static void DispatchPageView() {}
};

} // namespace pelta
