/*
 * Runs an employee's attempt to raise the project's parameter ChosenMode. The player first agrees
 * on the Question page, then sets the research data on the Stake page. Start pays and settles the
 * outcome at once, in ChosenSuccessOK and ChosenPoint, before the effort is shown. From then on
 * FormTime is the frame of the effort: Step plays the sounds and sets FormUnload at the end, and
 * only then does Select lead on to Succeed or Fail.
 */
#include "game/menus/PowerUpTry.h"

#include <algorithm>

#include "framework/text/Language.h"
#include "game/media/Sounds.h"
#include "game/office/People.h"
#include "game/sim/Ability.h"
#include "game/sim/Chance.h"
#include "game/sim/EventScreen.h"
#include "game/sim/Ledger.h"
#include "game/sim/PowerUpChance.h"
#include "game/sim/Talk.h"
#include "game/state/InfoState.h"

namespace game {

using namespace pelta;

void PowerUpTry::Key() {
    if (FormPageNow == Question) {
        if (StepX() != 0) {
            StatusX = 1 - StatusX;
        } else if (KeyFlag == GameKey::Select) {
            Answer();
        }
        return;
    }
    if (FormTime != 0) { // what is paid for runs to its end
        if (KeyFlag == GameKey::Select && FormUnload == 1) {
            // Cleared first, so that one press takes the result once.
            FormUnload = 0;
            ChosenSuccessOK == 1 ? Succeed() : Fail();
        }
        return;
    }
    switch (KeyFlag) {
    case GameKey::Up:
    case GameKey::Right:
        return ChangeStake(1);
    case GameKey::Down:
    case GameKey::Left:
        return ChangeStake(-1);
    case GameKey::Back:
        // Back at the question, the cursor stands on the answer that agrees; 1 refuses.
        StatusX = 0;
        FormPageNow = Question;
        return;
    case GameKey::Select:
        return Start();
    }
}

// Start takes the data and the money without a check of its own, so both are looked at here.
void PowerUpTry::Answer() {
    constexpr int32_t Usual = 20;
    if (StatusX == 1) {
        return Refuse();
    }
    if (KaishaData == 0) {
        return Talk::AddKaiwa(Language::LT(u"研究データがありません…"), Number);
    }
    if (Shikin < ChosenHiyou) {
        return Talk::AddKaiwa(Language::LT(u"資金が足りません…"), Number);
    }
    // With only 12 data in the company, the stake begins at 12 instead of 20.
    ChosenData = std::min(Usual, KaishaData);
    PowerUpChance::CallSuccessPer();
    StatusX = 1;
    FormPageNow = Stake;
}

void PowerUpTry::Refuse() {
    People::CallFuki(SyainHuman[SyainIndex], Word::Dejected);
    ModeForm = InfoState::InfoLock = 0;
}

// The stake stays between 1 and what the company has. The chance is worked out anew after each
// step, as the page shows it.
void PowerUpTry::ChangeStake(int32_t step) {
    ChosenData = std::max(std::min(ChosenData + step, KaishaData), 1);
    PowerUpChance::CallSuccessPer();
}

void PowerUpTry::Start() {
    Ledger::Calcu(-ChosenHiyou, Ledger::Games);
    KaishaData -= ChosenData;
    GaichuParaPlus.Fill(0);
    // The chance sways a little around the one that was shown.
    ChosenSuccessPer += Chance::Rndm(11) - 5;
    ChosenSuccessOK = Chance::Rndm(100) < ChosenSuccessPer;
    // Comes after the success is settled, because Points reads it.
    ChosenPoint = Points();
    FormUnload = 0;
    FormTime = 1;
}

int32_t PowerUpTry::Strength() {
    const auto share = [](int32_t ability, int32_t percent) {
        // Each share is rounded down by itself: abilities of 50 and 50 give 33 + 16 = 49 in mode
        // 0.
        return Ability::ParaData(SyainIndex, ability) * percent / 100;
    };
    switch (ChosenMode) {
    case 0:
        return share(0, 66) + share(1, 33);
    case 1:
        return share(0, 33) + share(1, 66);
    case 2:
        return share(2, 80) + share(0, 20);
    case 3:
        return share(3, 80) + share(1, 20);
    default:
        return 0;
    }
}

// What is won or, after a failure, the bugs that come in or what the customer's parameter loses.
int32_t PowerUpTry::Points() {
    const int32_t strength = Strength(), now = KikakuPara[ChosenMode];
    // For example, strength 60, a parameter of 45 and 20 data give 12 + 4 + 10 = 26, before the
    // random part.
    int32_t points = (strength > 99 ? 20 : strength / 5) + now / 10 +
                     (ChosenData > 39 ? 20 : ChosenData / 2) + Chance::Rndm(11) - 5;
    if (Chance::Rndm(5) == 0) {
        points = points * 130 / 100;
    }
    if (points <= 11) {
        points = 11 + Chance::Rndm(6);
    }
    if (ChosenSuccessOK != 1 && points >= 18) {
        points = 18 + Chance::Rndm(5);
    }
    // A customer's parameter can't lose more than it has, so it never falls below zero.
    return std::min(points, ChosenSuccessOK == 1 || MakesGame() ? Room(ChosenMode) : now);
}

void PowerUpTry::Step() {
    // An item can't fail, whatever ChosenSuccessOK still holds.
    const bool fails = FormPageNow != ItemUse && ChosenSuccessOK != 1;
    if (FormTime == Effort) {
        Sounds::SoundPlay(Sounds::Effect, Sounds::Power);
    } else if (FormTime == Outcome && FormPageNow != ItemUse) {
        Sounds::SoundPlay(Sounds::Effect, fails ? Sounds::Fail : Sounds::Good);
    }
    // Counts the frames since the outcome, so frame 77 gives 5; DrawEffects picks the explosion's
    // picture by it.
    ChosenBomb = fails ? std::max(FormTime - Outcome, 0) : 0;
    if (FormTime >= Done) {
        FormUnload = 1;
    }
}

void PowerUpTry::Succeed() {
    People::CallFuki(SyainHuman[SyainIndex], Word::Hooray);
    ShowResult(ChosenMode, Word::WellDone,
               Talk::Say(u"<0>が <1>ｱｯﾌﾟしました!!", ParaName[ChosenMode], ChosenPoint), false);
}

void PowerUpTry::Fail() {
    if (MakesGame()) {
        ShowResult(Project::Bugs, Word::OhDear, Language::LT(u"バグが <0>増えました…", ChosenPoint), true);
    } else {
        FailForOthers();
    }
}

void PowerUpTry::FailForOthers() {
    const String& para = ParaName[ChosenMode];
    String text = Language::LT(u"<0>アップの挑戦は|失敗に終わりました。|", para);
    // Nothing is lost when the parameter was already 0, and the sentence is left out.
    if (ChosenPoint > 0) {
        text += Talk::Say(u"<0>が <1>減りました…", para, ChosenPoint);
    }
    FormTime = 0;
    EventScreen::ShowQuietly(text, EventScreen::BadNews);
    EventState::EventActionMode = EventScreen::LosePoints;
}

} // namespace game
