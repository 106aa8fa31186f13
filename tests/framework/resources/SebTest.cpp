/*
 * Checks how animation files are parsed and what the animation then answers, without drawing.
 * SebFile writes layers of key frames as bytes, some tests append parts or overwrite bytes, and
 * Seb reads the result. One test spells out its bytes itself to cover another form of the format.
 * Another damages a valid file place by place and expects an exception.
 */
#include "framework/resources/Seb.h"

#include <gtest/gtest.h>

#include "tests/shared/Empty.h"
#include "tests/shared/SebFile.h"

namespace pelta {

// GoogleTest finds this by argument-dependent lookup when it prints a failure, so it must stay
// outside the unnamed namespace, where it wouldn't be seen.
void PrintTo(const Sprite& s, std::ostream* out) {
    *out << s.TexId << ": " << s.X << ',' << s.Y << ' ' << s.W << 'x' << s.H << " from " << s.U << ',' << s.V
         << (s.ReverseU ? " u" : "") << (s.ReverseV ? " v" : "") << " blend " << s.Blend << ' ' << std::hex
         << s.Color;
}

namespace {

Sprite Picture(int x, int y, int width, int height) {
    return {.TexId = 0, .W = width, .H = height, .X = x, .Y = y};
}

TEST(Seb, KeepsEverySpriteAsWritten) {
    // Numbers such as 300, 200, -129 and 128 don't fit in a signed byte, which catches a reader
    // that takes too few bytes or the wrong sign.
    std::vector<SebKey> keys = {
        {0, {.TexId = 300, .U = 200, .V = -1, .W = 400, .H = 9, .X = -129, .Y = 128, .ReverseV = true}},
        {1, {.TexId = 2, .W = 1, .H = 1, .ReverseU = true, .Blend = 2, .Color = 0x40102030}},
        {2, {.TexId = Sprite::TEXID_LINE, .W = -5, .H = 7, .X = 3, .Blend = 1, .Color = 0x7F00FF00}},
        {3, {.TexId = Sprite::TEXID_HIDELINE, .U = 4, .V = 5, .W = 6, .H = 7}},
    };
    // With the four keys above, frames 0 to 599 have a key each, so no sprite is worked out
    // between two keys.
    for (int i = 4; i < 600; i++) {
        keys.push_back({i, Picture(1000 + i, 0, i, 300)});
    }
    Seb seb(SebFile(600, {keys}).data);
    for (const SebKey& key : keys) {
        EXPECT_EQ(seb.GetSprite(key.frame, 0), key.sprite) << key.frame;
        EXPECT_EQ(seb.GetBRect(key.frame, 0), Rect(key.sprite.X, key.sprite.Y, key.sprite.W, key.sprite.H));
    }
}

TEST(Seb, TakesTranslucencyOfFullStrengthAsNone) {
    // At a strength of 0xFF mixing gives just the sprite's own colour, so the mode is dropped.
    Seb seb(SebFile(1, {{{0, {.TexId = 0, .Blend = 1, .Color = int32_t(0xFF808080)}}}}).data);
    EXPECT_EQ(seb.GetSprite(0, 0).Blend, 0);
}

// u8 upper, u8 lower half of the layers, i16 frames; i16 sprites, i16 unused, and ten i16 for each.
TEST(Seb, ReadsTheFirstForm) {
    // After the header a row holds frame, texture, U, V, W, H, X and Y. For the shapes, textures
    // -2 and -3, the last two numbers form a colour whose top byte tells the blend: 0x2012, 0x3456
    // becomes 0x80123456 with mode 1. There 0x80 gives mode 3, and 0 means opaque.
    const std::vector<int> numbers = {1, 4,  4, 0,                            //
                                      0, 5,  1, 2, 30, 40, -6, -7, 1,      0, //
                                      1, -2, 0, 0, 8,  9,  10, 11, 0x80FF, 0, //
                                      2, -2, 0, 0, 8,  9,  10, 11, 0x00FF, 0, //
                                      3, -3, 0, 0, 8,  9,  10, 11, 0x2012, 0x3456};
    Bytes file;
    for (int number : numbers) {
        // Upper byte first; -6 becomes FF FA.
        file.push_back(uint8_t(number >> 8));
        file.push_back(uint8_t(number));
    }
    Seb seb(file);
    EXPECT_EQ(seb.GetLayersNum(), 1);
    EXPECT_EQ(seb.GetSprite(0, 0),
              (Sprite{.TexId = 5, .U = 1, .V = 2, .W = 30, .H = 40, .X = -6, .Y = -7, .ReverseU = true}));
    const struct {
        int frame, blend;
        uint32_t color;
    } shapes[] = {{1, 3, 0x80FF0000}, {2, 0, 0xFFFF0000}, {3, 1, 0x80123456}};
    for (const auto& shape : shapes) {
        Sprite sprite = seb.GetSprite(shape.frame, 0);
        EXPECT_EQ(sprite.Blend, shape.blend) << shape.frame;
        EXPECT_EQ(uint32_t(sprite.Color), shape.color) << shape.frame;
    }
}

TEST(Seb, MovesEvenlyFromOneKeyToTheNext) {
    Seb seb(SebFile(30, {{{5, Picture(0, 0, 4, 4)}, {15, Picture(10, -10, 8, 8)}}}).data);
    // Frame 8 is 3 of the 10 frames past the first key, so it has moved by 3 / 10 of (10, -10).
    // The size isn't interpolated: it is still that of the earlier key.
    EXPECT_EQ(seb.GetSprite(8, 0), Picture(3, -3, 4, 4));
    EXPECT_EQ(seb.GetSprite(15, 0), Picture(10, -10, 8, 8));
    // A layer is empty before its first key and after its last, and so are frames that don't
    // exist, 30 and -1.
    for (int outside : {4, 16, 29, 30, -1}) {
        EXPECT_EQ(seb.GetSprite(outside, 0), Sprite()) << outside;
        EXPECT_TRUE(seb.CheckEmpty(outside));
    }
    EXPECT_EQ(seb.GetSprite(8, 1), Sprite());
    EXPECT_EQ(seb.GetSprite(8, -1), Sprite());
}

TEST(Seb, MirrorsAtItsOrigin) {
    Seb seb(SebFile(4, {{{0, Picture(10, 3, 5, 6)}, {3, Picture(10, 3, 5, 6)}}}).data);
    // The width of 5 is odd and its half counts as 2: the middle, 10 + 2, goes to -12 and the
    // sprite begins at -14, not -15. The even height gives -(3 + 6) = -9. A frame number above
    // 10000 mirrors too and cancels out with Reverse.
    const struct {
        bool horizontal, vertical;
        int frame;
        int x, y;
    } cases[] = {{false, false, 3, 10, 3},     {true, false, 3, -14, 3},      {false, true, 3, 10, -9},
                 {true, true, 3, -14, -9},     {false, false, 10003, -14, 3}, {true, false, 10003, 10, 3},
                 {false, true, 10003, -14, -9}};
    for (const auto& c : cases) {
        // Sets both directions anew, so a case doesn't depend on the one before.
        seb.Reverse(c.horizontal, c.vertical);
        Sprite sprite = seb.GetSprite(c.frame, 0);
        EXPECT_EQ(seb.GetBRect(c.frame, 0), Rect(c.x, c.y, 5, 6)) << c.horizontal << c.vertical << c.frame;
        EXPECT_EQ(sprite.ReverseU, c.x < 0);
        EXPECT_EQ(sprite.ReverseV, c.y < 0);
        EXPECT_EQ(seb.GetBRect(c.frame), Rect(c.x, c.y, 5, 6));
        EXPECT_EQ(seb.GetPixelRect(c.frame), Rect(c.x, c.y, 5, 6));
    }
}

TEST(Seb, TellsWhatItCovers) {
    SebFile file(3, {{{1, Picture(10, 10, 5, 5)}, {2, Picture(10, 10, 5, 5)}},
                     {{1, Picture(30, 12, 1, 8)}},
                     {{0, {.TexId = Sprite::TEXID_HIDERECT, .W = 900, .H = 900}}}});
    // The length counts name and data, 4 + 2 = 6. NOTE must not disturb the part after it, RECT,
    // which holds a count and then rectangles by frame.
    file.Put(4, 6).Put("NOTE").Put(2, 77);
    file.Put(4, 14).Put("RECT").Put(2, 1).Put(2, 1).Put(2, 2).Put(2, 3).Put(2, 4);
    Seb seb(file.data);
    // The marker of 900 x 900 doesn't count as covered.
    EXPECT_EQ(seb.GetBRect(0), Rect(0, 0, 0, 0));
    EXPECT_EQ(seb.GetBRect(1), Rect(10, 10, 21, 10));
    // A frame without anything counts as its origin.
    EXPECT_EQ(seb.GetBRect(), Rect(0, 0, 31, 20));
    EXPECT_EQ(seb.GetPixelRect(0), Rect(1, 2, 3, 4));
    // RECT has no entry for this frame, so what its sprites cover is used.
    EXPECT_EQ(seb.GetPixelRect(2), Rect(10, 10, 5, 5));
    EXPECT_EQ(seb.GetPixelRect(), Rect(1, 2, 30, 18));
    for (int missing : {3, 9999, 10003, -1}) {
        EXPECT_EQ(seb.GetBRect(missing), Rect(0, 0, 0, 0)) << missing;
    }
}

TEST(Seb, RefusesDamagedFiles) {
    SebFile valid(2, {{{0, Picture(1, 2, 3, 4)}, {1, Picture(1, 2, 3, 4)}}});
    valid.Put(4, 14).Put("RECT").Put(2, 1).Put(8, 0);
    const Bytes& data = valid.data;
    EXPECT_NO_THROW(Seb seb(data));
    // RECT takes the last 18 bytes: length 4, name 4, count 2, one rectangle 8. Cut off exactly
    // before it, the file is still complete, so the loop skips that length.
    size_t part = data.size() - 18;
    for (size_t length = 0; length < data.size(); length++) {
        if (length != part) {
            std::span<const uint8_t> cut(data.data(), length);
            EXPECT_THROW(Seb seb(cut), Exception) << length;
        }
    }
    // 0xFF in the upper byte makes a number negative. At 7 is the first key's frame, and 2 would
    // be after the second key's 1. Two rectangles need 4 + 2 + 16 = 22 bytes, more than the 14
    // stated.
    const struct {
        const char* what;
        size_t at;
        std::vector<uint8_t> bytes;
    } cases[] = {
        {"an unknown form", 0, {0xFE}},
        {"negative layers", 1, {0xFF}},
        {"negative frames", 3, {0xFF}},
        {"negative sprites", 5, {0xFF}},
        {"frames that go down", 7, {0, 2}},
        {"a negative length", part, {0xFF}},
        {"a length beyond the end", part, {0x7F}},
        {"negative rectangles", part + 8, {0xFF}},
        {"rectangles beyond their part", part + 8, {0, 2}},
    };
    for (const auto& c : cases) {
        Bytes damaged = data;
        std::copy(c.bytes.begin(), c.bytes.end(), damaged.begin() + ptrdiff_t(c.at));
        EXPECT_THROW(Seb seb(damaged), Exception) << c.what;
    }
    // A small file that would take minutes to measure.
    SebFile endless(32767, std::vector<std::vector<SebKey>>(
                               20000, {{0, Picture(1, 2, 3, 4)}, {32766, Picture(1, 2, 3, 4)}}));
    // 20000 layers over 32767 frames make some 655 million sprites to visit, from 40000 keys.
    EXPECT_THROW(Seb seb(endless.data), FormatException);
}

TEST(Seb, CopiesOutliveTheFirst) {
    Seb first(SebFile(2, {{{0, Picture(1, 2, 3, 4)}}}).data);
    first.Reverse(true, false);
    first.SetCurFrame(1);
    // The copy takes over the data, but neither the mirroring nor the current frame.
    Seb second(first);
    first.Dispose();
    EXPECT_EQ(first.GetMaxFrame(), 0);
    EXPECT_EQ(first.GetBRect(0), Rect(0, 0, 0, 0));
    EXPECT_EQ(first.GetSprite(0, 0), Sprite());
    EXPECT_EQ(second.GetCurFrame(), 0);
    EXPECT_EQ(second.GetSprite(0, 0), Picture(1, 2, 3, 4));
    second.Frame();
    second.Frame();
    EXPECT_EQ(second.GetCurFrame(), 0);
}

} // namespace
} // namespace pelta
