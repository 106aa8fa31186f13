/*
 * Keeps the settings record between memory and storage, and offers screens small services around
 * forms, sounds and scores. LoadSystem has to come first: it decides in record_ what SaveSystem
 * may do later, which is nothing while the record is unread, writing once it is Kept, and throwing
 * where it is LeftAlone. The purchases travel inside the record, go to MyBilling after loading and
 * are fetched from it before saving.
 */
#include "game/saves/AppData.h"

#include <algorithm>

#include "framework/app/Canvas.h"
#include "framework/app/FormManagerBase.h"
#include "framework/app/IApplication.h"
#include "framework/bridge/Leaderboard.h"
#include "framework/core/Config.h"
#include "framework/core/Exception.h"
#include "framework/core/Log.h"
#include "framework/core/PeltaException.h"
#include "framework/online/PeltaBase.h"
#include "framework/resources/SoundPlayer.h"
#include "framework/storage/RecordStore.h"
#include "game/catalogue/ServiceRows.h"
#include "game/saves/SaveStore.h"
#include "game/state/FlowState.h"
#include "game/state/RecordState.h"
#include "game/store/MyBilling.h"

namespace game {

using namespace pelta;

AppData::AppData() {
    InitSystemSaveData();
}

void AppData::InitSystemSaveData() {
    sysSave_ = SaveStore::NewSystemRecord();
}

AppData& AppData::GetInstance() {
    static AppData instance;
    return instance;
}

bool AppData::LoadSystem() {
    // Fresh settings come first, so that a read that throws leaves these in place and not those of
    // an earlier load.
    InitSystemSaveData();
    record_ = Unread;
    try {
        const bool found = SaveStore::Prepare();
        if (found) {
            sysSave_ = SaveStore::Read(SaveStore::SYSTEM, RecordStore::ReadRecord(0, SaveStore::SYSTEM));
        }
        // Reached when the record was read or doesn't exist; in the second case the first save may
        // create it. An error jumps past this line, and the handlers decide.
        record_ = Kept;
        if (!found) {
            return false;
        }
    } catch (const IllegalFileException& error) {
        Log::Error(u"the system record", error); // it costs the player the settings, not the game
        KeepDamaged();
    } catch (const std::exception& error) {
        // An existing record that can't be read now is left alone. Without one the error goes on
        // to the caller, and record_ stays Unread, so later saves write nothing.
        if (!RecordStore(0).ExistRecord(SaveStore::SYSTEM)) {
            throw; // the device stores nothing
        }
        Log::Error(u"the system record", error);
        record_ = LeftAlone;
    }
    LoadPurchases();
    return true;
}

// The store knows what was bought, too, and is asked again.
void AppData::LoadPurchases() {
    try {
        MyBilling::GetInstance().Load(sysSave_.bins[SaveStore::SHOP].value_or(Bytes()));
    } catch (const std::exception& error) {
        Log::Error(u"the purchases", error);
        KeepDamaged();
    }
}

// A damaged record is replaced only once its copy stands: the support may still read something of it.
void AppData::KeepDamaged() {
    try {
        RecordStore(0).CopyAside(SaveStore::SYSTEM);
        record_ = Kept;
    } catch (const IllegalFileException&) {
        record_ = Kept; // too large to be read: what is written in its place puts it aside
    } catch (const std::exception& full) {
        Log::Error(u"its copy", full);
        record_ = LeftAlone;
    }
}

void AppData::ApplyVolume() {
    SoundPlayer& player = SoundPlayer::GetInstance();
    for (const int32_t type : {SoundPlayer::TYPE_BGM, SoundPlayer::TYPE_SE}) {
        const int32_t level = RecordState::SoundVolume[type];
        // Levels 0 to 5 become 0 to 255: level 3 gives 153.
        player.SetVolume(type, level * 51);
        player.SetMute(type, level == 0);
    }
    player.ReflectVolumeAndMute();
}

void AppData::SaveSystem() {
    if (record_ == Unread) {
        // The settings in memory are still defaults here and would overwrite a record that nobody
        // has read.
        return PeltaBase::GetInstance().SetReserveSave(false);
    }
    if (record_ == LeftAlone) {
        throw IOException(u"The system record couldn't be read, and stays as it is.");
    }
    const MyBilling& store = MyBilling::GetInstance();
    // With no items in the store, the purchases that came with the record stay in it as they are.
    if (!store.GetItemListAll().empty()) {
        sysSave_.bins[SaveStore::SHOP] = store.Write();
    }
    SaveStore::Write(SaveStore::SYSTEM, sysSave_);
}

void AppData::ResetAllSaveData() {
    if (!Config::DEBUG) {
        return;
    }
    for (const int32_t game : {SaveStore::MANUAL, SaveStore::AUTOMATIC}) {
        SaveStore::Write(game, SaveStore::NewGameRecord());
    }
    // Empties this one part; the texts, such as the error log, stay.
    sysSave_.bins[SaveStore::BLOCK] = Bytes();
    SaveSystem();
}

void AppData::RecordError(const std::exception& error) {
    constexpr size_t Longest = 1024;
    String& log = sysSave_.strs[SYSSAVES_ERROR];
    log += Text(ErrorText(error), u":");
    const FormManagerBase& forms = IApplication::Forms();
    for (int32_t i = 0; i < forms.GetFormsNum(); i++) {
        log += Text(forms.GetForm(i)->ToString(), u"\n");
    }
    // Cuts from the front, so the newest text remains: of 1500 characters the first 476 go, and of
    // 300 none.
    log.erase(0, log.size() - std::min(log.size(), Longest));
    try {
        SaveSystem();
    } catch (const std::exception& failure) {
        Log::Error(failure); // the player is told of the first one
    }
}

bool AppData::IsTopForm(const FormBase& form) {
    // Compares addresses: another form of the same kind doesn't count.
    return IApplication::Forms().GetTopForm().get() == &form;
}

void AppData::PopAllSubForms() {
    constexpr int32_t Overlay = 4;
    const FormManagerBase& forms = IApplication::Forms();
    for (int32_t i = 0; i < forms.GetFormsNum(); ++i) {
        if (const auto form = forms.GetForm(i); form->GetId() == Overlay) {
            form->Pop();
        }
    }
}

void AppData::RemoveAllMenuForms() {
    if (FlowState::ModeMenu != 0) {
        PopAllSubForms();
    }
}

void AppData::JumpSite() {
    if (!Config::URL_SITE.empty() && Config::BUILD_TYPE != Config::BUILDTYPE_ARCADE) {
        Canvas::OpenBrowser(Config::URL_SITE);
    }
}

void AppData::InitGamecenter() {
    Leaderboard::SetData(LeaderboardData::GetLeaderbordId(0));
}

void AppData::SendScore(int32_t leaderboardID, int64_t score) {
    Leaderboard::Send(leaderboardID, score);
}

} // namespace game
