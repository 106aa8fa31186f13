#pragma once

#include "framework/core/Text.h"
#include "framework/core/Upcall.h"

namespace pelta {

// Counts which pages players look at. What the server hasn't heard of waits for a better time, also across
// restarts. Any thread may use it.
class AnalyticsTracker {
public:
    // A setting: where the page views are sent. Without it nothing is counted.
    static inline String COLLECT_SERVER;

    // When the application wakes. The first time counts as the installation; the store may tell what led the
    // player to it.
    static void Setup(StringView installReferrer = {});
    // Counts the page "/part/part" for a property, with the package's name before it if wanted. Before the
    // set-up it counts nothing.
    static void TrackPageView(bool packageName, StringView id, const std::vector<String>& parts);
    // Sends what waits.
    static void DispatchPageView();

    static inline Upcall<void(StringView url)> Send; // raises the error
};

} // namespace pelta
