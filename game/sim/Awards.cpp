/*
 * Holds the yearly award show: it picks the winners, books the prizes and trophies, and writes the
 * secretary's invitation. Hold() first fills every award with a rival, then ListNominees() gathers
 * this year's games and Choose() lets the best of them replace the rival, asking Score() for each
 * candidate. DexZyusyoGame carries the result between the steps: a negative entry is a rival, any
 * other is the index of a game. Enter() runs after all choices are made.
 */
#include "game/sim/Awards.h"

#include <algorithm>

#include "game/catalogue/Registrars.h"
#include "game/sim/Chance.h"
#include "game/sim/Ledger.h"
#include "game/sim/Talk.h"
#include "game/state/ClockState.h"
#include "game/state/CompanyState.h"
#include "game/state/DebugState.h"
#include "game/state/EventState.h"
#include "game/state/GameState.h"
#include "game/state/GenreState.h"
#include "game/state/ScreenNumber.h"

using namespace pelta;

namespace game {

void Awards::Hold() {
    // The complement turns rival 0 into -1 and rival 4 into -5. Game indexes start at 0, so the
    // sign alone tells a game from a rival.
    for (int32_t& winner : DexZyusyoGame) {
        winner = ~Chance::Rndm(TaisyoMotoCorpMax); // a rival, unless we are better
    }
    ListNominees();
    // The order is the ranking, since Choose() passes over a game that already holds an award.
    for (const Award award : {GrandPrize, RunnerUp, WorstGame, Music, Design}) {
        Choose(award);
    }
    for (int32_t award = 0; award < DexZyusyoGame.size(); ++award) {
        if (DexZyusyoGame[award] >= 0) {
            Enter(award, DexZyusyoGame[award]);
        }
    }
    // Counted after the choice, so that Score() sees the number of earlier shows, which is 0 at
    // the first one.
    ++EventState::EventCall[Past::AwardShows];

    String text = Talk::Say(u"いよいよ日本ゲーム躍進大賞の時期になりました。/"
                            u"今年発売されたゲームソフトに対して、いくつかの賞が設定されています。");
    text += ListMax > 0
                ? Talk::Say(u"/<0>からは<1>作がエントリーされたようです。|受賞できるか楽しみですね!!/"
                            u"さあ会場に足を運んでみましょう。",
                            CompanyState::KaishaName, ListMax)
                : Talk::Say(u"/しかし今年は自社からのエントリーは無かったようです…来年に期待しましょう。");
    Talk::AddKaiwa(text, ScreenNumber::Office);
    if (ListMax > 0) {
        TalkState::KaiwaNextAction = FollowUp::OpenStage;
    }
}

// This year's games. The stage shows them among the rivals, as far as there is room.
void Awards::ListNominees() {
    ListMax = 0;
    TaisyoCorpMax = TaisyoMotoCorpMax;
    for (int32_t game = 0; game < GameState::GameEnabled.size(); ++game) {
        if (GameState::GameEnabled[game] != MarketStage::None &&
            ClockState::Year(GameState::GameDay[game]) == ClockState::Year()) {
            List[ListMax++] = game;
            // A game without room on the stage is still in List and can win.
            if (TaisyoCorpMax < TaisyoCorpName.size()) {
                AwardTitles::AddTaisyoCorp(GameState::GameTitle[game], CompanyState::KaishaName);
            }
        }
    }
}

// A game wins one award at most, the highest first.
void Awards::Choose(Award award) {
    std::optional<int32_t> best;
    for (int32_t i = 0; i < ListMax; ++i) {
        const int32_t game = List[i];
        if (std::ranges::find(DexZyusyoGame, game) != DexZyusyoGame.end()) {
            continue;
        }
        // On equal scores the earlier game in List stays. If no game has a score, the rival drawn
        // in Hold() keeps the award.
        if (const auto score = Score(award, game); score && (!best || *score > *best)) {
            best = score;
            DexZyusyoGame[award] = game;
        }
    }
}

std::optional<int32_t> Awards::Score(Award award, int32_t game) {
    const Ints<6>& para = GameState::GamePara[game];
    const int32_t fun = para[0], creativity = para[1], graphics = para[2], sound = para[3];
    const int32_t pairing = GenreState::Pairing(GameState::GameZyanru[game], GameState::GameNaiyo[game]);
    bool nominated = false;
    int32_t score = 0;
    switch (award) {
    case GrandPrize:
        nominated = fun >= 160 && creativity >= 160 && graphics >= 150 && sound >= 150 &&
                    (pairing == Match::Good || pairing == Match::VeryGood || pairing == Match::Eccentric);
        score = fun + creativity;
        break;
    case RunnerUp:
        nominated = fun >= 100 && (creativity >= 90 || graphics >= 90 || sound >= 90);
        score = fun + creativity;
        break;
    case WorstGame: // newcomers are spared
        // The sum is negated because Choose() looks for the highest score: 20 + 30 gives -50 and
        // beats 30 + 40 with -70.
        nominated = EventState::EventCall[Past::AwardShows] >= 1 && IsBad(fun, creativity, pairing);
        score = -(fun + creativity);
        break;
    case Music:
        nominated = creativity >= 30 && sound >= 50;
        score = creativity + sound;
        break;
    case Design:
        nominated = fun >= 30 && graphics >= 50;
        score = fun + graphics;
        break;
    }
    // The debug setting nominates a game whatever its values are, but the score still decides
    // among several.
    return nominated || DebugState::DebugNextContest == award ? std::optional(score) : std::nullopt;
}

bool Awards::IsBad(int32_t fun, int32_t creativity, int32_t pairing) {
    if (pairing == Match::Bad) {
        // The draw is made only if both values are above 40; even such a game is bad one time in
        // ten.
        return fun <= 40 || creativity <= 40 || Chance::Rndm(10) == 0;
    }
    return pairing == Match::SlightlyOff && (fun <= 25 || creativity <= 25);
}

// The prize is paid when the player has heard of the awards; the trophies keep the last five of each.
void Awards::Enter(int32_t award, int32_t game) {
    // Added, not set, so that several awards in one show pay the sum of their prizes.
    TalkState::KaiwaNextShikin += TaisyoSyokin[award];
    TalkState::KaiwaNextShikinMode = Ledger::Games;
    Ints<5>& years = TaisyoZyusyoYear[award];
    Texts<5>& names = TaisyoZyusyoName[award];
    // Moves each entry one place back and drops the oldest, which frees place 0 for this year.
    // Both arrays must move together, as a year and a name belong together by their place.
    std::shift_right(years.begin(), years.end(), 1);
    std::shift_right(names.begin(), names.end(), 1);
    years[0] = ClockState::Year();
    names[0] = GameState::GameTitle[game];
    ++TaisyoZyusyoMax[award];
}

} // namespace game
