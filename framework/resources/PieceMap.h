#pragma once

#include <span>
#include <vector>

#include "framework/core/Types.h"

namespace pelta {

// A rectangle of some sheet and the place that it takes in the picture.
struct Piece {
    int16_t
        Ref; // the sheet, by its index among the images given with the map; -1: the image that owns the map
    int16_t X, Y; // from the upper left corner of the block or sprite
    int16_t SrcX, SrcY, SrcW, SrcH;
};

// How a picture is put together that is stored without its empty parts. It is either a grid of equal blocks,
// or a number of sprites: those rectangles of the picture that are ever drawn.
class PieceMap {
public:
    // The file has big-endian numbers, and one of two forms:
    //
    //     u8 block width, u8 block height, i8 columns, i8 rows, then for each block, row by row:
    //         i8 pieces, pieces x { i16 Ref, X, Y, SrcX, SrcY, SrcW, SrcH }
    //
    //     u8 255, i8 sprites, then for each sprite:
    //         i8 pieces, u8 u, u8 v, u8 width, u8 height, pieces as above
    //
    // Damaged data is an error.
    explicit PieceMap(std::span<const uint8_t> data);

    // 0 columns and rows: made of sprites.
    int32_t BlockWidth() const { return blockWidth_; }
    int32_t BlockHeight() const { return blockHeight_; }
    int32_t Columns() const { return columns_; }
    int32_t Rows() const { return rows_; }
    bool HasSprites() const { return !sprites_.empty(); }

    // What to draw for a block or a sprite, one over the other; nothing for one that the picture doesn't
    // have.
    std::span<const Piece> Block(int32_t column, int32_t row) const;
    std::span<const Piece> Sprite(int32_t u, int32_t v, int32_t width, int32_t height) const;

private:
    struct Area {
        int32_t u, v, width, height;
        bool operator==(const Area&) const = default;
    };
    std::span<const Piece> Part(size_t index) const;

    int32_t blockWidth_ = 0;
    int32_t blockHeight_ = 0;
    int32_t columns_ = 0;
    int32_t rows_ = 0;
    std::vector<Area> sprites_;
    std::vector<Piece> pieces_;
    std::vector<uint32_t> ends_; // of each block's or sprite's pieces
};

} // namespace pelta
