// Buying off the ads, in the whole program.
#include "framework/core/Config.h"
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

} // namespace
} // namespace game
