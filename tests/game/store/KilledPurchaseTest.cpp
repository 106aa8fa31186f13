// What was paid for is granted once, at whatever moment the game is killed.
#include "framework/storage/RecordStore.h"
#include "game/online/PeltaService.h"
#include "game/online/TransferData.h"
#include "game/saves/SaveStore.h"
#include "platform/engine/Files.h"
#include "tests/game/store/Shop.h"
#include "tests/shared/Mishaps.h"
#include "tests/shared/TemporaryHome.h"

namespace game {
namespace {

using namespace pelta;

// A run of the program as far as it matters here: it starts, goes on with the automatic save and hands over
// what is open.
struct Session {
    explicit Session(std::shared_ptr<Buyer> store) {
        platform::AppStore::Set(std::move(store));
        RecordStore::Setup();
        PeltaService::GetInstance();
        shop.Init();
        Begin();
        Load();
    }
    void Load() {
        AppData& data = AppData::GetInstance();
        data.LoadSystem();
        data.save_ = SaveStore::ReadGame(SaveStore::AUTOMATIC);
        shop.OpenGame(data.save_->bins[SaveStore::SHOP]);
    }
    void HandOver() {
        shop.UpdateBillingItems(false);
        shop.UpdateApplyTask(true);
        PeltaService::GetInstance().ExecuteReservedSave();
    }
    static inline std::function<void()> Begin = [] {}; // what else the program begins with
    TicketShop shop;
};

class KilledPurchaseTest : public platform::HomeTest {
protected:
    KilledPurchaseTest() { OpenStore(home); }

    // In a process of its own, as nothing may be left of the run before.
    void Start(const std::function<void(Session&)>& play) const {
        const pid_t child = fork();
        if (child == 0) {
            Session session(store);
            play(session);
            _exit(HasFailure());
        }
        int state = 0;
        waitpid(child, &state, 0);
        ASSERT_EQ(state, 0);
    }
    // Kills `play` everywhere. After each kill the game is started twice, and `check` looks at both runs.
    void KillEach(
        const std::function<void(Session&)>& play, const std::function<void(Session&)>& check,
        const std::function<void()>& meanwhile = [] {}) {
        const std::filesystem::path before = home.string() + "-before";
        std::filesystem::copy(home, before, std::filesystem::copy_options::recursive);
        platform::KillEverywhere(
            [&] {
                Session session(store);
                play(session);
            },
            [&] {
                meanwhile();
                for (int start = 0; start < 2; start++) {
                    Start([&](Session& session) {
                        session.HandOver();
                        check(session);
                    });
                }
                std::filesystem::remove_all(home);
                std::filesystem::copy(before, home, std::filesystem::copy_options::recursive);
            },
            platform::IsRename);
        std::filesystem::remove_all(before);
    }
    size_t Sold() const {
        std::ifstream file(home / "data/purchases.json");
        const std::string orders(std::istreambuf_iterator<char>(file), {});
        size_t sold = 0;
        for (size_t at = orders.find("orderId"); at != orders.npos; at = orders.find("orderId", at + 1)) {
            sold++;
        }
        return sold;
    }
    static void BuyTicket(Session& session) {
        session.shop.LaunchPurchaseFlow(session.shop.GetItem(TicketShop::TICKET));
        PeltaService::GetInstance().ExecuteReservedSave();
    }

    std::shared_ptr<Buyer> store = std::make_shared<Buyer>();
};

TEST_F(KilledPurchaseTest, ATicketComesOnce) {
    Start([](Session& session) { session.HandOver(); });
    KillEach(BuyTicket, [this](Session& session) {
        EXPECT_EQ(session.shop.Tickets(), Sold());
        EXPECT_EQ(session.shop.GetItem(TicketShop::TICKET)->GetState(), BillingItem::STATE_SALE);
        EXPECT_TRUE(platform::AppStore::Find()->Owned().empty()); // the next one can be bought
        EXPECT_TRUE(session.shop.GetApplyTaskList(true).empty());
    });
}

// The store's list can name a ticket for a while after it was struck off.
TEST_F(KilledPurchaseTest, ATicketComesOnceFromASlowStore) {
    struct SlowBuyer : Buyer {
        bool Consume(const std::string&) override { return true; }
    };
    store = std::make_shared<SlowBuyer>();
    Start([](Session& session) { session.HandOver(); });
    KillEach(BuyTicket, [this](Session& session) { EXPECT_EQ(session.shop.Tickets(), Sold()); });
}

// The store's list can also lack the ticket at first, and name it after all.
TEST_F(KilledPurchaseTest, ATicketComesOnceFromAStoreThatWavers) {
    struct WaveringBuyer : Buyer {
        bool Consume(const std::string&) override { return true; }
        std::vector<Purchase> Owned() override { return asked++ ? Buyer::Owned() : std::vector<Purchase>(); }
        int asked = 0;
    };
    store = std::make_shared<WaveringBuyer>();
    Start([](Session& session) { session.HandOver(); });
    KillEach(BuyTicket, [this](Session& session) {
        session.HandOver();
        EXPECT_EQ(session.shop.Tickets(), Sold());
    });
}

TEST_F(KilledPurchaseTest, ATicketAndTheNextOneBothCome) {
    const auto check = [this](Session& session) { EXPECT_EQ(session.shop.Tickets(), Sold()); };
    const auto buyAnother = [this] { store->Buy("ticket_1_case0"); }; // on another device
    Start([](Session& session) { session.HandOver(); });
    KillEach(BuyTicket, check, buyAnother);
    store->onConsume = [](bool struck) { struck ? _exit(0) : void(); };
    Start(BuyTicket);
    store->onConsume = [](bool) {};
    buyAnother();
    KillEach([](Session& session) { session.HandOver(); }, check);
}

TEST_F(KilledPurchaseTest, ATicketComesOnceOverAFullDisk) {
    struct LastBytesBuyer : Buyer { // others fill the disk while it strikes the ticket off
        bool Consume(const std::string& orderId) override {
            full.emplace();
            return Buyer::Consume(orderId);
        }
        std::optional<platform::FullDisk> full;
    };
    store = std::make_shared<LastBytesBuyer>();
    Start([](Session& session) {
        EXPECT_ANY_THROW(BuyTicket(session));
        EXPECT_EQ(session.shop.Tickets(), 0u); // it waits
    });
    store = std::make_shared<Buyer>();
    for (int start = 0; start < 2; start++) {
        Start([](Session& session) {
            session.HandOver();
            EXPECT_EQ(session.shop.Tickets(), 1u);
        });
    }
}

// The ticket's money is back, so nothing of it may come, also after the next start.
TEST_F(KilledPurchaseTest, ATicketThatWasRefundedNeverComes) {
    store->Buy("ticket_1_case0");
    Start([this](Session& session) {
        session.shop.UpdateBillingItems(false);
        std::filesystem::remove(home / "data/purchases.json");
        session.shop.UpdateApplyTask(true);
    });
    Start([](Session& session) {
        session.HandOver();
        EXPECT_EQ(session.shop.Tickets(), 0u);
    });
}

// The client's state is kept apart from the records, and can be older.
class ClientsPurchaseTest : public KilledPurchaseTest, public testing::WithParamInterface<bool> {
protected:
    // Readies the client as the program begins, or else when the records were read.
    void Start(const std::optional<Bytes>& state, const std::function<void(Session&)>& play) {
        const auto init = [&state] {
            PeltaService::GetInstance().Init(254, u"", u"", state, PeltaBase::NETLEVEL_LOW);
        };
        const bool early = GetParam();
        Session::Begin = early ? init : std::function<void()>([] {});
        KilledPurchaseTest::Start([&](Session& session) {
            early ? void() : init();
            play(session);
        });
    }
    void Keep() const { platform::ReplaceFile(state, PeltaService::GetInstance().Write()); }
    std::optional<Bytes> Kept() const { return platform::ReadWholeFile(state); }

    const std::filesystem::path state = home / "client";
};

TEST_P(ClientsPurchaseTest, ATicketComesOnceThoughItWasKeptWhileItWasStruckOff) {
    store->onConsume = [this](bool) { Keep(); };
    Start(std::nullopt, [](Session& session) {
        session.HandOver();
        BuyTicket(session);
        EXPECT_EQ(session.shop.Tickets(), 1u);
    });
    store->onConsume = [](bool) {};
    for (int start = 0; start < 2; start++) {
        Start(Kept().value(), [](Session& session) {
            session.HandOver();
            EXPECT_EQ(session.shop.Tickets(), 1u);
        });
    }
}

TEST_P(ClientsPurchaseTest, WhatWasKeptComesWhereTheRecordsAreGone) {
    Start(std::nullopt, [this](Session& session) {
        session.shop.LaunchPurchaseFlow(session.shop.GetItem(MyBilling::ITEM_AD_OFF));
        Keep();
    });
    RecordStore::Setup();
    RecordStore(0).RemoveAllRecord();
    for (const std::optional<Bytes>& state : {Kept(), std::optional<Bytes>()}) {
        Start(state, [](Session& session) {
            PeltaService::GetInstance().ExecuteReservedSave();
            EXPECT_TRUE(session.shop.GetItem(MyBilling::ITEM_AD_OFF)->CheckProvision());
        });
    }
}

INSTANTIATE_TEST_SUITE_P(Begins, ClientsPurchaseTest, testing::Bool());

// The store had just struck a ticket off when one device was killed. Another one, with a ticket of its own,
// takes over that game, and is killed as well.
class TransferredPurchaseTest : public KilledPurchaseTest {
protected:
    void Transfer(bool sameAccount, bool killedBefore) {
        RecordStore::Setup();
        Buy(true);
        const Bytes sent = TransferData::Read();
        RecordStore(0).RemoveAllRecord();
        if (!sameAccount) {
            std::filesystem::remove(home / "data/purchases.json");
        }
        Buy(killedBefore);
        const auto takeOver = [&sent](Session&) { TransferData::Store(sent); };
        const auto check = [](Session& session) { EXPECT_EQ(session.shop.Tickets(), 2u); };
        KillEach(takeOver, check, [&] { Start(takeOver); });
        Start([&](Session& session) { // or the player goes on at once
            session.HandOver();
            takeOver(session);
            session.Load();
            session.HandOver();
            check(session);
        });
    }

private:
    void Buy(bool killed) {
        Start([](Session& session) { session.HandOver(); });
        store->onConsume = [killed](bool struck) { struck&& killed ? _exit(0) : void(); };
        Start(BuyTicket);
        store->onConsume = [](bool) {};
    }
};

TEST_F(TransferredPurchaseTest, BothTicketsComeOnce) {
    Transfer(true, true);
}

TEST_F(TransferredPurchaseTest, BothTicketsComeOnceFromTwoAccounts) {
    Transfer(false, true);
}

TEST_F(TransferredPurchaseTest, BothTicketsComeOnceFromASlowStore) {
    struct SlowBuyer : Buyer {
        bool Consume(const std::string&) override {
            onConsume(true);
            return true;
        }
    };
    store = std::make_shared<SlowBuyer>();
    Transfer(false, false);
}

TEST_F(KilledPurchaseTest, TheAdsStayAway) {
    Start([](Session& session) { session.HandOver(); });
    KillEach(
        [](Session& session) {
            session.shop.LaunchPurchaseFlow(session.shop.GetItem(MyBilling::ITEM_AD_OFF));
            PeltaService::GetInstance().ExecuteReservedSave();
        },
        [this](Session& session) {
            EXPECT_EQ(session.shop.GetItem(MyBilling::ITEM_AD_OFF)->CheckProvision(), Sold() == 1);
        });
}

TEST_F(KilledPurchaseTest, ARestoreBringsBackAll) {
    platform::AppStore::Set(std::make_shared<Buyer>());
    ASSERT_TRUE(platform::AppStore::Find()->Buy("ad_off_case0")); // on another device
    KillEach(
        [](Session& session) {
            String message;
            EXPECT_TRUE(session.shop.CallRestoreFlow(message));
            PeltaService::GetInstance().ExecuteReservedSave();
        },
        [](Session& session) {
            EXPECT_TRUE(session.shop.GetItem(MyBilling::ITEM_AD_OFF)->CheckProvision());
        });
}

} // namespace
} // namespace game
