#include "game/saves/Saves.h"

#include "framework/core/Log.h"
#include "framework/storage/RecordStore.h"
#include "framework/text/Language.h"
#include "game/catalogue/NewGame.h"
#include "game/media/Pictures.h"
#include "game/media/Sounds.h"
#include "game/office/Layout.h"
#include "game/saves/AppData.h"
#include "game/saves/GameBlock.h"
#include "game/saves/SaveStore.h"
#include "game/saves/SystemBlock.h"
#include "game/sim/EventQueue.h"
#include "game/sim/Talk.h"
#include "game/state/ClockState.h"
#include "game/state/CompanyState.h"
#include "game/state/CursorState.h"
#include "game/state/EventState.h"
#include "game/state/FlowState.h"
#include "game/state/GameState.h"
#include "game/state/ScreenNumber.h"
#include "game/store/MyBilling.h"

using namespace pelta;

namespace game {

namespace {

// Puts the game in place of the one in memory, unless it is damaged.
void Play(Property record, bool visited = false) {
    GameBlock::Read(record.bins[SaveStore::BLOCK].value_or(Bytes()), [visited] {
        NewGame::NewGamePara();
        CompanyState::KaishaVisited = visited;
    });
    AppData::GetInstance().save_ = visited ? std::nullopt : std::optional(std::move(record));
    EventState::EventMax = 0;
    EventState::EventMode.Fill(0);
    Pictures::ShowOffice(CompanyState::KaishaOffice);
    Layout::Furnish(CompanyState::KaishaOffice);
    Sounds::SoundPlay(Sounds::Music, Sounds::OfficeTune);
    FlowState::MainMode = MainScreen::Office;
    FlowState::ModeForm = ScreenNumber::Office;
}

// Over the office, to which the message leads back.
void Tell(int32_t message) {
    FlowState::ModeFormBack = ScreenNumber::Office;
    FlowState::ModeForm = ScreenNumber::Message;
    FlowState::ModeCaption = message;
}

} // namespace

void Saves::LookForGames() {
    LookFor(MANUAL);
    LookFor(AUTOMATIC);
}

void Saves::LookAgain() {
    if (HasUnreadable()) {
        LookForGames();
    }
}

void Saves::LookFor(int32_t save) {
    (save == MANUAL ? KirokuLoadGame : KirokuLoadAuto) = 0;
    bool& unreadable = unreadable_[save - MANUAL];
    unreadable = false;
    try {
        const Property record = SaveStore::ReadGame(save);
        const std::optional<Bytes>& block = record.bins[SaveStore::BLOCK];
        if (block && !block->empty()) {
            const GameBlock::Summary game = GameBlock::Look(*block);
            Summarize(save, record, game.Company, game.Day, game.Money);
        }
    } catch (const std::exception& error) {
        Log::Error(u"a saved game", error);
        unreadable = true;
    }
}

bool Saves::IsSuspendedAhead() {
    if (KirokuLoadAuto == 0) {
        return false;
    }
    try {
        const Property suspended = SaveStore::ReadGame(AUTOMATIC), own = SaveStore::ReadGame(MANUAL);
        const auto &bought = suspended.bins[SaveStore::SHOP], &known = own.bins[SaveStore::SHOP];
        return (bought != known && known && !known->empty()) ||
               !GameBlock::IsIn(suspended.bins[SaveStore::BLOCK].value_or(Bytes()),
                                own.bins[SaveStore::BLOCK].value_or(Bytes()));
    } catch (const std::exception& error) {
        Log::Info(u"the two saves", error); // as where there is only the suspended game
        return true;
    }
}

bool Saves::IsOwnSaveAhead() {
    if (CompanyState::KaishaVisited) {
        return false;
    }
    if (IsUnreadable(MANUAL)) {
        LookFor(MANUAL); // what still can't be read is kept beside the new save
    }
    const std::optional<Property>& game = AppData::GetInstance().save_;
    const int64_t founded = game ? game->lngs[SaveStore::FOUNDED] : 0;
    return KirokuLoadGame == 1 && (ownFounded_ != founded || KirokuLoadGameName != CompanyState::KaishaName ||
                                   KirokuLoadGameDay > ClockState::NextTicksDay());
}

void Saves::Summarize(int32_t save, const Property& record, StringView company, int32_t day, int64_t money) {
    if (save == MANUAL) {
        ownFounded_ = record.lngs[SaveStore::FOUNDED];
        KirokuLoadGame = 1;
        KirokuLoadGameName = company;
        KirokuLoadGameDay = day;
        KirokuLoadGameMoney = money;
    } else {
        KirokuLoadAuto = 1;
        KirokuLoadAutoName = company;
        KirokuLoadAutoDay = day;
        KirokuLoadAutoMoney = money;
    }
}

void Saves::LoadSystemData() {
    SystemBlock::Read(AppData::GetInstance().sysSave_.bins[SaveStore::BLOCK].value_or(Bytes()));
}

void Saves::SaveSystemData() {
    AppData& data = AppData::GetInstance();
    data.sysSave_.bins[SaveStore::BLOCK] = SystemBlock::Write();
    if (data.KeepsSystem()) { // the title has told the player
        data.SaveSystem();
    }
}

bool Saves::GameLoad(int32_t save) {
    try {
        Play(SaveStore::ReadGame(save));
        MyBilling::GetInstance().OpenGame(AppData::GetInstance().save_->bins[SaveStore::SHOP]);
        return true;
    } catch (const std::exception& error) {
        Log::Error(u"a saved game", error);
        LookFor(save); // it may have been sound when the program began
        return false;
    }
}

void Saves::Visit(std::span<const uint8_t> record) {
    Play(SaveStore::Read(MANUAL, record), true);
    MyBilling::GetInstance().OpenGame(std::nullopt); // what its player bought stays there
}

// The game is stored first, then what the title says of it: stopped in between, the next start looks itself.
void Saves::Store(int32_t save) {
    StoreGame(save);
    SaveSystemData();
}

void Saves::StoreGame(int32_t save) {
    if (CompanyState::KaishaVisited) {
        return;
    }
    AppData& data = AppData::GetInstance();
    if (!data.save_) {
        data.save_ = SaveStore::NewGameRecord();
    }
    data.save_->bins[SaveStore::BLOCK] = GameBlock::Write();
    data.save_->bins[SaveStore::SHOP] = MyBilling::GetInstance().WriteGame();
    // A suspended game may be sound by now, but nobody has asked the player whether it may go.
    if (bool& unreadable = unreadable_[save - MANUAL]; unreadable) {
        RecordStore(0).MoveAside(save);
        unreadable = false;
    }
    SaveStore::Write(save, *data.save_);
    Summarize(save, *data.save_, CompanyState::KaishaName, ClockState::NextTicksDay(), CompanyState::Shikin);
    UpdateRecords();
}

// False: storage refuses the game. If it only refuses the records, they come with the next save.
bool Saves::Keep(int32_t save) {
    try {
        StoreGame(save);
    } catch (const std::exception& error) {
        Log::Error(save == MANUAL ? u"the manual save" : u"the automatic save", error);
        return false;
    }
    KeepRecords();
    return true;
}

bool Saves::IsOfficeIdle() {
    return FlowState::MainMode == MainScreen::Office && FlowState::ModeForm == 0 &&
           FlowState::ModeMenu == 0 && FlowState::PanelMode == 0 && EventState::EventMax == 0;
}

// A screen that isn't named here may have something still to do, and so has whatever an event has opened.
bool Saves::CanBeSuspended() {
    if (!AppData::GetInstance().save_ || FlowState::MainMode != MainScreen::Office ||
        EventState::EventMax > 0 || EventQueue::IsTelling()) {
        return false;
    }
    int32_t screen = FlowState::ModeForm;
    if (screen == ScreenNumber::Message) {
        screen = FlowState::ModeFormBack;
    } else if (screen == ScreenNumber::Conversation) {
        if (TalkState::KaiwaNextAction != 0 || TalkState::KaiwaNextShikin != 0) {
            return false;
        }
        screen = TalkState::KaiwaMoforiForm;
    }
    switch (screen) {
    case ScreenNumber::Office:
    case ScreenNumber::StaffMenu:
    case ScreenNumber::SystemMenu:
    case ScreenNumber::HowToPlay:
    case ScreenNumber::DevelopmentMenu:
    case ScreenNumber::Settings:
    case ScreenNumber::StaffList:
    case ScreenNumber::NewGame:
    case ScreenNumber::PagedList:
    case ScreenNumber::Project:
    case ScreenNumber::InformationMenu:
    case ScreenNumber::CompanyRecords:
    case ScreenNumber::ConsoleDetails:
    case ScreenNumber::ProductDetails:
    case ScreenNumber::JobChange:
    case ScreenNumber::ContractList:
    case ScreenNumber::ActionMenu:
    case ScreenNumber::MarketResearch:
    case ScreenNumber::SeatChange:
    case ScreenNumber::ItemList:
    case ScreenNumber::PolicyChoice:
    case ScreenNumber::ContractDetail:
    case ScreenNumber::Sequel:
    case ScreenNumber::Trophies:
    case ScreenNumber::OwnConsolePlan:
    case ScreenNumber::HighScores:
        return true;
    case ScreenNumber::StaffChoice: // a role is given in a game that is paid, but not yet planned
        return CursorState::FormPageNow < StaffPurpose::Planner;
    case ScreenNumber::Training: // its result counts once the player has seen it
        return CursorState::FormPageNow == TrainingPage::Courses;
    default:
        return false;
    }
}

void Saves::Suspend() {
    if (CanBeSuspended()) {
        AutoSave();
    }
}

bool Saves::TrySuspend() {
    Suspend();
    return refusedMonth_ == Never || CompanyState::KaishaVisited;
}

void Saves::GameSave() {
    const bool saved = Keep(MANUAL);
    if (saved) {
        Suspend(); // or the next start would offer an older game first
    }
    Tell(CompanyState::KaishaVisited ? MessageNumber::Visiting
         : saved                     ? MessageNumber::Saved
                                     : MessageNumber::SaveRefused);
}

// While the disk stays full, the player is told each month: a line in a corner is soon forgotten.
void Saves::AutoSave() {
    const int32_t month = ClockState::TimeDay / 4;
    if (Keep(AUTOMATIC)) {
        refusedMonth_ = Never;
    } else if (std::exchange(refusedMonth_, month) != month) {
        Talk::AddMessage(Language::LT(u"ｵｰﾄｾｰﾌﾞできませんでした"));
    }
}

void Saves::HiScoreSave() {
    if (UpdateRecords()) {
        KeepRecords();
    }
}

void Saves::KeepRecords() {
    try {
        SaveSystemData();
    } catch (const std::exception& error) {
        Log::Error(u"the records", error);
    }
}

bool Saves::UpdateRecords() {
    if (CompanyState::KaishaVisited) {
        return false;
    }
    bool changed = false;
    const auto note = [&](int32_t record, StringView name, int32_t number) {
        if (KirokuSuzi[record] < number) {
            KirokuName[record] = name;
            KirokuSuzi[record] = number;
            KirokuTouroku[record] = 0;
            changed = true;
        }
    };
    for (int32_t game = 0; game < GameState::GameEnabled.size(); ++game) {
        if (GameState::GameEnabled[game] >= MarketStage::OnSale) {
            note(0, GameState::GameTitle[game], GameState::GameSyukka[game]);
        }
    }
    if (ClockState::TimeDay / 48 < ClockState::GameEndYear) {
        note(1, CompanyState::KaishaName, CompanyState::Shikin);
    }
    return changed;
}

} // namespace game
