#pragma once

#include <array>

#include "framework/core/Types.h"

namespace pelta {

// How a picture is placed: scaled and turned around its position.
struct ImageTransform {
    int32_t x = 0, y = 0;
    float scaleX = 1, scaleY = 1;
    float rotate = 0;                         // degrees
    int32_t localX = 0, localY = 0;           // a point of the picture, scaled and turned with it
    int32_t imageTransX = 0, imageTransY = 0; // moves the picture before it is scaled and turned
    float imageScaleX = 1, imageScaleY = 1;   // scales the picture alone

    // Two rows of a matrix, with 4096 as 1: x' = (m[0] x + m[1] y + m[2]) / 4096, and y' alike.
    std::array<int32_t, 6> GetTransform() const;
    // Where the local point lands.
    std::array<int32_t, 2> GetPoint() const;
};

} // namespace pelta
