#include "game/office/People.h"
#include "game/sim/Chance.h"

namespace game {

// A visitor who was let in interviews two employees, and leaves. No event of the game lets anybody in for it.
void People::ChooseInterview(int32_t human) {
    Ints<9> sitting;
    int32_t count = 0;
    if (++VisitorMode[HumanVisitor[human]] < 3) {
        for (int32_t seat = 1; seat < KaishaZisyaMax; ++seat) {
            const int32_t syain = ZisyaSyain[seat];
            if (syain >= 0 && HumanStop[SyainHuman[syain]] == 1 && AtSeat(HumanNowPoint[SyainHuman[syain]]) &&
                SyainMyDesk[syain] != HumanGoalPoint[human]) {
                sitting[count++] = syain;
            }
        }
    }
    const int32_t chosen = count == 0 ? -1 : sitting[Chance::Rndm(count)];
    HumanMode[human] = Activity::None;
    if (chosen < 0 || SyainHuman[chosen] == 0) {
        Leave(human);
    } else {
        HumanMeetSyain[human] = chosen;
        Go(human, SyainMyDesk[chosen], Errand::Interview);
    }
    NextPoint(human);
}

} // namespace game
