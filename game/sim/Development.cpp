/*
 * Runs the project side of a tick and books the points that people earn. StepDevelopment() moves
 * the project's timers, rolls for good news and mishaps, and handles the power failure and the
 * visiting seller. Land() turns one flying point into project values or research data, within what
 * Limit() allows, and LandPoints() does so early for all points still in the air. KikakuPara holds
 * the project's values, and KikakuEventTime remembers which happenings it has had.
 */
#include "game/sim/Development.h"

#include "game/office/People.h"
#include "game/sim/Chance.h"
#include "game/sim/EventQueue.h"
#include "game/state/ClockState.h"
#include "game/state/ConsoleState.h"
#include "game/state/ContractState.h"
#include "game/state/GameState.h"
#include "game/state/ShopState.h"
#include "game/state/StaffState.h"
#include "game/state/TalkState.h"

using namespace pelta;

namespace game {

void Development::StepDevelopment() {
    KikakuDevelop = 0; // the people of this tick add to it
    if (KikakuSigotoNow >= 1) {
        PraiseParameter();
        for (int32_t timer = Project::SinceRequest; timer <= Project::SinceIncident; ++timer) {
            ++KikakuZenkaiTime[timer];
        }
        int32_t &request = KikakuZenkaiTime[Project::SinceRequest],
                &incident = KikakuZenkaiTime[Project::SinceIncident];
        // Stops counting at a year's worth of ticks.
        request = std::min(request, 48 * ClockState::TimeDayWidth);
        if (incident >= 7 * ClockState::TimeDayWidth) {
            // The wait starts anew even if the project is too young for an incident. A start
            // between 0 and -4 shifts the next one by a few ticks.
            incident = -Chance::Rndm(5);
            if (Progress() >= 20) {
                RollIncident();
            }
        }
    }
    StepPowerFailure();
    LetSellerIn();
    ParaHonou.Fill(0);
}

void Development::PraiseParameter() {
    // The mark makes this happen once. Contracts and consoles get no praise.
    if (KikakuEventTime[Project::HighValue] != 0 || KikakuMode != Project::Game) {
        return;
    }
    Ints<4> high;
    int32_t count = 0;
    for (int32_t para = 0; para < 4; ++para) {
        if (KikakuPara[para] >= 50) {
            high[count++] = para;
        }
    }
    if (count > 0) {
        EventQueue::AddEvent(EventQueue::HighParameter, high[Chance::Rndm(count)]);
        KikakuEventTime[Project::HighValue] = 1;
    }
}

void Development::RollIncident() {
    // Both numbers are drawn each time. The roll, 0 to 99, picks the kind of incident; the second
    // one decides with even odds whether it is good or bad.
    const int32_t roll = Chance::Rndm(100);
    if (Chance::Rndm(2) != 0) {
        GoodNews(roll);
    } else {
        Mishap(roll);
    }
}

// Each project has one piece of good news at most.
void Development::GoodNews(int32_t roll) {
    const int32_t games = GameState::GameMax, fun = KikakuPara[Project::Fun];
    int32_t& news = KikakuEventTime[Project::GoodNews];
    if (news != 0) {
        return;
    }
    // The roll falls into bands: 0 to 15, 16 to 25, 26 to 33, and nothing above. If a band's
    // conditions aren't met, no other is tried, but news stays 0 and a later incident may still
    // bring some.
    if (roll <= 15) {
        if (fun >= 81 && games >= 5 && ConsoleState::HardDevelop[KikakuHard] >= 3 &&
            Chance::Rndm(100) <= 90) {
            news = 1;
        }
    } else if (roll <= 25) {
        if (games >= 8 && fun >= 51) {
            news = 2;
            int32_t &expectation = KikakuPara[Project::Expectation],
                    &recognition = KikakuPara[Project::Recognition];
            expectation = std::min(expectation + 20, 100);
            recognition = std::min(recognition + 10, 100);
        }
    } else if (roll <= 33 && fun >= 31 && KikakuMode == Project::Game && games >= 5) {
        news = 3;
        for (int32_t para = 0; para < 4; ++para) {
            int32_t& value = KikakuPara[para];
            // Low values gain 10 to 14 points, others 15 to 44 per cent: 20 becomes 30 to 34, and
            // 50 becomes 57 to 72. Each value has its own draw.
            value = value <= 29 ? value + Chance::Rndm(5) + 10 : value * (Chance::Rndm(30) + 115) / 100;
        }
    }
    if (news >= 1) {
        EventQueue::AddEvent(EventQueue::Incident, Project::GoodNews, news);
    }
}

// Each project has one mishap at most.
void Development::Mishap(int32_t roll) {
    int32_t& mishap = KikakuEventTime[Project::Mishap];
    if (mishap != 0) {
        return;
    }
    // Uses the same bands as the good news, but has two kinds; a roll above 25 passes without
    // harm.
    if (roll <= 15) {
        if (MakesGame() && GameState::GameMax >= 5) {
            mishap = 1;
            int32_t& expectation = KikakuPara[Project::Expectation];
            expectation = std::max(expectation - 10, 0);
        }
    } else if (roll <= 25 && GameState::GameMax >= 10) {
        mishap = 2;
        for (int32_t para = 0; para < 4; ++para) {
            // Leaves 61 to 70 per cent of each value: 50 falls to between 30 and 35.
            KikakuPara[para] = (70 - Chance::Rndm(10)) * KikakuPara[para] / 100;
        }
    }
    if (mishap >= 1) {
        EventQueue::AddEvent(EventQueue::Incident, Project::Mishap, mishap);
    }
}

// After eighty weeks of work, the lights go out in some tick; a moment later somebody says so.
void Development::StepPowerFailure() {
    // The counter is raised only in ticks that pass all tests before it, so it measures work in
    // the middle of projects and not time. The draw comes last and spreads the failure over the
    // ticks after the limit.
    if (GameState::GameMax >= 3 && KikakuSigotoNow >= 1 && Progress() >= 20 && Progress() <= 89 &&
        ++EventCall[Past::WorkSinceFailure] > 80 * ClockState::TimeDayWidth && Chance::Rndm(3) == 0) {
        EventCall[Past::WorkSinceFailure] = 0;
        KikakuEventTime[Project::PowerFailure] = 1;
        EventCall[Past::PowerFailure] = 1;
    }
    // Stands apart from the conditions above, so the talk comes even if the project has moved on.
    // The count goes from 1 to 2 in the tick of the failure itself and reaches 31 after 29 more.
    if (EventCall[Past::PowerFailure] >= 1 && ++EventCall[Past::PowerFailure] >= 31) {
        EventQueue::AddEvent(EventQueue::PowerFailure);
    }
}

void Development::LetSellerIn() {
    if (ShopState::ItemRaikyakuRndGo != 1) {
        return;
    }
    // Takes the first visitor who is outside. If there is none, the flag is untouched and the next
    // tick tries again.
    for (const int32_t human : VisitorHuman) {
        if (HumanNowPoint[human] != People::Outside) {
            continue;
        }
        const int32_t syain = HumanSyain[human];
        // The visitor's staff row gets the seller's name and looks as well, so that both
        // descriptions of the person agree.
        StaffState::SyainName[syain] = TalkState::KaiwaHumanSetName[0];
        HumanFaceG[human] = TalkState::KaiwaHumanSetFaceG[0];
        HumanBodyG[human] = TalkState::KaiwaHumanSetBodyG[0];
        StaffState::SyainFaceG[syain] = int8_t(HumanFaceG[human]);
        StaffState::SyainBodyG[syain] = int8_t(HumanBodyG[human]);
        HumanStop[human] = 1;
        HumanMeetMode[human] = Errand::Sell;
        HumanNowPoint[human] = People::Entrance;
        HumanGoalPoint[human] = People::Counter;
        People::PutAt(human, People::Entrance);
        return;
    }
}

// The removal of a bug teaches something, too.
void Development::Land(int32_t human) {
    const int32_t kind = HumanBallIndex[human], value = HumanBallNumber[human];
    if (kind == PointKind::RemovedBug) {
        int32_t& bugs = KikakuPara[Project::Bugs];
        bugs = std::max(bugs - value, 0);
        ++KaishaData;
        // While inspiration lasts, each removed bug teaches two points instead of one and uses up
        // one of it.
        if (EventCall[Past::Inspiration] >= 1) {
            --EventCall[Past::Inspiration];
            ++KaishaData;
        }
    } else if (kind == PointKind::Research) {
        KaishaData += value;
    } else {
        // For the remaining kinds the number of the kind is also the index in KikakuPara. If a
        // contract asks for 100, then 98 and 5 make 100.
        KikakuPara[kind] = std::min(KikakuPara[kind] + value, Limit(kind));
    }
    KaishaData = std::min(KaishaData, KaishaDataMax);
    // A removed bug shows up as research, since that is the value it raised.
    ParaTime[kind == PointKind::RemovedBug ? PointKind::Research : kind][0] = 1;
}

void Development::LandPoints() {
    for (int32_t human = 0; human < HumanEnabled.size(); ++human) {
        if (HumanEnabled[human] <= 0) {
            continue;
        }
        // A point that has landed still shows for a while; it counts only once.
        const int32_t landing = HumanBallMode[human] == PointSize::Powerful ? 105 : 15;
        // A normal point at time 20 has already been counted and is just cleared, while a powerful
        // one is still flying and is booked here.
        if (HumanBallTime[human] >= 1 && HumanBallTime[human] < landing) {
            Land(human);
        }
        HumanBallTime[human] = HumanBallMode[human] = 0;
    }
    // Wipes the marks that Land() has just set, so that none of these points shows as a fresh
    // gain.
    ParaTime = {};
}

// Work for others, and an own console, never get more than they need.
int32_t Development::Limit(int32_t value) {
    return KikakuMode == Project::Contract ? ContractState::ZyuchuPara[KikakuZyuchu][value]
           : MakesConsole()                ? KikakuNewHardPara[value]
                                           : 999;
}

int32_t Development::ChooseMissing() {
    Ints<4> missing;
    int32_t count = 0;
    for (int32_t value = 0; value < missing.size(); ++value) {
        if (KikakuPara[value] < Limit(value)) {
            missing[count++] = value;
        }
    }
    // Callers must expect -1, which means that all four values have reached their limits.
    return count == 0 ? -1 : missing[Chance::Rndm(count)];
}

int32_t Development::FireUp(int32_t most) {
    int32_t burning = 0;
    for (; most > 0; --most) {
        // Collected anew in each round, because the seat lit in the last one no longer counts.
        // Asked for 3 with two seats free, the method lights both and returns 2.
        std::vector<int32_t> seats;
        for (int32_t seat = 1; seat < KaishaZisyaMax; ++seat) {
            if (StaffState::ZisyaSyain[seat] > 0 && StaffState::ZisyaYoyakuHonou[seat] == 0) {
                seats.push_back(seat);
            }
        }
        if (!seats.empty()) {
            StaffState::ZisyaYoyakuHonou[At(seats, Chance::Rndm(int32_t(seats.size())))] = 1;
            ++burning;
        }
    }
    return burning;
}

} // namespace game
