/*
 * Shows an event's picture and unrolls its text page by page, then carries out what the event
 * leads to. Step advances EventTextTime, which governs both how much text Draw uncovers and when
 * Key accepts Select. Key turns pages until the last one, where End books the money, lets FollowUp
 * choose the next screen and clears the event's state. A pending change in fans is then shown
 * before that screen.
 */
#include "game/menus/EventWindow.h"

#include "game/media/Sounds.h"
#include "game/menus/FanChange.h"
#include "game/menus/FollowUps.h"
#include "game/menus/Writing.h"
#include "game/office/Layout.h"
#include "game/sim/EventScreen.h"
#include "game/sim/Ledger.h"
#include "game/state/GrowthState.h"
#include "game/state/InfoState.h"
#include "game/state/ProjectState.h"
#include "game/state/ScreenNumber.h"
#include "game/view/GameView.h"

namespace game {

using namespace pelta;

void EventWindow::Key() {
    if (StepX() != 0) {
        if (Asks()) {
            // The answer flips between 0 and 1, so left and right do the same. Asks keeps -1,
            // which means no question, from being touched.
            EventYesNo = (EventYesNo + 1) % 2;
        }
    } else if (KeyFlag == GameKey::Select && EventTextTime >= 17) { // the text can be read by now
        // Pages count from 0: seven lines give (7 - 1) / 3 = 2, so the third page is the last.
        if (OnLastPage()) {
            End();
        } else {
            TurnPage();
        }
        IgnoreHeldKey();
    }
}

void EventWindow::TurnPage() {
    // Starting the time again makes the new page unroll from the top and brings back the wait
    // before Select counts.
    EventTextTime = 0;
    ++KaiwaPage;
}

void EventWindow::End() {
    EventStringCenter = KaiwaPage = 0;
    // The amount is cleared once it is booked, so a later event can't book it a second time.
    if (EventNextShikin != 0) {
        Ledger::Calcu(EventNextShikin, EventNextShikinMode);
        EventNextShikin = 0;
    }
    // This must come before the resets below, because it reads EventActionMode, and Move reads
    // EventYesNo.
    FollowUp();
    EventActionMode = 0;
    EventYesNo = -1;
    EventHyouzyou = 0;
    if (FanChange::IsPending()) {
        // ModeForm is passed as the follow-up left it, so the fan screen knows where to go when it
        // closes.
        FanChange::Open(ModeForm);
    }
}

void EventWindow::FollowUp() {
    switch (EventActionMode) {
    case 0:
        ModeForm = EventModoriForm;
        return;
    case EventScreen::OfferMove:
        return Move();
    case EventScreen::Congratulate:
        return Talk::AddKaiwa(Talk::Say(u"殿堂入りおめでとうございます。発売が楽しみですね。|"
                                        u"これでこのゲームの続編も開発可能になりました。"),
                              ScreenNumber::Office);
    case EventScreen::LeaveLicence:
        Pictures::ShowEvent(EventScreen::Meeting);
        ModeForm = ScreenNumber::ConsoleDetails;
        return;
    case EventScreen::LightsOn:
        EventCall[Past::PowerFailure] = 0;
        ModeForm = ScreenNumber::Office;
        return;
    case EventScreen::LosePoints:
        ProjectState::KikakuPara[GrowthState::ChosenMode] -= GrowthState::ChosenPoint;
        InfoState::InfoLock = 0;
        ModeForm = EventModoriForm;
        return;
    case EventScreen::LoseBugs:
        ProjectState::KikakuPara[Project::Bugs] -= GrowthState::ChosenPoint;
        ModeForm = EventModoriForm;
        return;
    }
}

void EventWindow::Move() {
    ModeForm = ScreenNumber::Office;
    // Only 0 means yes. The office screen is already set above, so a refusal needs nothing more.
    if (EventYesNo != 0) {
        return;
    }
    int32_t& office = CompanyState::KaishaOffice;
    // The price is looked up under the old office, so this has to stay ahead of the next line,
    // which changes KaishaOffice through the reference.
    Ledger::Calcu(-OfficeState::OfficeHikkosiHiyou[office], Ledger::Others);
    office = (office + 1) % 3;
    Pictures::ShowOffice(office);
    Sounds::SoundPlay(Sounds::Music, Sounds::OfficeTune);
    Layout::CallHikkosi(office);
    Talk::AddKaiwa(Talk::Say(u"新しい事務所に引っ越しました。"), ScreenNumber::Office);
    KaiwaNextAction = FollowUps::TellOfLargerOffice;
}

// A question with a short text shows it at once.
void EventWindow::Step() {
    // Up to six lines count as short. One step of 50 passes both the 17 that Key waits for and the
    // 49 pixels of the text box.
    const bool atOnce = EventYesNo >= 0 && KaiwaMax <= 2 * PageLines;
    EventTextTime += atOnce ? 50 : 1;
}

void EventWindow::Draw(Graphics& g) {
    Paint::DrawWindow(g, 218, 170, 11, u"イベント");
    Paint::DrawEvent(g, 20, 72, EventGraphic);
    // The clip opens by two pixels a step: 34 at step 17, when Select begins to work, and the full
    // 49 from step 25.
    g.PushClip(20, 158, 200, float(std::min(2 * EventTextTime, 49)));
    g.SetColor(Graphics::WHITE);
    Paint::FillRect(g, 20, 158, 200, 49);
    DrawText(g);
    g.PopClip();
    if (Asks()) {
        Writing::YesNo(g, EventYesNo, 191, GameView::VALUE_EVENTYESNO);
    } else {
        DrawPageMark(g);
        GameView::AddTouch(GameView::ID_KEYCLICK);
    }
}

void EventWindow::DrawText(Graphics& g) {
    int32_t width = 0;
    for (int32_t line = 0; line < PageLines; ++line) {
        width = std::max(width, g.StringWidth(Line(line)));
    }
    const bool centred = EventStringCenter == 1;
    // Centred text has every line centred on 120. Otherwise the lines share a left edge, placed so
    // that the longest is centred: a width of 100 starts at 120 - 50 = 70.
    const int32_t x = centred ? 120 : 120 - width / 2, side = centred ? Paint::CentredAt : Paint::BeginsAt;
    for (int32_t line = 0; line < PageLines; ++line) {
        const int32_t y = 172 + 16 * line;
        // The shadow is drawn first and one pixel lower, so the text proper covers it.
        g.SetColor(Ink::SpeechShadow);
        Paint::DrawString(g, Line(line), x, y + 1, side);
        g.SetColor(Ink::Speech);
        Paint::DrawString(g, Line(line), x, y, side);
    }
}

void EventWindow::DrawPageMark(Graphics& g) {
    // The mark appears from step 17, just when Select is accepted, and blinks three frames on and
    // three off.
    if (EventTextTime > 16 && KeyAnimeT / 3 % 2 == 0) {
        Paint::DrawImage(g, Pictures::imgMain, 208, 209, 60, 0, 6, 3); // below the text's box, which is full
    }
}

} // namespace game
