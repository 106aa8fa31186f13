/*
 * Reveals the reviewers' points one after another, then the total, and settles what the release
 * brings. Step moves FormTime on once in two calls, and Draw shows spinning digits, points or the
 * total according to it. Key waits for FormUnload, counts the release and then branches: from
 * CrossDendo on the game enters the hall of fame, below that the result gets a comment. FormTime
 * and FormTime2 aren't reset here, so they have to be back at 0 when the screen opens.
 */
#include "game/menus/MagazineReview.h"

#include "framework/text/TextLayout.h"
#include "game/media/Sounds.h"
#include "game/menus/Ink.h"
#include "game/sim/EventScreen.h"
#include "game/sim/Talk.h"
#include "game/state/ClockState.h"
#include "game/state/CompanyState.h"
#include "game/state/ProjectState.h"
#include "game/state/ScreenNumber.h"
#include "game/view/GameView.h"
#include "game/view/Paint.h"

namespace game {

using namespace pelta;

// Reviewer 3 decides at 17 + 18 * 3 = 71, and the total follows ten steps later. More reviewers or
// a slower pace would need both numbers raised.
constexpr int32_t TotalAt = 81, DoneAt = 88; // steps of two frames

void MagazineReview::Key() {
    if (KeyFlag != GameKey::Select || FormUnload != 1) {
        return;
    }
    // CountRelease adds to running totals, so the press first takes away its own condition.
    FormUnload = 0;
    CountRelease();
    if (Total() >= CrossDendo) {
        EnterHallOfFame();
    } else {
        Comment();
    }
}

void MagazineReview::CountRelease() {
    // The increment stands first in the condition, so GameMax goes up whatever the rest yields.
    if (++GameMax == GameEnabled.size() && EventState::HelpTalk[Advice::OldGames] == 0) {
        EventState::HelpTalk[Advice::OldGames] = 1;
    }
    EventState::EventCall[Past::LastRelease] = ClockState::TimeDay;
    EventState::EventCall[Past::Reminders] = 0;
    for (int32_t direction = 0; direction < 8; ++direction) {
        CompanyState::KaishaHoukouData[direction] += CompanyState::HoukouPoint[direction];
    }
}

void MagazineReview::EnterHallOfFame() {
    ++CompanyState::KaishaDendou;
    EventScreen::Show(Talk::Say(u"殿堂入りを果たしました!!|大きな売上の伸びが|期待できますね!!"),
                      EventScreen::GoodNews);
    EventState::EventActionMode = EventScreen::Congratulate;
}

void MagazineReview::Comment() {
    struct Words {
        int32_t Most;
        StringView Text;
    };
    static constexpr Words words[] = {
        {10, u"低い点数でした…|次こそはもっと点数が高いゲームになるように頑張りましょう。"},
        {16, u"ちょっと低い点数ですが…|もしかしたらユーザーは買ってくれるかもしれません。/"
             u"売れることを願いましょう!!"},
        {20, u"低い点数ですが…|まあ雑誌の評価ですから、あまり気にせず販売を待ちましょう!!"},
        {24, u"もう一歩でしたね、|宣伝の具合によっては良く売れるかもしれません!!"},
        {28, u"なかなかな点数ですね!!|はたしてどのくらい売れるか楽しみです。"},
        {30, u"かなり高得点でしたね!!|次の作品こそは殿堂入りを狙いましょう。"},
        {31, u"あと一歩で殿堂入りでしたね!!|これだけの点数だと売上にも期待が持てそうです。"},
    };
    // MainMenu::PrepareProposal sets -1 for a game without a series. A sequel that gets here ends
    // its series, whatever its total.
    const bool sequel = ProjectState::KikakuSeries != -1;
    // Takes the first row whose Most isn't below the total: 16 finds the second row, 17 the third.
    // The rows must stay sorted by Most. A total above 31 would find none, so CrossDendo may be 32
    // at most.
    const StringView text =
        sequel ? u"殿堂入りできませんでした…|これでこのシリーズは今回で終了となってしまいます……"
               : std::ranges::lower_bound(words, Total(), {}, &Words::Most)->Text;
    Talk::AddKaiwa(Talk::Say(text), ScreenNumber::Office);
}

void MagazineReview::Step() {
    // Reveal runs only when FormTime has moved. On the calls between, the same step would match
    // again and repeat its sound.
    if (++frame_ % 2 == 0) {
        ++FormTime;
        Reveal();
    }
    if (FormTime >= TotalAt) {
        // This counts on each call and not on every second one, so the total is in place after
        // six.
        FormTime2 = std::min(FormTime2 + 1, 6);
    }
    FormUnload = FormTime >= DoneAt;
}

void MagazineReview::Reveal() {
    for (int32_t reviewer = 0; reviewer < CrossTen.size(); ++reviewer) {
        // NextInt(10) gives 0 to 9, so the spinning points run from 1 to 10. They are rolled for
        // decided reviewers too, but no longer drawn.
        spinning_[reviewer] = dice_.NextInt(10) + 1;
        if (FormTime == RevealTime(reviewer)) {
            Sounds::SoundPlay(Sounds::Effect, CrossTen[reviewer] >= 8 ? Sounds::Good : Sounds::Tick);
        }
    }
    if (FormTime == TotalAt) {
        Sounds::SoundPlay(Sounds::Effect, Sounds::Good);
    }
}

void MagazineReview::Draw(Graphics& g) {
    Paint::DrawWindow(g, 220, 170, 11, u"雑誌レビュー");
    Paint::DrawBox(g, 12, 65, 227, 196);
    Paint::DrawImage(g, Pictures::imgEvent, 16, 70, 0, 0, 207, 122);
    g.SetColor(250, 250, 250);
    g.DrawText(GameTitle[GameIndex], 52, 82, 105, Graphics::ANCHOR_MIDDLE);
    for (int32_t reviewer = 0; reviewer < CrossTen.size(); ++reviewer) {
        DrawReviewer(g, reviewer);
    }
    if (FormTime >= TotalAt) {
        DrawTotal(g);
        DrawHonour(g, GameIndex, 162, 75);
        // The touch area comes with the total at step 81, yet Key does nothing before Step sets
        // FormUnload at 88.
        GameView::AddTouch(GameView::ID_KEYCLICK);
    }
    if (FormUnload == 1 && FormTime / 2 % 2 == 0) {
        Paint::DrawImage(g, Pictures::imgMain, 196, 205, 82, 0, 8, 4);
    }
}

// The digits lie side by side, ten pixels each: 8 starts at 131 + 80 = 211. Only 0 to 9 fit, so
// callers split larger numbers.
static void DrawDigit(Graphics& g, int32_t digit, int32_t x, int32_t y) {
    Paint::DrawImage(g, Pictures::imgMain, x, y, 131 + 10 * digit, 30, 10, 11);
}

void MagazineReview::DrawReviewer(Graphics& g, int32_t reviewer) {
    // Indexed by reviewer, so it needs a row for each entry of CrossTen.
    static constexpr struct { int32_t Face, Body; } people[] = {{4, 0}, {7, 8}, {29, 2}, {22, 7}};
    const int32_t y = 114 + 24 * reviewer, revealed = RevealTime(reviewer);
    const int32_t color = Graphics::GetColorOfRGB(72, 72, 72);
    // Reviewer 0 says nothing up to step 6, hesitates from 7 to 16 and gives the verdict from 17
    // on. The points spin until then.
    const bool decided = FormTime >= revealed;
    g.SetColor(color);
    if (decided) {
        TextLayout::Draw(g, CrossText[reviewer], 52, float(y - 12), 140, 12, color, 0,
                         Graphics::ANCHOR_MIDDLE);
    } else if (FormTime >= revealed - 10) {
        Paint::DrawString(g, u"うーむ", 52, y);
    }
    g.PushClip(24, float(y - 19), 16, 20);
    Paint::DrawHuman(g, 24, y - 19, At(people, reviewer).Face, At(people, reviewer).Body, 4);
    g.PopClip();
    const int32_t points = decided ? CrossTen[reviewer] : spinning_[reviewer];
    if (points == 10) {
        DrawDigit(g, 1, 197, y - 11);
        DrawDigit(g, 0, 206, y - 11);
    } else {
        DrawDigit(g, points, 202, y - 11);
    }
}

void MagazineReview::DrawTotal(Graphics& g) {
    constexpr int32_t Middle = 108; // of the gap between the words
    g.PushClip(Middle - 10, 199, 20, 11);
    // FormTime2 ends at 6, which makes y 187 + 12 = 199, the top of the clip. What is still above
    // it stays hidden.
    const int32_t y = 187 + 2 * FormTime2; // the digits slide down into their place
    if (Total() >= 10) {
        DrawDigit(g, Total() / 10, Middle - 10, y);
        DrawDigit(g, Total() % 10, Middle, y);
    } else {
        DrawDigit(g, Total(), Middle - 5, y);
    }
    g.PopClip();
    g.SetColor(72, 72, 72);
    const String text = Talk::Say(u"合計　　点でした");
    if (Language::Japanese()) {
        Paint::DrawString(g, text, 120, 210, Paint::CentredAt);
    } else { // the digits stand in the gap after the first word
        // A failed search gives npos, which min turns into the length, so substr returns an empty
        // piece instead of throwing. For "Total  points" gap is 5 and rest is 7.
        const size_t gap = std::min(text.find(u' '), text.size()),
                     rest = std::min(text.find_first_not_of(u' ', gap), text.size());
        g.DrawString(text.substr(0, gap), 95, 204, Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_MIDDLE);
        g.DrawString(text.substr(rest), 120, 204, Graphics::ANCHOR_MIDDLE);
    }
}

void MagazineReview::DrawHonour(Graphics& g, int32_t game, int32_t x, int32_t y) {
    constexpr int32_t Gold = 36;
    // Goes by the game passed in and not by GameIndex. From 36 on the medal comes from column 208,
    // below that from 187.
    if (GameCrossTen[game] >= CrossDendo) {
        Paint::DrawImage(g, Pictures::imgMain, x, y, 67, 161, 54, 14);
        Paint::DrawImage(g, Pictures::imgMain, x + 16, y - 16, GameCrossTen[game] >= Gold ? 208 : 187, 148,
                         21, 15);
    }
}

} // namespace game
