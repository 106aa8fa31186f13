#pragma once

#include "game/state/ContractState.h"

namespace pelta {
class Graphics;
} // namespace pelta

namespace game {

// What an offered contract pays, by when, and what the work has to reach.
struct ContractTerms : ContractState {
    static void Draw(pelta::Graphics& g, int32_t offer, int32_t top);

private:
    static void DrawGoals(pelta::Graphics& g, int32_t offer, int32_t top);
};

} // namespace game
