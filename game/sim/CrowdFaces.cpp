#include "game/sim/CrowdFaces.h"

#include "game/sim/Chance.h"

namespace game {

void CrowdFaces::LookLike(int32_t person, int32_t staff) {
    const int32_t row = SyainPointIndex[staff];
    HumanDexFaceG[person] = SyainFaceG[row];
    HumanDexBodyG[person] = SyainBodyG[row];
}

// Some of the numbers aren't taken. They lead to the president, who has better things to do than to queue.
int32_t CrowdFaces::Anybody() {
    constexpr int32_t Last = 50;
    Ints<Last> staff{};
    int32_t count = 0;
    for (int32_t number = 1; number <= Last; ++number) {
        if (SyainPointIndex[number] != 0) {
            staff[count++] = number;
        }
    }
    return staff[Chance::Rndm(count)];
}

} // namespace game
