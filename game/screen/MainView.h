#pragma once

#include "game/state/ClockState.h"
#include "game/state/CompanyState.h"
#include "game/state/EventState.h"
#include "game/state/FlowState.h"
#include "game/state/TalkState.h"

namespace pelta {
class Graphics;
}

namespace game {

struct Square;

// What the player sees while no other screen covers it: the office with its bars, a stage, or the expo.
struct MainView : FlowState, ClockState, CompanyState, EventState, TalkState {
    // Draws the whole view, and registers what can be touched. It is drawn anew in every frame, whatever the
    // window's size.
    static void Draw(pelta::Graphics& g);
    // What lies behind all screens.
    static void DrawSky(pelta::Graphics& g);
    // The ornaments beside a bar, and what fills the rest of a wide window. `sourceY` is their row in the
    // sheet.
    static void DrawBarSides(pelta::Graphics& g, const Square& square, int32_t y, int32_t height,
                             int32_t sourceY);

private:
    static void DrawOffice(pelta::Graphics& g, const Square& square);
    static void DrawRoom(pelta::Graphics& g, const Square& square);
    static void DrawResearch(pelta::Graphics& g);
    static void DrawNotices(pelta::Graphics& g);
    static void DrawNotice(pelta::Graphics& g, int32_t notice, int32_t y);
    static void DrawTopBar(pelta::Graphics& g, const Square& square);
};

} // namespace game
