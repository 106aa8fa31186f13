#pragma once

#include <atomic>

#include "framework/bridge/AdMobPlugin.h"

namespace pelta {

// An ad that fills the screen for a while. A worker loads and shows it.
class InterstitialAd {
public:
    enum State { None = -1, Load_ = 0, Loaded = 1, Shown = 2, Close = 3, Error = 10 };
    static constexpr int32_t COUNTDOWN_MILISECOND = 4000;

    InterstitialAd() { SetEnabledCountDown(true); }

    void SetAdUnitId(StringView adUnitId) { adUnitId_ = AdMobPlugin::GetUnitId(adUnitId); }
    bool Load(); // begins to load the ad; false where there is no ad
    int32_t GetState() const { return AdMobPlugin::GetInterstitialAdState(object_); }
    bool IsLoaded() const;
    // Waits until the ad has loaded, for 20 seconds at most, counts down, and ends with the ad, which is gone
    // then.
    void Show();
    void Dispose() { object_ = nullptr; }

    static void SetEnabledCountDown(bool enabled) { isEnabledCountDown_ = enabled; }
    static void DisableShowLoading() { showLoading_ = false; }

    // What the player is told meanwhile, over everything else.
    struct Notice {
        bool CountDown = false; // in a corner; the other stands in the middle
        String Text;
        String Widest; // of the texts that take turns
    };
    static std::optional<Notice> GetNotice();

private:
    String adUnitId_;
    AdMobPlugin::Object object_;

    static inline std::atomic<bool> showLoading_ = false, showCountDown_ = false, isEnabledCountDown_ = true;
    static inline std::atomic<int64_t> showCountBegin_ = 0;
};

} // namespace pelta
