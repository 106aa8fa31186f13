/*
 * Runs a training from the chosen person to the stored gains. Choose keeps the card cursor and
 * lists the courses; Key then leads through ChooseCourse to Train, which pays, rolls the luck and
 * works out LevelUpData. Step counts FormTime on the result page and sets FormUnload at its end,
 * and only then does Select reach EndTraining, which writes the gains. SyainIndex and EduIndex
 * have to stay the same in between.
 */
#include "game/menus/Training.h"

#include <algorithm>

#include "framework/core/Config.h"
#include "framework/graphics/Graphics.h"
#include "framework/text/Language.h"
#include "game/media/Sounds.h"
#include "game/menus/Message.h"
#include "game/menus/PagedList.h"
#include "game/sim/Ability.h"
#include "game/sim/Chance.h"
#include "game/sim/Discovery.h"
#include "game/sim/Ledger.h"
#include "game/sim/Talk.h"
#include "game/state/EventState.h"

namespace game {

using namespace pelta;

// The choice of whom

void Training::Offer(Graphics& g, int32_t syain) {
    if (Stamina(syain) <= Exhausted) {
        DrawLine(g, Ink::Less, u"体力の限界を迎えてます");
    } else {
        DrawLine(g, Ink::Label, u"教育する人を選びます");
    }
    DrawChoice(g, u"教育する");
}

void Training::Choose() {
    // BackToCards reads these three slots, so they have to be filled before the cursor is reset
    // below for the course list.
    FormStatusX[StaffChoice::Number] = StatusX;
    FormStatusY[StaffChoice::Number] = StatusY;
    FormPageY[StaffChoice::Number] = FormY;
    ListMax = 0;
    // List holds course numbers, not rows: if only courses 0, 2 and 5 suit the office, row 1
    // stands for course 2.
    for (int32_t course = 0; course < EduMax; ++course) {
        if (EduOffice[course] <= KaishaOffice) {
            List[ListMax++] = course;
        }
    }
    FormX = StatusX = StatusY = 0;
    FormPageNow = Courses;
    ModeForm = Number;
}

void Training::Master() {
    if (Config::DEBUG) {
        for (int32_t ability = 0; ability < 4; ++ability) {
            SyainPara[SyainIndex][ability] = 400;
        }
    }
}

void Training::BackToCards() {
    StatusX = FormStatusX[StaffChoice::Number];
    StatusY = FormStatusY[StaffChoice::Number];
    FormY = FormPageY[StaffChoice::Number];
    FormPageNow = StaffChoice::Train;
    ModeForm = StaffChoice::Number;
}

// What happens

void Training::Key() {
    if (FormPageNow == Courses) {
        CoursesKey();
    } else if (KeyFlag == GameKey::Select && FormUnload == 1) {
        EndTraining();
    }
}

void Training::CoursesKey() {
    PagedList::MoveCursor(Rows);
    if (KeyFlag == GameKey::Back) {
        BackToCards();
    } else if (KeyFlag == GameKey::Select) {
        ChooseCourse();
    }
}

void Training::ChooseCourse() {
    if (Entry() >= ListMax) {
        return;
    }
    EduIndex = List[Entry()];
    if (Shikin < EduHiyou[EduIndex]) {
        return Message::Tell(Message::NoMoney, Number);
    }
    if (Stamina(SyainIndex) <= Exhausted) {
        return Talk::Answer(SyainIndex,
                            Language::LT(u"すみません…ちょっと体力の限界が近いので休ませて下さい…"), Number);
    }
    Train();
}

void Training::Train() {
    FindContent();
    Ledger::Calcu(-EduHiyou[EduIndex], Ledger::Others);
    // One roll for all four abilities, so a gamble wins or fails as a whole.
    const bool jackpot = Chance::Rndm(100) <= 30;
    // Counted before IsSuper, which compares the count with 3 for this very training.
    ++EventState::EventCall[Past::Trainings];
    LevelSuperUp = IsSuper();
    SyainSuperMax[SyainIndex] -= LevelSuperUp;
    const int32_t job = SyainJobType[SyainIndex];
    for (int32_t ability = 0; ability < 4; ++ability) {
        LevelUpData[ability] = Ability::ParaData(SyainIndex, ability, job, 0, GainOf(ability, jackpot)) -
                               Ability::ParaData(SyainIndex, ability, job);
    }
    FormPageNow = Result;
    FormTime = FormUnload = 0;
}

// Some contents come to mind only in a certain training, to people who know a job well.
void Training::FindContent() {
    // Cleared first, because IsSuper and the result page take any text here for a find of this
    // training.
    EduNewNaiyo.clear();
    const int32_t job = SyainJobType[SyainIndex];
    for (int32_t content = 0; content < NaiyoMax; ++content) {
        const Ints<3>& finder = NaiyoPara[content];
        if (NaiyoEnabled[content] == Topic::Unknown && finder[0] >= 0 && finder[0] == EduPoint[EduIndex] &&
            finder[1] == job && SyainJobLevel[SyainIndex][job] >= finder[2]) {
            NaiyoEnabled[content] = Topic::ToBeFound;
        }
    }
    Discovery::NaiyoOK();
}

namespace {

constexpr int32_t Gambling = 8; // wins much or nothing

} // namespace

// The company's third training is a super training for sure.
bool Training::IsSuper() {
    // The random number is drawn only when nothing was found and the course isn't the gamble. The
    // third training, too, needs a super training left for the person.
    return EduNewNaiyo.empty() && EduPoint[EduIndex] != Gambling &&
           (Chance::Rndm(EduSuperRnd[EduIndex]) == 0 || EventState::EventCall[Past::Trainings] == 3) &&
           SyainSuperMax[SyainIndex] > 0;
}

int32_t Training::GainOf(int32_t ability, bool jackpot) {
    const int32_t trained = SyainEduPara[SyainIndex][ability], usual = EduPlus[EduIndex][ability];
    int32_t gain;
    if (EduPoint[EduIndex] == Gambling) {
        // With a table value of -5 a jackpot gives 15; without one the gain is 0.
        gain = jackpot ? -3 * usual : 0;
    } else if (LevelSuperUp == 1) {
        gain = 3 * usual;
    } else {
        // Nothing more is learnt once the trained value reaches the course's limit, but a value
        // just below it still gets the full gain.
        gain = trained < EduPMax[EduIndex][ability] ? usual : 0;
    }
    // Keeps the trained value at 999 at most: from 997, a gain of 6 becomes 2.
    return std::min(gain, 999 - trained);
}

void Training::Step() {
    if (FormPageNow != Result) {
        return;
    }
    ++FormTime;
    if (FormTime == 1) {
        Sounds::SoundPlay(Sounds::Effect, Sounds::Training);
    } else if (FormTime == Changes - 1) {
        Sounds::SoundPlay(Sounds::Effect, Sounds::Coins);
    } else if (FormTime == Summary) {
        Sounds::SoundPlay(Sounds::Effect, Sounds::LevelUp);
    }
    if (FormTime >= Done) {
        FormUnload = 1;
    }
}

void Training::EndTraining() {
    FormUnload = 0;
    FormPageNow = Courses;
    for (int32_t ability = 0; ability < 4; ++ability) {
        // Added only now: DrawAbilities draws the old value plus LevelUpData, and would count the
        // gain twice if it were stored earlier.
        SyainEduPara[SyainIndex][ability] += LevelUpData[ability];
    }
    int32_t& stamina = HumanTairyoku[SyainHuman[SyainIndex]];
    stamina = std::max(stamina - EduPlus[EduIndex][4], 0);
}

} // namespace game
