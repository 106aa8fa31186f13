#pragma once

#include "framework/bridge/PluginBase.h"

namespace pelta {

// The ad network's side of the device: the banner, and ads that fill the screen.
class AdMobPlugin : public PluginBase {
public:
    // A banner of the device, or none where no network shows one.
    static Object CreateAdMobView(int32_t adSize, StringView adUnitId, int32_t location);
    static void RemoveAdMobView();
    static void Start(const Object& banner);
    static bool IsStart(const Object& banner);
    static bool IsLoad(const Object& banner);

    // An ad that begins to load, or none.
    static Object LoadInterstitialAd(StringView adUnitId);
    static int32_t GetInterstitialAdState(const Object& ad); // see InterstitialAd
    static void ShowInterstitialAd(const Object& ad);

    // A text can hold one id for Japanese and one for all other languages: "@ja id @en id".
    static String GetUnitId(StringView adUnitId);
};

} // namespace pelta
