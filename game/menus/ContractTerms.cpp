/*
 * Draws the terms of one contract for both the list and the detail screen, which differ only in
 * the height passed as top. Deadline and fee stand on the left, the goals on the right.
 */
#include "game/menus/ContractTerms.h"

#include "game/menus/StaffPaint.h"
#include "game/sim/Talk.h"
#include "game/state/Amounts.h"
#include "game/view/Paint.h"

namespace game {

using namespace pelta;

void ContractTerms::Draw(Graphics& g, int32_t offer, int32_t top) {
    Writing::Box(g, Ink::Label, u"納期", 29, top, 35, 12);
    Writing::Line(g, Ink::Text, Talk::Say(u"<0>週", ZyuchuSimekiri[offer]), 101, top + 12, Paint::EndsAt);
    Writing::Box(g, Ink::Label, u"報酬", 29, top + 17, 30, 12);
    Writing::Line(g, Ink::Text, Amounts::YEN(u"万", ZyuchuHousyu[offer]), 101, top + 29, Paint::EndsAt);
    DrawGoals(g, offer, top);
}

// Only the parameters that count for this job, without gaps.
void ContractTerms::DrawGoals(Graphics& g, int32_t offer, int32_t top) {
    constexpr int32_t Width = 48;
    const auto font = Writing::PushCommonFont(g, StaffPaint::AbilityNames, 12, Width);
    int32_t y = top;
    for (int32_t ability = 0; ability < std::ssize(StaffPaint::AbilityNames); ++ability) {
        const int32_t goal = ZyuchuPara[offer][ability];
        // A goal of 0 is skipped before y moves on, so the rest close up. Goals of 0, 40, 0 and 60
        // put the second ability at top and the fourth at top + 17.
        if (goal <= 0) {
            continue;
        }
        Paint::DrawParameter(g, ability, 110, y - 3);
        Writing::Box(g, Ink::Label, StaffPaint::AbilityNames[ability], 133, y, Width, 12);
        Writing::Digits(g, goal, 209, y + 1);
        y += 17;
    }
}

} // namespace game
