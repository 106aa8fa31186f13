#pragma once

namespace platform {

// Whether the device is connected to any network; not whether that leads anywhere.
bool IsNetworkReachable();

} // namespace platform
