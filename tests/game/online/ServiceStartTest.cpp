// The client's start in the whole program, with a store and a server in the place of the real ones.
#include "framework/core/Config.h"
#include "game/online/BillingForm.h"
#include "game/online/ConnectForm.h"
#include "game/online/FriendForm.h"
#include "game/online/LineupForm.h"
#include "game/online/PeltaService.h"
#include "game/screen/GameForm.h"
#include "game/view/SubForm.h"
#include "platform/engine/Clock.h"
#include "tests/game/online/Advertise.h"
#include "tests/game/store/Shop.h"
#include "tests/shared/Browser.h"
#include "tests/shared/Driver.h"
#include "tests/shared/StandIn.h"

namespace game {
namespace {

using namespace pelta;

// Runs the client's start on a thread of its own, as it waits for the player's answers, while the
// test goes on with the frames and presses the keys.
class ServiceStartTest : public Driver {
protected:
    // An empty screen to start from. When it is on top again, all that the start had opened is
    // closed.
    struct Boot : MyFormBase {
        Boot() : MyFormBase(0) {}
    };
    // A store whose Consume can be held up and made to fail. The flags are atomic because the test
    // sets them while another thread may be in the call.
    struct SlowStore : Buyer {
        bool Consume(const std::string& orderId) override {
            while (busy) {
                JThread::Sleep(1);
            }
            if (fails) {
                // Failed tries are counted too, so a test can see whether the store was asked
                // again.
                consumed++;
                throw platform::Error("no network");
            }
            return Buyer::Consume(orderId);
        }
        std::atomic<bool> busy = false, fails = false;
    };

    ServiceStartTest() {
        OpenTitle();
        OpenStore(home); // now, or the title would already ask it
        platform::AppStore::Set(store);
        Login("254");
        Show<Boot>();
    }
    void Login(const std::string& latest) {
        // The first number is the latest version. Init is given 254, so 254 lets the start go on
        // and 300 sends the player to the store. It is captured by value, since the script
        // outlives this call.
        online.scripts["login.php"] = [latest](auto&) {
            return "OK\n" + latest + "\n1700000000000\n7\n1000\n1";
        };
    }
    template <class Form> void Show() {
        FormManager::GetInstance().ChangeCurrentForm(std::make_shared<Form>());
        Steps(10);
    }
    void Start() {
        // The client is one for the whole program, so it is rebooted before it is set up again.
        client.Reboot();
        client.Init(254, u"", ToUtf16(online.server.url), std::nullopt, PeltaBase::NETLEVEL_LOW);
        worker = JThread([this] { client.Start(); });
        worker.Start();
    }
    void WaitForStart() {
        WaitFor([this] { return !worker.IsRunning(); });
    }

    StandIn online;
    std::shared_ptr<SlowStore> store = std::make_shared<SlowStore>();
    PeltaService& client = PeltaService::GetInstance();
    JThread worker;
};

TEST_F(ServiceStartTest, MeetsFriendsAndRecommendsAGame) {
    PeltaBase::IsUpdateLineup = PeltaBase::IsUpdateAppList = false;
    Advertise(u"温泉宿を作って<br>日本一を目指そう!");
    Start();
    WaitFor([] { return IsOnTop<FriendForm>(); });
    platform::Headless::AnswerText("Pico");
    Tap(120, 119);
    Steps(10);
    // The result is dropped on purpose: Asked tells what came since it was last called, so the
    // login stays out of the comparison below.
    online.Asked();
    Tap(120, 170);
    WaitForStart();
    EXPECT_TRUE(client.IsStart());
    // The whole list is compared as one text, so order and repeats count as well.
    EXPECT_EQ(online.Asked(),
              "regist_friend.php?name=Pico&m=0 regist_friend.php?name=Pico&m=0 friend_get.php "
              "friend_random.php");

    // Unpaid comes first, because the purchase stays for the rounds after it.
    for (const bool paid : {false, true}) { // from the second start on
        if (paid) {
            store->Buy("ad_off_case0");
        }
        client.Finish();
        Start();
        // Waits for either outcome, as a start after the purchase ends without the lineup ever
        // showing.
        WaitFor([this] { return !worker.IsRunning() || IsOnTop<LineupForm>(); });
        EXPECT_EQ(IsOnTop<LineupForm>(), !paid);
        if (!paid) {
            Steps(60);
            Press('z');
            WaitForStart();
        }
        EXPECT_TRUE(IsOnTop<Boot>());
    }
}

TEST_F(ServiceStartTest, AnOldVersionLeadsToTheNewOne) {
    const platform::Browser browser(home);
    Config::URL_STORE = u"https://store.example";
    // Higher than the 254 that Start gives to Init.
    Login("300");
    Start();
    WaitFor([] { return IsOnTop<SubForm>(); });
    Press('z');
    // Steps answers false once the program has ended, and only then is the browser looked at.
    while (Steps()) { // the program ends
        std::this_thread::yield();
    }
    EXPECT_NE(browser.Opened(), "");
}

// Tickets come with the game that they are for, and the player sees that there is something to wait for.
TEST_F(ServiceStartTest, HandsOverWhatWasBought) {
    // With a name in place the start doesn't stop at the friends' screen, so it can be waited for
    // without any input.
    MyFriend::GetInstance().SetFriendName(u"Mari\b");
    store->Buy("ticket_1_case0");
    Start();
    WaitForStart();
    Show<TitleForm>();
    // The title has no game to put the tickets in, so the store isn't asked to consume them yet.
    EXPECT_EQ(store->consumed, 0);
    online.scripts["regist_market_purchase.php"] = [](auto&) { return "NG\n7\nlater"; };
    // Holds the store, so that the sign must stay up. The 20 further frames show that it doesn't
    // vanish by itself.
    store->busy = true;
    OpenOffice();
    WaitFor([] { return IsOnTop<ConnectForm>(); });
    Steps(20);
    EXPECT_TRUE(IsOnTop<ConnectForm>());
    store->busy = false;
    WaitFor([] { return IsOnTop<BillingForm>(); });
    EXPECT_EQ(store->consumed, 1);
    Steps(60); // the report is shown first
    Press('z');
    Steps();
    // The report to the server goes on behind the screens, and the log is read only when that is
    // over.
    TicketShop::WaitForServer();
    const std::vector<PurchaseRecord> log = MyBilling::GetInstance().GetPurchaseLog();
    ASSERT_EQ(log.size(), 1u);
    // The server refused the report, yet the tickets count as handed over: the player doesn't
    // depend on its answer.
    EXPECT_EQ(log[0].GetState(), PurchaseRecord::PROVISION);

    // What the server hasn't heard of follows the next request, whose failure it isn't.
    for (const std::string then :
         {"news.php regist_market_purchase.php", "news.php regist_market_purchase.php", "news.php"}) {
        // In the first round the report is refused again, so it stays. The script is then erased,
        // and the second round gets it through. In the third nothing is left to tell, and the
        // request goes alone.
        online.Asked();
        worker = JThread([] { EXPECT_EQ(PeltaBase::Connect(u"news.php").size(), 0u); });
        worker.Start();
        WaitForStart();
        EXPECT_EQ(online.Asked(), then);
        online.scripts.erase("regist_market_purchase.php");
    }
}

// The server hears of it in the end, and of all that became of it.
TEST_F(ServiceStartTest, HandsOverWhatWasBoughtWhileTheServerStillThinks) {
    MyFriend::GetInstance().SetFriendName(u"Mari\b");
    Start();
    WaitForStart();
    Show<TitleForm>();
    OpenOffice();
    std::atomic<bool> thinks = true;
    std::string told;
    online.scripts["regist_market_purchase.php"] = [&](const std::string& request) {
        while (thinks) {
            std::this_thread::yield();
        }
        // Keeps only the body, which begins after the empty line; 4 is the length of its two line
        // ends.
        told = request.substr(request.find("\r\n\r\n") + 4);
        return "OK";
    };
    const BillingItemPtr ticket = MyBilling::GetInstance().GetItem(TicketShop::TICKET);
    FormManager::GetInstance().Push(std::make_shared<BillingForm>(ticket));
    const auto shows = [](BillingForm::Type type) {
        const auto* form = dynamic_cast<BillingForm*>(FormManager::GetInstance().GetTopForm().get());
        // The label is checked besides the type, so a form that is still busy doesn't count as
        // ready for a key.
        return form && form->GetType() == type && form->GetRightSoftLabel() == u"戻る";
    };
    WaitFor([&] { return shows(BillingForm::TYPE_BILLING_ITEM); });
    const double begin = platform::Clock::Seconds();
    Press('z');
    while (!shows(BillingForm::TYPE_RECEIVED_MARKET)) {
        // The frames are tiny, so that the polling itself adds little to the seconds measured
        // below.
        device.Frames(1, 0.001);
        std::this_thread::yield();
    }
    EXPECT_LT(platform::Clock::Seconds() - begin, 50) << "it waited for the request's time-out";
    Steps(60);
    Press('z');
    Steps();
    EXPECT_TRUE(IsOnTop<GameForm>());
    // The server may answer only now, when the player is already back in the game with the
    // tickets.
    thinks = false;
    // The text is written on the server's thread, so it mustn't be read before this wait is over.
    TicketShop::WaitForServer();
    EXPECT_EQ(told.substr(0, 15), "ticket_1_case0,");
    // Once the server has taken the report, the record is no longer marked for sending.
    EXPECT_EQ(MyBilling::GetInstance().GetPurchaseLog().at(0).send_, false);
    EXPECT_NE(told.find(",2,"), told.npos) << told;
}

// Such a store isn't tried at each change of screens, but after the next start.
TEST_F(ServiceStartTest, GivesUpOnAStoreThatFails) {
    MyFriend::GetInstance().SetFriendName(u"Mari\b");
    store->Buy("ticket_1_case0");
    store->fails = true;
    Start();
    WaitForStart();
    Show<TitleForm>();
    OpenOffice();
    // At least one try has failed and the sign is gone, so the count taken next is final for this
    // start.
    WaitFor([this] { return store->consumed > 0 && !IsOnTop<ConnectForm>(); });
    const int tried = store->consumed;
    // Back to the title and into the game once more: the same change of screens that led to the
    // first try.
    Show<TitleForm>();
    OpenOffice();
    Steps(20);
    EXPECT_EQ(store->consumed, tried);
    // The item stays purchased, so the player hasn't lost it and a later start can hand it over.
    EXPECT_EQ(MyBilling::GetInstance().GetItem(TicketShop::TICKET)->GetState(), BillingItem::STATE_PURCHASED);
}

} // namespace
} // namespace game
