/*
 * Takes applicants into the company, and lists who can do a piece of a game. Hire gives the
 * newcomer a desk, sends the figure there, takes the name off KoyoList and answers with a random
 * greeting. OfferWork uses the same KoyoList for another purpose: it starts it afresh with
 * employees and outsiders who suit the role, so applicants that were in it are gone.
 */
#include "game/sim/Hiring.h"

#include "framework/core/StringUtil.h"
#include "framework/text/Language.h"
#include "game/office/People.h"
#include "game/sim/Chance.h"
#include "game/sim/Talk.h"
#include "game/state/FlowState.h"
#include "game/state/GameState.h"
#include "game/state/OfficeState.h"

using namespace pelta;

namespace game {

void Hiring::Hire(int32_t syain) {
    static constexpr StringView greetings[] = {
        u"よろしくお願いします。がんばって働きます!!",
        u"わぁ、夢にまでみた<0>で働けるとは!!/頑張りますので、よろしくお願いします。",
        u"やったぁ!!ふつつかものですが、よろしくお願いします。",
        u"ありがとうございます。私が来たからには大船に乗ったつもりでいてください。",
        u"<0>に骨をうずめる覚悟ですので、よろしくお願いします。",
    };
    // This comes before any other change, so a refusal leaves desks, list and talk as they were.
    if (!People::BringIn(syain)) {
        return;
    }
    const int32_t desk = FreeDesk(), human = PeopleState::HumanIndex;
    OfficeState::DeskSyain[desk] = syain;
    SyainMyDesk[syain] = desk;
    PeopleState::HumanGoalPoint[human] = desk;
    PeopleState::HumanMeetMode[human] = Errand::ToDesk;

    const StringView greeting = greetings[Chance::Rndm(std::ssize(greetings))];
    TakeOffList(syain);
    int32_t back = 0;
    // The newcomer is already off the list here, so the count is that of the others.
    if (KoyoListMax >= 1) {
        StatusX = StatusY = FormY = 0;
        FormPageNow = StaffPurpose::Hire;
        back = ScreenNumber::Applicants; // the others still wait for an answer
    }
    Talk::Answer(syain, StringUtil::Replace(Language::LT(greeting), KaishaName), back);
}

int32_t Hiring::FreeDesk() {
    for (int32_t desk = 0; desk < KaishaZisyaMax; ++desk) {
        if (OfficeState::DeskSyain[desk] == -1) {
            return desk;
        }
    }
    return 0;
}

void Hiring::TakeOffList(int32_t syain) {
    const auto end = KoyoList.begin() + KoyoListMax;
    // The rest moves up in its old order, and the new end gives the count. Entries from
    // KoyoListMax on are leftovers and mustn't be read.
    KoyoListMax = int32_t(std::remove(KoyoList.begin(), end, syain) - KoyoList.begin());
}

void Hiring::OfferWork(StaffPurpose::Purpose role) {
    // Jobs and kinds of specialists come in the same order.
    const int32_t job = role - StaffPurpose::Planner + 1;
    // Planner gives job 1 and the kind Writer; the next role gives job 2 and the kind after
    // Writer.
    const int32_t kind = role - StaffPurpose::Planner + Staffer::Writer;
    KoyoListMax = 0;
    // Seat 0 is left out, and a negative entry is an empty seat.
    for (int32_t seat = 1; seat < KaishaZisyaMax; ++seat) {
        const int32_t syain = ZisyaSyain[seat];
        if (syain >= 0 && SyainJobLevel[syain][job] >= 1) {
            KoyoList[KoyoListMax++] = syain;
            SyainHiyou[syain] = 0;
        }
    }
    for (int32_t syain = 0; syain < SyainMax; ++syain) {
        const int32_t id = SyainPoint[syain];
        const bool famous = id == 74 || id == 80 || id == 86; // they don't work for beginners
        // An outsider's SyainSpeed is held against the office: somebody with 2 is offered only
        // once KaishaOffice is 2.
        if (SyainSyurui[syain] == kind && SyainSpeed[syain] <= KaishaOffice &&
            (!famous || GameState::GameMax >= 2)) {
            KoyoList[KoyoListMax++] = syain;
            SyainHiyou[syain] = GaichuHiyou[SyainKyuryo[syain]];
        }
    }
    StatusX = StatusY = FormY = 0;
    FormPageNow = role;
    FlowState::ModeForm = ScreenNumber::StaffChoice;
}

} // namespace game
