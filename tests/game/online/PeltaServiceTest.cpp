/*
 * Checks what the online client keeps beside the player's own saves: the running game stored on
 * demand, the state that outlives a restart, and the part that belongs to a single game. A test
 * brings the live objects into a known state, has them written out, changes them, reads the bytes
 * back and looks at them again. The client, the friends, the store and the lineup are shared by
 * the whole program, so within a test the order of these steps decides what a check proves. Saving
 * is asked for from a second thread while the test keeps the frames going.
 */
#include "game/online/PeltaService.h"

#include "framework/core/JThread.h"
#include "framework/storage/RecordStore.h"
#include "game/online/MyFriend.h"
#include "game/online/MyLineup.h"
#include "game/online/MyMigration.h"
#include "game/saves/AppData.h"
#include "game/saves/SaveStore.h"
#include "game/saves/Saves.h"
#include "game/state/CompanyState.h"
#include "game/store/MyBilling.h"
#include "game/store/Tapjoy.h"
#include "tests/shared/Driver.h"

namespace game {
namespace {

using namespace pelta;

class PeltaServiceTest : public Driver {
protected:
    PeltaServiceTest() { OpenTitle(); }

    // As those who wait for a server do it. Answers whether it was an error.
    bool FailsToSaveAll() {
        // Minus one means no answer yet. It is atomic because the thread writes it while this one
        // polls.
        std::atomic<int> result = -1;
        // The thread's function refers to the local result, so this method mustn't return before
        // an answer is stored.
        JThread([&] {
            try {
                PeltaBase::GetInstance().SaveAll();
                result = 0;
            } catch (const std::exception&) {
                result = 1;
            }
        }).Start();
        // Frames go on instead of a blocking wait, so that whatever SaveAll leaves to the main
        // loop gets its turn.
        while (result == -1) {
            Steps();
        }
        return result == 1;
    }
    // A setting that has changed since the last save, and whether that is stored.
    static void ChangeSetting() { ++Setting(AppData::GetInstance().sysSave_); }
    static bool IsSettingStored() {
        // Reads into a record of its own, which leaves the live settings as they are and compares
        // storage with memory.
        Property stored = SaveStore::NewSystemRecord();
        stored.Load(RecordStore::ReadRecord(0, SaveStore::SYSTEM));
        return Setting(stored) == Setting(AppData::GetInstance().sysSave_);
    }

private:
    // Gives a reference, so the same helper can raise the live value and read the stored one.
    static int32_t& Setting(Property& record) { return record.ints[AppData::SYSSAVEI_CURRENCY]; }
};

TEST_F(PeltaServiceTest, SavesTheRunningGameBesideThePlayersOwn) {
    ChangeSetting();
    EXPECT_FALSE(FailsToSaveAll()); // no game runs yet
    EXPECT_TRUE(IsSettingStored());
    // Without a game the settings are stored all the same, but no automatic save comes into being.
    EXPECT_EQ(Saves::KirokuLoadAuto, 0);

    OpenOffice();
    Saves::Store(Saves::MANUAL);
    const Bytes manual = RecordStore::ReadRecord(0, SaveStore::MANUAL);
    // Changed after the manual save, so the two records must differ from here on.
    CompanyState::Shikin = 4321;
    EXPECT_FALSE(FailsToSaveAll());
    EXPECT_EQ(RecordStore::ReadRecord(0, SaveStore::MANUAL), manual);
    // Compared with the live money and not with 4321, since the frames that passed while waiting
    // may have changed it.
    EXPECT_EQ(Saves::KirokuLoadAutoMoney, CompanyState::Shikin);
    // Set to 0, so that only the load can bring the saved money back.
    const int32_t saved = std::exchange(CompanyState::Shikin, 0);
    ASSERT_TRUE(Saves::GameLoad(Saves::AUTOMATIC));
    EXPECT_EQ(CompanyState::Shikin, saved);
}

// What the screen would still have done can't be saved.
TEST_F(PeltaServiceTest, SaysThatTheGameCantBeSavedWhileAScreenIsOpen) {
    OpenOffice();
    const Bytes automatic = RecordStore::ReadRecord(0, SaveStore::AUTOMATIC);
    Press(platform::KeyRightShift); // the main menu
    ASSERT_EQ(FlowState::ModeMenu, 1);
    ChangeSetting();
    EXPECT_TRUE(FailsToSaveAll());
    // The call fails as a whole, yet the settings are stored: they don't depend on the open
    // screen.
    EXPECT_TRUE(IsSettingStored());
    EXPECT_EQ(RecordStore::ReadRecord(0, SaveStore::AUTOMATIC), automatic);
}

// From the first time on: a player whose game lies with the server would else lose it.
TEST_F(PeltaServiceTest, KeepsWhatStandsOnIt) {
    PeltaService& client = PeltaService::GetInstance();
    MyMigration& transfer = MyMigration::GetInstance();
    MyFriend& friends = MyFriend::GetInstance();
    MyBilling& store = MyBilling::GetInstance();
    PeltaBase::SetOfflineMode(true);
    client.Init(254, u"", u"", std::nullopt, PeltaBase::NETLEVEL_LOW);
    transfer.Start(u"ABC123");
    friends.SetFriendName(u"Mari\b");
    store.GetItem(MyBilling::ITEM_AD_OFF)->ChangeState(BillingItem::STATE_PURCHASED);
    MyLineup::GetInstance().Load(Bytes{0, 2, 1, 3});
    const Bytes state = client.Write();

    // All is emptied once the state is taken, so what the checks find must come from the bytes
    // that are loaded.
    transfer.Load(std::nullopt);
    friends.Load(std::nullopt);
    store.Init();
    MyLineup::GetInstance().Load(Bytes{0, 0});
    client.Off(-1);
    client.Load(state);
    EXPECT_TRUE(transfer.IsMigrationStarted());
    EXPECT_EQ(friends.GetFriendName(), u"Mari\b");
    EXPECT_EQ(store.GetItem(MyBilling::ITEM_AD_OFF)->GetState(), BillingItem::STATE_PURCHASED);
    EXPECT_EQ(MyLineup::GetInstance().Write(), (Bytes{0, 2, 1, 3}));
    // A state that is one byte short is refused with an exception.
    EXPECT_THROW(client.Load(Bytes(state.begin(), state.end() - 1)), Exception);

    client.Reboot(); // as another player
    client.Init(254, u"", u"", std::nullopt, PeltaBase::NETLEVEL_LOW);
    EXPECT_EQ(store.GetItem(MyBilling::ITEM_AD_OFF)->GetState(), BillingItem::STATE_PURCHASED);
}

// What was bought for a game is granted once in each.
TEST_F(PeltaServiceTest, KeepsWhatBelongsToAGame) {
    // This is the item's number for GetItem, not a count of tickets.
    constexpr int32_t TenTickets = 20;
    PeltaService& client = PeltaService::GetInstance();
    const BillingItemPtr item = MyBilling::GetInstance().GetItem(TenTickets);
    client.NewGame(true);
    const Bytes fresh = client.WriteGame();
    EXPECT_FALSE(item->CheckProvision(true));
    item->ChangeState(BillingItem::STATE_PURCHASED);
    client.On(PeltaService::FLAG_BILLING_IN);
    // With the item purchased, a new game makes the check answer true, while the flag raised just
    // before isn't carried over.
    client.NewGame(true);
    EXPECT_TRUE(item->CheckProvision(true));
    EXPECT_FALSE(client.Check(PeltaService::FLAG_BILLING_IN));
    client.On(PeltaService::FLAG_BILLING_IN);
    const Bytes played = client.WriteGame();

    MyFriend::GetInstance().alreadyCheckPlayTimeBonus_ = true;
    // The two states differ in both answers, so each load has to turn them around: true, then
    // false, then true again.
    client.LoadGame(fresh);
    EXPECT_FALSE(item->CheckProvision(true));
    EXPECT_FALSE(client.Check(PeltaService::FLAG_BILLING_IN));
    EXPECT_FALSE(MyFriend::GetInstance().alreadyCheckPlayTimeBonus_) << "it is offered again";
    client.LoadGame(played);
    EXPECT_TRUE(item->CheckProvision(true));
    EXPECT_TRUE(client.Check(PeltaService::FLAG_BILLING_IN));
}

// What was earned on the offer wall can have grown since the last game.
TEST_F(PeltaServiceTest, AsksTheOfferWallWhenAGameBegins) {
    struct Wall : Tapjoy {
        Wall() : Tapjoy(u"wall", std::nullopt, false) {}
        void CallBalance() override { ++Asked; }
        int32_t Asked = 0;
    };
    PeltaService& client = PeltaService::GetInstance();
    client.NewGame(true); // there is none
    // Nobody hands the wall to the client: that it exists is enough for the next game to ask it.
    const auto wall = std::make_unique<Wall>();
    client.NewGame(true);
    EXPECT_EQ(wall->Asked, 1);
    // A game that brings no state for the client asks as well.
    client.LoadGame(std::nullopt);
    EXPECT_EQ(wall->Asked, 2);
}

} // namespace
} // namespace game
