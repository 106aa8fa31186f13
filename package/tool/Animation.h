#pragma once

#include <functional>
#include <vector>

#include "package/tool/Sheet.h"
#include "package/tool/Source.h"

namespace package {

// Where a piece "sheet.name" lies: the picture's index in the set and its rectangle.
struct PlacedPiece {
    int picture;
    Piece piece;
};
using FindPiece = std::function<PlacedPiece(const Line& line, const std::string& name)>;

// The bytes of a sprite animation from its text; package/README.md describes it.
Bytes PackAnimation(const std::vector<Line>& lines, const FindPiece& find);

} // namespace package
