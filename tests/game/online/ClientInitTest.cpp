// The client is readied as the program begins, before the player's records were read.
#include "framework/storage/Encrypter.h"
#include "framework/storage/RecordStore.h"
#include "game/online/PeltaService.h"
#include "game/saves/AppData.h"
#include "game/saves/SaveStore.h"
#include "game/saves/SystemBlock.h"
#include "game/state/MyConfig.h"
#include "game/state/RecordState.h"
#include "game/store/MyBilling.h"
#include "tests/shared/Driver.h"

namespace game {
namespace {

using namespace pelta;

// Starts the program with the online client set up right after OnCreate, and checks that a system
// record stored earlier survives this. The test writes the record itself, then compares both the
// state in memory and the record on disk, since an early save with default values would spoil the
// latter.
class ClientInitTest : public Driver {
protected:
    struct Online : Main {
        void OnCreate() override {
            Main::OnCreate();
            PeltaService::GetInstance().Init(254, u"", u"", std::nullopt, PeltaBase::NETLEVEL_LOW);
        }
    };
    void Start() {
        device.Open([] { return std::make_unique<Online>(); });
        WaitFor<TitleForm>();
    }
    static Property Stored() {
        return SaveStore::Read(SaveStore::SYSTEM, RecordStore::ReadRecord(0, SaveStore::SYSTEM));
    }
};

TEST_F(ClientInitTest, LeavesTheSettingsAndRecords) {
    Encrypter::SetEncryptionKey(MyConfig::SAVE_KEY);
    RecordStore::Setup();
    Property settings = SaveStore::NewSystemRecord();
    settings.ints[AppData::SYSSAVEI_PADMODE] = 2;
    RecordState::KirokuSuzi[0] = 1'234'567;
    settings.bins[SaveStore::BLOCK] = SystemBlock::Write();
    // Back to 0 after the block was written, so the 1'234'567 found after the start can only come
    // from the stored record.
    RecordState::KirokuSuzi[0] = 0;
    SaveStore::Write(SaveStore::SYSTEM, settings);

    Start();
    EXPECT_EQ(RecordState::KirokuSuzi[0], 1'234'567);
    EXPECT_EQ(Stored().ints[AppData::SYSSAVEI_PADMODE], 2);
}

} // namespace
} // namespace game
