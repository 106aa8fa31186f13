#include "game/online/PeltaService.h"

#include "framework/core/JThread.h"
#include "framework/storage/RecordStore.h"
#include "game/state/AppData.h"
#include "game/state/CompanyState.h"
#include "game/state/SaveStore.h"
#include "game/state/Saves.h"
#include "tests/shared/Driver.h"

namespace game {
namespace {

using namespace pelta;

class PeltaServiceTest : public Driver {
protected:
    PeltaServiceTest() { OpenTitle(); }

    // As those who wait for a server do it. Answers whether it was an error.
    bool FailsToSaveAll() {
        std::atomic<int> result = -1;
        JThread([&] {
            try {
                PeltaBase::GetInstance().SaveAll();
                result = 0;
            } catch (const std::exception&) {
                result = 1;
            }
        }).Start();
        while (result == -1) {
            Steps();
        }
        return result == 1;
    }
    // A setting that has changed since the last save, and whether that is stored.
    static void ChangeSetting() { ++Setting(AppData::GetInstance().sysSave_); }
    static bool IsSettingStored() {
        Property stored = SaveStore::NewSystemRecord();
        stored.Load(RecordStore::ReadRecord(0, SaveStore::SYSTEM));
        return Setting(stored) == Setting(AppData::GetInstance().sysSave_);
    }

private:
    static int32_t& Setting(Property& record) { return record.ints[AppData::SYSSAVEI_CURRENCY]; }
};

TEST_F(PeltaServiceTest, SavesTheRunningGameBesideThePlayersOwn) {
    ChangeSetting();
    EXPECT_FALSE(FailsToSaveAll()); // no game runs yet
    EXPECT_TRUE(IsSettingStored());
    EXPECT_EQ(Saves::KirokuLoadAuto, 0);

    OpenOffice();
    ASSERT_TRUE(Saves::GameSave(true));
    const Bytes manual = RecordStore::ReadRecord(0, SaveStore::MANUAL);
    CompanyState::Shikin = 4321;
    EXPECT_FALSE(FailsToSaveAll());
    EXPECT_EQ(RecordStore::ReadRecord(0, SaveStore::MANUAL), manual);
    EXPECT_EQ(Saves::KirokuLoadAutoMoney, CompanyState::Shikin);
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
    EXPECT_TRUE(IsSettingStored());
    EXPECT_EQ(RecordStore::ReadRecord(0, SaveStore::AUTOMATIC), automatic);
}

} // namespace
} // namespace game
