/*
 * Declares a screen without instances: its settings are static, and the scroll position and the
 * current key come from the state structs it inherits.
 */
#pragma once

#include "game/media/Pictures.h"
#include "game/state/CursorState.h"
#include "game/state/FlowState.h"
#include "game/state/KeyState.h"

namespace pelta {
class Graphics;
} // namespace pelta

namespace game {

// For developers: one person in all poses, or all faces on all bodies.
struct CharacterViewer : CursorState, FlowState, KeyState {
    static void Open();
    static void Draw(pelta::Graphics& g);
    static void Key();

private:
    // Rows counts the lines and has to stay last. A new line also needs a text in DrawRows and a
    // case in Turn.
    enum Row : int32_t { Face, Body, Direction, Shadow, Number, Kind, Rows };
    // Both counts come from the picture tables, so they follow when pictures are added.
    static constexpr int32_t Faces = Pictures::imgFace.Length, Bodies = Pictures::imgBody.Length,
                             Directions = 4;

    static int32_t FaceNumber(int32_t face); // as people carry it
    static int32_t WalkingPose();
    static void Turn(int32_t step);
    static void Scroll();

    static void DrawRows(pelta::Graphics& g);
    static void DrawPoses(pelta::Graphics& g);
    static void DrawPose(pelta::Graphics& g, int32_t pose, int32_t x, int32_t y);
    static void DrawSheet(pelta::Graphics& g);
    static void DrawNumber(pelta::Graphics& g, int32_t number, int32_t x, int32_t y);

    // face_ is a place in the sheet; FaceNumber turns it into the number to draw with.
    static inline constinit int32_t row_ = Face, face_ = 0, body_ = 0, direction_ = 1;
    static inline constinit bool sheet_ = false, receptionist_ = false;
};

} // namespace game
