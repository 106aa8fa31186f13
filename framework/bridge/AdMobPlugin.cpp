/*
 * Passes the game's calls for banners and interstitial ads on to Java classes. The creating calls
 * return a Java object, or null when not on a device or when Java gives none; the caller hands it
 * back to the other methods, which accept null and then do nothing or answer false or -1.
 */
#include "framework/bridge/AdMobPlugin.h"

#include "framework/bridge/PeltaPlugin.h"
#include "framework/core/Log.h"
#include "framework/core/PlayerLanguage.h"
#include "platform/engine/Screen.h"

namespace pelta {
namespace {

const platform::JavaObject& BannerClass() {
    return platform::JavaClass::Find("pelta.android.plugin.ad.AdMobView");
}

} // namespace

PluginBase::Object AdMobPlugin::CreateAdMobView(int32_t adSize, StringView adUnitId, int32_t location) {
    Log::Info(Text(u"AdMobPlugin CreateAdMobView(", adUnitId, u")"));
    return UiThread::Run([&]() -> Object {
        if (!OnDevice()) {
            return nullptr;
        }
        // Set before the call, so that the height is there when the Java side creates the view.
        PeltaPlugin::SetParam(u"ADMOB_SCREEN_HEIGHT", Text(platform::Screen::Height()));
        return Call<std::optional<Object>>(BannerClass(), "createAdMobView", adSize, adUnitId,
                                           Config::FULLSCREEN, location)
            .value_or(nullptr);
    });
}

void AdMobPlugin::RemoveAdMobView() {
    if (OnDevice()) {
        Call(BannerClass(), "removeAdMobView");
    }
}

void AdMobPlugin::Start(const Object& banner) {
    if (banner) {
        Call(*banner, "start");
    }
}
bool AdMobPlugin::IsStart(const Object& banner) {
    return banner && Call<bool>(*banner, "isStart");
}
bool AdMobPlugin::IsLoad(const Object& banner) {
    return banner && Call<bool>(*banner, "isLoad");
}

PluginBase::Object AdMobPlugin::LoadInterstitialAd(StringView adUnitId) {
    if (!OnDevice()) {
        return nullptr;
    }
    // Any standard exception ends up as null, which the two methods below take as no ad.
    try {
        return Call<std::optional<Object>>(platform::JavaClass::Find("pelta.android.plugin.ad.Interstitial"),
                                           "startInterstitialAd", adUnitId)
            .value_or(nullptr);
    } catch (const std::exception& error) {
        Log::Info(u"LoadInterstitialAd", error); // the game goes on without an ad
        return nullptr;
    }
}
int32_t AdMobPlugin::GetInterstitialAdState(const Object& ad) {
    return ad ? Call<int32_t>(*ad, "getState") : -1;
}
void AdMobPlugin::ShowInterstitialAd(const Object& ad) {
    if (ad) {
        Call(*ad, "show");
    }
}

// Picks the id for the player's language from a text that holds several. From "@ja a1 @en b2" a
// Japanese player gets a1, since the reading starts after the mark and its blanks and ends at the
// next blank or @; others get b2. A text without @ is returned whole, and one that lacks the
// wanted mark gives an empty id.
String AdMobPlugin::GetUnitId(StringView adUnitId) {
    constexpr StringView Space = u" \t\r\n", End = u" \t\r\n@";
    if (adUnitId.find(u'@') == adUnitId.npos) {
        return String(adUnitId);
    }
    const StringView language = PlayerLanguage::Japanese() ? u"@ja" : u"@en";
    const size_t mark = adUnitId.find(language);
    const StringView rest = mark == adUnitId.npos ? StringView() : adUnitId.substr(mark + language.size());
    // With nothing but blanks after the mark, begin is the end of rest, which substr still
    // accepts.
    const size_t begin = std::min(rest.find_first_not_of(Space), rest.size());
    return String(rest.substr(begin, rest.find_first_of(End, begin) - begin));
}

} // namespace pelta
