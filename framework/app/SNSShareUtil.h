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
    // With a picture of the screen, which is taken first; the method runs when it is.
    static void ShareScreenshot(StringView text, StringView url, std::function<void()> method);
};

} // namespace pelta
