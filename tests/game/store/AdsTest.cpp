// Buying off the ads, in the whole program.
#include "framework/bridge/AdMobView.h"
#include "framework/core/Config.h"
#include "framework/core/JSystem.h"
#include "framework/core/JThread.h"
#include "game/screen/GameBanner.h"
#include "tests/game/store/Shop.h"
#include "tests/shared/Driver.h"

namespace game {
namespace {

using namespace pelta;

struct AdsTest : Driver {
    AdsTest() : Driver(720, 1300) { OpenStore(home); }
    void OnWorker(std::function<void()> work) {
        JThread worker(std::move(work));
        worker.Start();
        while (worker.IsRunning() && Steps()) {
            JThread::Yield();
        }
        Steps(2);
    }
};

TEST_F(AdsTest, GoOnceTheyAreBoughtOffAndComeBackWithARefund) {
    Config::ADMOB_ENABLE = true;
    OpenTitle();
    MyBilling& shop = MyBilling::GetInstance();
    int32_t& orientation = AppData::GetInstance().sysSave_.ints[AppData::SYSSAVEI_SCREEN_ORIENTATION];
    EXPECT_LT(SurfaceManager::gban_->GetY(), 1300);
    platform::Headless::AnswerDialog(1);
    OnWorker([&] { EXPECT_TRUE(shop.LaunchPurchaseFlow(shop.GetItem(MyBilling::ITEM_AD_OFF))); });
    EXPECT_EQ(SurfaceManager::gban_->GetY(), 1300);
    EXPECT_EQ(orientation, -1); // the screen turns with the device

    std::filesystem::remove(home / "data/purchases.json");
    OnWorker([&] {
        shop.UpdateBillingItems(false);
        shop.UpdateApplyTask(false);
    });
    EXPECT_LT(SurfaceManager::gban_->GetY(), 1300);
    EXPECT_EQ(orientation, 0);
}

// A player sees the game's own banner first. The ad takes as much room as it says.
TEST_F(AdsTest, BeginTenSecondsAfterTheGame) {
    using platform::JavaValue;
    static int starts = 0;
    const auto banner = std::make_shared<const platform::JavaObject>(
        "banner", platform::JavaMethods{{"getAdHeight", [](auto) { return JavaValue(90); }},
                                        {"start", [](auto) { return starts++, JavaValue(); }},
                                        {"isStart", [](auto) { return JavaValue(starts > 0); }},
                                        {"isLoad", [](auto) { return JavaValue(false); }}});
    platform::JavaClass::Add(
        platform::JavaObject("pelta.android.plugin.ad.AdMobView",
                             {{"createAdMobView", [banner](auto) { return JavaValue(banner); }},
                              {"removeAdMobView", [](auto) { return JavaValue(); }}}));
    Config::ADMOB_ENABLE = true;
    Config::AD_SIZE = AdMobView::SMART_BANNER;
    const int64_t begin = JSystem::UptimeMillis();
    OpenTitle();
    EXPECT_EQ(SurfaceManager::gban_->GetY(), 1300 - 90);
    EXPECT_EQ(SurfaceManager::gban_->GetHeight(), 90);
    while (JSystem::UptimeMillis() - begin < 9900 && Steps()) {
        ASSERT_EQ(starts, 0);
    }
    Steps(20);
    EXPECT_EQ(starts, 1);
}

} // namespace
} // namespace game
