#pragma once

#include "framework/core/Text.h"

namespace pelta {

// Messages from one player's device to another's, by way of the server.
struct NotificationRequests {
    // Tells the server how this device is reached.
    static void ConnectNotificationRegist(StringView gcmId);
    // Without push switched on, nothing is sent.
    static void ConnectNotificationSend(int32_t friendId, StringView text, StringView key);
};

} // namespace pelta
