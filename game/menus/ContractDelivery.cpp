/*
 * Settles a finished contract and shows the handover. The project remembers its contract by the
 * slot KikakuZyuchu, and ZyuchuAnken turns that slot into the job whose name and client are drawn.
 * Drawing only reads this state. Select pays out once, frees the slot, closes the project and goes
 * back to the office, in that order.
 */
#include "game/menus/ContractDelivery.h"

#include <algorithm>

#include "game/menus/Writing.h"
#include "game/sim/Ledger.h"
#include "game/sim/ProjectEnd.h"
#include "game/sim/Talk.h"
#include "game/state/Amounts.h"
#include "game/state/GenreState.h"
#include "game/state/ScreenNumber.h"
#include "game/state/StaffState.h"
#include "game/view/Paint.h"

namespace game {

using namespace pelta;

void ContractDelivery::Key() {
    if (KeyFlag != GameKey::Select) {
        return;
    }
    GenreState::ZyanruNaiyoNextCheck = 1;
    // Data beyond KaishaDataMax is lost, although DrawReward() still shows the whole of FormTime.
    CompanyState::KaishaData = std::min(CompanyState::KaishaData + FormTime, CompanyState::KaishaDataMax);
    // The fee and the slot are both looked up through the project's KikakuZyuchu, so they are
    // dealt with before the project is closed.
    Ledger::Calcu(ZyuchuHousyu[KikakuZyuchu], Ledger::Contracts);
    ZyuchuEnabled[KikakuZyuchu] = JobOffer::None;
    ProjectEnd::Close();
    ModeForm = ScreenNumber::Office;
}

void ContractDelivery::Draw(Graphics& g) {
    const int32_t job = ZyuchuAnken[KikakuZyuchu];
    Paint::DrawWindow(g, 218, 150, 11, Talk::Say(u"<0> 納品完了", AnkenName[job]));
    DrawMeeting(g, job);
    DrawReward(g);
    Writing::Button(g, u"受け取る", 88, 186, 64);
}

// The secretary and the president with the client.
void ContractDelivery::DrawMeeting(Graphics& g, int32_t job) {
    constexpr int32_t FromLeft = 4, FromRight = 8, y = 138;
    // Changes between 0 and 1 every 7 counts. The president gets 1 - step, so he moves opposite to
    // the other two.
    const int32_t step = KeyAnimeT / 7 % 2;
    Paint::DrawImage(g, Pictures::imgEvent, 20, 82, 0, 30, 201, 79);
    Paint::DrawImage(g, Pictures::imgEvent, 20, 82, 0, 0, 201, 1);
    g.PushClip(20, 83, 199, 77);
    Paint::DrawHuman(g, 58, y, 10, 15, FromLeft + step);
    Paint::DrawHuman(g, 82, y, StaffState::SyainFaceG[0], StaffState::SyainBodyG[0], FromLeft + 1 - step);
    Paint::DrawHuman(g, 143, y, AnkenFace[job], AnkenBody[job], FromRight + step);
    g.PopClip();
}

void ContractDelivery::DrawReward(Graphics& g) {
    constexpr int32_t Navy = int32_t(0xFF000080), OnPlate = int32_t(0xFFE4EDFC);
    Writing::Line(g, Navy, Talk::Say(u"研究データが <0>ふえました", FormTime), 120, 178, Paint::CentredAt);
    Paint::DrawImage(g, Pictures::imgEvent, 40, 92, 0, 109, 165, 18);
    Writing::Line(g, Navy, Text(u"+", Amounts::YEN(u"万円", ZyuchuHousyu[KikakuZyuchu])), 192, 107,
                  Paint::EndsAt);
    Writing::Line(g, OnPlate, u"報酬", 69, 107, Paint::CentredAt);
}

} // namespace game
