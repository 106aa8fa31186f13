/*
 * Pages through the offered contracts one by one and lets the company accept the one shown.
 * StatusX is the place in List, and List gives the contract's slot. Accepting marks that slot as
 * taken, sets up the project fields for the work and ends in a talk that leads to the office.
 * While another project runs, the talk only says so and nothing changes.
 */
#include "game/menus/ContractDetail.h"

#include "framework/text/TextLayout.h"
#include "game/menus/ContractTerms.h"
#include "game/menus/PageArrows.h"
#include "game/menus/Writing.h"
#include "game/sim/Talk.h"
#include "game/state/ClockState.h"
#include "game/state/CompanyState.h"
#include "game/state/InfoState.h"
#include "game/state/ScreenNumber.h"
#include "game/view/Paint.h"

namespace game {

using namespace pelta;

void ContractDetail::Key() {
    PageArrows::Turn(StatusX, ListMax);
    if (KeyFlag == GameKey::Back) {
        ModeForm = ScreenNumber::ContractList;
    } else if (KeyFlag == GameKey::Select) {
        Accept();
    }
}

void ContractDetail::Accept() {
    if (KikakuSigotoNow > 0) {
        return Talk::AddKaiwa(Talk::Say(u"現在他のプロジェクトが進行しています。"), ScreenNumber::Office);
    }
    // The slot is kept in ZyuchuIndex because BeginWork() and the talk below read it from there.
    // It has to be set before both.
    ZyuchuIndex = Offer();
    ZyuchuEnabled[ZyuchuIndex] = JobOffer::Taken;
    BeginWork();
    Talk::AddKaiwa(Talk::Say(u"<0>を受注しました。納期は<1>週後です。", AnkenName[ZyuchuAnken[ZyuchuIndex]],
                             ZyuchuSimekiri[ZyuchuIndex]),
                   ScreenNumber::Office);
}

void ContractDetail::BeginWork() {
    KikakuMode = Project::Contract;
    KikakuZyuchu = ZyuchuIndex;
    KikakuSeries = -1;
    // Progress starts at 1, not 0, as Accept() takes any value above 0 for a project in progress.
    KikakuSigotoNow = 1;
    KikakuSigotoMax = 5000;
    KikakuStopTime = 0;
    KikakuPara.Fill(0);
    KikakuItemTimeP.Fill(0);
    KikakuStartDay = ClockState::TimeDay;
    KikakuProject = CompanyState::KaishaProjectMax;
    InfoState::InfoIndex = InfoState::ProjectIndex;
}

void ContractDetail::Draw(Graphics& g) {
    const int32_t job = ZyuchuAnken[Offer()];
    // StatusX counts from 0 and the title from 1: the first of three offers reads 1/3.
    Paint::DrawWindow(g, 218, 170, 11, Text(Talk::Say(u"受注開発-詳細 "), StatusX + 1, u"/", ListMax));
    Paint::DrawBox(g, 18, 88, 220, 152);
    PageArrows::Draw(g, 30, 206, 50, ListMax == 1);
    DrawRequest(g, job);
    ContractTerms::Draw(g, Offer(), 160);
    Writing::Button(g, u"受注決定", 88, 196, 64);
}

void ContractDetail::DrawRequest(Graphics& g, int32_t job) {
    constexpr int32_t Request = int32_t(0xFF1E46AA);
    Writing::Line(g, Ink::Text, AnkenName[job], 120, 83, Paint::CentredAt);
    TextLayout::Draw(g, AnkenMemo[job], 28, 98, 185, 50, Request, 4, 0);
    g.PushClip(0, 66, 240, 22); // the client looks over the edge of the box
    Paint::DrawHuman(g, 190, 66, AnkenFace[job], AnkenBody[job], 8);
    g.PopClip();
}

} // namespace game
