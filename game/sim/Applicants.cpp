#include "game/sim/Applicants.h"

#include <algorithm>

#include "game/sim/Chance.h"
#include "game/state/CompanyState.h"
#include "game/state/EventState.h"

namespace game {

void Applicants::Find() {
    // By advertisement: how many people look at it, and of which grade they are, each with what is drawn on
    // top.
    struct Reach {
        int32_t People, PeopleDraw, Grade, GradeDraw;
    };
    static constexpr Reach reaches[] = {{2, 2, 0, 0}, {4, 2, 0, 0}, {4, 2, 1, 0},
                                        {5, 2, 2, 2}, {6, 3, 3, 2}, {7, 3, 4, 2}};
    const Reach& reach = pelta::At(reaches, BosyuKetteiIndex);
    const int32_t people = reach.People + Chance::Rndm(reach.PeopleDraw);
    const int32_t grade = reach.Grade + (reach.GradeDraw > 0 ? Chance::Rndm(reach.GradeDraw) : 0);
    KoyoListMax = 0;
    for (int32_t i = 0; i < people; ++i) {
        Draw(grade);
    }
    AddLegends();
}

void Applicants::Draw(int32_t grade) {
    Ints<96> able{};
    int32_t count = 0;
    for (int32_t syain = 0; syain < SyainMax; ++syain) {
        if (Answers(syain, grade)) {
            able[count++] = syain;
        }
    }
    if (count > 0) {
        KoyoList[KoyoListMax++] = able[Chance::Rndm(count)];
    }
}

bool Applicants::Answers(int32_t syain, int32_t grade) {
    const auto listed = KoyoList.begin() + KoyoListMax;
    if (SyainEnabled[syain] != Staffer::ToBeHad || SyainSyurui[syain] != Staffer::Regular ||
        std::find(KoyoList.begin(), listed, syain) != listed) {
        return false;
    }
    static constexpr Ints<3> offices{1, 3, 5}; // the best who would work there
    const int32_t own = SyainBosyuPoint[syain];
    const bool reached =
        (own >= grade - 1 && own <= grade) || (own == grade + 1 && own <= 5 && Chance::Rndm(10) == 0);
    return reached && own <= offices[CompanyState::KaishaOffice];
}

// Five whom the magazine has told about come by themselves when the advertisement is large enough.
void Applicants::AddLegends() {
    static constexpr int32_t advertisements[] = {3, 4, 5, 5, 5};
    constexpr int32_t FirstLegend = 90, Told = 2;
    for (int32_t legend = 0; legend < 5; ++legend) {
        const int32_t syain = SyainPointIndex[FirstLegend + legend];
        if (EventState::EventCall[Past::FirstStory + legend] == Told &&
            BosyuKetteiIndex >= advertisements[legend] && SyainEnabled[syain] == Staffer::ToBeHad) {
            KoyoList[KoyoListMax++] = syain;
        }
    }
}

} // namespace game
