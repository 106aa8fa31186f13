/*
 * Runs the expo hall step by step: StepExpo advances the clock, moves the people, lets the visitor
 * count grow and, after the end time, empties the hall and tells the result. A person goes round
 * in a circle: ChoosePlace sets a target in HumanDexPX and HumanDexPY, Walk closes in on it,
 * Arrive snaps to it, and Stand waits until it is time to choose again. The figures are only a
 * sample of the visitors: GameDexHuman counts those, and CrowdSize turns it into a number of
 * figures. ExpoOpening::Open has to set up the shared ExpoState before the first step.
 */
#include "game/sim/ExpoCrowd.h"

#include "framework/core/Config.h"
#include "framework/core/Log.h"
#include "framework/core/StringUtil.h"
#include "framework/text/Language.h"
#include "game/office/Angles.h"
#include "game/office/Words.h"
#include "game/sim/Chance.h"
#include "game/sim/Talk.h"
#include "game/state/Amounts.h"
#include "game/state/CompanyState.h"
#include "game/state/PeopleState.h"

using namespace pelta;

namespace game {

void ExpoCrowd::StepExpo() {
    ++GameDexTime;
    HumanDexMax = CrowdSize();
    if (Config::PRINT && GameDexTime % 4 == 0) {
        Log::Print(Text(u"zorovoz人数 ", HumanDexMax));
    }
    for (int32_t person = 0; person < HumanDexMax; ++person) {
        StepPerson(person);
    }
    // With an end time of 300 the crowd grows at steps 8, 16 and so on up to 296, which makes 37
    // times.
    if (GameDexTime < GameDexEndTime && GameDexTime % 8 == 0) {
        GrowCrowd();
    }
    // A record of 0 means that there is none to beat yet. The max starts the timer at 1 but
    // doesn't set back one that already runs.
    if (GameDexSaiko > 0 && GameDexHuman > GameDexSaiko) {
        DexSaikoTime = std::max(DexSaikoTime, 1);
    }
    if (GameDexTime > GameDexEndTime) {
        SendOut();
        if (HallEmpty()) {
            TellVisitors();
        }
    }
}

// The figures grow in straight lines between fixed points: 4 up to 3000 visitors, 8 just above
// that, 20 at 20'000 and 31 from 50'000 on. For 20'000 it is (240'000 - 36'000) / 17'000 + 8 = 20.
int32_t ExpoCrowd::CrowdSize() {
    const int32_t visitors = GameDexHuman;
    if (visitors <= 3000) {
        return 4;
    }
    if (visitors <= 20'000) {
        return (12 * visitors - 36'000) / 17'000 + 8;
    }
    return visitors <= 50'000 ? (11 * visitors - 220'000) / 30'000 + 20 : 31;
}

void ExpoCrowd::StepPerson(int32_t person) {
    if (HumanDexMode[person] == Chooses) {
        ChoosePlace(person);
    } else if (HumanDexMode[person] == Stands && GameDexTime < GameDexEndTime) {
        Stand(person);
    }
    // The distance counts in whatever mode the person is, so somebody who has just chosen a place
    // starts to walk in the same step. Within 40, which is four pixels, Arrive closes the rest.
    if (Angles::Distan(HumanDexX[person], HumanDexY[person], HumanDexPX[person], HumanDexPY[person]) > 40) {
        Walk(person);
    } else if (HumanDexMode[person] == Walks) {
        Arrive(person);
    }
}

// Whoever has seen the booth makes room for others; they go there when a place is free.
void ExpoCrowd::ChoosePlace(int32_t person) {
    static constexpr Ints<4> left{220, 520, 1830, 2130};
    HumanDexMode[person] = Walks;
    int32_t& spot = HumanDexSpot[person];
    // The place in GameDexSpot and the person's own spot must be given up together: Arrive and
    // Stand take a spot of 0 or more to mean that the person is at the booth.
    if (spot >= 0) {
        GameDexSpot[spot] = 0;
        spot = -1;
        Wander(person);
        return;
    }
    for (int32_t free = 0; free < GameDexSpot.size(); ++free) {
        // The place is taken at once and not on arrival, so that two people don't walk to the same
        // one.
        if (GameDexSpot[free] == 0) {
            GameDexSpot[free] = 1;
            spot = free;
            HumanDexPX[person] = left[free];
            HumanDexPY[person] = 1760;
            return;
        }
    }
    Wander(person);
}

// Targets lie at x from 0 to 2390 and y from 1800 to 2020, which keeps them off the booth's row at
// 1760.
void ExpoCrowd::Wander(int32_t person) {
    HumanDexPX[person] = Chance::Rndm(240) * 10;
    HumanDexPY[person] = Chance::Rndm(23) * 10 + 1800;
}

// People look at the booth a little longer than at the others, and say what they think of it.
void ExpoCrowd::Stand(int32_t person) {
    const bool atBooth = HumanDexSpot[person] >= 0;
    const int32_t time = ++HumanDexTime[person];
    if (atBooth && time == 1) {
        HumanDexFukiIndex[person] = Word::Visitor + Chance::Rndm(8);
        HumanDexFukiTime[person] = 30;
    }
    if (time >= (atBooth ? 30 : 20)) {
        HumanDexTime[person] = 0;
        HumanDexMode[person] = Chooses;
    }
}

void ExpoCrowd::Walk(int32_t person) {
    int32_t &x = HumanDexX[person], &y = HumanDexY[person], &walk = HumanDexWalk[person];
    const int32_t degree = Angles::Atan2(x, y, HumanDexPX[person], HumanDexPY[person]);
    HumanDexDegree[person] = degree;
    // The counter runs from 0 to 15, and a quarter of it picks one of four frames, so each frame
    // lasts four steps.
    walk = walk >= 15 ? 0 : walk + 1;
    HumanDexAnime[person] = PeopleState::WalkAnime[walk / 4] + (450 - degree) % 360 / 90 * 4;
    // The tables are read with 240 entries to the full turn, a quarter turn ahead: 0 degrees gives
    // 300 % 240 = 60, and 90 degrees gives 360 % 240 = 120.
    const int32_t step = (degree * 2 + 900) / 3 % 240;
    x += Angles::sintbl[step] * 8 / 100;
    y += Angles::costbl[step] * 8 / 100;
}

void ExpoCrowd::Arrive(int32_t person) {
    HumanDexX[person] = HumanDexPX[person];
    HumanDexY[person] = HumanDexPY[person];
    HumanDexMode[person] = Stands;
    int32_t& pose = HumanDexAnime[person];
    // Without the walking frame only the direction is left, in steps of four: 0 degrees gives 4,
    // 90 gives 0, 180 gives 12 and 270 gives 8.
    pose = (450 - HumanDexDegree[person]) % 360 / 90 * 4;
    if (HumanDexSpot[person] >= 0) { // with the face to the booth
        pose = pose == 4 ? 0 : pose == 8 ? 12 : pose;
    }
}

void ExpoCrowd::GrowCrowd() {
    // The 1 that is added keeps the range of the draw from being empty. With DexGuest 0,
    // GameDexNinki 100 and GameDexTimeido 50, attention is 0 to 50 and luck 0 to 3, so 400 to 453
    // visitors come at a time.
    const int32_t attention = Chance::Rndm((GameDexTimeido + GameDexNinki * 2) / 5 + 1);
    const int32_t luck = Chance::Rndm(4);
    GameDexHuman += (DexGuest * 10 + 100) * (GameDexNinki * 3 + GameDexTimeido * 2 + attention + luck) / 100;
}

// After the close people leave one by one, and at last all that are left, to either side.
void ExpoCrowd::SendOut() {
    for (int32_t person = 0; person < HumanDexX.size(); ++person) {
        // It is the target that is tested, not the position. Once it is -300 or 2700 the person
        // counts as sent, and isn't drawn again on the way out.
        const bool stays = HumanDexPX[person] >= -200 && HumanDexPX[person] <= 2599;
        if (stays && (GameDexTime > GameDexEndTime + 80 || Chance::Rndm(14) == 0)) {
            HumanDexMode[person] = Walks;
            HumanDexTime[person] = 0;
            HumanDexPX[person] = Chance::Rndm(2) * 3000 - 300;
            HumanDexPY[person] = Chance::Rndm(23) * 10 + 1800;
        }
    }
}

bool ExpoCrowd::HallEmpty() {
    // This looks at people who aren't shown yet as well. They don't hold it up, since ExpoOpening
    // placed them outside this range.
    return std::none_of(HumanDexX.begin(), HumanDexX.end(), [](int32_t x) { return x >= -99 && x <= 2499; });
}

void ExpoCrowd::TellVisitors() {
    // This must be known before the last line raises GameDexSaiko, or no expo would ever count as
    // a record. The first one, with nothing to beat, gets the plain text.
    const bool record = GameDexSaiko > 0 && GameDexHuman > GameDexSaiko;
    const String visitors = Language::LT(record ? u"<0>ブースへの来場者数は、過去最高の<1>人を記録しました!!"
                                                : u"<0>ブースへの来場者数は、<1>人に達しました。");
    const String values = Text(CompanyState::KaishaName, u'\t', Amounts::UNI(u"", GameDexHuman));
    Talk::AddKaiwa(Text(Language::LT(u"zorovozが無事に終了しました。"), StringUtil::Replace(visitors, values),
                        Language::LT(u"/ここでの来客は年末に向けてゲームを買ってくれること間違いなしです!!"
                                     u"/来年もぜひ出展しましょう。")),
                   0);
    TalkState::KaiwaNextAction = FollowUp::CloseExpo;
    GameDexSaiko = std::max(GameDexSaiko, GameDexHuman);
}

} // namespace game
