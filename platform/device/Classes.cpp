/*
 * Joins the class names that the application calls to the functions that answer on this device.
 * DeviceClasses starts from the system's classes and adds those of the plug-ins, with
 * UtilityMethods gathering the sets of the topics into a single class. The ad calls are answered
 * with nothing, so that they still find a method.
 */
#include "platform/device/Classes.h"

namespace platform {
namespace {

// Only the language has an effect here; log is ignored.
void Init(int32_t language, bool log) {
    SetDialogLanguage(language);
}
void GameInit(int32_t language, bool log) {}
void Finish() {}

// No ad network serves a desktop.
JavaValue CreateAdMobView(int32_t adSize, std::string adUnitId, bool fullscreen, int32_t location) {
    return {};
}
void RemoveAdMobView() {}
JavaValue StartInterstitialAd(const std::string& adUnitId) {
    return {};
}

} // namespace

JavaMethods UtilityMethods() {
    JavaMethods all;
    // A copy, as the list's elements are const and merge takes entries out of its argument.
    for (JavaMethods methods : {ScreenMethods(), DialogMethods(), PreferenceMethods(), FileMethods(),
                                MachineMethods(), ServiceMethods(), FontMethods(), DatabaseMethods()}) {
        all.merge(methods);
    }
    return all;
}

std::vector<JavaObject> DeviceClasses() {
    std::vector<JavaObject> classes = SystemClasses();
    classes.emplace_back("pelta.android.plugin.Utility", UtilityMethods());
    classes.emplace_back("pelta.android.plugin.Config",
                         JavaMethods{Java("init", Init), Java("finish", Finish)});
    classes.emplace_back("plugin.Utility", GameMethods());
    classes.emplace_back("plugin.WebBox", PageMethods());
    classes.emplace_back("plugin.Config", JavaMethods{Java("init", GameInit), Java("finish", Finish)});
    classes.emplace_back(
        "pelta.android.plugin.ad.AdMobView",
        JavaMethods{Java("createAdMobView", CreateAdMobView), Java("removeAdMobView", RemoveAdMobView)});
    classes.emplace_back("pelta.android.plugin.ad.Interstitial",
                         JavaMethods{Java("startInterstitialAd", StartInterstitialAd)});
    return classes;
}

} // namespace platform
