#pragma once

#include "game/state/Values.h"

namespace game {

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
    static constexpr Ints<3, 17> PCImgData{
        {56, 0, 30, 27, 26, 9, -7, 11, -7, 38, 32, 11, 6, 11, 0, 11, 12},
        {0, 0, 28, 28, 23, 9, -4, 11, -9, 34, 38, 4, 5, 0, 0, 11, 12},
        {28, 0, 28, 28, 23, 9, -4, 11, -9, 34, 38, 4, 5, 0, 0, 11, 12},
    };
    static constexpr Ints<3, 14> DeskImgData{
        {0, 50, 46, 50, 50, 0, 0, 0, 0, 0, 0, 37, 30, 0},
        {46, 48, 48, 46, 48, 0, 0, 0, 0, 0, 0, 39, 34, 0},
        {94, 50, 49, 50, 50, 0, 0, 0, 0, 0, 0, 39, 34, 0},
    };
    static constexpr Ints<3, 14> ChairImgData{
        {0, 14, 27, 15, 9, 15, 5, 4, 35, -7, 4, -10, 29, 11},
        {27, 19, 25, 17, 12, 16, 7, 2, 37, -6, 1, -7, 29, 12},
        {52, 21, 27, 20, 16, 20, 5, 2, 35, -6, 1, -7, 29, 12},
    };
    // What hides people who pass behind it, by office: place on the picture, and its own picture.
    static constexpr Ints<3, 6> COVER_POSTION{{}, {79, 352, 0, 0, 131, 100}, {70, 311, 0, 101, 206, 139}};
};

} // namespace game
