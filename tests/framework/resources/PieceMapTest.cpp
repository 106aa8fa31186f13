/*
 * Checks the reading of piece maps, which say from which parts of which sheets a picture is put
 * together, and the matrix that places an image. The maps are built from bytes in both of their
 * forms, a grid of blocks and a list of sprites. The same two maps then serve cut short, to show
 * that damage raises an error.
 */
#include "framework/resources/PieceMap.h"

#include <gtest/gtest.h>

#include "framework/resources/ImageTransform.h"

namespace pelta {
namespace {

Bytes operator+(Bytes a, const Bytes& b) {
    a.insert(a.end(), b.begin(), b.end());
    return a;
}

// Each field becomes two bytes with the high one first: 300 gives 1 and 44, and -1 gives 255 and
// 255.
Bytes PieceBytes(std::initializer_list<int16_t> fields) {
    Bytes bytes;
    for (int16_t field : fields) {
        bytes.push_back(uint8_t(uint16_t(field) >> 8));
        bytes.push_back(uint8_t(field));
    }
    return bytes;
}

// The two maps below are made from these pieces when the program starts, so the pieces must stay
// defined before them.
const Bytes pieceA = PieceBytes({-1, 1, 2, 300, 4, 5, 6});
const Bytes pieceB = PieceBytes({7, 0, 0, 10, 20, 200, 40});

// Blocks of 200 x 16: an empty one and one of two pieces.
const Bytes grid = Bytes{200, 16, 2, 1, 0, 2} + pieceA + pieceB;
// Two sprites: one whose left edge lies at 255, and one of two pieces.
const Bytes sprites = Bytes{255, 2, 1, 255, 9, 8, 7} + pieceB + Bytes{2, 10, 20, 30, 40} + pieceA + pieceB;

// Width, height, columns and rows come first, then a count and the pieces for each block. Width
// 200 shows that sizes are read without a sign, and a place outside the grid counts as empty.
TEST(PieceMap, GridGivesThePiecesOfABlockInTheirOrder) {
    PieceMap map(grid);
    EXPECT_EQ(map.BlockWidth(), 200);
    EXPECT_EQ(map.BlockHeight(), 16);
    EXPECT_FALSE(map.HasSprites());
    EXPECT_TRUE(map.Block(0, 0).empty());
    ASSERT_EQ(map.Block(1, 0).size(), 2u);
    EXPECT_EQ(map.Block(1, 0)[0].Ref, -1);
    EXPECT_EQ(map.Block(1, 0)[0].SrcX, 300);
    EXPECT_EQ(map.Block(1, 0)[1].SrcW, 200);
    EXPECT_TRUE(map.Block(2, 0).empty());
    EXPECT_TRUE(map.Block(1, -1).empty());
}

// The leading 255 marks a list of sprites. All four numbers of a rectangle must match, so a height
// of 41 instead of 40 finds nothing.
TEST(PieceMap, SpritesAreFoundByTheirRectangle) {
    PieceMap map(sprites);
    EXPECT_TRUE(map.HasSprites());
    ASSERT_EQ(map.Sprite(255, 9, 8, 7).size(), 1u);
    EXPECT_EQ(map.Sprite(255, 9, 8, 7)[0].Ref, 7);
    EXPECT_EQ(map.Sprite(10, 20, 30, 40).size(), 2u);
    EXPECT_TRUE(map.Sprite(10, 20, 30, 41).empty());
}

TEST(PieceMap, DamagedDataIsAnError) {
    for (const Bytes& whole : {grid, sprites}) {
        for (size_t size = 0; size < whole.size(); size++) {
            EXPECT_THROW(PieceMap(std::span(whole).first(size)), Exception) << size;
        }
    }
    // Unlike sizes and positions, counts of columns, rows, pieces and sprites may not have their
    // top bit set.
    for (const Bytes& negative :
         {Bytes{8, 8, 0xFF, 1}, Bytes{8, 8, 1, 0xFF}, Bytes{8, 8, 1, 1, 0x80}, Bytes{255, 0x80}}) {
        EXPECT_THROW(PieceMap{negative}, Exception);
    }
}

TEST(ImageTransform, TurnsAndScalesAroundItsPosition) {
    ImageTransform transform{.x = 10, .y = 20, .rotate = 90, .localX = 5};
    EXPECT_EQ(transform.GetPoint(), (std::array<int32_t, 2>{10, 25}));
    transform.scaleX = 2;
    transform.imageTransX = 1;
    transform.imageScaleX = 3;
    // The shift is added before scaling, 2 x (5 + 1) = 12, and the turn by 90 degrees sends it
    // down from 20 to 32. The image's own scale of 3 only enters the matrix, where 4096 stands for
    // 1 and 2 x 3 gives 6.
    EXPECT_EQ(transform.GetPoint(), (std::array<int32_t, 2>{10, 32}));
    EXPECT_EQ(transform.GetTransform()[3], 6 * 4096);
}

} // namespace
} // namespace pelta
