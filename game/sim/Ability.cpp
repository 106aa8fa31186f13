/*
 * Works out what a member of staff can do, from their own values, their job's percentages,
 * training and a bonus for a job that suits them. CallNouryoku mixes these results for a game's
 * four qualities.
 */
#include "game/sim/Ability.h"

namespace game {

int32_t Ability::ParaData(int32_t syain, int32_t para, int32_t jobType, int32_t plusLevel, int32_t plusEdu) {
    const bool suits = SyainJobMuchP[syain] == JobTypePoint[jobType];
    // The job's percentage applies to the ability and the added level, not to training or bonus:
    // 80 percent of 50 + 5 gives 44, and the rest is added whole.
    const int32_t value = JobTypeParaPer[jobType][para] * (SyainPara[syain][para] + plusLevel) / 100 +
                          plusEdu + (suits ? MatchBonus(syain, para) : 0) + SyainEduPara[syain][para];
    return std::clamp(value, 1, 999);
}

int32_t Ability::MatchBonus(int32_t syain, int32_t para) {
    struct Share {
        int32_t Kind, Para, Source, Percent; // the source's share is added to the ability
    };
    static constexpr Share shares[] = {{1, 0, 0, 20}, {2, 1, 1, 20}, {3, 2, 2, 20}, {4, 3, 3, 20},
                                       {5, 2, 3, 30}, {6, 0, 0, 20}, {6, 1, 1, 20}, {7, 0, 0, 10},
                                       {7, 1, 1, 10}, {7, 2, 2, 10}, {7, 3, 3, 10}, {8, 0, 0, 30},
                                       {9, 0, 0, 50}};
    for (const Share& share : shares) {
        if (share.Kind == SyainJobMuchP[syain] && share.Para == para) {
            return SyainPara[syain][share.Source] * share.Percent / 100;
        }
    }
    return 0;
}

int32_t Ability::CallNouryoku(int32_t syain, int32_t para) {
    switch (para) {
    case 0:
        // Shares of 80 and 20 over 200 give half the weighted mean: 100 and 50 make 40 + 5 = 45.
        return ParaData(syain, Program) * 80 / 200 + ParaData(syain, Scenario) * 20 / 200;
    case 1:
    case 2:
    case 3:
        return ParaData(syain, Program) * 20 / 200 + ParaData(syain, para) * 80 / 200;
    default:
        return 0;
    }
}

} // namespace game
