/*
 * Offers the booths for the expo with their prices and a small preview, and books the one chosen.
 * StatusY is both the cursor and the Booth value, so it indexes the captions and prices and
 * selects the preview. Choose turns back a company that can't pay before it changes anything;
 * otherwise it records the booth, marks a fan letter if one is due, takes the money and queues the
 * talk after which the expo follows.
 */
#include "game/menus/ExpoBooth.h"

#include "framework/app/TouchOption.h"
#include "game/menus/FollowUps.h"
#include "game/menus/Message.h"
#include "game/menus/Writing.h"
#include "game/sim/Ledger.h"
#include "game/state/Amounts.h"
#include "game/state/EventState.h"
#include "game/state/ScreenNumber.h"
#include "game/view/GameView.h"
#include "game/view/Paint.h"

namespace game {

using namespace pelta;

void ExpoBooth::Key() {
    if (StepY() != 0) {
        // Adding Booths keeps the step up from the first row positive: 0 - 1 + 5 = 4, the
        // celebrity.
        StatusY = (StatusY + StepY() + Booths) % Booths;
    } else if (KeyFlag == GameKey::Select) {
        Choose(StatusY);
    }
}

void ExpoBooth::Choose(int32_t booth) {
    // Staying away costs nothing and leaves the expo's state as it was.
    if (booth == None) {
        return Talk::AddKaiwa(Talk::Say(u"そうですか…せっかくの知名度を上げるチャンスだったのに…/"
                                        u"来年こそは盛大に出展したいですね!!"),
                              ScreenNumber::Office);
    }
    // Money that exactly matches the price is enough. A refusal returns to this same screen, so a
    // cheaper booth can be picked.
    if (CompanyState::Shikin < DexHiyou[booth]) {
        return Message::Tell(Message::NoMoney, ScreenNumber::ExpoBooth);
    }
    DexIndex = booth;
    // The visitor count starts from zero for each booth booked.
    DexGuest = 0;
    ExpectLetter(booth);
    Ledger::Calcu(-DexHiyou[booth], Ledger::Advertising);
    Talk::AddKaiwa(Talk::Say(u"かしこまりました。|さっそく出展ブースの準備を開始します。") + Promise(booth),
                   ScreenNumber::Office);
    TalkState::KaiwaNextAction = FollowUps::OpenExpo;
}

// Fans write about the first visit, and then about the first celebrity.
void ExpoBooth::ExpectLetter(int32_t booth) {
    constexpr int32_t Due = 1, Sent = 2;
    // Both are references into NewsTalk, so assigning to them changes the stored state.
    int16_t &visit = EventState::NewsTalk[News::ExpoLetter],
            &celebrity = EventState::NewsTalk[News::CelebrityLetter];
    // An ordinary booth raises the visit letter from 0 to 1 once. The celebrity letter becomes due
    // only when the visit letter stands at 2, so a celebrity booked while that is still 0 or 1
    // marks neither.
    if (booth != Celebrity && visit == 0) {
        visit = Due;
    } else if (booth == Celebrity && celebrity == 0 && visit == Sent) {
        celebrity = Due;
    }
}

String ExpoBooth::Promise(int32_t booth) {
    switch (booth) {
    case Plain:
        return Talk::Say(u"たくさんの人が来てくれるといいですね!!");
    case PlushToys:
        return Talk::Say(u"/大手ぬいぐるみメーカーに発注しておきましたので、"
                         u"今回は親子連れにもアピールできそうですね!!");
    case Hostesses:
        return Talk::Say(u"/人材派遣会社に優秀なコンパニオンを呼んでもらいました。|"
                         u"マスコミも多くやってきそうですね!!");
    // Only the celebrity gets here, since Choose has already returned for None. The company's name
    // fills the <0>.
    default:
        return Talk::Say(u"/ゲーム好きな有名芸能人が来てくれることになりました!!/"
                         u"話題性十分で日本中に<0>をアピールできそうですね!!",
                         CompanyState::KaishaName);
    }
}

void ExpoBooth::Draw(Graphics& g) {
    // The order must match Booth, whose values index this table.
    static constexpr Table<StringView, Booths> captions{u"出展しない", u"ゲストなし", u"ぬいぐるみを配置",
                                                        u"コンパニオンを配置", u"豪華ゲストを呼ぶ"};
    Paint::DrawWindow(g, 218, 170, 11, u"zorovoz");
    Paint::DrawBox(g, 18, 85, 220, 179);
    Writing::Line(g, Ink::Label, u"ブースの内容", 31, 82);
    Writing::Line(g, Ink::Label, u"費用", 178, 82);
    Writing::Line(g, Ink::Label, u"過去最高の来場者数", 24, 194);
    Writing::Line(g, Ink::Label, Talk::Say(u"<0>人", Amounts::UNI(u"", GameDexSaiko)), 132, 210,
                  Paint::EndsAt);
    // The highlight is painted before the rows so that the text stays on top. Row 2 lies at 93 +
    // 16 * 2 = 125, the same sum as in the loop.
    Writing::Fill(g, Ink::Highlight, 27, 93 + 16 * StatusY, 184, 14);
    for (int32_t booth = None; booth < Booths; ++booth) {
        const int32_t y = 93 + 16 * booth;
        Writing::Box(g, Ink::Text, captions[booth], 31, y, 130, 14);
        // Not going has no price, so that row's column stays empty.
        if (booth != None) {
            Writing::Line(g, Ink::Text, Amounts::YEN(u"万", DexHiyou[booth]), 210, y + 13, Paint::EndsAt);
        }
        GameView::AddTouch(g, GameView::ID_LIST, 27, y, 184, 14, GameView::VALUE_STATUSY | booth,
                           TouchOption::Create(TouchOption::FLAG_MARKER));
    }
    DrawPreview(g);
}

void ExpoBooth::DrawPreview(Graphics& g) {
    // The values are the left edges of the figures in the picture; each is cut out 16 pixels wide
    // and 31 high, from the same height.
    enum Figure { Guide = 148, Hostess = 132, SecondHostess = 164, Guest = 180 }; // in the event's picture
    const auto figure = [&g](Figure who, int32_t x, int32_t y) {
        Paint::DrawImage(g, Pictures::imgEvent, x, y, who, 196, 16, 31);
    };
    const auto plushToy = [&g](int32_t x, int32_t pose) { Paint::DrawHuman(g, x, 181, 40, 23, pose); };
    // The guide stands in the middle at every booth, and the others are placed around her. With a
    // celebrity the five stand 16 pixels apart, from 138 to 202.
    if (StatusY != None) {
        figure(Guide, 170, 181);
    }
    if (StatusY == PlushToys) {
        plushToy(150, 4);
        plushToy(190, 8);
    } else if (StatusY == Hostesses) {
        figure(Hostess, 150, 182);
        figure(SecondHostess, 190, 182);
    } else if (StatusY == Celebrity) {
        plushToy(138, 4);
        figure(Hostess, 154, 182);
        figure(SecondHostess, 186, 182);
        figure(Guest, 202, 182);
    }
}

} // namespace game
