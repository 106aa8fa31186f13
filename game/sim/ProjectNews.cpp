/*
 * Checks a game in work for news and puts what it finds into the EventQueue. Levels rise in two
 * short windows of progress, the report on repetition comes from 60 on, and a queue at the shops
 * can form during bug removal or near the end. Marks in KikakuEventTime keep the report and the
 * queue to one per project, until the next project's start clears them.
 */
#include "game/sim/ProjectNews.h"

#include "game/sim/Chance.h"
#include "game/sim/EventQueue.h"
#include "game/sim/SalesEvents.h"
#include "game/state/StaffState.h"

using namespace pelta;

namespace game {

void ProjectNews::RaiseLevels() {
    if (!GameInWork()) {
        return;
    }
    const int32_t progress = Progress();
    if (progress >= 20 && progress <= 22) {
        for (int32_t genre = 0; genre < ZyanruMax; ++genre) {
            int32_t& level = ZyanruLevel[genre];
            // The range of 10 to 49 keeps level / 10 between 1 and 4, inside the table. A genre at
            // 23 needs the points in entry 2 and goes to 33.
            if (ZyanruEnabled[genre] == Topic::Known && level >= 10 && level <= 49 &&
                ZyanruHaveHoukou[genre] >= ZyanruHoukouLevel[level / 10]) {
                level += 10;
                EventQueue::AddEvent(EventQueue::LevelUp, 0, genre);
            }
        }
    }
    if (progress >= 30 && progress <= 32) {
        for (int32_t content = 0; content < NaiyoMax; ++content) {
            int32_t& level = NaiyoLevel[content];
            if (NaiyoEnabled[content] == Topic::Known && level >= 10 && level <= 49 &&
                NaiyoHaveHoukou[content] >= NaiyoHoukouLevel[level / 10]) {
                // Points beyond the threshold are dropped. This has to happen before the level
                // rises, as level / 10 would then pick the next threshold.
                NaiyoHaveHoukou[content] = NaiyoHoukouLevel[level / 10];
                level += 10;
                EventQueue::AddEvent(EventQueue::LevelUp, 1, content);
            }
        }
    }
}

void ProjectNews::Research() {
    if (!GameInWork() || Progress() < 60 || KikakuEventTime[Project::ResearchReport] != 0) {
        return;
    }
    // Set even if nothing is repeated, so the question is settled once per project.
    KikakuEventTime[Project::ResearchReport] = 1;
    const bool genre = KikakuRenzokuZyanru == Repetition::BothTimes,
               content = KikakuRenzokuNaiyo == Repetition::BothTimes;
    if (genre || content) {
        EventQueue::AddEvent(EventQueue::Research, genre && content ? SalesEvents::SameGame
                                                   : genre          ? SalesEvents::SameGenre
                                                                    : SalesEvents::SameContent);
    }
}

void ProjectNews::QueueAtShops() {
    if (!GameInWork() || KikakuEventTime[Project::ShopQueue] != 0) {
        return;
    }
    const int32_t para = WhatTheyWant();
    if (para < 0) {
        return;
    }
    const int32_t eager = KikakuPara[para] - 80;
    // A value of 180 brings 10 people and one below 140 brings 5. From 190 on it is 11, or
    // sometimes 12.
    int32_t people = eager > 49 ? eager / 10 : 5;
    if (people >= 11) {
        constexpr int32_t Mascot = 94; // who knows one more who would come
        const bool friendly =
            StaffState::SyainEnabled[StaffState::SyainPointIndex[Mascot]] == Staffer::Employed;
        people = friendly && Chance::Rndm(3) == 0 ? 12 : 11;
    }
    KikakuEventTime[Project::ShopQueue] = people;
    EventQueue::AddEvent(EventQueue::ShopQueue, people, para);
}

int32_t ProjectNews::PairingAppeal() {
    switch (Pairing(KikakuZyanru, KikakuNaiyo)) {
    case Match::Good:
        return 10;
    case Match::VeryGood:
        return 30;
    case Match::SlightlyOff:
        return -40;
    case Match::Bad:
        return -100;
    case Match::Eccentric:
        // Here an eccentric pairing repels people until creativity reaches 100.
        return KikakuPara[Project::Creativity] < 100 ? -30 : 20;
    default:
        return 0;
    }
}

int32_t ProjectNews::WhatTheyWant() {
    const int32_t appeal = PairingAppeal();
    int32_t wanted = -1;
    if (Progress() >= 90) {
        // Runs backwards so that the last match wins: if several values are high enough, Fun comes
        // before the others. A very good pairing lowers the bar from 120 to 90, a bad one lifts it
        // to 220.
        for (int32_t para = Project::Sound; para >= Project::Fun; --para) {
            if (KikakuPara[para] + appeal >= 120) {
                wanted = para;
            }
        }
    } else if (KikakuMode == Project::BugRemoval) {
        // Each value that is high enough gets a chance of one in 40 at every call, so a queue may
        // form on a later call. Here the later parameter wins.
        for (int32_t para = Project::Fun; para <= Project::Sound; ++para) {
            if (KikakuPara[para] + appeal >= 80 && Chance::Rndm(40) == 0) {
                wanted = para;
            }
        }
    }
    return wanted;
}

} // namespace game
