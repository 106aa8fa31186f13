/*
 * Loads an ad and leads the thread that calls Show through its stages: loading, countdown and the
 * ad itself. Each stage polls until it is over, while static atomic flags tell GetNotice what to
 * display. Without an ad from Load, Show ends at once. The clean-up at its top clears the flags
 * and drops the ad however Show ends, also by an exception.
 */
#include "framework/bridge/InterstitialAd.h"

#include "framework/core/Finally.h"
#include "framework/core/JSystem.h"
#include "framework/core/PlayerLanguage.h"

namespace pelta {
namespace {

constexpr int64_t Interval = 10;

// Time is measured by a clock that the player can't set: the game stands still meanwhile.
int64_t Since(int64_t begin) {
    return JSystem::UptimeMillis() - begin;
}

} // namespace

bool InterstitialAd::Load() {
    if (adUnitId_.empty()) {
        throw ArgumentException(u"広告IDが未設定");
    }
    object_ = AdMobPlugin::LoadInterstitialAd(adUnitId_);
    return object_ != nullptr;
}

bool InterstitialAd::IsLoaded() const {
    const int32_t state = GetState();
    return state == Loaded || state == Shown;
}

void InterstitialAd::Show() {
    constexpr int64_t LoadingTime = 20000;
    Finally ended([this] {
        showLoading_ = showCountDown_ = false;
        Dispose();
    });
    if (!object_) {
        return;
    }
    if (GetState() == Load_) {
        showLoading_ = true;
        UiThread::Wait(
            [&, begin = JSystem::UptimeMillis()] {
                return GetState() != Load_ || Since(begin) > LoadingTime;
            },
            Interval, 0);
        showLoading_ = false;
    }
    if (isEnabledCountDown_) {
        // The beginning must be set before the flag, as GetNotice reads it once it sees the flag.
        showCountBegin_ = JSystem::UptimeMillis();
        showCountDown_ = true;
        UiThread::Wait([] { return Since(showCountBegin_) >= COUNTDOWN_MILISECOND; }, Interval, 0);
        showCountDown_ = false;
    }
    AdMobPlugin::ShowInterstitialAd(object_);
    UiThread::Wait([&] { return GetState() != Shown; }, Interval, 0);
}

std::optional<InterstitialAd::Notice> InterstitialAd::GetNotice() {
    if (isEnabledCountDown_ && showCountDown_) {
        // Whole seconds, cut off: 3999 ms left show 3, and the last 999 show 0. The maximum keeps
        // a late poll from going below zero.
        const int64_t left = std::max<int64_t>(0, COUNTDOWN_MILISECOND - Since(showCountBegin_)) / 1000;
        const String text = PlayerLanguage::LT(u"広告まで <0>秒", NumberText(left));
        return Notice{true, text, text};
    }
    if (showLoading_) {
        const String text = PlayerLanguage::LT(u"広告読み込み中", u"");
        // The dots change every 200 ms, from none to three: an uptime of 1000 ms gives 5 % 4, so
        // one.
        return Notice{false, text + String(size_t(JSystem::UptimeMillis() / 200 % 4), u'.'), text + u"..."};
    }
    return std::nullopt;
}

} // namespace pelta
