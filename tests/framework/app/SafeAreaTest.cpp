/*
 * Checks which parts of the screen are kept free on a phone with a notch and round corners. Each
 * test resizes the device, runs frames so that the new size arrives, and then reads the insets
 * from the surface manager or from the first surface. The first test also looks at pixels of the
 * picture, to see that the band is drawn.
 */
#include <gtest/gtest.h>

#include "framework/bridge/PeltaPlugin.h"
#include "framework/core/Config.h"
#include "platform/device/JavaClass.h"
#include "tests/shared/Screens.h"

namespace pelta {
namespace {

// A phone with a notch and round corners.
class SafeAreaTest : public ScreensTest {
protected:
    SafeAreaTest() {
        platform::JavaClass::Add(
            platform::JavaObject("android.os.Build", {}, {{"MODEL", std::string("CPH1851")}}));
        Push("screen");
    }
    SurfaceBase& Surface() { return *Canvas::GetInstance().GetSurfaceManager()->GetSurfaceList()[0]; }
};

TEST_F(SafeAreaTest, ABandCoversTheLowerCornersWhereTheGameWantsIt) {
    const std::tuple<int32_t, int, int, int32_t> cases[] = {
        {Config::SAFEAREA_B_NONE, 240, 280, 0},       {Config::SAFEAREA_B_PORTRAIT, 240, 280, 34 * 3},
        {Config::SAFEAREA_B_LANDSCAPE, 240, 280, 0},  {Config::SAFEAREA_B_ALL, 240, 280, 34 * 3},
        {Config::SAFEAREA_B_LANDSCAPE, 280, 240, 63}, {Config::SAFEAREA_B_PORTRAIT, 280, 240, 0},
    };
    for (const auto& [type, width, height, band] : cases) {
        Config::SAFEAREA_TYPE_BOTTOM = type;
        device.Resize(width, height);
        Frames(2);
        // The area is worked out from the size that the frames before it have brought, and the
        // picture shows it after two more.
        SurfaceManagerBase::UpdateAutoSafeArea();
        Frames(2);
        EXPECT_EQ(SurfaceManagerBase::GetAutoSafeArea(PeltaPlugin::SAFEAREA_BOTTOM), band);
        EXPECT_EQ(SurfaceManagerBase::GetAutoSafeArea(PeltaPlugin::SAFEAREA_BOTTOM + 4), band);
        EXPECT_EQ(Pixel(width / 2, height - 10) != 0, band > 0) << type;
        // Just above the band nothing may be drawn. Without a band this looks 5 pixels above the
        // lower edge.
        EXPECT_EQ(Pixel(width / 2, height - band - 5), 0) << type;
    }
}

TEST_F(SafeAreaTest, TheNotchsSideIsKeptFree) {
    Frames(2);
    EXPECT_EQ(Surface().GetSensorHousing(), 2);
    EXPECT_EQ(Surface().GetBezellessSafeArea(), Padding(0));
    device.Resize(600, 400);
    Frames(2);
    Surface().SetScaleRatio(200);
    // A scale of 200 percent halves the insets: 30 * 3 / 2 is 45, and 21 * 3 / 2 is cut to 31.
    const int32_t side = (44 - 14) * 3 / 2;
    EXPECT_EQ(Surface().GetBezellessSafeArea(), Padding(0, 0, side, 21 * 3 / 2));
    Surface().SetHeight(300); // ends above the notch
    EXPECT_EQ(Surface().GetBezellessSafeArea(), Padding(0));
}

} // namespace
} // namespace pelta
