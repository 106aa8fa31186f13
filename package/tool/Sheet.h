#pragma once

#include <filesystem>
#include <map>
#include <string>

#include "package/tool/Source.h"

namespace package {

struct Piece {
    int x = 0, y = 0, width = 0, height = 0;
};

// A picture drawn as SVG. Its pieces are its inner <svg id="..." x y width height> elements: drawn in
// coordinates of their own, cut off at their edge, and named where they lie.
struct Sheet {
    int width = 0, height = 0;
    int zoom = 3; // pixels of the picture for each unit of the drawing, both ways
    std::map<std::string, Piece> pieces;
};

Sheet ReadSheet(const std::filesystem::path& svg);
// As a PNG.
Bytes RenderSheet(const std::filesystem::path& svg, int zoom);

} // namespace package
