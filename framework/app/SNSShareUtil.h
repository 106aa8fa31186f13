#pragma once

#include <functional>
#include <optional>

#include "framework/core/Text.h"

namespace pelta {

// Hands something to the device's share sheet.
class SNSShareUtil {
public:
    // "<br>" breaks the line.
    static void ShareText(StringView text, StringView url);
    // Devices no longer let the game put pictures where others find them: nothing is shared, and the method
    // runs two seconds later.
    static void ShareScreenshot(StringView text, StringView url, std::function<void()> method);
    // Shares the text with a picture of the screen, which is taken first; the method runs when it is.
    static void ShareScreenshot2(StringView text, StringView url, std::function<void()> method);
};

} // namespace pelta
