#include "game/menus/SoloWork.h"

#include <algorithm>

#include "framework/text/Language.h"
#include "game/media/Sounds.h"
#include "game/menus/PowerUpTry.h"
#include "game/sim/Chance.h"
#include "game/sim/Development.h"
#include "game/sim/DevelopmentStart.h"
#include "game/sim/EventScreen.h"
#include "game/sim/Talk.h"
#include "game/state/HiringState.h"
#include "game/state/InfoState.h"
#include "game/state/ShopState.h"

namespace game {

using namespace pelta;

void SoloWork::Open(Page page) {
    GaichuParaPlus.Fill(0);
    FormTime = FormUnload = GaichuSyurui = 0;
    FormPageNow = page;
    ModeForm = Number;
}

int32_t SoloWork::Room(int32_t para) {
    return std::max(Development::Limit(para) - KikakuPara[para], 0);
}

void SoloWork::Step() {
    if (FormPageNow <= ItemUse) {
        PowerUpTry::Step();
    }
    // A parameter on which a point has landed jumps, and counts the point on its way up.
    constexpr int32_t Counts = 4, Ends = 9;
    for (int32_t para = 0; para < 5; ++para) {
        int32_t& time = GaichuParaTime[para];
        if (time > 0) {
            ++time;
            GaichuParaPlus[para] += time == Counts;
            time %= Ends;
        }
    }
}

void SoloWork::Key() {
    if (FormPageNow <= Stake) {
        return PowerUpTry::Key();
    }
    if (KeyFlag != GameKey::Select || FormUnload != 1) {
        return;
    }
    FormUnload = 0;
    switch (FormPageNow) {
    case ItemUse:
        return EndItem();
    case Production:
        return EndProduction();
    case Result:
        return EndResult();
    }
}

void SoloWork::ShowResult(int32_t para, int32_t word, StringView comment, bool bad) {
    constexpr int32_t FramesBetween = 4;
    FormTime = 0;
    FormPageNow = Result;
    KikakuUpPara = para;
    KikakuUpTime = ChosenPoint;
    KikakuUpRizumu = FramesBetween;
    GaichuFuki = word;
    GaichuComment = comment;
    GaichuColorRed = bad;
}

void SoloWork::EndItem() {
    constexpr int32_t Bugs = Project::Bugs;
    const int32_t kind = ShopState::ItemPoint[ShopState::ItemIndex];
    const bool works = ChosenPoint != 0;
    if (kind < Bugs) {
        const String& name = ParaName[ChosenMode];
        return ShowResult(ChosenMode, works ? Word::WellDone : Word::OhDear,
                          works ? Talk::Say(u"<0>が <1>ｱｯﾌﾟしました!!", name, ChosenPoint)
                                : Language::LT(u"<0>は変化しませんでした…", name),
                          false);
    }
    if (!works) {
        EventScreen::Show(Language::LT(kind == Bugs ? u"開発中のゲームのバグ数は|変化しませんでした…"
                                                    : u"残念ながら|効果がありませんでした…"),
                          EventScreen::BadNews);
    } else if (kind == Bugs) {
        EventScreen::Show(Language::LT(u"開発中のゲームのバグ数が|<0>減少しました!!", ChosenPoint),
                          EventScreen::GoodNews);
        EventState::EventActionMode = EventScreen::LoseBugs;
    } else {
        Sounds::SoundPlay(Sounds::Effect, Sounds::GoodNews);
        EventScreen::Show(Language::LT(u"次の開発ﾎﾟｲﾝﾄが出るときに|社員の<0>人が炎を出します!!", ChosenPoint),
                          EventScreen::Idea);
        EventState::EventHyouzyou = EventScreen::Glad;
    }
}

void SoloWork::EndProduction() {
    GaichuUpEnd = 0;
    if (FormX == 0) {
        DevelopmentStart::StartGame();
    } else {
        ModeForm = 0;
    }
    // What a specialist's name is worth comes on top of what the start has set.
    if (SyainSyurui[SyainIndex] != Staffer::Regular) {
        const int32_t specialist = SyainKyuryo[SyainIndex];
        int32_t &expectation = KikakuPara[Project::Expectation],
                &recognition = KikakuPara[Project::Recognition];
        expectation = std::min(expectation + HiringState::GaichuKitai[specialist], 100);
        recognition = std::min(recognition + HiringState::GaichuTimeido[specialist], 100);
    }
    for (int32_t para = 0; para < 5; ++para) {
        KikakuPara[para] += GaichuParaPlus[para];
    }
    InfoState::InfoLock = 0;
}

void SoloWork::EndResult() {
    GaichuUpEnd = InfoState::InfoLock = 0;
    const bool raised = UsesItem() || ChosenSuccessOK == 1;
    KikakuPara[raised ? ChosenMode : int32_t(Project::Bugs)] += ChosenPoint;
    if (UsesItem()) {
        ModeForm = 0;
    } else if (raised) {
        Thank();
    } else {
        Apologize();
    }
}

void SoloWork::Thank() {
    String text = Language::LT(u"チャンスを頂き|ありがとうございました。");
    if (MakesGame()) {
        int32_t& expectation = KikakuPara[Project::Expectation];
        expectation = std::min(expectation + 20, 100);
        text += Language::LT(u"|ゲームの完成が楽しみですね!!");
    } else {
        text += Language::LT(u"|この仕事の完成も早くなりそうですね!!");
    }
    Talk::Answer(SyainIndex, text, 0);
}

void SoloWork::Apologize() {
    static constexpr StringView apologies[] = {
        u"わたしは悪くありません。|わたしの腕が悪いんです…||ごめんなさい。",
        u"もうちょっとだったのですが…|力不足だったようです。ご迷惑をおかけしてごめんなさい…",
        u"す、すみませんでした!!|この後頑張って挽回したいと思います。",
    };
    if (MakesGame()) {
        int32_t& expectation = KikakuPara[Project::Expectation];
        expectation = std::max(expectation - 15, 0);
    }
    Talk::Answer(SyainIndex, Language::LT(apologies[Chance::Rndm(std::ssize(apologies))]), 0);
}

} // namespace game
