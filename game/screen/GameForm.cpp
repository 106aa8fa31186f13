#include "game/screen/GameForm.h"

#include "framework/app/Canvas.h"
#include "framework/app/IApplication.h"
#include "framework/app/SNSShareUtil.h"
#include "framework/core/Config.h"
#include "framework/core/Log.h"
#include "game/menus/ScreensForm.h"
#include "game/online/GameAnalyticsTracker.h"
#include "game/online/SaveUpload.h"
#include "game/saves/AppData.h"
#include "game/saves/GameBlock.h"
#include "game/saves/Saves.h"
#include "game/screen/MainKeys.h"
#include "game/screen/MainView.h"
#include "game/screen/TimingPanel.h"
#include "game/sim/EventScreen.h"
#include "game/sim/Ledger.h"
#include "game/sim/Talk.h"
#include "game/sim/Tick.h"
#include "game/state/AwardState.h"
#include "game/state/ClockState.h"
#include "game/state/EventState.h"
#include "game/state/MyConfig.h"
#include "game/state/ScreenNumber.h"
#include "game/store/MyBilling.h"
#include "game/view/FormManager.h"

namespace game {

using namespace pelta;

namespace {

enum Review : int32_t { NotYet = 0, Due = 1, Done = 2 };

int32_t& ReviewState() {
    return AppData::GetInstance().sysSave_.ints[AppData::SYSSAVEI_REVIEW];
}

// What fails costs a save, not the game.
template <class F> void Try(F action) {
    try {
        action();
    } catch (const std::exception& error) {
        Log::Error(u"a save", error);
    }
}

} // namespace

void GameForm::Open() {
    FormManager::GetInstance().ChangeCurrentForm(std::make_shared<GameForm>());
}

void GameForm::SendSaveData(StringView text) {
    FormManager::GetInstance().Push(SaveUpload::OfCompany(text));
}

bool GameForm::Init() {
    MyFormBase::Init();
    if (ReviewState() == Due && AwardState::TaisyoZyusyoMax[AwardState::GrandPrize] < 1) {
        ReviewState() = NotYet; // it was due in another game
    }
    return true;
}

bool GameForm::Update() {
    const auto measured = TimingPanel::MeasureUpdate();
    errFunc_ = Updating;
    MyFormBase::Update();
    UpdateGame();
    errFunc_ = None;
    return true;
}

void GameForm::UpdateGame() {
    KeepDecisions();
    if (update_ == 1) {
        MyBilling::GetInstance().GrantOpen();
    }
    AskForReview();
    KeyAnimeT = (KeyAnimeT + 1) % 100'000;
    keys_.Update(MainKeys::SubKeyEvent);
    if (state_ == STATE_CAPTURE) {
        state_ = STATE_CAPTURE_EXE; // the next picture is the first without windows
        return;
    }
    if (state_ == STATE_CAPTURE_EXE) {
        Capture();
        return;
    }
    for (int32_t steps = CountSteps(); steps > 0; --steps) {
        Step();
    }
    if (GetLeftSoftLabel() != SoftLabel1 || GetRightSoftLabel() != SoftLabel2) {
        SetSoftLabel(SoftLabel1, SoftLabel2);
    }
    if (ScreensForm::IsNeeded()) {
        Try([this] { covered_ = GameBlock::Write(); });
        Push(std::make_shared<ScreensForm>());
    }
}

// An event can come next, and in the middle of it no game can be saved.
void GameForm::KeepDecisions() {
    if (const Bytes before = std::exchange(covered_, {}); !before.empty()) {
        Try([&] {
            if (!GameBlock::IsIn(GameBlock::Write(), before)) {
                Saves::Suspend();
            }
        });
    }
}

void GameForm::CaptureMode(int32_t kind) {
    if (auto game = std::dynamic_pointer_cast<GameForm>(FormManager::GetInstance().GetDownForm())) {
        game->state_ = STATE_CAPTURE;
        game->unlockShare_ = kind != 0;
    }
}

void GameForm::Capture() {
    const String text = LT(u"ゲーム躍進国++でゲームをつくっているんだよ\n#ペルタソフト\n");
    const String page = Config::BUILD_TYPE == Config::BUILDTYPE_SUGO ? u""
                        : Jp()                                       ? MyConfig::SHARE_URL_JP
                                                                     : MyConfig::SHARE_URL_EN;
    SNSShareUtil::ShareScreenshot(text, page, [unlock = unlockShare_] { Shared(unlock); });
    FinishCapture();
}

void GameForm::FinishCapture() {
    state_ = STATE_MAIN;
    Keys::Forget(); // the key that said yes doesn't act in the office
    formMan_->DrawAllForms();
}

// The player has been in another application, and perhaps stays there. In the middle of a screen the save
// before it counts, and nothing takes the place of a save that players would first be asked about.
void GameForm::Shared(bool unlock) {
    if (unlock) {
        AppData::GetInstance().sysSave_.ints[AppData::SYSSAVEI_PELTAKUN_TWITTED] = 1;
    }
    GameAnalyticsTracker::TrackPageView(true, {u"share"});
    AnalyticsTracker::DispatchPageView();
    try {
        const bool saves = Saves::IsOfficeIdle() && !Saves::IsOwnSaveAhead();
        saves ? Saves::Store(Saves::MANUAL) : Saves::SaveSystemData();
    } catch (const std::exception& error) {
        Log::Error(u"the save after sharing", error);
    }
    Saves::Suspend();
}

// Developers can make time run faster.
int32_t GameForm::CountSteps() const {
    constexpr int32_t FasterFlag = 8;
    if (!MyConfig::DEBUG) {
        return 1;
    }
    return canvas_->CheckKeyState(Canvas::KEY_4) ? 16 : MyConfig::debugFlag_[FasterFlag] ? 2 : 1;
}

// A rule that fails costs its step, not the game.
void GameForm::Step() {
    if (GameStart != 1) {
        return;
    }
    try {
        Keys::Repeat(MainKeys::SubKeyEvent);
        Tick::MainProcess();
        MainKeys::SoftKeyChange();
    } catch (const std::exception& error) {
        Log::Error(u"a step of the game", error);
    }
}

// Only the office runs fast, and not while a menu holds it.
int32_t GameForm::StepsPerSecond() {
    const bool office = GameStart == 1 && MainMode == MainScreen::Office && ModeForm == 0 && ModeMenu == 0;
    return office && ClockState::GameSpeed == 1 ? 30 : 20;
}

void GameForm::AskForReview() {
    constexpr int32_t Delay = 40;
    if (ReviewState() != Due || ++review_Frame_ < Delay) {
        return;
    }
    const bool hasPage = !Config::URL_STORE.empty();
    if (reviewStep_ == 0) {
        reviewStep_ = 1;
        const String text = LT(u"グランプリ獲得おめでとうございます!!/"
                               u"この後、遊んだ感想のレビューをお願いしています!");
        // Without a page that could take a review, she only congratulates.
        Talk::AddKaiwa(hasPage ? text : text.substr(0, text.find(u'/')), 0);
    } else if (ModeForm != ScreenNumber::Conversation) {
        if (hasPage) {
            Canvas::OpenBrowser(Text(u"market://details?id=", IApplication::GetPackageName()));
        }
        RewardReview();
        reviewStep_ = review_Frame_ = 0;
        ReviewState() = Done;
    }
}

void GameForm::RewardReview() {
    constexpr int32_t Reward = 50'000;
    EventScreen::Show(LT(u"臨時収入 <0>を入手しました", YEN(u"万円", Reward)), EventScreen::GoodNews);
    EventState::EventHyouzyou = EventScreen::Glad;
    EventState::EventNextShikinMode = Ledger::Games;
    EventState::EventNextShikin = Reward;
}

void GameForm::Draw(Graphics& g) {
    const auto measured = TimingPanel::MeasureDraw();
    errFunc_ = Drawing;
    MyFormBase::Draw(g);
    MainView::Draw(g);
    errFunc_ = None;
}

// An error may have left the game in pieces.
bool GameForm::ProcessEvent(const AppEvent& event) {
    if (event.Type == AppEventType::Exit && !Deref(app_).HasFailed()) {
        ScreensForm::RunToEnd();
        Saves::Suspend();
    }
    return false;
}

// On a stage the back key goes on like select.
bool GameForm::ProcessBackKey() {
    if (MainMode != MainScreen::Stage) {
        return false;
    }
    Keys::Press(GameKey::Select);
    return true;
}

bool GameForm::Finish() {
    MyFormBase::Finish();
    IApplication::ResetOrientation();
    return true;
}

} // namespace game
