#pragma once

#include "framework/core/Text.h"

namespace pelta {

// The game's own plug-in of the device.
class AppPlugin {
public:
    // When the application is created, and when it is destroyed.
    static void Init(int32_t language, bool log);
    static void Finish();

    // For developers: the purchases as a text, with their number. Answers 1 when the stored ones, which `log`
    // stands for, are to be deleted.
    static int32_t ShowPurchaseLog(StringView title, int32_t number, StringView text, bool log);
    // Begins a mail for the player to send.
    static void LaunchMailer(StringView subject, StringView text);
};

} // namespace pelta
