#pragma once

#include "game/menus/StaffChoice.h"
#include "game/state/CompanyState.h"

namespace game {

// Who joins the company and who has to leave it. With all seats taken, somebody must go before an applicant
// can come.
struct StaffChange : StaffChoice, CompanyState {
    static void OfferDismissal(pelta::Graphics& g, int32_t syain);
    static void Dismiss();
    static void EndDismissal();

    static void OfferJob(pelta::Graphics& g, int32_t syain);
    static void Hire();
    static void EndHiring();

    static void ShowOwnStaff();
    static void IntroduceStaff(pelta::Graphics& g, int32_t syain);
    static void BackToApplicants();

private:
    static int32_t TakenSeats(); // with the president's
};

} // namespace game
