/*
 * Lists the offered contracts, five rows at a time, and shows the terms of the one under the
 * cursor. Moving scrolls the list; Select hands the chosen place over in StatusX, from which the
 * detail screen finds the same contract.
 */
#include "game/menus/ContractList.h"

#include "game/menus/ContractTerms.h"
#include "game/menus/Writing.h"
#include "game/state/Amounts.h"
#include "game/state/ScreenNumber.h"
#include "game/view/Paint.h"

namespace game {

using namespace pelta;

void ContractList::Key() {
    if (StepY() != 0) {
        // Up and down win over Select when both come at once. With an empty list Select does
        // nothing, since no place lies below ListMax.
        Move(StepY(), ListMax, ShownOffers);
    } else if (KeyFlag == GameKey::Select && Chosen() < ListMax) {
        StatusX = Chosen();
        ModeForm = ScreenNumber::ContractDetail;
    }
}

void ContractList::Draw(Graphics& g) {
    Paint::DrawWindow(g, 218, 170, 11, u"受注開発");
    Paint::DrawBox(g, 18, 85, 220, 179);
    DrawBar(g, 220, 86, ListMax, ShownOffers);
    Writing::Fill(g, Ink::Highlight, 27, 93 + RowHeight * StatusY, 186, 14);
    Writing::Line(g, Ink::Label, u"仕事内容", 31, 82);
    Writing::Line(g, Ink::Label, u"報酬", 209, 82, Paint::EndsAt);
    for (int32_t row = 0; row < ShownOffers; ++row) {
        DrawOffer(g, row);
    }
    if (Chosen() < ListMax) {
        ContractTerms::Draw(g, List[Chosen()], 182);
    }
}

void ContractList::DrawOffer(Graphics& g, int32_t row) {
    constexpr int32_t Name = int32_t(0xFF46325A);
    const int32_t y = 93 + RowHeight * row;
    // FormY is the first place shown: with FormY 2, row 1 shows List[3]. Rows past the end stay
    // without text but still go through AddRow().
    if (FormY + row < ListMax) {
        const int32_t offer = List[FormY + row];
        Writing::Line(g, Name, AnkenName[ZyuchuAnken[offer]], 31, y + 13);
        Writing::Line(g, Name, Amounts::YEN(u"万", ZyuchuHousyu[offer]), 209, y + 13, Paint::EndsAt);
    }
    AddRow(g, row, ListMax, y, 186);
}

} // namespace game
