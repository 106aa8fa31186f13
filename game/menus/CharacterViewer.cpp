/*
 * Draws a person put together from a face and a body, either in many poses beside a list of
 * settings or as a scrolling table of faces against bodies. Open resets the cursor but keeps the
 * person last looked at. Key changes the state that the next Draw reads: the left soft key
 * switches between the two views, and the arrows then work on the list or the table. KeyAnimeT
 * drives the walking.
 */
#include "game/menus/CharacterViewer.h"

#include <algorithm>

#include "framework/text/Language.h"
#include "game/menus/Writing.h"
#include "game/state/DebugState.h"
#include "game/state/ScreenNumber.h"
#include "game/view/Paint.h"

namespace game {

using namespace pelta;

void CharacterViewer::Open() {
    ModeForm = ScreenNumber::CharacterViewer;
    row_ = Face;
    StatusX = StatusY = 0;
}

// Two faces go by other numbers: Odd becomes OddNumbers and Odd + 1 becomes OddNumbers + 1. The
// rest keep their place in the sheet.
int32_t CharacterViewer::FaceNumber(int32_t face) {
    constexpr int32_t Odd = Pictures::OddFaces;
    return face == Odd || face == Odd + 1 ? face - Odd + Pictures::OddNumbers : face;
}

int32_t CharacterViewer::WalkingPose() {
    // A direction has four poses, and the first two alternate every 6 counts: direction 1 gives 4,
    // 5, 4 and so on.
    return 4 * direction_ + KeyAnimeT / 6 % 2;
}

void CharacterViewer::Key() {
    if (KeyFlag == GameKey::LeftSoft) {
        sheet_ = !sheet_;
        row_ = Face;
    } else if (sheet_) {
        Scroll();
    } else if (StepY() != 0) {
        // Adding Rows keeps the remainder from going negative: a step of -1 from row 0 gives (0 -
        // 1 + 6) % 6 = 5.
        row_ = (row_ + StepY() + Rows) % Rows;
    } else if (StepX() != 0) {
        Turn(StepX());
    }
}

void CharacterViewer::Scroll() {
    // The table stops at its edges instead of going round. Even the last body and face can be
    // brought to the top left corner.
    StatusX = std::clamp(StatusX + StepX(), 0, Bodies - 1);
    StatusY = std::clamp(StatusY + StepY(), 0, Faces - 1);
}

void CharacterViewer::Turn(int32_t step) {
    const auto turn = [step](int32_t& value, int32_t count) { value = (value + step + count) % count; };
    switch (row_) {
    case Face:
        return turn(face_, Faces);
    case Body:
        return turn(body_, Bodies);
    case Direction:
        return turn(direction_, Directions);
    case Shadow:
        return turn(DebugState::DebugVisKage, 2);
    case Number:
        return turn(DebugState::DebugVisNumber, 2);
    case Kind:
        // There are two kinds, so a step either way swaps them.
        receptionist_ = !receptionist_;
    }
}

void CharacterViewer::Draw(Graphics& g) {
    Writing::Fill(g, Graphics::WHITE, 10, 10, 220, 220);
    Writing::Fill(g, int32_t(0xFF3737FF), 11, 11, 218, 218);
    Writing::Fill(g, Graphics::WHITE, 12, 12, 216, 216);
    if (sheet_) {
        DrawSheet(g);
    } else {
        DrawRows(g);
        DrawPoses(g);
    }
}

void CharacterViewer::DrawRows(Graphics& g) {
    // The arrows on both sides of the row swing outwards by 0 to 2 pixels.
    const int32_t top = 148 + 15 * row_, swing = KeyAnimeT / 2 % 3;
    const int32_t left = Language::Japanese() ? 180 : 162; // for longer words
    Writing::Fill(g, int32_t(0xFFAFAFFF), left - 2, top, 220 - left, 14);
    Paint::DrawImage(g, Pictures::imgMain, left - 8 - swing, top + 2, 20, 0, 4, 8);
    Paint::DrawImage(g, Pictures::imgMain, 220 + swing, top + 2, 16, 0, 4, 8);
    // The order must be that of Row, because row_ places the bar and the arrows by its number.
    const String texts[Rows] = {
        Text(Language::LT(u"顔 "), FaceNumber(face_)),
        Text(Language::LT(u"体 "), body_),
        Text(Language::LT(u"向き "), direction_),
        DebugState::DebugVisKage == 1 ? u"影  ON" : u"影  ｵﾌ",
        DebugState::DebugVisNumber == 1 ? u"数字ON" : u"数字ｵﾌ",
        receptionist_ ? u" 受付" : u" 社員",
    };
    int32_t y = 148;
    for (const String& text : texts) {
        Writing::Box(g, Graphics::BLACK, text, left, y, 226 - left, 12);
        y += 15;
    }
}

void CharacterViewer::DrawPose(Graphics& g, int32_t pose, int32_t x, int32_t y) {
    Paint::DrawHuman(g, x, y, FaceNumber(face_), body_, pose);
}

void CharacterViewer::DrawPoses(Graphics& g) {
    // Lines of poses, 20 pixels apart.
    static constexpr struct {
        // First and Last are both drawn, from x 106 on: the line from 25 to 29 ends with a pose at
        // 186.
        int32_t First, Last, Y;
    } employee[] = {{16, 19, 20},  {20, 24, 54},  {25, 29, 82},  {30, 33, 116},
                    {34, 35, 144}, {36, 37, 166}, {38, 39, 188}, {40, 41, 210}};
    static constexpr Ints<4> steps{0, 2, 0, 3};
    for (int32_t pose = 0; pose < 16; ++pose) {
        const int32_t x = 30 + 18 * (pose % 4), y = 20 + 34 * (pose / 4);
        Writing::Fill(g, int32_t(0xFFE6E6E6), x, y, 16, 32);
        DrawPose(g, pose, x, y);
    }
    if (receptionist_) {
        DrawPose(g, 16, 106, 20);
        DrawPose(g, 17, 126, 20);
    } else {
        for (const auto& line : employee) {
            for (int32_t pose = line.First; pose <= line.Last; ++pose) {
                DrawPose(g, pose, 106 + 20 * (pose - line.First), line.Y);
            }
        }
        // Two poses alternate here: 20 and 21, or 25 and 26 when the direction is odd.
        DrawPose(g, 20 + 5 * (direction_ % 2) + KeyAnimeT / 6 % 2, 76, 170);
    }
    DrawPose(g, WalkingPose(), 30, 170);
    // This walk is faster and changes every 2 counts: direction 1 runs through 4, 6, 4, 7.
    DrawPose(g, 4 * direction_ + steps[KeyAnimeT / 2 % 4], 54, 170);
}

void CharacterViewer::DrawSheet(Graphics& g) {
    // StatusX and StatusY are the body and the face in the top left cell. With StatusY at 1, face
    // 0 lies at -12 and is still partly seen; at 2 it lies at -44 and is left out.
    const auto left = [](int32_t body) { return 30 + 18 * (body - StatusX); };
    const auto top = [](int32_t face) { return 20 + 32 * (face - StatusY); };
    const auto shows = [](int32_t place) { return place > -32 && place < 240; };
    for (int32_t face = 0; face < Faces; ++face) {
        // The face's row is tested in the loop's condition, so a hidden one ends the pass over the
        // bodies at once.
        for (int32_t body = 0; body < Bodies && shows(top(face)); ++body) {
            if (shows(left(body))) {
                Paint::DrawHuman(g, left(body), top(face), FaceNumber(face), body, WalkingPose());
            }
        }
    }
    // The numbers are drawn after the people, so that they lie on top.
    for (int32_t body = 0; body < Bodies; ++body) {
        DrawNumber(g, body, left(body) + 4, 14);
    }
    for (int32_t face = 0; face < Faces; ++face) {
        DrawNumber(g, FaceNumber(face), 4, top(face) + 20);
    }
}

void CharacterViewer::DrawNumber(Graphics& g, int32_t number, int32_t x, int32_t y) {
    g.SetColor(255, 30, 30);
    // y is 12 pixels below the top of the text: the bodies' numbers, with 14, are drawn at 2.
    g.DrawStringBold(Text(number), float(x), float(y - 12), Graphics::WHITE);
}

} // namespace game
