// How a person is put together from a body, a face and a shadow.
#include "framework/core/Text.h"
#include "game/state/DebugState.h"
#include "game/state/MyConfig.h"
#include "game/state/PeopleState.h"
#include "game/view/Paint.h"

namespace game {

using namespace pelta;

namespace {

struct Offset {
    int32_t x, y;
};
// Up to and with a pose, a head sits so far from where others do.
struct Shift {
    int32_t lastPose;
    Offset offset;
};
// A head of another shape than most, and the number that people carry who have it.
struct Head {
    int32_t face, picture;
    std::span<const Shift> shifts;
};

constexpr Shift Face40[] = {{17, {0, 3}},  {18, {0, 2}}, {23, {0, 0}}, {24, {0, 1}},
                            {28, {-1, 1}}, {29, {1, 1}}, {33, {0, 1}}, {41, {0, 3}}};
constexpr Shift Face33[] = {{17, {0, 4}}, {18, {1, 4}}, {19, {0, 0}}, {23, {0, 1}}, {28, {-1, 1}},
                            {30, {0, 1}}, {31, {1, 1}}, {33, {0, 1}}, {41, {0, 4}}};
constexpr Shift Face32[] = {{7, {-1, 1}}, {17, {1, 1}},  {18, {1, 0}},  {19, {1, -5}}, {21, {0, 0}},
                            {22, {1, 0}}, {23, {0, 0}},  {24, {-1, 0}}, {27, {0, 1}},  {28, {-1, 1}},
                            {29, {0, 1}}, {30, {0, 2}},  {31, {0, 1}},  {33, {0, 2}},  {34, {2, 1}},
                            {35, {0, 1}}, {36, {-1, 1}}, {37, {1, 1}}};
constexpr Head Heads[] = {{Pictures::OddNumbers, Pictures::OddFaces, Face40},
                          {33, 33, Face33},
                          {32, 32, Face32},
                          {Pictures::OddNumbers + 1, Pictures::OddFaces + 1, {}}};

Offset ShiftIn(const Head& head, int32_t pose) {
    for (const Shift& shift : head.shifts) {
        if (pose <= shift.lastPose) {
            return shift.offset;
        }
    }
    return {0, 0};
}

// A piece of a person in a pose: its place, and the part of a picture that it is.
struct Piece {
    int32_t x, y;
    int32_t sourceX, sourceY, width, height;

    Piece(const Ints<14>& row, int32_t column)
        : x(row[column]), y(row[column + 1]), sourceX(row[column + 2]), sourceY(row[column + 3]),
          width(row[column + 4]), height(row[column + 5]) {}
    void Draw(Graphics& g, const Paint::Picture& picture, int32_t left, int32_t top) const {
        Paint::DrawImage(g, picture, left + x, top + y, sourceX, sourceY, width, height);
    }
};
constexpr int32_t Body = 0, Face = 6, Shadow = 12; // columns of the row

// Every second standing or walking pose is the one before it, breathing: only the shoulders and the head are
// lower by a pixel.
bool Breathes(int32_t pose) {
    return pose <= 15 && pose % 4 == 1;
}

void DrawBreathing(Graphics& g, const Paint::Picture& picture, int32_t x, int32_t y, int32_t pose) {
    const Piece shoulders(PeopleState::BodyFace[pose], Body);
    Piece rest(PeopleState::BodyFace[pose - 1], Body);
    rest.y += shoulders.height;
    rest.sourceY += shoulders.height;
    rest.height -= shoulders.height;
    shoulders.Draw(g, picture, x, y + 1);
    rest.Draw(g, picture, x, y);
}

void DrawPoseNumber(Graphics& g, int32_t x, int32_t y, int32_t pose) {
    const String number = Text(pose);
    g.SetColor(Graphics::WHITE);
    Paint::DrawString(g, number, x - 1, y + 12);
    Paint::DrawString(g, number, x + 1, y + 12);
    g.SetColor(255, 30, 30);
    Paint::DrawString(g, number, x, y + 12);
}

} // namespace

void Paint::DrawHuman(Graphics& g, int32_t x, int32_t y, int32_t face, int32_t body, int32_t pose,
                      bool shadow) {
    const Ints<14>& row = PeopleState::BodyFace[pose];
    if (shadow && DebugState::DebugVisKage == 1 && (row[Shadow] != 0 || row[Shadow + 1] != 0)) {
        DrawImage(g, Pictures::imgMain, x + row[Shadow], y + row[Shadow + 1], 101, 0, 14, 4);
    }

    Offset head{0, Breathes(pose) ? 1 : 0};
    for (const Head& special : Heads) {
        if (special.face == face) {
            face = special.picture;
            const Offset shift = ShiftIn(special, pose);
            head = {head.x + shift.x, head.y + shift.y};
            break;
        }
    }
    if (!(MyConfig::DEBUG && MyConfig::debugFlag_[1])) {
        const Picture& picture = Pictures::imgBody[body];
        if (Breathes(pose)) {
            DrawBreathing(g, picture, x, y, pose);
        } else {
            Piece(row, Body).Draw(g, picture, x, y);
        }
    }
    if (!(MyConfig::DEBUG && MyConfig::debugFlag_[2])) {
        Piece(row, Face).Draw(g, Pictures::imgFace[face], x + head.x, y + head.y);
    }
    if (DebugState::DebugVisNumber == 1) {
        DrawPoseNumber(g, x, y, pose);
    }
}

} // namespace game
