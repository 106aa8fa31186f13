/*
 * Moves the game's world on by one step, then tells the next event and rebuilds the bar's pages,
 * which also happens while the world stands still. The office steps only while EventMax is 0.
 * Within an office step the order counts: the clock moves first, then sales, development and
 * people, and the project comes last. KikakuStopTime ties the end of that chain together:
 * PauseOver begins and ends a pause, while StepPause counts it once the people have moved.
 */
#include "game/sim/Tick.h"

#include "game/media/Pictures.h"
#include "game/media/Sounds.h"
#include "game/office/People.h"
#include "game/saves/Saves.h"
#include "game/sim/Calendar.h"
#include "game/sim/Development.h"
#include "game/sim/EventQueue.h"
#include "game/sim/ExpoCrowd.h"
#include "game/sim/Order.h"
#include "game/sim/Sales.h"
#include "game/state/ConsoleState.h"
#include "game/state/ContractState.h"
#include "game/state/CursorState.h"
#include "game/state/FanState.h"
#include "game/state/ShopState.h"

using namespace pelta;

namespace game {

void Tick::MainProcess() {
    if (WorldRuns()) {
        Shikin = std::clamp(Shikin, -ShikinMax, ShikinMax);
        SortGames();
        if (MainMode == MainScreen::Office && EventMax == 0) {
            StepOffice();
        } else if (MainMode == MainScreen::Stage) {
            ++CursorState::FormTime; // since the stage's line came
        } else if (MainMode == MainScreen::Expo) {
            ExpoCrowd::StepExpo();
        }
    }
    EndStep();
}

void Tick::EndStep() {
    EventQueue::DoEvent();
    ListPages();
    KaishaNinki = std::clamp(KaishaNinki, 0, 100);
}

void Tick::SortGames() {
    const int32_t count = std::min(GameMax, GameBestListGame.Length);
    // Both lists start from the plain order of the games in every step, so nothing of the last
    // sorting is carried over.
    for (int32_t game = 0; game < count; ++game) {
        GameBestListGame[game] = GameDayListGame[game] = game;
    }
    SortDescending(GameBestListGame, count, [](int32_t game) { return GameSyukka[game]; });
    SortDescending(GameDayListGame, count, [](int32_t game) { return GameDay[game]; });
}

void Tick::StepOffice() {
    // The same test as the one that turns the week below, made before TimeHour grows: with 140
    // ticks in a week it holds at 139.
    if (TimeHour + 1 >= TimeDayWidth) {
        Saves::AutoSave(); // before anything of this tick happens
    }
    // The condition counts as 0 or 1, so the time falls to 0 and stays there, and it stands still
    // while the bar has no page.
    InfoTime -= InfoMax >= 1 && InfoTime >= 1;
    ShopState::ItemRaikyakuRndGo = 0;
    OfferHelp();
    FanState::KaishaFanMax = FanState::CountFans();
    MoveMessages();
    ReleasePictures();

    if (++TimeHour >= TimeDayWidth) {
        TimeHour = 0;
        ++TimeDay;
        Calendar::NewWeek();
    }
    Calendar::Hour();
    Sales::StepSales();
    Development::StepDevelopment();
    People::StepPeople();
    StepPause();
    StepProject();
}

void Tick::OfferHelp() {
    const auto offer = [](int32_t talk, bool due) {
        if (HelpTalk[talk] == 0 && due) {
            HelpTalk[talk] = 1;
            EventQueue::AddEvent(EventQueue::Help, talk);
        }
    };
    // This must come before the welcome is offered, which sets the mark that is tested here.
    if (HelpTalk[Advice::Welcome] == 0) {
        Sounds::SoundPlay(Sounds::Music, Sounds::OfficeTune);
    }
    offer(Advice::Welcome, true);
    offer(Advice::ResearchData, KaishaData >= 40);
    offer(Advice::Funds, Shikin >= 12'000);
    offer(Advice::Licenses, Shikin > 5000 && GameMax >= 2);
}

// The first message runs out, and the next one takes its place. Those behind it wait with a little time left.
void Tick::MoveMessages() {
    for (int32_t i = 0; i < MessageTime.size() && MessageTime[i] >= 1; ++i) {
        if (i > 0) {
            // Of three messages added together with 96 ticks each, the first is shown for 96. The
            // others stop at 16 meanwhile, so each of them is shown for 16 more.
            MessageTime[i] -= MessageTime[i] >= 17;
        } else if (--MessageTime[0] == 0) {
            std::rotate(MessageText.begin(), MessageText.begin() + 1, MessageText.end());
            std::rotate(MessageTime.begin(), MessageTime.begin() + 1, MessageTime.end());
            std::rotate(MessageMaxTime.begin(), MessageMaxTime.begin() + 1, MessageMaxTime.end());
            std::rotate(MessageGraph.begin(), MessageGraph.begin() + 1, MessageGraph.end());
            MessageText[MessageText.size() - 1].clear();
            MessageGraph[MessageGraph.size() - 1] = 0;
        }
        // Holds when a message has just lost its first tick, at 95 of 96.
        if (MessageMaxTime[i] - MessageTime[i] == 1) {
            Sounds::SoundPlay(Sounds::Effect, Sounds::Tick);
        }
    }
}

// What a screen showed is loaded again when the next one needs it.
void Tick::ReleasePictures() {
    Pictures::imgEvent = nullptr;
    for (auto& picture : Pictures::imgHard) {
        picture = nullptr;
    }
}

void Tick::StepPause() {
    if (KikakuStopTime == 0) {
        return;
    }
    for (int32_t seat = 1; seat < KaishaZisyaMax; ++seat) {
        // An empty seat has a negative number, which must be ruled out before it serves as an
        // index.
        if (ZisyaSyain[seat] >= 0 && HumanBallTime[SyainHuman[ZisyaSyain[seat]]] > 0) {
            return; // a point is still in the air
        }
    }
    ++KikakuStopTime;
}

void Tick::StepProject() {
    if (KikakuMode != Project::Game || KikakuSigotoNow < 1) {
        if (Finished()) {
            EventQueue::AddEvent(EventQueue::ProjectDone);
        }
        return;
    }
    if (KikakuDevelop >= 1 && KikakuStopTime == 0) {
        // KikakuDevelop 1 and 2 give 10 a tick, 3 and 4 give 15, 5 and 6 give 20, and from 7 on it
        // stays at 25. Nothing is added during a pause.
        KikakuSigotoNow += std::min(10 + (KikakuDevelop - 1) / 2 * 5, 25);
    }
    // PauseOver has to stand last, because asking it already starts the pause. The mark is set
    // only when the pause is over, so the question is repeated each tick until then.
    if (Progress() >= 40 && KikakuEventTime[Project::AlphaVersion] == 0 && PauseOver()) {
        KikakuEventTime[Project::AlphaVersion] = 1;
        EventQueue::AddEvent(EventQueue::Alpha);
    }
    if (Progress() >= 80 && KikakuEventTime[Project::BetaVersion] == 0 && PauseOver()) {
        KikakuEventTime[Project::BetaVersion] = 1;
        EventQueue::AddEvent(EventQueue::Beta);
    }
    if (KikakuSigotoNow >= KikakuSigotoMax) {
        KikakuSigotoNow = KikakuSigotoMax;
        if (PauseOver()) {
            EventQueue::AddEvent(EventQueue::ProjectDone);
        }
    }
}

bool Tick::Finished() {
    if (KikakuMode == Project::BugRemoval) {
        return KikakuPara[Project::Bugs] < 1;
    }
    // While a game is being made this is false from the start, whatever the values are.
    bool reached = !MakesGame();
    for (int32_t value = Project::Fun; value <= Project::Sound; ++value) {
        reached = reached && KikakuPara[value] >= Development::Limit(value);
    }
    return reached;
}

// A stage ends with a pause, which lasts until all points have landed and a moment longer.
bool Tick::PauseOver() {
    // The first call sets 1, which stops the work and lets StepPause count. At 30 the time returns
    // to 0, ready for the next pause.
    KikakuStopTime = std::max(KikakuStopTime, 1);
    if (KikakuStopTime < 30) {
        return false;
    }
    KikakuStopTime = 0;
    return true;
}

void Tick::ListPages() {
    int32_t count = 0;
    TGameUpDown_.Fill(0);
    for (int32_t slot = 0; slot < HanbaiGame.size(); ++slot) {
        if (HanbaiGame[slot] >= 0 && HanbaiGame[slot] != OwnConsole) {
            TGameUpDown_[count++] = slot;
        }
    }
    SortDescending(TGameUpDown_, count, [](int32_t slot) { return GameDay[HanbaiGame[slot]]; });

    InfoMax = 0;
    const auto add = [](BarPage::Subject subject, int32_t slot = 0) {
        // For a game on sale the bar keeps the slot in HanbaiGame, not the number of the game.
        InfoMode[InfoMax] = subject;
        InfoList[InfoMax++] = slot;
    };
    add(BarPage::Company); // nothing comes between it and the project: see ProjectIndex
    if (KikakuSigotoNow >= 1) {
        add(BarPage::Project);
    }
    for (int32_t i = 0; i < count; ++i) {
        add(BarPage::GameOnSale, TGameUpDown_[i]);
    }
    if (ConsoleState::MyHardEnabled != MarketStage::None) {
        add(BarPage::OwnConsole);
    }
}

} // namespace game
