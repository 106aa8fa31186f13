#include "package/tool/Animation.h"

#include <cctype>
#include <map>

namespace package {
namespace {

struct Sprite {
    int frame = 0;
    int texture = 0;
    int x = 0, y = 0, u = 0, v = 0, width = 0, height = 0;
    int blend = 0;
    uint32_t color = 0xFFFFFFFF;
    int flips = 0; // bit 0 horizontal, bit 1 vertical
};

const std::map<std::string, int> Shapes = {{"fill", -2}, {"frame", -3}, {"line", -4}};

uint32_t Color(const Line& line, size_t index) {
    const std::string& word = line.Word(index, "a colour, #aarrggbb");
    if (word.size() != 9 || word[0] != '#' ||
        word.find_first_not_of("0123456789abcdefABCDEF", 1) != word.npos) {
        line.Fail("a colour is written #aarrggbb, not \"" + word + "\"");
    }
    return uint32_t(std::stoul(word.substr(1), nullptr, 16));
}

// FRAME PIECE X Y [flip-h] [flip-v] [blend MODE COLOUR]
// FRAME fill|frame|line X Y WIDTH HEIGHT COLOUR [blend MODE]
Sprite ReadSprite(const Line& line, int frames, const FindPiece& find) {
    Sprite sprite;
    sprite.frame = line.Number(0, "the frame", 0, frames - 1);
    std::string what = line.Word(1, "a piece or a shape");
    sprite.x = line.Number(2, "x");
    sprite.y = line.Number(3, "y");
    size_t at = 4;
    if (auto shape = Shapes.find(what); shape != Shapes.end()) {
        sprite.texture = shape->second;
        sprite.width = line.Number(4, "the width");
        sprite.height = line.Number(5, "the height");
        sprite.color = Color(line, 6);
        at = 7;
    } else {
        PlacedPiece placed = find(line, what);
        sprite.texture = placed.picture;
        sprite.u = placed.piece.x;
        sprite.v = placed.piece.y;
        sprite.width = placed.piece.width;
        sprite.height = placed.piece.height;
    }
    while (at < line.words.size()) {
        const std::string& option = line.words[at++];
        if (option == "flip-h" && sprite.texture >= 0) {
            sprite.flips |= 1;
        } else if (option == "flip-v" && sprite.texture >= 0) {
            sprite.flips |= 2;
        } else if (option == "blend") {
            sprite.blend = line.Number(at++, "the blend mode", 1, 3);
            if (sprite.texture >= 0) {
                sprite.color = Color(line, at++);
            }
        } else {
            line.Fail("unknown: " + option);
        }
    }
    return sprite;
}

// int16 frame, texture, x, y; byte blend mode; alpha, red, green, blue where a colour counts; int16 u, v of a
// picture; int16 width, height; the flips of a picture
void PutSprite(Bytes& out, const Sprite& sprite) {
    Put16(out, sprite.frame);
    Put16(out, sprite.texture);
    Put16(out, sprite.x);
    Put16(out, sprite.y);
    Put8(out, sprite.blend);
    if (sprite.texture < 0 || sprite.blend != 0) {
        Put32(out, sprite.color);
    }
    if (sprite.texture >= 0) {
        Put16(out, sprite.u);
        Put16(out, sprite.v);
    }
    Put16(out, sprite.width);
    Put16(out, sprite.height);
    if (sprite.texture >= 0) {
        Put8(out, sprite.flips);
    }
}

} // namespace

// byte 0xFF: version 1; int16 layers, int16 frames; each layer: int16 sprites and the sprites
Bytes PackAnimation(const std::vector<Line>& lines, const FindPiece& find) {
    int frames = 1;
    std::vector<std::vector<Sprite>> layers;
    for (const Line& line : lines) {
        if (line.words[0] == "frames") {
            frames = line.Number(1, "the number of frames", 1);
        } else if (line.words[0] == "layer") {
            layers.emplace_back();
        } else if (layers.empty()) {
            line.Fail("\"layer\" comes before the first sprite");
        } else if (line.words[0] == "until") {
            // A line ends with its last entry, so it gets one more at the frame where it is last seen.
            if (layers.back().empty()) {
                line.Fail("nothing is shown yet");
            }
            Sprite last = layers.back().back();
            last.frame = line.Number(1, "the last frame", last.frame, frames - 1);
            layers.back().push_back(last);
        } else {
            Sprite sprite = ReadSprite(line, frames, find);
            if (!layers.back().empty() && sprite.frame <= layers.back().back().frame) {
                line.Fail("the frames of a layer go up");
            }
            layers.back().push_back(sprite);
        }
    }
    Bytes out;
    Put8(out, 0xFF);
    Put16(out, int(layers.size()));
    Put16(out, frames);
    for (const std::vector<Sprite>& layer : layers) {
        Put16(out, int(layer.size()));
        for (const Sprite& sprite : layer) {
            PutSprite(out, sprite);
        }
    }
    return out;
}

} // namespace package
