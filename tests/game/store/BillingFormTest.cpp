// The shop's screens in the whole program, with a store, without a network, and with a server for gifts.
#include "game/online/BillingForm.h"

#include "framework/resources/Image.h"
#include "game/online/PeltaService.h"
#include "game/online/RestoreForm.h"
#include "game/saves/Saves.h"
#include "game/screen/GameForm.h"
#include "game/view/SubForm.h"
#include "tests/game/store/Shop.h"
#include "tests/shared/Browser.h"
#include "tests/shared/Driver.h"
#include "tests/shared/StandIn.h"

namespace game {
namespace {

using namespace pelta;

// Runs the billing screens over an open game, with a Buyer as the store. A test scripts the store
// through onOwned, onAsk and buys, opens a screen, and then goes on with Select and Take, which
// wait for the answers.
class BillingFormTest : public Driver {
protected:
    BillingFormTest() {
        OpenTitle();
        OpenOffice();
        OpenStore(home); // now, or the title would already ask it
        // The members are set up before this body runs, so the store exists by now. Test and
        // program share it, and what a test changes in it later takes effect at once.
        platform::AppStore::Set(store);
    }
    // Gives -1 when something other than a billing screen is on top.
    static int32_t Screen() {
        const auto* form = dynamic_cast<BillingForm*>(FormManager::GetInstance().GetTopForm().get());
        return form ? form->GetType() : -1;
    }
    // A screen that waits offers to cancel on its right soft key. Nothing else tells it apart.
    static bool IsWaiting() {
        return Screen() != -1 && FormManager::GetInstance().GetTopForm()->GetRightSoftLabel() == u"中止";
    }
    // Until the store or the server has answered. The clock hardly moves meanwhile, as in WaitFor.
    void Wait() {
        // One answer can lead to the next question, so a single pause isn't enough. Any waiting
        // sets quiet back, and the loop ends after a run of rounds without it. A store that is
        // held up on purpose would keep this going forever.
        for (int quiet = 0; quiet < 5 && Steps(); ++quiet) {
            while (IsWaiting() && device.Frames(1, 0.0001)) {
                quiet = 0;
                std::this_thread::yield();
            }
        }
    }
    void Open(const std::shared_ptr<BillingForm>& form) {
        FormManager::GetInstance().Push(form);
        Wait();
    }
    void OfferAdOff() {
        BillingForm::OfferAdOff();
        Wait();
    }
    void Select() {
        Press('z');
        Wait();
    }
    // Reads a report to its end.
    void Take(const std::string& picture) {
        // A report must be on top already. The first Select comes during the burst and mustn't
        // close the report, the second one does. A failed ASSERT only leaves Take, and the test
        // goes on.
        ASSERT_EQ(Screen(), BillingForm::TYPE_RECEIVED_MARKET);
        Steps(12);
        Look(picture + "-burst");
        Select();
        EXPECT_EQ(Screen(), BillingForm::TYPE_RECEIVED_MARKET);
        Steps(20);
        Look(picture);
        Select();
    }
    bool IsAdOff() const { return shop.GetItem(MyBilling::ITEM_AD_OFF)->CheckProvision(); }
    size_t Orders() const { return shop.GetPurchaseLog().size(); }

    std::shared_ptr<Buyer> store = std::make_shared<Buyer>();
    MyBilling& shop = MyBilling::GetInstance();
};

TEST_F(BillingFormTest, ThePlayerCanGoBackWhileTheStoreThinks) {
    // The store asks on another thread, which reads this by reference. It has to be false before
    // the test ends, or that thread would never get out of its loop.
    std::atomic<bool> thinks = true;
    store->onOwned = [&] {
        while (thinks) {
            JThread::Sleep(1);
        }
    };
    // Pushed by hand, because Open would wait for the store that is being held up.
    FormManager::GetInstance().Push(std::make_shared<BillingForm>(BillingForm::TYPE_SHOP));
    Steps(10);
    EXPECT_TRUE(IsWaiting());
    Press(platform::KeyEscape);
    Steps(3);
    EXPECT_TRUE(IsOnTop<GameForm>());
    thinks = false;
    Open(std::make_shared<BillingForm>(BillingForm::TYPE_SHOP)); // after the one that was left
    EXPECT_EQ(Screen(), BillingForm::TYPE_SHOP);
    EndWorkers();
}

TEST_F(BillingFormTest, WhoHasGoneBackIsntAskedToPay) {
    std::atomic<bool> thinks = true;
    std::atomic<int> asked = 0;
    store->onAsk = [&] {
        ++asked;
        while (thinks) {
            JThread::Sleep(1);
        }
    };
    Open(std::make_shared<BillingForm>(BillingForm::TYPE_SHOP));
    // Steps stand in for Select here, since Wait wouldn't return while the store thinks.
    const auto buy = [&] {
        Press('z');
        Steps(5);
        Press('z');
        Steps(5);
        EXPECT_TRUE(IsWaiting());
    };
    const auto goBack = [&] {
        Press(platform::KeyEscape);
        Steps(5);
        EXPECT_EQ(Screen(), BillingForm::TYPE_SHOP);
    };
    buy();
    // The first purchase must have reached the store before the player leaves. Only then is it too
    // late to call it off.
    WaitFor([&] { return asked == 1; });
    goBack();
    Press(platform::KeyDown);
    buy(); // the store is still busy with the first
    goBack();
    thinks = false;
    // The first purchase still goes through and is reported, though its screen was left. The
    // second was given up while it queued, so asked stays at 1.
    WaitFor([] { return Screen() == BillingForm::TYPE_RECEIVED_MARKET; });
    Take("ad-off-late");
    Open(std::make_shared<BillingForm>(BillingForm::TYPE_SHOP)); // after whatever else waits for the store
    EXPECT_EQ(asked, 1);
    EndWorkers();
}

TEST_F(BillingFormTest, TheAdsAreOfferedAskedForAndBoughtOff) {
    // This call doesn't wait, so the next one comes while the first is still under way. One Escape
    // must then lead back to the game, which shows that only one screen was opened.
    BillingForm::OfferAdOff();
    OfferAdOff(); // an impatient finger
    ASSERT_EQ(Screen(), BillingForm::TYPE_BILLING_ITEM);
    Look("ad-off");
    Press(platform::KeyEscape);
    Wait();
    ASSERT_TRUE(IsOnTop<GameForm>());

    store->buys = false; // from now on the store asks at once
    OfferAdOff();
    EXPECT_TRUE(IsOnTop<GameForm>());
    EXPECT_EQ(Orders(), 0u);
    store->buys = true;
    OfferAdOff();
    // Paying alone changes nothing yet: the ads go once the report has been read.
    EXPECT_FALSE(IsAdOff());
    Take("ad-off-received");
    EXPECT_TRUE(IsAdOff());
    EXPECT_TRUE(IsOnTop<GameForm>());
}

TEST_F(BillingFormTest, WhatIsOwnedIsntPaidForAgain) {
    store->Buy("ad_off_case0"); // on another device
    // A new purchase would fail now, so the report can only come from what is already owned.
    store->buys = false;
    OfferAdOff();
    Take("ad-off-owned");
    EXPECT_TRUE(IsAdOff());
    EXPECT_TRUE(IsOnTop<GameForm>());
}

TEST_F(BillingFormTest, WithoutAConnectionNothingCountsAsSeen) {
    store->onOwned = [] { throw platform::Error("no network"); };
    OfferAdOff();
    ASSERT_EQ(Screen(), BillingForm::TYPE_HTTP_CONNECT_ERR);
    Look("no-connection");
    Select();
    for (const bool told : {false, true}) { // the second time it can't be chance
        Open(std::make_shared<BillingForm>(BillingForm::TYPE_SHOP));
        // Right after the error above, the first shop closes without a word, which gives -1. The
        // second one shows the error again.
        EXPECT_EQ(Screen(), told ? BillingForm::TYPE_HTTP_CONNECT_ERR : -1);
    }
    Select();
    store->onOwned = [] {};
    // Had the failed offer counted as seen, the store would now ask at once instead of this screen
    // coming first.
    OfferAdOff();
    EXPECT_EQ(Screen(), BillingForm::TYPE_BILLING_ITEM);
}

TEST_F(BillingFormTest, AnUnreadReportComesAgain) {
    store->Buy("ad_off_case0");
    OfferAdOff();
    ASSERT_EQ(Screen(), BillingForm::TYPE_RECEIVED_MARKET);
    // Goes back to the game without reading the report. The item isn't provided until then, so the
    // report has to return.
    GameForm::Open();
    Steps(10);
    EXPECT_FALSE(IsAdOff());
    Take("report-again");
    EXPECT_TRUE(IsAdOff());
}

TEST_F(BillingFormTest, ARestoreTellsHowItWentAndGoesOn) {
    store->Buy("ad_off_case0"); // on another device
    // Gives 1 when the restore worked and 0 when it failed. Either way the next form follows the
    // message, or the game if there is none. The pointer held here keeps result_ readable after
    // the form has closed.
    const auto restore = [&](const std::shared_ptr<FormBase>& next) {
        const auto form = std::make_shared<RestoreForm>(next);
        FormManager::GetInstance().Push(form);
        WaitFor<SubForm>();
        Look(form->result_ == 1 ? "restored" : "not-restored");
        Select();
        return form->result_;
    };
    store->onOwned = [] { throw platform::Error("no network"); };
    EXPECT_EQ(restore(std::make_shared<BillingForm>(BillingForm::TYPE_SHOP_CHOICE)), 0);
    EXPECT_EQ(Screen(), BillingForm::TYPE_SHOP_CHOICE);
    EXPECT_FALSE(IsAdOff());
    Press(platform::KeyEscape);
    store->onOwned = [] {};
    EXPECT_EQ(restore(nullptr), 1);
    EXPECT_TRUE(IsOnTop<GameForm>());
    EXPECT_TRUE(IsAdOff());
}

TEST_F(BillingFormTest, TheShopSellsTickets) {
    Open(std::make_shared<BillingForm>(BillingForm::TYPE_SHOP_CHOICE));
    Look("shops");
    Press(platform::KeyDown);
    Select();
    ASSERT_EQ(Screen(), BillingForm::TYPE_SHOP);
    Look("shop");
    Press(platform::KeyUp); // around, to the last row
    Select();
    ASSERT_EQ(Screen(), BillingForm::TYPE_BILLING_ITEM);
    Look("tickets");
    Select();
    Take("tickets-received");
    ASSERT_EQ(Screen(), BillingForm::TYPE_SHOP);
    Select(); // the next offer of the series
    Take("tickets-received");
    Look("shop-sold-out");
    // Choosing the row again once the series is through orders nothing: there are still two
    // orders.
    Select();
    EXPECT_EQ(Screen(), BillingForm::TYPE_SHOP);
    EXPECT_EQ(Orders(), 2u);

    Press(platform::KeyUp);
    // This row doesn't sell out. The same ticket is bought twice, which makes the third and the
    // fourth order.
    for (size_t ticket = 3; ticket < 5; ++ticket) {
        Select();
        Take("ticket-received");
        EXPECT_EQ(Orders(), ticket);
    }
    Press(platform::KeyEscape);
    Wait();
    EXPECT_TRUE(IsOnTop<GameForm>());
}

TEST_F(BillingFormTest, AnyScreenCanHaveTheAdsButton) {
    struct Menu : MyFormBase {
        Menu() : MyFormBase(1) {}
        void Draw(Graphics& g) override {
            g.FillRect(0, 0, 240, 240, Graphics::BLACK);
            drawn = BillingForm::DrawAdOffButtoan(g, {60, 80, 120, 40});
        }
        bool drawn = false;
    };
    const auto menu = std::make_shared<Menu>();
    FormManager::GetInstance().Push(menu);
    device.Painted = true;
    Steps(3);
    Look("ads-button");
    EXPECT_TRUE(menu->drawn);
    // The middle of the button is at (60 + 120 / 2, 80 + 40 / 2) = (120, 100), and the picture is
    // three times as large. The form paints everything black first, so another colour there comes
    // from the button.
    const int32_t middle = Image(device.Picture()).GetARGBPixels(360, 300, 1, 1)[0];
    EXPECT_NE(middle, Graphics::BLACK);
}

TEST_F(BillingFormTest, DevelopersSeeWhatWasBought) {
    store->Buy("ticket_10_case0_00");
    Open(std::make_shared<BillingForm>(BillingForm::TYPE_SHOP));
    Take("ticket-received");
    Config::DEBUG = true;
    Steps(2);
    Look("shop-developers");
    for (const int key : {-55, 55}) {
        // The answer is laid ready before the tap that brings up the dialog.
        platform::Headless::AnswerDialog(0);
        Tap(120 + key, 22);
        Steps(3);
        EXPECT_NE(platform::Headless::Shown().back().find("TRYOUT-"), std::string::npos);
    }
}

TEST_F(BillingFormTest, TheTermsAreAPageOfTheMakers) {
    const platform::Browser browser(home);
    OfferAdOff();
    Press(platform::KeyUp);
    Select();
    EXPECT_TRUE(IsOnTop<SubForm>()) << "there is no address";
    Select();
    Config::SITE_SERVER = u"http://site/";
    Select();
    EXPECT_EQ(browser.Opened(), "http://site/android/policy/en/app_qj8_kiyaku.html?_lh=en-US");
    EXPECT_EQ(Screen(), BillingForm::TYPE_BILLING_ITEM);

    BillingForm::marketNotes_ = {u"一", u"二", u"三"};
    Select();
    Press(platform::KeyLeft);
    Look("terms");
    Select();
    EXPECT_EQ(Screen(), BillingForm::TYPE_BILLING_ITEM);
}

// The code is used up.
TEST_F(BillingFormTest, GiftsWaitForTheNextGame) {
    StandIn online;
    online.client.login_ = true;
    std::atomic<bool> thinks = true, asked = false;
    online.scripts["gift.php"] = [&](auto&) {
        asked = true;
        while (thinks) {
            std::this_thread::yield();
        }
        return "OK\nticket_10";
    };
    // The game is saved before the code is sent, so this save knows nothing of the gift.
    Saves::Store(Saves::MANUAL);
    const auto shopForm = std::make_shared<BillingForm>(BillingForm::TYPE_SHOP);
    Open(shopForm);
    shopForm->ExchangeCode(u"abc");
    WaitFor([&] { return asked.load(); });
    Press(platform::KeyEscape);
    WaitFor<GameForm>();
    FormManager::GetInstance().ChangeCurrentForm(std::make_shared<TitleForm>());
    WaitFor<TitleForm>();
    thinks = false;
    // The answer arrives with the shop and the game both left. The gift must wait in the list
    // until a game can take it.
    WaitFor([&] { return !shop.GetApplyTaskList(false).empty(); });
    AppData::GetInstance().SaveSystem(); // in place of the stand-in
    AppData::GetInstance().LoadSystem();
    ASSERT_TRUE(Saves::GameLoad(Saves::MANUAL));
    GameForm::Open();
    Steps(10);
    // The gift has lasted through writing and reading the system data, and it reaches a game that
    // was loaded from the older save.
    Take("gift-late");
    EndWorkers();
}

TEST_F(BillingFormTest, ACodeIsExchangedForGifts) {
    // The unknown gift below is reported as an error, which has to be announced beforehand.
    errors.Expect(u"a gift: nobody");
    StandIn online;
    online.client.login_ = true;
    const auto shopForm = std::make_shared<BillingForm>(BillingForm::TYPE_SHOP);
    Open(shopForm);
    const auto exchange = [&] {
        shopForm->ExchangeCode(u"abc");
        Wait();
    };
    online.scripts["gift.php"] = [](auto&) { return "NG\n210\nno such code"; };
    exchange();
    EXPECT_TRUE(IsOnTop<SubForm>());
    Look("gift-unknown");
    Select();
    // The number after NG decides what the player sees: 210 gives a message about the code, while
    // 5 is treated like a lost connection.
    online.scripts["gift.php"] = [](auto&) { return "NG\n5\nbusy"; };
    exchange();
    EXPECT_EQ(Screen(), BillingForm::TYPE_HTTP_CONNECT_ERR);
    Select();

    // After OK each line is a gift. The unknown one in the middle is passed over and doesn't hold
    // up the flower behind it, so two reports follow.
    online.scripts["gift.php"] = [](auto&) { return "OK\nticket_10\nnobody\tHello!\nflower_1,Flower"; };
    exchange();
    Take("gift-tickets"); // the order of the server's list
    Take("gift-flower");
    EXPECT_EQ(Screen(), BillingForm::TYPE_SHOP);
    EXPECT_TRUE(shop.GetApplyTaskList(true).empty());
}

} // namespace
} // namespace game
