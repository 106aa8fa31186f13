/*
 * Carries out what the developers' window offers, by writing straight into the shared state of the
 * game. Two tables pair a name with a function without arguments; the window picks an entry by its
 * number and calls it, so these functions take all they need from the state. Some changes work at
 * once, while most events are queued and the office is opened. The test release goes through the
 * fields of the current project, so whatever these held is overwritten.
 */
#include "game/menus/DeveloperTools.h"

#include <algorithm>

#include "framework/core/Log.h"
#include "game/media/Pictures.h"
#include "game/media/Resources.h"
#include "game/menus/FollowUps.h"
#include "game/office/Activity.h"
#include "game/office/Layout.h"
#include "game/office/People.h"
#include "game/sim/Chance.h"
#include "game/sim/EventQueue.h"
#include "game/sim/EventScreen.h"
#include "game/sim/Release.h"
#include "game/state/ConsoleState.h"
#include "game/state/CursorState.h"
#include "game/state/DebugState.h"
#include "game/state/FanState.h"
#include "game/state/FlowState.h"
#include "game/state/HiringState.h"
#include "game/state/SalesState.h"
#include "game/state/ScreenNumber.h"
#include "game/state/ShopState.h"

namespace game {

using namespace pelta;

namespace {

// Changes

void SetProject(int32_t parameters, int32_t bugs, int32_t renown) {
    // The values go in by position: the first four entries share one value, the fifth takes the
    // bugs, and the sixth and seventh both take the renown.
    Ints<16>& para = ProjectState::KikakuPara;
    para = {parameters, parameters, parameters, parameters, bugs, renown, renown};
}

void KnowEverything() {
    constexpr int32_t Highest = 50;
    for (int32_t genre = 0; genre < GenreState::ZyanruMax; ++genre) {
        GenreState::ZyanruEnabled[genre] = Topic::Known;
        // The last genre gets 40 instead of 50: with 20 genres, 0 to 18 get 50 and 19 gets 40.
        GenreState::ZyanruLevel[genre] = genre < GenreState::ZyanruMax - 1 ? Highest : 40;
    }
    for (int32_t content = 0; content < GenreState::NaiyoMax; ++content) {
        GenreState::NaiyoEnabled[content] = Topic::Known;
        GenreState::NaiyoLevel[content] = Highest;
    }
}

void SellAllConsoles() {
    constexpr int32_t NeverReleased = 15;
    for (int32_t hard = 0; hard < ConsoleState::HardMax; ++hard) {
        // Consoles without a market stage stay as they are, and so do those whose HardPoint is 15.
        // All others go on sale, whatever their stage was.
        if (ConsoleState::HardEnabled[hard] != MarketStage::None &&
            ConsoleState::HardPoint[hard] != NeverReleased) {
            ConsoleState::HardEnabled[hard] = MarketStage::OnSale;
        }
    }
}

void OwnTheMarket() {
    for (int32_t hard = 0; hard < ConsoleState::HardMax; ++hard) {
        // HardPoint tells which console is the company's own. All the others drop to 0, so the
        // whole sum of shipments lies with the own one.
        const bool own = ConsoleState::HardPoint[hard] == ConsoleState::MyHardPoint;
        ConsoleState::HardSyukka[hard] = own ? 500'000'000 : 0;
    }
}

void MasterAllJobs() {
    for (int32_t syain = 0; syain < StaffState::SyainMax; ++syain) {
        StaffState::SyainJobLevel[syain].Fill(5);
    }
}

void WinAllFans() {
    for (int32_t generation = 0; generation < 5; ++generation) {
        FanState::GameZinko[generation] = {999, 999};
    }
}

// Events

void ShowNews(StringView text, int32_t picture, int32_t face = 0) {
    EventScreen::Show(text, picture);
    // Written after Show(), so the face asked for here is the one that stands, and 0 clears an
    // earlier one.
    EventState::EventHyouzyou = face;
}

// Nothing is played here. The event waits in the queue with its arguments, whose meaning depends
// on the event, and the office opens.
void Queue(int32_t event, int32_t argument = 0, int32_t argument2 = 0) {
    EventQueue::AddEvent(event, argument, argument2);
    FlowState::ModeForm = ScreenNumber::Office;
}

// Takes the first seat from 1 on whose staff member has a number of at least 1. That passes over
// empty seats, which are negative, and the president, who is number 0. If there is nobody else, no
// event is queued and the screen stays. The event gets the person's number in HumanGoalPoint's
// numbering, not the staff number.
void OfferPowerUp() {
    for (int32_t seat = 1; seat < CompanyState::KaishaZisyaMax; ++seat) {
        if (const int32_t syain = StaffState::ZisyaSyain[seat]; syain >= 1) {
            return Queue(EventQueue::PowerUp, StaffState::SyainHuman[syain]);
        }
    }
}

// The row of the first game on sale. Without one the answer is 0, the same as for a game in row 0,
// so callers can't tell the two apart.
int32_t GameOnSale() {
    const Ints<32>& games = GameState::GameEnabled;
    const auto* game = std::ranges::find(games, MarketStage::OnSale);
    return game == games.end() ? 0 : int32_t(game - games.begin());
}

} // namespace

// The table is static, so the span stays valid after the return. The window takes its length from
// here too, and a new entry needs no change there. These tools leave ModeForm alone, because the
// window's row sets it right after they have run.
std::span<const DeveloperTools::Tool> DeveloperTools::Changes() {
    static constexpr Tool changes[] = {
        {u"資金増額", [] { CompanyState::Shikin += 100'000; }},
        {u"研究データ最大", [] { CompanyState::KaishaData = CompanyState::KaishaDataMax; }},
        {u"アイテム全部所持", [] { std::fill_n(ShopState::ItemHave.begin(), ShopState::ItemMax, 99); }},
        {u"次のゲームを殿堂入り", [] { DebugState::DebugNextDendo = 1; }},
        {u"資金マイナス", [] { CompanyState::Shikin -= 10'000; }},
        {u"ｼﾞｬﾝﾙと内容を全表示", KnowEverything},
        {u"ハードを全部発売", SellAllConsoles},
        {u"作っているｹﾞｰﾑ最強に", [] { SetProject(999, ProjectState::KikakuPara[Project::Bugs], 100); }},
        {u"方向性ポイント最大", [] { CompanyState::HoukouPointMax = 80; }},
        {u"ファン最大", WinAllFans},
        {u"自社ﾊｰﾄﾞ以外出荷0", OwnTheMarket},
        {u"全社員職業LvMax", MasterAllJobs},
        {u"作っているｹﾞｰﾑｸｿｹﾞｰに", [] { SetProject(0, 999, 0); }},
        {u"無理やり100%", [] { ProjectState::KikakuSigotoNow = 50'000; }},
    };
    return changes;
}

// Unlike the changes, entries here may choose the next screen themselves, and the window's row
// doesn't override it.
std::span<const DeveloperTools::Tool> DeveloperTools::Events() {
    static constexpr Tool events[] = {
        {u"喜びイベント表示",
         [] { ShowNews(u"喜びイベントの表示テストです!!/２ページ目", EventScreen::GoodNews); }},
        {u"ちょっと喜びイベント表示",
         [] { ShowNews(u"ちょっと喜びイベントの表示テストです!!/２ページ目", EventScreen::Idea, 1); }},
        {u"悲しみイベント表示",
         [] { ShowNews(u"悲しみイベントの表示テストです…/２ページ目", EventScreen::BadNews); }},
        {u"ハード発表会", [] { Queue(EventQueue::NewConsole, 3); }},
        {u"おもしろアップ挑戦", OfferPowerUp},
        {u"移動用座標の表示",
         [] {
             // Switches between 0 and 1.
             DebugState::DebugTargetPaint = 1 - DebugState::DebugTargetPaint;
             FlowState::ModeForm = ScreenNumber::Office;
         }},
        {u"アイテム購入", [] { Queue(EventQueue::ItemSeller); }},
        {u"zorovoz", [] { Queue(EventQueue::Expo); }},
        {u"引っ越しイベント", [] { Queue(EventQueue::MoveHint); }},
        {u"停電発生",
         [] {
             // The power failure doesn't go through the queue but is called for by a flag of its
             // own.
             EventState::EventCall[Past::PowerFailure] = 1;
             FlowState::ModeForm = ScreenNumber::Office;
         }},
        {u"バグ回収　小", [] { Queue(EventQueue::BugFound, 0, GameOnSale()); }},
        {u"バグ回収　大", [] { Queue(EventQueue::BugFound, 1, GameOnSale()); }},
        {u"雑誌紹介", [] { Queue(EventQueue::Coverage, 3, GameOnSale()); }},
        {u"日本ゲーム躍進大賞", [] { Queue(EventQueue::NewConsole, 0, 1); }},
        {u"年俸が引かれる", [] { Queue(EventQueue::Salaries); }},
        {u"ファンの世代交代", [] { Queue(EventQueue::FanGenerations); }},
        {u"行列が発生する", [] { Queue(EventQueue::ShopQueue, 10); }},
        {u"エンディング突入", [] { Queue(EventQueue::GameEnds); }},
    };
    return events;
}

void DeveloperTools::OfferAllApplicants() {
    // The list is rebuilt from nothing. Only regular staff who are still to be had get in, and the
    // rest are left out once KoyoList is full.
    HiringState::KoyoListMax = 0;
    for (int32_t syain = 0; syain < StaffState::SyainMax; ++syain) {
        if (StaffState::SyainEnabled[syain] == Staffer::ToBeHad &&
            StaffState::SyainSyurui[syain] == Staffer::Regular &&
            HiringState::KoyoListMax < HiringState::KoyoList.size()) {
            HiringState::KoyoList[HiringState::KoyoListMax++] = syain;
        }
    }
    // The cursor starts at the top, as its old place may lie beyond the new list. FormPageNow
    // tells the applicants' screen that this is about hiring.
    CursorState::StatusX = CursorState::StatusY = 0;
    CursorState::FormPageNow = StaffPurpose::Hire;
    FlowState::ModeForm = ScreenNumber::Applicants;
}

void DeveloperTools::MoveTo(int32_t office) {
    CompanyState::KaishaOffice = office;
    Pictures::ShowOffice(office);
    Layout::CallHikkosi(office);
    Talk::AddKaiwa(Talk::Say(u"新しい事務所に引っ越しました。"), ScreenNumber::Office);
    // Conversation::End() runs this once the player has read the talk, so it belongs to the talk
    // added just before.
    TalkState::KaiwaNextAction = FollowUps::TellOfLargerOffice;
}

namespace {

// Finds a row for a new game: the first that is free, or else the one with the smallest GameDay,
// which is then given up. With all rows in use and days 40, 12 and 30 at the front, row 1 goes if
// no later row has less than 12.
int32_t RowForGame() {
    Ints<32>& games = GameState::GameEnabled;
    const int32_t* row = std::ranges::find(games, 0);
    if (row == games.end()) {
        row = games.begin() + (std::ranges::min_element(GameState::GameDay) - GameState::GameDay.begin());
    }
    const int32_t game = int32_t(row - games.begin());
    // Sales entries refer to games by row. Without this, an entry of the old game would go on
    // under the new one's name.
    std::ranges::replace(SalesState::HanbaiGame, game, -1); // what it was doesn't sell any more
    return game;
}

} // namespace

void DeveloperTools::ReleaseTestGame() {
    if (!Release::HasFreeSlot()) {
        return;
    }
    // The count from before this release. It numbers the project and varies the parameters, so
    // GameMax may go up only at the end; the title shows one more.
    const int32_t released = GameState::GameMax;
    GameState::GameIndex = RowForGame();
    GameState::GameTitle[GameState::GameIndex] = Text(u"てすとう", released + 1);
    ProjectState::KikakuSeries = -1;
    ProjectState::KikakuZyanru = 3;
    ProjectState::KikakuNaiyo = 5;
    // HardPointIndex leads from a HardPoint to the console, so the test game is always made for
    // the company's own.
    ProjectState::KikakuHard = ConsoleState::HardPointIndex[ConsoleState::MyHardPoint];
    ProjectState::KikakuProject = released;
    for (int32_t para = 0; para < 4; ++para) {
        // With 4 games released, parameters 0 and 2 start from 614 and 1 and 3 from 615, and each
        // gets its own random addition.
        ProjectState::KikakuPara[para] = 610 + para % 2 + released + Chance::Rndm(50);
    }
    // The release works on the project's fields and GameIndex, so they have to be filled in by
    // now.
    Release::ReleaseProject();
    ++GameState::GameMax;
    // Only a state of 0 is raised to 1, so advice that has already moved on isn't asked for again.
    if (GameState::GameMax >= 32 && EventState::HelpTalk[Advice::OldGames] == 0) {
        EventState::HelpTalk[Advice::OldGames] = 1;
    }
}

void DeveloperTools::ListGames() {
    for (int32_t game = 0; game < GameState::GameEnabled.size(); ++game) {
        if (GameState::GameEnabled[game] != MarketStage::None) {
            Log::Info(Text(game, u" ", GameState::GameTitle[game], u" ", GameState::GameSyukka[game]));
        }
    }
}

namespace {

// Gives everyone who has a seat the same errand, with the place to go worked out per person by
// goal. Seats hold staff numbers, while the movement state is kept by human number, hence the step
// through SyainHuman.
void Send(int32_t errand, int32_t (*goal)(int32_t syain)) {
    for (int32_t seat = 0; seat < CompanyState::KaishaZisyaMax; ++seat) {
        const int32_t syain = StaffState::ZisyaSyain[seat];
        if (syain < 0) {
            continue;
        }
        const int32_t human = StaffState::SyainHuman[syain];
        PeopleState::HumanGoalPoint[human] = goal(syain);
        PeopleState::HumanMeetMode[human] = errand;
        // Halts and counters of the former errand are cleared with the new goal, so they don't
        // carry over into it.
        PeopleState::HumanStop[human] = PeopleState::HumanWalkLong[human] = PeopleState::HumanTime[human] = 0;
    }
}

} // namespace

void DeveloperTools::SendHome() {
    Send(Errand::Out, [](int32_t) { return People::Entrance; });
}

void DeveloperTools::SendToDesks() {
    Send(Errand::ToDesk, [](int32_t syain) { return StaffState::SyainMyDesk[syain]; });
}

void DeveloperTools::ReloadPictures() {
    // The archives are read first, since the pictures are loaded anew after them. The office
    // picture comes last and is chosen again for the present office.
    Resources::LoadCom();
    Resources::LoadGame();
    Pictures::Load();
    Pictures::imgHard.Fill(nullptr);
    Pictures::ShowOffice(CompanyState::KaishaOffice);
}

} // namespace game
