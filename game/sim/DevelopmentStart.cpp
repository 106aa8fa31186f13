/*
 * Sets the opening values of a project when its development begins. A game gets expectation and
 * recognition from the company's fame and fans, then either inherits from the game it continues or
 * is greeted according to its pairing. The own console goes through BeginHalf twice, which wipes
 * the project's values and sets new targets each time.
 */
#include "game/sim/DevelopmentStart.h"

#include "framework/text/Language.h"
#include "game/sim/Chance.h"
#include "game/sim/EventScreen.h"
#include "game/sim/Ledger.h"
#include "game/sim/Talk.h"
#include "game/state/ClockState.h"
#include "game/state/ConsoleState.h"
#include "game/state/EventState.h"
#include "game/state/FanState.h"
#include "game/state/FlowState.h"
#include "game/state/GameState.h"
#include "game/state/GenreState.h"
#include "game/state/InfoState.h"

using namespace pelta;

namespace game {

void DevelopmentStart::StartGame() {
    const int32_t famous = CompanyState::KaishaDendou;
    // One famous game gives 11, three give 13, and from ten on it stays at 20. With none there is
    // no bonus at all.
    KikakuPara[Project::Expectation] = famous >= 1 ? std::min(famous + 10, 20) : 0;
    KikakuPara[Project::Recognition] = Recognition() + Chance::Rndm(3);
    if (KikakuSeries != -1) {
        FlowState::ModeForm = 0;
        Inherit(KikakuSeries);
    } else {
        WelcomePairing();
    }
    // Capped last, since inheritance and welcome have added to these values by now.
    KikakuPara[Project::Bugs] = std::min(KikakuPara[Project::Bugs], 80);
    KikakuPara[Project::Expectation] = std::min(KikakuPara[Project::Expectation], 80);
}

int32_t DevelopmentStart::Recognition() {
    const int32_t fans = FanState::CountFans();
    if (fans < 100) {
        return fans / 10;
    }
    if (fans < 500) {
        return (fans - 100) / 20 + 10;
    }
    if (fans < 1500) {
        return (fans - 1000) / 50 + 30;
    }
    // 2100 fans give 600 / 150 + 40 = 44. From 3000 on, more fans add nothing.
    return fans < 3000 ? (fans - 1500) / 150 + 40 : 50;
}

void DevelopmentStart::Inherit(int32_t game) {
    const Ints<6>& before = GameState::GamePara[game];
    for (int32_t para = 0; para < 4; ++para) {
        const int32_t share = before[para] * 20;
        // A fifth of the old value: 200 gives 4000 / 100 = 40. From 250 on, a roll added to 45
        // takes its place, so very strong games don't pass on ever more.
        KikakuPara[para] += share < 5000 ? share / 100 : Chance::Rndm(10) + 45;
    }
    KikakuPara[Project::Bugs] += before[Project::Bugs] * 30 / 100;
}

void DevelopmentStart::WelcomePairing() {
    struct Welcome {
        int32_t Expectation, Face; // -1: as it was
        EventScreen::Picture Picture;
        StringView Text;
    };
    static constexpr Welcome welcomes[] = {
        {0, EventScreen::Glad, EventScreen::Idea,
         u"いよいよ開発に着手します。完成まで頑張っていきましょう。"},
        {10, -1, EventScreen::GoodNews, u"これは人気が出そうな組み合わせですね。完成が楽しみです。"},
        {20, -1, EventScreen::GoodNews, u"とても良い組み合わせですね!!社員の士気も高まっています。"},
        {0, -1, EventScreen::BadNews, u"ちょっと微妙な組み合わせですね…うまく開発できればいいのですが…"},
        {0, -1, EventScreen::BadNews,
         u"ジャンルと内容の組み合わせが悪いですね…売上が伸びるか怖いところです…"},
        {5, EventScreen::Astonished, EventScreen::Idea,
         u"かなり奇抜な組み合わせですね…はたしてどっちに転ぶでしょうか。"},
    };
    // The pairing is the index, so the rows must keep the order of its values.
    const Welcome& welcome = At(welcomes, GenreState::Pairing(KikakuZyanru, KikakuNaiyo));
    KikakuPara[Project::Expectation] += welcome.Expectation;
    if (welcome.Face >= 0) {
        EventState::EventHyouzyou = welcome.Face;
    }
    EventScreen::Show(Language::LT(welcome.Text), welcome.Picture);
}

void DevelopmentStart::BeginHalf(int32_t mode, int32_t firstTarget) {
    const int32_t work = ConsoleState::CPUDevPoint[KikakuCPU] + ConsoleState::MediaDevPoint[KikakuMedia] +
                         ConsoleState::KeitaiDevPoint[KikakuKeitai];
    KikakuSigotoNow = 1;
    KikakuSigotoMax = 100;
    KikakuSeries = -1;
    KikakuMode = mode;
    KikakuStopTime = 0;
    KikakuPara.Fill(0);
    KikakuNewHardPara.Fill(0);
    // Both targets of this half get the whole sum of the three parts. It must follow the Fill,
    // which clears the targets of the other half.
    KikakuNewHardPara[firstTarget] = KikakuNewHardPara[firstTarget + 2] = work;
    KikakuItemTimeP.Fill(0);
    InfoState::InfoIndex = InfoState::ProjectIndex;
}

void DevelopmentStart::StartOwnConsole() {
    Ledger::Calcu(-KikakuHiyou, Ledger::Equipment);
    BeginHalf(Project::ConsoleFirstHalf, Project::Fun);
    KikakuStartDay = ClockState::TimeDay;
    KikakuProject = CompanyState::KaishaProjectMax;
    Talk::AddKaiwa(
        Language::LT(u"いよいよハードの開発に着手します!!/ハードの開発は二段階で、まずは前半工程が開始されま"
                     u"す。|長く険しい戦いですが頑張りましょう!!"),
        0);
}

// Costs nothing more and leaves start day and project number as StartOwnConsole set them.
void DevelopmentStart::StartSecondHalf() {
    BeginHalf(Project::ConsoleSecondHalf, Project::Creativity);
    FlowState::ModeForm = 0;
}

} // namespace game
