/*
 * Plays the market's news: a console's launch or the awards on a stage, the invitation to the
 * expo, and the notice that a console is ending. EventSuzi2 picks what the stage shows and
 * EventSuzi is the row of the console, so they have to be set before OpenStage or AnnounceEnd
 * runs. The texts go to Talk as conversations, and HelpTalk remembers which explanations the
 * player has had.
 */
#include "game/sim/MarketEvents.h"

#include "game/sim/Awards.h"
#include "game/sim/ConsoleMarket.h"
#include "game/sim/EventScreen.h"
#include "game/sim/Talk.h"
#include "game/state/ClockState.h"
#include "game/state/ExpoState.h"
#include "game/state/ScreenNumber.h"

using namespace pelta;

namespace game {

void MarketEvents::OpenStage() {
    FormTime = HardHappyouMode = HardHappyouOpen = HardHappyouHand = 0;
    AwardState::DexPanelMode = AwardState::DexPanelTime = 0;
    HardHappyouMemo = Talk::Say(u"みなさん、こんにちは");
    ExpoState::DexIndex = EventSuzi2; // what the stage shows
    if (EventSuzi2 == 1) {
        Awards::Hold();
    } else {
        PresentConsole();
    }
}

void MarketEvents::PresentConsole() {
    // Comes first because the lines below use HardIndex as their row. It stays on the new console
    // afterwards.
    HardIndex = EventSuzi;
    HardEnabled[HardIndex] = MarketStage::OnSale;
    HardDay[HardIndex] = ClockState::TimeDay;
    Talk::AddKaiwa(Talk::Say(u"なんと、|<0>社が新しいハードを発表するという情報が入ってきました。/"
                             u"さっそく発表会場に足を運んでみましょう!!",
                             ConsoleMarket::MakerName(HardMaker[HardIndex])),
                   ScreenNumber::Office);
    TalkState::KaiwaNextAction = FollowUp::OpenStage;
}

void MarketEvents::InviteToExpo() {
    ExpoState::GameDexHuman = 0;
    StatusY = 0;
    EventScreen::SetPicture(EventScreen::Expo);
    // Read before the flag is set below, or even the first invitation would get the text for later
    // years.
    const bool first = HelpTalk[Advice::Expo] == 0;
    HelpTalk[Advice::Expo] = 1;
    Talk::AddKaiwa(
        first ? Talk::Say(u"zorovoz事務局からブース出展の要請がきました!!/"
                          u"毎年zorovozには日本中の会社が出展して、自社製品をアピールしています。/"
                          u"わが社もいよいよ初出展をして、売上を倍増させるチャンスですね!!")
              : Talk::Say(
                    u"今年もzorovozの開催時期がやってまいりました。/会社を世の中にアピールする良い機会です。|"
                    u"出展いたしますか？"),
        ScreenNumber::ExpoBooth);
}

void MarketEvents::AnnounceEnd() {
    String text = Talk::Say(u"ただ今入った情報によると、|<0>の販売が３ヶ月後をめどに終了するようです。",
                            HardName[EventSuzi]);
    // The warning about development comes once; later notices have just the first sentence.
    if (HelpTalk[Advice::EndOfConsole] == 0) {
        HelpTalk[Advice::EndOfConsole] = 1;
        text += Talk::Say(u"/販売が終了したハードはゲームの開発ができなくなりますのでご注意下さい。");
    }
    Talk::AddKaiwa(text, ScreenNumber::Office);
}

} // namespace game
