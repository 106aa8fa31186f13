// The shop between the store, the maker's server and the player.
#include "framework/core/ClockTime.h"
#include "game/saves/SaveStore.h"
#include "platform/engine/Clock.h"
#include "tests/game/store/Shop.h"
#include "tests/shared/StandIn.h"

namespace game {
namespace {

using namespace pelta;

// Runs one shop against a store that the tests steer by hooks, and against a server played by
// scripts. A purchase, or a refresh through UpdateBillingItems, notes what is owned;
// UpdateApplyTask then strikes tickets off and grants them, and each grant adds a mark to the save
// that Tickets() counts. The tests interrupt this path with errors, restarts, late lists and other
// threads, and check that nothing is lost or granted twice. Calls that talk to the store belong on
// a worker, so they go through Run or RunWorkers.
class StoreThreads : public StandInTest {
protected:
    StoreThreads() {
        OpenStore(home);
        platform::AppStore::Set(store);
        shop.Init();
        adOff = shop.GetItem(MyBilling::ITEM_AD_OFF);
        ticket = shop.GetItem(TicketShop::TICKET);
        AppData::GetInstance().save_ = SaveStore::NewGameRecord();
    }
    // Hides the inherited Run and also waits until the server has been told, so that a test can
    // look at the server's side right after it.
    static void Run(const std::function<void()>& work) {
        StandInTest::Run(work);
        TicketShop::WaitForServer();
    }
    // Each on a worker.
    void Refresh(bool detail = false) {
        Run([&] { shop.UpdateBillingItems(detail); });
    }
    void HandOver() {
        Run([&] { shop.UpdateApplyTask(true); });
    }
    // Carries the shop over by its bytes alone, as a new run would. The items are fetched again
    // because Init sets the shop up anew. The running game's save is left as it is, so Tickets()
    // goes on counting.
    void StartAgain() {
        const Bytes saved = shop.Write();
        shop.Init();
        shop.Load(saved);
        adOff = shop.GetItem(MyBilling::ITEM_AD_OFF);
        ticket = shop.GetItem(TicketShop::TICKET);
    }
    bool Buy(const BillingItemPtr& item) {
        bool bought = false;
        Run([&] { bought = shop.LaunchPurchaseFlow(item); });
        return bought;
    }

    std::shared_ptr<Buyer> store = std::make_shared<Buyer>();
    TicketShop shop;
    BillingItemPtr adOff, ticket;
};

TEST_F(StoreThreads, GrantWhatTheStoreSellsAndTakeBackWhatItRefunds) {
    Refresh(true);
    EXPECT_EQ(adOff->GetPrice(), u"¥600");
    EXPECT_EQ(adOff->GetExplain(), u"静か\nです");
    // The catalogue has numbers 00 and 01 of this series, and the price of a pack must be found
    // for item 21 as well as for item 20.
    EXPECT_EQ(shop.GetItem(21)->GetPrice(), u"¥1,000"); // of the same series as 20
    EXPECT_TRUE(Buy(adOff));
    EXPECT_TRUE(adOff->CheckProvision());
    EXPECT_FALSE(Buy(adOff)); // it is owned; nothing is charged, and the grant stays
    store->buys = false;
    EXPECT_FALSE(Buy(ticket));
    EXPECT_TRUE(adOff->CheckProvision());

    // The same error shows in two ways: a restore returns false and fills the message, while a
    // refresh lets it through. Neither may touch the grant.
    store->onOwned = [] { throw platform::Error("no network"); };
    String message;
    Run([&] { EXPECT_FALSE(shop.CallRestoreFlow(message)); });
    EXPECT_FALSE(message.empty());
    Run([&] { EXPECT_THROW(shop.UpdateBillingItems(false), platform::Error); });
    EXPECT_EQ(adOff->GetState(), BillingItem::STATE_PURCHASED);

    store->onOwned = [] {};
    std::filesystem::remove(home / "data/purchases.json");
    // The grant is taken back in a new run. Within the run that sold it, a missing entry counts as
    // a list that is behind, as the next test shows.
    StartAgain();
    Refresh();
    HandOver();
    EXPECT_FALSE(adOff->CheckProvision());
}

// The store's list is behind for a while.
TEST_F(StoreThreads, KeepWhatTheStoreDoesntListYet) {
    const std::filesystem::path list = home / "data/purchases.json", later = home / "data/later.json";
    EXPECT_TRUE(Buy(adOff));
    EXPECT_TRUE(Buy(shop.GetItem(20)));
    std::filesystem::rename(list, later);
    Refresh();
    HandOver();
    EXPECT_TRUE(adOff->CheckProvision());
    // The old list names the pack again, whose order was already handed over. A pack leaves one
    // mark like a single ticket, so the count must stay 1.
    std::filesystem::rename(later, list);
    Refresh();
    HandOver();
    EXPECT_EQ(shop.Tickets(), 1u) << "the pack came again";
}

TEST_F(StoreThreads, NoteAPurchaseWhileTheGameIsSaved) {
    ClockTime::SetTime(1'700'000'000'000, 0); // from now on the UI thread tells the time
    const Purchase purchase(u"order");
    RunWorkers(
        1,
        [&](int) {
            for (int32_t change = 0; change < 1000; ++change) {
                // The state goes back and forth for one and the same order, so a thousand changes
                // must end in a single entry, also while the log is being written out beside them.
                shop.AddPurchaseLog(ticket->GetProductId(), PurchaseRecord::CONSUME + change % 2, &purchase);
            }
        },
        [&] { shop.Write(); });
    EXPECT_EQ(shop.GetPurchaseLog().size(), 1u);
}

TEST_F(StoreThreads, SellTicketsAgainAndAgain) {
    for (size_t bought = 1; bought < 4; bought++) {
        EXPECT_TRUE(Buy(ticket));
        EXPECT_EQ(shop.Tickets(), bought);
        // By now the ticket is struck off and missing from the store's list, which must not be
        // read as a refund.
        Refresh(); // takes none back
        HandOver();
        EXPECT_EQ(shop.Tickets(), bought);
        EXPECT_EQ(ticket->GetState(), BillingItem::STATE_SALE);
    }
    const std::vector<PurchaseRecord> log = shop.GetPurchaseLog();
    ASSERT_EQ(log.size(), 3u);
    for (const PurchaseRecord& purchase : log) {
        EXPECT_EQ(purchase.GetState(), PurchaseRecord::PROVISION);
    }
}

TEST_F(StoreThreads, SellTicketsWhoseOrdersWereForgotten) {
    EXPECT_TRUE(Buy(ticket));
    std::filesystem::remove(home / "data/purchases.json");
    // Moves the time on by at least a millisecond, so that the two purchases can't bear the same
    // time once the store's list of orders is gone.
    platform::Clock::Hold(platform::Clock::UnixMillis() + 1);
    EXPECT_TRUE(Buy(ticket));
    EXPECT_EQ(shop.Tickets(), 2u);
}

// The player has gone back while the store thought, and then chosen something else.
TEST_F(StoreThreads, HandOverATicketWhileTheNextPurchaseIsAskedFor) {
    std::atomic<int> asked = 0;
    // The first question is answered with yes and the second with no. The answer is read after
    // this hook returns, so a second question within the pause would turn the first into a no as
    // well, and no ticket would come.
    store->onAsk = [&] {
        store->buys = asked++ == 0;
        JThread::Sleep(50); // the other one waits for its turn
    };
    RunWorkers(2, [&](int number) {
        // The second worker starts once the first question has been put, and so falls into its
        // pause.
        while (asked < number) {
            JThread::Yield();
        }
        shop.LaunchPurchaseFlow(number == 0 ? ticket : adOff);
    });
    EXPECT_EQ(asked, 2);
    EXPECT_EQ(shop.Tickets(), 1u);
}

// A refresh counts on what the store said to it, and so does a hand-over.
TEST_F(StoreThreads, TalkToTheStoreInTurn) {
    // Bought past the shop, so it is the refresh that has to find the ticket.
    Run([&] { store->Buy("ticket_1_case0"); });
    Refresh();
    shop.UpdateApplyTask(true);
    EXPECT_EQ(store->consumed, 0); // the UI thread doesn't wait for the store
    std::atomic<bool> asking = false;
    store->onOwned = [&] {
        asking = true;
        JThread::Sleep(50); // a moment in which the other worker could go on
        // If a hand-over ran in the midst of a refresh, the ticket would be struck off while the
        // store's list is being read.
        EXPECT_EQ(store->consumed, 0);
    };
    RunWorkers(2, [&](int number) {
        if (number == 0) {
            shop.UpdateBillingItems(false);
            return;
        }
        while (!asking) {
            JThread::Yield();
        }
        shop.UpdateApplyTask(true);
        EXPECT_EQ(store->consumed, 1);
    });
    // Four hand-overs at once find the ticket already done, and must neither ask the store nor
    // grant again.
    RunWorkers(4, [&](int) { shop.UpdateApplyTask(true); });
    EXPECT_EQ(store->consumed, 1);
    EXPECT_EQ(shop.Tickets(), 1u);
}

// Another device's game is taken over just when the store has time for the ticket.
TEST_F(StoreThreads, KeepATicketWhileOtherPurchasesAreLoaded) {
    Run([&] { store->Buy("ticket_1_case0"); });
    Refresh();
    std::atomic<bool> busy = true, asking = false;
    // Keeps the refresh in the store's answer until the other game has been joined. Later calls
    // pass at once, as busy stays false.
    store->onOwned = [&] {
        asking = true;
        while (busy) {
            JThread::Yield();
        }
    };
    int frames = 0;
    const auto takeOver = [&] {
        // Waits twenty frames after the store was asked, so that the second worker has time to
        // reach its hand-over.
        if (!asking || ++frames != 20) {
            return;
        }
        const Bytes joined = shop.Join({}, MyBilling::GetBillingTable());
        // The joined bytes are made before the store is let go. What the workers do from here on
        // is missing in them, and the load below replaces the shop's state; a ticket granted in
        // between would go down with the save that is reset.
        busy = false;
        std::this_thread::sleep_for(std::chrono::milliseconds(50)); // it is stored
        AppData::GetInstance().save_.reset();
        shop.Load(joined);
    };
    RunWorkers(
        2,
        [&](int number) {
            while (number == 1 && !asking) {
                JThread::Yield();
            }
            number == 0 ? shop.UpdateBillingItems(false) : shop.UpdateApplyTask(true);
        },
        takeOver);
    AppData::GetInstance().save_ = SaveStore::NewGameRecord();
    shop.OpenGame(std::nullopt);
    // The ticket must still be open after the load, so this refresh and hand-over bring it into
    // the new game, once.
    Refresh();
    HandOver();
    EXPECT_EQ(shop.Tickets(), 1u);
}

TEST_F(StoreThreads, AskForFewerPricesWhenTheStoreRefuses) {
    std::vector<String> ids;
    std::vector<BillingManager::Product> table;
    for (int32_t id = 0; id < 45; id++) {
        ids.push_back(Text(u"ad_off_case", id));
    }
    for (int32_t id = 0; id < 45; id++) {
        table.push_back({id, 0, ids[size_t(id)], u""});
    }
    // The cast reaches the Init that takes a table of products, in place of the shop's own without
    // arguments.
    static_cast<BillingManager&>(shop).Init(table);
    store->most = 5;
    Run([&] {
        try {
            shop.UpdateBillingItems(true);
            ADD_FAILURE() << "the store knows one of them";
        } catch (const IOException& error) {
            EXPECT_NE(error.Message().find(u"ad_off_case1"), String::npos);
        }
    });
    EXPECT_EQ((std::vector(store->asked.begin(), store->asked.begin() + 4)),
              (std::vector<size_t>{20, 10, 5, 5}));
    // Two refused questions of 20 and 10, then nine of 5 for the 45 ids, then one for each of the
    // 44 that the store doesn't know: 55 in all.
    EXPECT_EQ(store->asked.size(), 2u + 9 + 44); // those that it doesn't know, once more by themselves
    // The price that was found is kept, though the refresh ended in an exception.
    EXPECT_EQ(shop.GetItem(0)->GetPrice(), u"¥600");
}

// The payment server keeps the currency, and hears of each purchase once.
TEST_F(StoreThreads, PayInVirtualCurrency) {
    std::ofstream(home / "data/store.json") << R"({"products": {"payment_5_case0": {"price": "¥120"}}})";
    const BillingManager::Product coins{1, BillingItem::FLAG_CONSUME, u"payment_5_case0", u"coins"};
    static_cast<BillingManager&>(shop).Init({&coins, 1});
    const BillingItemPtr item = shop.GetItem(1);
    Servers::PAYMENT.Production = ToUtf16(server.url) + u"/";
    client.userId_ = u"123";
    client.accountType_ = 1;
    client.login_ = true;
    // The refusal holds zero bytes, so its length is given: three for the first line and four for
    // the code.
    const std::string confirmed = "OK\n12345", busy = "NG\n5\nbusy", refused("OK\n\0\0\0\2", 7);
    std::atomic<const std::string*> answer = &confirmed;
    std::atomic<int> told = 0;
    scripts["virtual_currency.php"] = [&](const std::string& request) {
        // A body that begins with "2," pays in, and gets the answer under test. The question for
        // the balance is confirmed throughout, so that it can't disturb the count.
        const bool pays = request.find("\r\n\r\n2,") != request.npos; // or else it asks for the balance
        told += pays;
        return pays ? *answer : confirmed;
    };
    EXPECT_TRUE(Buy(item));
    Refresh();
    EXPECT_EQ(told, 1);

    answer = &busy;
    // The purchase itself succeeds even if the server is busy. It stays unpaid and isn't struck
    // off, so consumed remains at 1 until a refresh gets the payment confirmed.
    EXPECT_TRUE(Buy(item));
    Refresh();
    HandOver();
    EXPECT_FALSE(shop.GetReceipts().back()->IsPaymentComplete());
    EXPECT_EQ(store->consumed, 1) << "granted before it was paid in";
    answer = &confirmed;
    Refresh();
    EXPECT_TRUE(shop.GetReceipts().back()->IsPaymentComplete());
    EXPECT_EQ(store->consumed, 2);

    answer = &refused;
    EXPECT_TRUE(Buy(item));
    told = 0;
    const Bytes saved = shop.Write();
    static_cast<BillingManager&>(shop).Init({&coins, 1});
    // The refusal has to be part of the saved bytes: after the load, two refreshes and a hand-over
    // must not tell the server again, nor add a receipt or strike the order off.
    shop.Load(saved);
    Refresh();
    Refresh();
    HandOver();
    EXPECT_EQ(told, 0) << "the refusal was forgotten";
    EXPECT_EQ(shop.Write().size(), saved.size());
    EXPECT_EQ(store->consumed, 2);
}

// A ticket that another device has paid for is known to the maker's server alone.
TEST_F(StoreThreads, HandOverWhatTheServerKnows) {
    Refresh(); // before the login, it isn't asked
    client.userId_ = u"123";
    scripts["get_market_purchase.php"] = [](auto&) { return "OK\nticket_1_case0,O-9,0\nad_off_case0,O-8\n"; };
    std::string told;
    scripts["regist_market_purchase.php"] = [&](const std::string& request) {
        told = request.substr(request.find("\r\n\r\n") + 4);
        return "OK";
    };
    Refresh();
    // The second line of the answer has two fields instead of three, and the ads remain on sale.
    EXPECT_EQ(adOff->GetState(), BillingItem::STATE_SALE);
    HandOver();
    EXPECT_EQ(shop.Tickets(), 1u);
    Run([&] { shop.ConnectRegistMarketPurchase(); });
    EXPECT_EQ(told.substr(0, 23), "ticket_1_case0,O-9,2,-1");
    // The server still names O-9, but the shop's log knows the order as handed over.
    Refresh();
    HandOver();
    EXPECT_EQ(shop.Tickets(), 1u);
}

// A list that isn't one, or was damaged on its way, brings no tickets.
TEST_F(StoreThreads, TakeNothingForAnOrderThatCantBeOne) {
    client.userId_ = u"123";
    scripts["get_market_purchase.php"] = [](auto&) {
        std::string list = "OK\n";
        // Of these nine only GPA.12-34..0 is taken: empty or blank ids, spaces and tabs within,
        // markup and bytes outside ASCII are turned down.
        for (const char* order :
             {"", " ", "GPA.12-34..0", "O 9", "<br>", "&nbsp;", "O\t1", "O\xC3", "O\xC3\xA9"}) {
            list += std::string("ticket_1_case0,") + order + ",0\n";
        }
        // The list ends within a line, without an order and without a line break.
        return list + "ticket_1_case0";
    };
    Refresh();
    HandOver();
    EXPECT_EQ(shop.Tickets(), 1u);
    ASSERT_EQ(shop.GetPurchaseLog().size(), 1u);
    EXPECT_EQ(shop.GetPurchaseLog()[0].GetOrderId(), u"GPA.12-34..0");
}

// What the maker's server knows comes when it answers.
TEST_F(StoreThreads, SellWhileTheServerStillThinks) {
    client.userId_ = u"123";
    std::atomic<bool> asked = false, sold = false;
    scripts["get_market_purchase.php"] = [&](auto&) {
        asked = true;
        // The answer waits for the sale, and the sale is made while the first refresh waits for
        // the answer. If the shop kept others out during that request, or the second refresh
        // waited for it too, neither would ever end.
        while (!sold) {
            std::this_thread::yield();
        }
        return "OK\nticket_1_case0,O-9,0";
    };
    RunWorkers(2, [&](int number) {
        if (number == 0) {
            shop.UpdateBillingItems(false); // as the title does
            return;
        }
        while (!asked) {
            JThread::Yield();
        }
        shop.UpdateBillingItems(true);
        EXPECT_TRUE(shop.LaunchPurchaseFlow(ticket));
        EXPECT_EQ(shop.Tickets(), 1u);
        sold = true;
    });
    // O-9 came with the late answer and is handed over beside the ticket that was bought
    // meanwhile.
    HandOver();
    EXPECT_EQ(shop.Tickets(), 2u);
}

// The player is known from an earlier run, and nothing else has spoken to the server in this one.
TEST_F(StoreThreads, TellTheServerWithoutALogin) {
    client.userId_ = u"123";
    std::string told;
    scripts["regist_market_purchase.php"] = [&](const std::string& request) {
        told = request.substr(request.find("\r\n\r\n") + 4);
        return "OK";
    };
    EXPECT_TRUE(Buy(ticket));
    EXPECT_EQ(Asked().find("login.php"), std::string::npos);
    EXPECT_EQ(told.substr(0, 15), "ticket_1_case0,");
    // One request can suffice, as it is sent with the state the record has after the grant.
    EXPECT_NE(told.find(",2,"), told.npos) << told;
}

// The mark of a record that changes while it is being sent stays.
TEST_F(StoreThreads, TellTheServerEachChange) {
    const Purchase purchase(u"O-1");
    client.userId_ = u"123";
    shop.AddPurchaseLog(u"ticket_1_case0", PurchaseRecord::PURCHASE, &purchase);
    scripts["regist_market_purchase.php"] = [&](auto&) {
        // The first request carries the purchase, and the record changes under it, so it must be
        // sent again. During the second request the same change is noted once more and alters
        // nothing, so the third round sends nothing.
        shop.AddPurchaseLog(u"ticket_1_case0", PurchaseRecord::CONSUME, &purchase);
        return "OK";
    };
    for (int32_t i = 0; i < 3; i++) {
        Run([&] { shop.ConnectRegistMarketPurchase(); });
    }
    EXPECT_EQ(Asked(), "regist_market_purchase.php regist_market_purchase.php");
}

// A receipt that can't be read stays, and keeps nobody from the shop.
TEST_F(StoreThreads, KeepAllOverASave) {
    EXPECT_TRUE(Buy(adOff));
    shop.AddApplyTask(std::make_shared<ApplyTask>(u"ticket_10"));
    Bytes saved = shop.Write(), game = shop.WriteGame();
    const String receipt = Receipt::PasswordEncode(u"ad_off_case0");
    // Finds the receipt by its encoded product id. The check below also catches npos, which is
    // larger than the size.
    const size_t place = std::string(saved.begin(), saved.end()).find(ToUtf8(receipt));
    ASSERT_LT(place, saved.size());
    saved[place + receipt.size() + 6] ^= 1; // the text that follows, after its length

    shop.Init();
    shop.Load(saved);
    shop.LoadGame(game);
    // Gifts that are already in the list are recognised, so the count below is 1.
    shop.LoadGame(game); // brings nothing twice
    const BillingItemPtr loaded = shop.GetItem(0);
    EXPECT_EQ(loaded->GetState(), BillingItem::STATE_PURCHASED);
    EXPECT_TRUE(loaded->CheckProvision());
    EXPECT_EQ(shop.GetPurchaseLog().size(), 1u);
    ASSERT_EQ(shop.GetApplyTaskList(true).size(), 1u);
    EXPECT_EQ(shop.GetApplyTaskList(true)[0]->GetName(), shop.GetItem(21)->GetName());
    Refresh();
    // The damaged receipt is kept as it is, and the refresh adds a readable one for the same
    // purchase.
    EXPECT_EQ(shop.GetReceipts().size(), 2u); // a new one lies beside it
    shop.OpenGame(std::nullopt);
    EXPECT_TRUE(shop.GetApplyTaskList(true).empty());
    // Nine bytes end within the data, which must show as an exception and not as a shop with
    // little in it.
    EXPECT_THROW(shop.Load(std::span(saved).first(9)), EndOfStreamException);
}

// Both devices are one player's. What either has paid for comes once.
TEST_F(StoreThreads, AddAnotherDevicesPurchasesToTheirOwn) {
    client.userId_ = u"123";
    std::string order;
    scripts["get_market_purchase.php"] = [&](auto&) { return "OK\nticket_1_case0," + order + ",0"; };
    const auto handOverWhatTheServerKnows = [&] {
        // Each order arrives in a run of its own, so the second time around it is the loaded log
        // that has to know them.
        for (const char* each : {"O-8", "O-9"}) {
            order = each;
            StartAgain();
            Refresh();
            HandOver();
        }
    };
    handOverWhatTheServerKnows();
    EXPECT_TRUE(Buy(adOff));
    // The store has struck the ticket off, but its answer is lost. The purchase stays open, and
    // the count remains at the two tickets from the server.
    store->onConsume = [](bool struck) { struck ? throw platform::Error("no network") : void(); };
    EXPECT_TRUE(Buy(ticket));
    EXPECT_EQ(shop.Tickets(), 2u);
    // A copy, as it is needed after the shop has been set up anew for the other device.
    const Purchase open = *ticket->GetConsuming().front();
    const auto gift = std::make_shared<ApplyTask>(u"ticket_1");
    gift->forNextGame_ = true;
    shop.AddApplyTask(gift);
    const Bytes own = shop.Write();

    shop.Init(); // the other device, on which two of these tickets are still to come
    // For the other device O-8 is still to come, though this one has handed it over. The second
    // purchase is open on both sides. Both need the log entry and the mark on the item.
    for (const auto& [purchase, state] :
         {std::pair(Purchase(u"O-8"), PurchaseRecord::PURCHASE), {open, PurchaseRecord::CONSUME}}) {
        shop.AddPurchaseLog(u"ticket_1_case0", state, &purchase);
        shop.GetItem(TicketShop::TICKET)->Mark(std::make_shared<const Purchase>(purchase));
    }
    const Bytes theirs = shop.Write();

    shop.Init();
    shop.Load(own);
    const Bytes joined = shop.Join(theirs, MyBilling::GetBillingTable());
    shop.Init();
    shop.Load(joined);
    EXPECT_EQ(shop.GetItem(MyBilling::ITEM_AD_OFF)->GetState(), BillingItem::STATE_PURCHASED);
    store->onConsume = [](bool) {};
    handOverWhatTheServerKnows();
    // Two tickets were there before; the open purchase and the gift add one each. O-8 adds
    // nothing, as the own log has it as handed over, and the open purchase counts once though both
    // sides bring it.
    EXPECT_EQ(shop.Tickets(), 4u) << "with the open one, and the gift";
}

// The mark of an older save didn't say yet for which purchase it stood.
TEST_F(StoreThreads, GoOnWithAPurchaseOfAnOlderSave) {
    for (const bool lost : {false, true}) { // the question to strike it off, or the answer
        AppData::GetInstance().save_->strs[0] = u"";
        store->onConsume = [lost](bool struck) {
            // The hook is called with false before the store strikes the ticket off and with true
            // after it. So lost == false fails with the ticket still owned, and lost == true with
            // the ticket gone from the store.
            if (struck == lost) {
                throw platform::Error("no network");
            }
        };
        EXPECT_TRUE(Buy(ticket));
        const size_t order = ToUtf8(*ticket->GetConsuming().front()->GetOrderId()).size();
        Bytes saved = shop.Write();
        // Cuts the order's text and six more bytes off the end, which leaves the mark without its
        // purchase.
        saved.resize(saved.size() - order - sizeof(int32_t) - sizeof(int16_t));

        shop.Init();
        shop.Load(saved);
        ticket = shop.GetItem(TicketShop::TICKET);
        store->onConsume = [](bool) {};
        // The store sells another one only if the first was struck off, so has_value() equals
        // lost.
        Run([&] { EXPECT_EQ(store->Buy("ticket_1_case0").has_value(), lost); });
        for (int i = 0; i < 2; i++) {
            Refresh();
            HandOver();
            // If the question was lost, the one ticket is still owned and comes once. If the
            // answer was lost, the first comes by its mark and the new one by the store's list.
            // The second round must add nothing.
            EXPECT_EQ(shop.Tickets(), lost ? 2u : 1u);
        }
    }
}

TEST_F(StoreThreads, ShareTheLists) {
    const Purchase purchase(u"O-1");
    RunWorkers(4, [&](int number) {
        for (int32_t i = 0; i < 50; i++) {
            // Each worker has its own product id but the order is the same, so the log must tell
            // entries apart by both and end with four.
            shop.AddPurchaseLog(Text(u"p", number), i % 3, &purchase);
            // The numbers run from 0 to 199 without a repeat, so 200 gifts must be there if no
            // addition was lost.
            shop.AddApplyTask(std::make_shared<ApplyTask>(Text(u"ticket_", number * 50 + i)));
            shop.Write();
            adOff->SetDetails(u"1", 0, u"2");
        }
    });
    EXPECT_EQ(shop.GetPurchaseLog().size(), 4u);
    EXPECT_EQ(shop.GetApplyTaskList(true).size(), 200u);
}

} // namespace
} // namespace game
