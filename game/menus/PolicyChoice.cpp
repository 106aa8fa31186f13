/*
 * Lists the development policies five to a page and stores the picked one in KikakuHousin. Open
 * fills the shared List and sets the cursor, which is the page in FormX and the row in StatusY;
 * drawing and keys work from these. The arrows are left to PagedList::MoveCursor, told of this
 * screen's own number of rows.
 */
#include "game/menus/PolicyChoice.h"

#include "framework/app/TouchOption.h"
#include "framework/graphics/Graphics.h"
#include "game/menus/PagedList.h"
#include "game/menus/Proposal.h"
#include "game/menus/StaffPaint.h"
#include "game/sim/Talk.h"
#include "game/view/GameView.h"

namespace game {

using namespace pelta;
using Look = StaffPaint;

void PolicyChoice::Open() {
    for (ListMax = 0; ListMax < HousinMax; ++ListMax) {
        List[ListMax] = ListMax;
    }
    FormY = StatusX = 0;
    // The list holds each policy at its own number, so the current one gives the cursor directly:
    // policy 7 is on page 1, row 2.
    FormX = KikakuHousin / Rows;
    StatusY = KikakuHousin % Rows;
    // The old screen has to be kept before ModeForm is overwritten, because Back chooses the sheet
    // by it.
    ModeFormBack = ModeForm;
    ModeForm = Number;
}

void PolicyChoice::Draw(Graphics& g) {
    Look::DrawWindow(g, 218, 170, 11, u"どの方針にしますか");
    Look::DrawBox(g, 18, 85, 220, 179);
    Look::Line(g, Ink::Label, u"開発方針", 31, 82);
    Look::DrawString(g, u"費用", 198, 82, Paint::EndsAt);
    Look::Fill(g, Ink::Highlight, 27, 93 + 16 * StatusY, 184, 14);
    for (int32_t row = 0; row < Rows; ++row) {
        DrawRow(g, row);
    }
    Look::DrawSecretary(g, 190, 188);
    // With 7 policies, rows 2 to 4 of page 1 are empty, and the cursor may stand there without a
    // description.
    if (Chosen() < ListMax) {
        DrawDescription(g, List[Chosen()]);
    }
}

void PolicyChoice::DrawRow(Graphics& g, int32_t row) {
    const int32_t index = row + Rows * FormX, y = 93 + 16 * row;
    const bool filled = index < ListMax;
    // Empty rows take touches too, but without the marker.
    GameView::AddTouch(g, GameView::ID_LIST, 27, y, 184, 14, GameView::VALUE_STATUSY | row,
                       filled ? TouchOption::Create(TouchOption::FLAG_MARKER) : TouchOption());
    if (filled) {
        const int32_t policy = List[index];
        Look::Line(g, Ink::Text, HousinNameOLD[policy], 31, y + 13);
        Look::DrawString(g, pelta::Text(u"+", HousinHiyou[policy], Talk::Say(u"％")), 210, y + 13,
                         Paint::EndsAt);
    }
}

void PolicyChoice::DrawDescription(Graphics& g, int32_t policy) {
    // The text has to be split first, as the two lines below are read from the talk's own buffer.
    Talk::FillPages(Talk::Say(HousinMemo[policy]), 0, 15, 2);
    Look::Centred(g, Ink::Label, TalkState::KaiwaLine[0], 16, 182, 172, 12);
    Look::Centred(g, Ink::Label, TalkState::KaiwaLine[1], 16, 198, 172, 12);
}

void PolicyChoice::Key() {
    PagedList::MoveCursor(Rows);
    switch (KeyFlag) {
    case GameKey::Back:
        return Back();
    case GameKey::Select:
        // Select on an empty row does nothing, and the screen stays open.
        if (Chosen() < ListMax) {
            KikakuHousin = List[Chosen()];
            Back();
        }
        break;
    }
}

// Each way in that isn't the sheet for a new game counts as the one for a sequel.
void PolicyChoice::Back() {
    Proposal::Return(ModeFormBack == Proposal::NewGame ? Proposal::NewGame : Proposal::Sequel,
                     Proposal::Policy);
}

} // namespace game
