/*
 * Shows other players, as a list to visit or as a ranking, and drives the requests behind both. A
 * request is a MatchJob on a worker: ThreadStart sets job_, Update reads the keys while nothing
 * runs, and EndJob takes the result once the worker has ended. A set job_ therefore also means
 * "busy" for the soft key and the drawing. A downloaded game goes on to Enter, where the own game
 * must be stored before the visited one takes its place.
 */
#include "game/online/MatchForm.h"

#include "framework/app/Canvas.h"
#include "framework/core/Log.h"
#include "framework/core/StringUtil.h"
#include "framework/storage/RecordStore.h"
#include "game/online/PeltaService.h"
#include "game/saves/SaveStore.h"
#include "game/saves/Saves.h"
#include "game/screen/GameForm.h"
#include "game/state/ClockState.h"
#include "game/state/CompanyState.h"
#include "game/view/GameView.h"

namespace game {

using namespace pelta;

namespace {

// The player as others see them. None while there is no game of the player's own to be visited.
std::optional<OwnEntry> MakeEntry(const std::optional<Bytes>& picture) {
    if (!picture || CompanyState::KaishaVisited || Saves::KirokuLoadGame == 0) {
        return std::nullopt;
    }
    constexpr int64_t Unit = 10'000; // of the funds, in 円
    OwnEntry entry;
    // ReadUser appends this mark to names as they arrive, so it is taken off before the name goes
    // out.
    entry.User.innName = StringUtil::Replace(CompanyState::KaishaName, u"\b", u"");
    // UserRecord counts from 0 and the clock from 1: year 3, month 4, week 2 go out as 2, 3 and 1.
    entry.User.year = ClockState::Year() - 1;
    entry.User.month = ClockState::Month() - 1;
    entry.User.week = ClockState::Week() - 1;
    entry.User.money = CompanyState::Shikin * Unit;
    entry.Picture = *picture;
    entry.Game = RecordStore::ReadRecord(0, SaveStore::MANUAL);
    return entry;
}

} // namespace

bool MatchForm::Init() {
    MyFormBase::Init();
    if (type_ == TYPE_RANKING) {
        ThreadStart(MatchJob::THTYPE_RANKING);
    }
    SetSoftlabel();
    return true;
}

void MatchForm::SetSoftlabel() {
    SetSoftLabel(u"", job_ ? u"中止" : u"戻る");
}

void MatchForm::ThreadStart(MatchJob::Type job, const UserRecord& user) {
    job_ = std::make_shared<MatchJob>(job, ClockState::Year() - 1, user, MakeEntry(upload));
    // The lambda shares ownership of the job, so the job stays alive if the player leaves and the
    // form goes first.
    work_.Start([job = job_]() -> ScreenWork::Rest {
        job->Run();
        return {};
    });
}

bool MatchForm::Update() {
    MyFormBase::Update();
    // The back key is looked at before the state of the worker, so the player can leave during a
    // request too.
    if (canvas_->CheckKeyPulse(Canvas::KEY_SOFT2)) {
        work_.Leave();
        Pop();
    } else if (!work_.IsRunning()) {
        work_.HasEnded() ? EndJob() : Key();
    }
    SetSoftlabel();
    return true;
}

void MatchForm::EndJob() {
    const std::optional<String> error = work_.Finish();
    const std::shared_ptr<MatchJob> job = std::exchange(job_, nullptr);
    // This is looked at even after an error: the upload may have gone through before the search
    // failed, and the picture needn't be sent twice.
    if (job->uploaded) {
        upload.reset();
    }
    if (error) {
        Push(*error);
        if (type_ == TYPE_RANKING) {
            Pop(); // there is nothing to show
        }
    } else if (job->threadType == MatchJob::THTYPE_DOWNLOAD) {
        Enter(job->game);
    } else {
        userList_ = std::move(job->userList);
        self_ = std::move(job->self);
    }
}

void MatchForm::Key() {
    // Three players and the command row make 4. Up adds 3 instead of taking 1 away, so from row 0
    // it gets to (0 + 3) % 4 = 3 and never below zero.
    constexpr int32_t Rows = USER_MAX + 1;
    if (type_ == TYPE_RANKING) {
        return;
    }
    if (canvas_->CheckKeyRepeat(Canvas::KEY_UP)) {
        select_ = (select_ + USER_MAX) % Rows;
    } else if (canvas_->CheckKeyRepeat(Canvas::KEY_DOWN)) {
        select_ = (select_ + 1) % Rows;
    } else if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
        Select();
    }
}

void MatchForm::Select() {
    if (select_ < USER_MAX) {
        // A row without a player can be selected, but nothing happens there.
        if (select_ < int32_t(userList_.size())) {
            ThreadStart(MatchJob::THTYPE_DOWNLOAD, At(userList_, select_));
        }
    } else if (command_ == ShowRanking) {
        Push(std::make_shared<MatchForm>(TYPE_RANKING));
    } else {
        ThreadStart(MatchJob::THTYPE_MATCHING);
    }
}

// The own game gives way to the visited one, so it is stored as it stands.
void MatchForm::Enter(std::span<const uint8_t> game) {
    try {
        PeltaService::GetInstance().SaveAll();
    } catch (const std::exception& error) {
        Log::Error(u"the own game before a visit", error);
        return Push(u"セーブできませんでした");
    }
    try {
        Saves::Visit(game);
    } catch (const std::exception& error) {
        Log::Error(u"a visited game", error);
        return Push(u"読み込みに失敗しました。");
    }
    GameForm::Open();
}

int32_t MatchForm::GetTouchValue(int32_t type, int32_t index) {
    return type == GameView::VALUE_SELMENU ? command_ : MyFormBase::GetTouchValue(type, index);
}

void MatchForm::SetTouchValue(int32_t type, int32_t value) {
    if (type == GameView::VALUE_SELMENU) {
        command_ = value;
    } else {
        MyFormBase::SetTouchValue(type, value);
    }
}

} // namespace game
