/*
 * Checks when an ad banner is created, replaced and removed, how high it is, and which unit id it
 * gets. A Java class made of lambdas stands in for the ad network and notes the id it was given.
 * UpdateAdMobView compares the configuration and the screen with the present banner and returns
 * whether it changed something, so a second call without a change gives false.
 */
#include "framework/app/Canvas.h"
#include "framework/app/IApplication.h"
#include "framework/bridge/AdMobView.h"
#include "framework/core/Config.h"
#include "framework/core/DisplayMetrics.h"
#include "platform/engine/Headless.h"
#include "platform/engine/Screen.h"
#include "tests/shared/Speak.h"
#include "tests/shared/TemporaryHome.h"

namespace pelta {
namespace {

using platform::Java;
using platform::JavaClass;
using platform::JavaMethods;
using platform::JavaObject;
using AdTest = platform::HomeTest;

std::string shown; // by an ad network of the device

TEST_F(AdTest, TheBannerFollowsTheConfigurationAndTheScreen) {
    platform::Headless device(720, 840);
    device.Open([] { return std::make_unique<platform::Application>(); });
    device.Frames();
    // The plus turns each lambda into a plain function pointer, which works only without captures;
    // that is why shown is global.
    JavaClass::Add(JavaObject("pelta.android.plugin.ad.AdMobView",
                              JavaMethods{Java(
                                              "createAdMobView",
                                              +[](int32_t, std::string adUnitId, bool, int32_t) {
                                                  shown = adUnitId;
                                                  return std::make_shared<const JavaObject>("banner",
                                                                                            JavaMethods());
                                              }),
                                          Java(
                                              "removeAdMobView", +[] { shown.clear(); })}));
    Canvas& canvas = Canvas::GetInstance();
    EXPECT_FALSE(canvas.UpdateAdMobView());
    Config::ADMOB_ENABLE = true;
    Config::AD_UNIT_ID = u"one";
    IApplication::SetReadyAd(false);
    EXPECT_FALSE(canvas.UpdateAdMobView());
    IApplication::SetReadyAd(true);
    EXPECT_TRUE(canvas.UpdateAdMobView());
    EXPECT_FALSE(canvas.UpdateAdMobView());
    EXPECT_EQ(shown, "one");
    Config::AD_UNIT_ID = u"two";
    device.Resize(720, 500);
    device.Frames();
    EXPECT_TRUE(canvas.UpdateAdMobView());
    EXPECT_EQ(shown, "two");
    // A new position removes the banner at once, but the next update has to create it again.
    AdMobView::SetAdmobPosition(2);
    EXPECT_EQ(shown, "");
    EXPECT_TRUE(canvas.UpdateAdMobView());
    EXPECT_EQ(shown, "two") << "it isn't there in its new place";
    Config::ADMOB_ENABLE = false;
    // Taking the banner away is a change too, so this is true.
    EXPECT_TRUE(canvas.UpdateAdMobView());
    EXPECT_EQ(shown, "");
    EXPECT_FALSE(canvas.GetAdMobView());
}

TEST_F(AdTest, OnlyTheSmartBannerKnowsItsHeight) {
    platform::Headless device;
    device.Open([] { return std::make_unique<platform::Application>(); });
    platform::Screen::SetResolution(50);
    device.Frames();
    // At a resolution of 50 the height is halved, after the product with the density was cut to a
    // whole number. The 90 of the smart banner below become 45 in the same way.
    EXPECT_EQ(AdMobView::GetAdHeight(), int32_t(DisplayMetrics::Density() * 50) / 2);
    Config::AD_SIZE = AdMobView::SMART_BANNER;
    EXPECT_EQ(AdMobView::GetAdHeight(), 0);
    // The static height finds this banner from its construction until Dispose; without one, a
    // smart banner has height 0.
    AdMobView banner(std::make_shared<const JavaObject>(
        "banner", JavaMethods{{"getAdHeight", [](auto) { return platform::JavaValue(90); }}}));
    EXPECT_EQ(AdMobView::GetAdHeight(), 45);
    banner.Dispose();
    EXPECT_EQ(AdMobView::GetAdHeight(), 0);
}

TEST_F(AdTest, AUnitCanHaveAnIdForEachLanguage) {
    // Tags and ids may be parted by several spaces or a tab. French falls back to @en, but
    // Japanese with no entry of its own gets an empty id.
    constexpr StringView Both = u"@ja  pub/1 @en\tpub/2";
    Speak(u"ja-JP");
    EXPECT_EQ(AdMobPlugin::GetUnitId(Both), u"pub/1");
    EXPECT_EQ(AdMobPlugin::GetUnitId(u"pub/3"), u"pub/3");
    EXPECT_EQ(AdMobPlugin::GetUnitId(u"@en pub/2"), u"");
    Speak(u"fr");
    EXPECT_EQ(AdMobPlugin::GetUnitId(Both), u"pub/2");
}

} // namespace
} // namespace pelta
