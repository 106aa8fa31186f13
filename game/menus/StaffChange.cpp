/*
 * Handles hiring and dismissal as pages of StaffChoice, which calls the Offer functions to paint
 * and the others on keys. Hire either takes the applicant on or, with all seats taken, remembers
 * them in KoyoSyainIndex, sets KaikoMode to 1 and opens the dismissal page. EndDismissal reads
 * that mode to decide whether to return to the applicants or to close. The list of applicants in
 * KoyoList has to survive this detour, which is why the dismissal page goes by seats in List.
 */
#include "game/menus/StaffChange.h"

#include <algorithm>

#include "framework/graphics/Graphics.h"
#include "framework/text/Language.h"
#include "game/menus/Message.h"
#include "game/sim/Hiring.h"
#include "game/sim/Ledger.h"
#include "game/sim/Talk.h"
#include "game/state/Amounts.h"

namespace game {

using namespace pelta;

// A negative entry is an empty seat. Seat 0 counts too, unlike in StaffChoice::ListSeats.
int32_t StaffChange::TakenSeats() {
    const auto seats = std::span(ZisyaSyain.begin(), size_t(KaishaZisyaMax));
    return int32_t(std::ranges::count_if(seats, [](int32_t syain) { return syain >= 0; }));
}

void StaffChange::OfferDismissal(Graphics& g, int32_t syain) {
    static constexpr StringView pleas[] = {
        u"せ、生活がかかってるんです…",    u"そうですか…私は用済みですか…", u"覚悟はできています…けど…",
        u"解雇を再考すると良いと思います", u"ちょ、ちょっと待って下さい…",  u"まだやりたい仕事があるんです!!",
    };
    // The plea depends on the person's number, so the same person keeps the same words: number 8
    // gets the third of the six.
    DrawLine(g, Ink::Label, pleas[syain % std::ssize(pleas)]);
    DrawChoice(g, u"解雇する", Ink::Less);
}

void StaffChange::Dismiss() {
    // The president's seat is in the count, so 2 means that a single employee is left.
    if (TakenSeats() <= 2) {
        return Message::Tell(Message::LastEmployee, Number);
    }
    Message::Ask(Message::Dismiss, Number, 1);
}

void StaffChange::EndDismissal() {
    if (KaikoMode != 1) {
        return Close();
    }
    const auto end = KoyoList.begin() + KoyoListMax;
    const auto applicant = std::find(KoyoList.begin(), end, KoyoSyainIndex);
    BackToApplicants();
    // Has to come after BackToApplicants, because Open puts StatusX back to 0. The card of the
    // applicant in question is shown again, or the first one if they are no longer listed.
    StatusX = applicant == end ? 0 : int32_t(applicant - KoyoList.begin());
}

void StaffChange::OfferJob(Graphics& g, int32_t syain) {
    DrawProfile(g, SyainMemo[syain]);
    DrawOffer(g, u"契約金", u"雇用する");
    const int32_t left = 34 + g.StringWidth(u"契約金"); // what the label leaves
    // The sum is centred between the label and x 126, just before the button at 130: with a label
    // 36 wide it gets 56 pixels from x 70.
    Centred(g, Ink::Text, Amounts::YEN(u"万", SyainKeiyaku[syain]), left, 174, 126 - left, 12);
}

void StaffChange::Hire() {
    // Kept apart because SyainIndex changes as soon as the player turns the cards of the staff.
    KoyoSyainIndex = SyainIndex;
    // Money is checked before seats, so nobody has to go for an applicant who could not be paid.
    // The fee is booked after both checks have passed.
    if (Shikin < SyainKeiyaku[SyainIndex]) {
        return Message::Tell(Message::NoMoney, Number);
    }
    if (TakenSeats() >= KaishaZisyaMax) {
        ListSeats();
        Open(StaffChoice::Dismiss);
        KaikoMode = 1;
        return Talk::AddKaiwa(
            Language::LT(u"人数がいっぱいです。|<0>さんを雇うには、今いる誰かを解雇しないといけません…/"
                         u"誰を解雇しましょう。",
                         SyainName[KoyoSyainIndex]),
            Number);
    }
    Ledger::Calcu(-SyainKeiyaku[SyainIndex], Ledger::Salaries);
    Hiring::Hire(SyainIndex);
}

void StaffChange::EndHiring() {
    Message::Ask(Message::EndHiring, Number, 0);
}

void StaffChange::ShowOwnStaff() {
    ListSeats();
    Open(LookAtStaff);
    Talk::AddKaiwa(Language::LT(u"現在の自社で雇用している社員を表示します。"), Number);
}

void StaffChange::IntroduceStaff(Graphics& g, int32_t) {
    DrawLine(g, Ink::Label, u"自社の社員の情報です");
}

void StaffChange::BackToApplicants() {
    Open(StaffChoice::Hire);
    Talk::AddKaiwa(Language::LT(u"他にも誰か雇いますか？"), Number);
}

} // namespace game
