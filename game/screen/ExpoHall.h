#pragma once

#include "game/state/ExpoState.h"

namespace pelta {
class Graphics;
}

namespace game {

// The expo's hall with the company's booth and its visitors.
struct ExpoHall : ExpoState {
    static void Draw(pelta::Graphics& g);

private:
    static void DrawTexts(pelta::Graphics& g);
    static void DrawBooth(pelta::Graphics& g);
    static void DrawFarCrowd(pelta::Graphics& g);
    static void DrawVisitors(pelta::Graphics& g);
};

} // namespace game
