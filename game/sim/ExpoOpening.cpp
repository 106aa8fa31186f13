/*
 * Starts an expo: it puts the crowd outside the hall, turns the company's successes into two
 * scores, resets the clock and switches to the expo screen with its tune. The scores go to
 * GameDexNinki and GameDexTimeido, from which ExpoCrowd::GrowCrowd later works out how many
 * visitors come. BestSeller::Count runs first, ahead of Popularity, which asks for the copies.
 */
#include "game/sim/ExpoOpening.h"

#include "game/media/Sounds.h"
#include "game/sim/BestSeller.h"
#include "game/sim/Chance.h"
#include "game/sim/CrowdFaces.h"
#include "game/sim/Sales.h"
#include "game/state/AwardState.h"
#include "game/state/FanState.h"

namespace game {

void ExpoOpening::Open() {
    BestSeller::Count();
    GatherCrowd();
    MainMode = MainScreen::Expo;
    GameDexNinki = Popularity();
    GameDexTimeido = Recognition();
    GameDexEndTime = 300;
    GameDexSpot.Fill(0);
    DexSaikoTime = GameDexTime = 0;
    SoundBGM = Sounds::ExpoTune;
    Sounds::SoundPlay(Sounds::Music, Sounds::ExpoTune);
    ModeForm = 0;
}

// Everybody waits outside, to the left or to the right of the hall. Nobody is still on the way home from the
// last expo.
void ExpoOpening::GatherCrowd() {
    for (int32_t person = 0; person < HumanDexX.size(); ++person) {
        const int32_t place = Chance::Rndm(40);
        const int32_t side = Chance::Rndm(2);
        // This gives x from -500 to -110 on the left and from 2900 to 3290 on the right, both
        // outside the -99 to 2499 that ExpoCrowd::HallEmpty looks at.
        HumanDexX[person] = (place + 340 * side) * 10 - 500;
        HumanDexY[person] = Chance::Rndm(23) * 10 + 1760;
        HumanDexPX[person] = HumanDexX[person];
        HumanDexPY[person] = HumanDexY[person];
        // No one holds a place, which has to agree with the GameDexSpot that Open clears. Mode 0
        // is ExpoCrowd's Chooses, so people pick a target in their first step.
        HumanDexSpot[person] = -1;
        HumanDexMode[person] = HumanDexTime[person] = HumanDexWalk[person] = HumanDexFukiTime[person] = 0;
        CrowdFaces::LookLike(person, CrowdFaces::Anybody());
    }
}

int32_t ExpoOpening::Popularity() {
    const int32_t copies = BestSeller::Copies();
    const int32_t success = copies <= 500'000      ? 0
                            : copies <= 1'000'000  ? 30
                            : copies <= 3'000'000  ? 40
                            : copies <= 8'000'000  ? 100
                            : copies <= 15'000'000 ? 150
                                                   : 200;
    // With DexIndex 2, KaishaNinki 30, KaishaDendou 5, 1'200'000 copies and KaishaHardMax 2 this
    // is 20 + 60 + 5 + 40 + 50 = 175.
    return DexIndex * 10 + KaishaNinki * 2 + (KaishaDendou < 20 ? KaishaDendou : KaishaDendou / 5) + success +
           (KaishaHardMax < 4 ? KaishaHardMax * 25 : 100);
}

int32_t ExpoOpening::Recognition() {
    static constexpr FanFactor::Step byFans[] = {{0, 10, 20, 300},      {300, 30, 20, 700},
                                                 {1000, 50, 20, 1000},  {2000, 70, 30, 1000},
                                                 {3000, 100, 30, 2000}, {5000, 130, 50, 5000}};
    struct Renown {
        int32_t Award, Wins, Each, Many; // from so many wins on it no longer grows
    };
    static constexpr Renown renown[] = {{0, 6, 10, 60}, {1, 6, 10, 60}, {3, 6, 15, 80}, {4, 4, 15, 80}};
    int32_t recognition = int32_t(FanFactor::Of(FanState::KaishaFanMax, byFans)) + DexIndex * 10;
    for (const Renown& award : renown) {
        const int32_t wins = AwardState::TaisyoZyusyoMax[award.Award];
        // For award 4, three wins add 3 * 15 = 45, and from the fourth on it is a flat 80.
        recognition += wins < award.Wins ? wins * award.Each : award.Many;
    }
    return recognition;
}

} // namespace game
