/*
 * Rates the project once per reviewer, turns each rating into a score of 1 to 10, and adds the
 * scores up in GameCrossTen for the game at GameIndex. The single scores stay in CrossTen, from
 * which Comment picks the texts, so ReviewProject has to run first.
 */
#include "game/sim/Reviews.h"

#include <numeric>

#include "framework/text/Language.h"
#include "game/sim/Chance.h"
#include "game/sim/ReviewComments.h"
#include "game/state/DebugState.h"

using namespace pelta;

namespace game {

void Reviews::ReviewProject() {
    for (int32_t reviewer = 0; reviewer < CrossTen.size(); ++reviewer) {
        int32_t rating = Rating(reviewer);
        if (GameMax == 2) {
            rating = rating * 110 / 100; // the third game gets some encouragement
        }
        CrossTen[reviewer] = Score(rating);
    }
    // The exchange resets the switch, so it affects one game. It comes after the loop to overwrite
    // the scores.
    if (std::exchange(DebugState::DebugNextDendo, 0) == 1) {
        CrossTen.Fill(9);
    }
    GameCrossTen[GameIndex] = std::accumulate(CrossTen.begin(), CrossTen.end(), 0);
}

int32_t Reviews::Rating(int32_t reviewer) {
    const int32_t fun = KikakuPara[Project::Fun], creativity = KikakuPara[Project::Creativity],
                  graphics = KikakuPara[Project::Graphics], sound = KikakuPara[Project::Sound];
    switch (reviewer) {
    case 0: // wants fun, and is moody
        // With all four values at 50 the sum is 350, and the mood makes it 315 to 385.
        return (fun * 3 + creativity * 2 + graphics + sound) * (Chance::Rndm(21) + 90) / 100;
    case 1: { // wants to be surprised
        const int32_t rating = fun * 2 + creativity * 3 + graphics + sound;
        return Chance::Rndm(10) < 7 ? rating * 112 / 100 : rating;
    }
    case 2: // looks and listens
        return fun + creativity + graphics * 250 / 100 + sound * 250 / 100;
    default: { // is hard to please
        const int32_t ear = Chance::Rndm(10) < 2 ? 170 : 250;
        const int32_t rating = fun * 2 + creativity * 170 / 100 + graphics * 160 / 100 + sound * ear / 100;
        return rating * (Chance::Rndm(10) < 2 ? 130 : 90) / 100;
    }
    }
}

int32_t Reviews::Score(int32_t rating) {
    struct Step {
        int32_t Rating, Points, Spread; // up to such a rating: so many points, and up to Spread - 1 more
    };
    static constexpr Step steps[] = {{100, 2, 2}, {250, 3, 3}, {300, 4, 3}, {400, 5, 2},
                                     {500, 6, 2}, {650, 7, 2}, {1100, 8, 2}};
    if (rating <= 40) {
        return 1;
    }
    // The first step that fits counts, so they must stay in rising order. A rating of 350 gets 5
    // or 6.
    for (const Step& step : steps) {
        if (rating <= step.Rating) {
            return step.Points + Chance::Rndm(step.Spread);
        }
    }
    // Up to 1300, one roll in four makes it a 10; above that, one in two.
    return 9 + (rating <= 1300 ? Chance::Rndm(4) / 3 : Chance::Rndm(2));
}

void Reviews::Comment() {
    for (int32_t reviewer = 0; reviewer < CrossTen.size(); ++reviewer) {
        // Scores 2 and 3 share row 1, a 1 has row 0 to itself, and a 10 takes row 8.
        const int32_t row = std::max(CrossTen[reviewer] - 2, CrossTen[reviewer] > 1 ? 1 : 0);
        CrossText[reviewer] = Language::LT(ReviewComments[row][Chance::Rndm(9)]);
    }
}

} // namespace game
