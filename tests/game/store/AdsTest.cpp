// Buying off the ads, in the whole program.
#include "framework/bridge/AdMobView.h"
#include "framework/core/Config.h"
#include "framework/core/JSystem.h"
#include "framework/core/JThread.h"
#include "game/online/BillingForm.h"
#include "game/screen/GameBanner.h"
#include "game/screen/GameForm.h"
#include "platform/engine/Clock.h"
#include "tests/game/store/Shop.h"
#include "tests/shared/Driver.h"

namespace game {
namespace {

using namespace pelta;

// With the device's own store, which asks in a dialog.
struct AdsTest : Driver {
    struct Shop : MyBilling {
        using MyBilling::asking_;
    };
    AdsTest() : Driver(720, 1300) {
        OpenStore(home);
        Config::ADMOB_ENABLE = true;
    }
    void OpenTitle() {
        Driver::OpenTitle();
        while (Shop::asking_.IsRunning() && Steps()) { // what the player owns
            std::this_thread::yield();
        }
        Steps(); // each frame looks anew whether there are ads
    }
    static bool HasStrip() { return SurfaceManager::gban_->GetY() < 1300; }
    // The strip changes its banners by and by.
    void TapAdOff() {
        while (!IsOnTop<BillingForm>()) {
            platform::Clock::Advance(21);
            Steps(2);
            device.Tap(360, float(SurfaceManager::gban_->GetY() + 10), 0.05);
        }
        Look("strip");
    }
    void Wait() {
        while (IsOnTop<BillingForm>() &&
               FormManager::GetInstance().GetTopForm()->GetRightSoftLabel() == u"中止") {
            Steps();
            std::this_thread::yield();
        }
    }
};

TEST_F(AdsTest, GoOnceTheyAreBoughtOffAndComeBackWithARefund) {
    OpenTitle();
    OpenOffice();
    MyBilling& shop = MyBilling::GetInstance();
    const int32_t& orientation = AppData::GetInstance().sysSave_.ints[AppData::SYSSAVEI_SCREEN_ORIENTATION];
    EXPECT_TRUE(HasStrip());
    TapAdOff();
    Wait();
    platform::Headless::AnswerDialog(1);
    Press('z');
    Steps(2);
    Wait();
    for (int key = 0; key < 2; ++key) { // the report
        Steps(10);
        Press('z');
    }
    WaitFor<GameForm>(); // the purchase ends behind the report
    EXPECT_FALSE(HasStrip());
    EXPECT_EQ(orientation, -1); // the screen turns with the device

    std::filesystem::remove(home / "data/purchases.json");
    shop.GetItem(MyBilling::ITEM_AD_OFF)->purchaseNow_ = false; // in a later run
    std::atomic<bool> refreshed = false;
    JThread([&] {
        shop.UpdateBillingItems(false);
        shop.UpdateApplyTask(false);
        refreshed = true;
    }).Start();
    while (!refreshed) {
        Steps();
        std::this_thread::yield();
    }
    Steps(2);
    EXPECT_TRUE(HasStrip());
    EXPECT_EQ(orientation, 0);
}

// Killed while the store's window was open, the game doesn't know of the purchase.
TEST_F(AdsTest, GoWithTheNextStartWhenTheGameWasKilledAsTheyWereBought) {
    Buyer().Buy("ad_off_case0");
    OpenTitle();
    EXPECT_FALSE(HasStrip());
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
