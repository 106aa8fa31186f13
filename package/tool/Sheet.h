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

struct Drawing {
    std::filesystem::path svg;
    std::filesystem::path name; // "game/title1.svg": unlike all others of the package
    Sheet sheet;
};

// The drawings as PNGs, in their order. Each is kept under its name below a folder, and rendered again only
// when it or a file that it uses has changed since.
std::vector<Bytes> RenderSheets(const std::vector<Drawing>& drawings, const std::filesystem::path& kept);

} // namespace package
