#pragma once

#include "framework/bridge/PluginBase.h"

namespace pelta {

// The ad network's side of the device.
class AdMobPlugin : public PluginBase {
public:
    // A banner of the device, or none where no network shows one.
    static Object CreateAdMobView(int32_t adSize, StringView adUnitId, int32_t location);
    static void RemoveAdMobView();

    // A text can hold one id for Japanese and one for all other languages: "@ja id @en id".
    static String GetUnitId(StringView adUnitId);
};

} // namespace pelta
