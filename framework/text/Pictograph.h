#pragma once

#include <memory>

#include "framework/graphics/Matrix.h"

namespace pelta {

class Seb;

// A picture that texts can show between their characters. Its measures are for a font 12 pixels high and grow
// with the font.
struct Pictograph {
    std::shared_ptr<pelta::Seb> Seb;
    int32_t Frame = 0; // -1 plays the animation
    int32_t Wait = 1;  // draws for each frame
    int32_t X = 0, Y = 0;
    int32_t Margin = 0; // room after it
    int32_t Scale = 100;
    bool EnableColor = false; // takes on the text's colour
    Matrix Transform;
};

} // namespace pelta
