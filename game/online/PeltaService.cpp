#include "game/online/PeltaService.h"

#include "framework/core/Log.h"
#include "framework/core/StreamUtil.h"
#include "framework/core/UiThread.h"
#include "game/online/ConnectForm.h"
#include "game/online/MyFriend.h"
#include "game/online/MyLineup.h"
#include "game/online/MyMigration.h"
#include "game/online/MyNotify.h"
#include "game/saves/AppData.h"
#include "game/saves/Saves.h"
#include "game/store/MyBilling.h"
#include "game/store/Tapjoy.h"
#include "game/view/FormManager.h"

namespace game {

using namespace pelta;

PeltaService& PeltaService::GetInstance() {
    static PeltaService instance;
    return instance;
}

// The managers are there before anybody can ask the client for them.
PeltaService::PeltaService() {
    MyBilling::GetInstance();
    MyFriend::GetInstance();
    MyLineup::GetInstance();
    MyMigration::GetInstance();
    MyNotify::GetInstance();
    instance_ = this;
}

void PeltaService::Save() {
    UiThread::Run([] { AppData::GetInstance().SaveSystem(); });
}

void PeltaService::SaveAll() {
    UiThread::Run([this] {
        const bool playing = AppData::GetInstance().save_.has_value();
        if (playing && Saves::IsOfficeIdle()) {
            return Saves::Store(Saves::AUTOMATIC);
        }
        Save();
        if (playing) {
            throw InvalidOperationException(u"the game can't be saved in the middle of a screen");
        }
    });
}

ITapjoy* PeltaService::GetTapjoy() const {
    return Tapjoy::GetInstance();
}

// The client may begin again, as another player. The shop stands since the program began: what the device's
// store has sold doesn't depend on that.
void PeltaService::OnInit() {
    if (MyBilling& store = MyBilling::GetInstance(); store.GetItemListAll().empty()) {
        store.Init();
    }
}

// Each block after its length in 32 bits:
//
//   the transfer   if the client's marks say so
//   the shop
//   the friends
//   the recommendations
void PeltaService::OnWrite(OutputStream& os) {
    StreamUtil::WriteBlock(os, MyMigration::GetInstance().Write());
    StreamUtil::WriteBlock(os, MyBilling::GetInstance().Write());
    StreamUtil::WriteBlock(os, MyFriend::GetInstance().Write());
    StreamUtil::WriteBlock(os, MyLineup::GetInstance().Write());
}

// The system record is stored more often than the client's state, so that its shop is the newer one.
void PeltaService::OnLoad(InputStream& stream) {
    if (Check(FLAG_MIGRATION_SYSTEM_SAVE_DATA)) {
        MyMigration::GetInstance().Load(StreamUtil::ReadBlock(stream));
    }
    const Bytes shop = StreamUtil::ReadBlock(stream).value_or(Bytes());
    if (!MyBilling::GetInstance().IsKnown()) {
        MyBilling::GetInstance().Load(shop);
    }
    MyFriend::GetInstance().Load(StreamUtil::ReadBlock(stream));
    MyLineup::GetInstance().Load(StreamUtil::ReadBlock(stream));
}

// The shop, and an empty block for the friends, who belong to no game.
void PeltaService::OnWriteGame(OutputStream& os) {
    StreamUtil::WriteBlock(os, MyBilling::GetInstance().WriteGame());
    StreamUtil::WriteBlock(os, Bytes());
}

void PeltaService::OnLoadGame(InputStream& stream) {
    MyBilling::GetInstance().LoadGame(StreamUtil::ReadBlock(stream).value_or(Bytes()));
    StreamUtil::ReadBlock(stream);
    MyFriend::GetInstance().InitializeData();
}

void PeltaService::OnNewGame(int32_t take) {
    MyBilling::GetInstance().NewGame(take != 0);
    MyFriend::GetInstance().InitializeData();
}

void PeltaService::Connected() {
    PeltaBase::Connected();
    if (IsLogin()) {
        MyBilling::GetInstance().ConnectRegistMarketPurchase();
    }
}

void PeltaService::Update() {
    PeltaBase::Update();
    if (sign_ && !provideThread_.IsRunning()) {
        std::exchange(sign_, nullptr)->Pop();
    }
    const auto lowest = FormManager::GetInstance().GetDownForm();
    if (!IsStart() || !lowest || lowest->GetId() == lastFormId_) {
        return;
    }
    if (MyBilling::GetInstance().CheckPlayingGame() && !Saves::IsOfficeIdle()) {
        return; // a ticket comes with a save of the game
    }
    constexpr int32_t BootForm = 0;
    lastFormId_ = lowest->GetId();
    if (lastFormId_ != BootForm && autoProvision_ && !provideThread_.IsRunning()) {
        Grant();
    }
}

void PeltaService::Grant() {
    constexpr int32_t Unnoticed = 20; // milliseconds
    if (!MyBilling::GetInstance().CheckNextConsume()) {
        return MyBilling::GetInstance().GrantOpen(true);
    }
    provideThread_ = JThread([this] { HandOver(); });
    provideThread_.Start();
    if (!UiThread::Wait([this] { return !provideThread_.IsRunning(); }, 1, Unnoticed)) {
        sign_ = std::make_shared<ConnectForm>();
        FormManager::GetInstance().Push(sign_);
    }
}

void PeltaService::HandOver() {
    MyBilling& store = MyBilling::GetInstance();
    try {
        store.UpdateApplyTask(true);
        autoProvision_ = !store.CheckNextConsume();
    } catch (const std::exception& error) {
        Log::Error(u"what was bought", error);
        autoProvision_ = false;
    }
}

} // namespace game
