#pragma once

#include "game/state/Values.h"

namespace game {

// A piece of furniture: its place beside that of its seat, its picture in the sheet, and what is added to Y
// for the order of drawing.
struct Piece {
    int32_t X, Y, CX, CY, WX, WY, SY;
};

// How the furniture of the seats looks, and where it stands. Seats that an office doesn't have lie far
// outside of the picture.
struct Furniture {
    static constexpr Ints<3, 9, 2> DeskZahyou{
        {{46, 68},
         {113, 92},
         {77, 110},
         {129, 100},
         {93, 118},
         {1450, 108},
         {1090, 126},
         {1610, 116},
         {1250, 134}},
        {{82, 45},
         {121, 82},
         {85, 100},
         {137, 90},
         {101, 108},
         {199, 121},
         {163, 139},
         {1610, 1160},
         {1250, 1340}},
        {{113, 36}, {53, 62}, {17, 80}, {69, 70}, {33, 88}, {145, 108}, {109, 126}, {161, 116}, {125, 134}},
    };

    // Computers by grade, and by the side of the seat (Layout::SEAT_SIDES).
    static constexpr pelta::Table<Piece, 3, 2> PCImgData{
        {{11, -7, 56, 0, 30, 27, 32}, {9, -7, 56, 27, 30, 26, 38}},
        {{11, -9, 0, 0, 28, 28, 38}, {9, -4, 0, 28, 28, 23, 34}},
        {{11, -9, 28, 0, 28, 28, 38}, {9, -4, 28, 28, 28, 23, 34}},
    };
    static constexpr pelta::Table<Piece, 3, 2> DeskImgData{
        {{0, 0, 50, 0, 50, 46, 30}, {0, 0, 0, 0, 50, 46, 37}},
        {{0, 0, 48, 46, 46, 48, 34}, {0, 0, 0, 46, 48, 48, 39}},
        {{0, 0, 50, 94, 50, 49, 34}, {0, 0, 0, 94, 50, 49, 39}},
    };
    static constexpr pelta::Table<Piece, 3, 3> ChairImgData{
        {{29, 11, 0, 0, 14, 27, 21}, {4, -10, 14, 0, 15, 27, 21}, {35, -7, 29, 0, 15, 27, 21}},
        {{29, 12, 0, 27, 19, 25, 19}, {1, -7, 19, 27, 17, 25, 19}, {37, -6, 36, 27, 17, 25, 19}},
        {{29, 12, 0, 52, 21, 27, 21}, {1, -7, 21, 52, 20, 27, 21}, {35, -6, 41, 52, 20, 27, 21}},
    };
    // The back of a chair on side 0, which covers who sits there.
    static constexpr pelta::Table<Piece, 3> ChairBackData{
        {34, 15, 44, 0, 9, 15, 25},
        {36, 14, 53, 27, 12, 16, 25},
        {34, 14, 61, 52, 16, 20, 25},
    };
    // What shows on a computer's screen; its place is counted from the computer's. The pictures of further
    // work lie below the first one.
    static constexpr pelta::Table<Piece, 3> ScreenData{
        {11, 6, 11, 0, 11, 12, 0},
        {4, 5, 0, 0, 11, 12, 0},
        {4, 5, 0, 0, 11, 12, 0},
    };
    // What hides people who pass behind it, by office: place on the picture, and its own picture.
    static constexpr Ints<3, 6> COVER_POSTION{{}, {79, 352, 0, 0, 131, 100}, {70, 311, 0, 101, 206, 139}};
};

} // namespace game
