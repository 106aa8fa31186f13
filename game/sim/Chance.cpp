/*
 * Passes every request on to the one shared generator.
 */
#include "game/sim/Chance.h"

namespace game {

int32_t Chance::Rndm(int32_t n) {
    return Rnd.NextInt(n);
}

} // namespace game
