/*
 * Decodes pictures from bytes and draws texts into images on a headless device, which lives as
 * long as the test needs it. Picture builds the input: width, height, then the pixels row by row.
 */
#include "framework/bridge/PeltaPlugin.h"
#include "framework/core/EOFException.h"
#include "framework/core/Size.h"
#include "framework/graphics/FontTextures.h"
#include "framework/resources/Image.h"
#include "platform/engine/Headless.h"
#include "tests/shared/TemporaryHome.h"

namespace pelta {
namespace {

using FontTextureTest = platform::HomeTest;

// Writes the highest byte first, so 0x80010203 becomes 80 01 02 03 and is read back as alpha 128
// and colour 1, 2, 3.
Bytes Picture(std::initializer_list<uint32_t> numbers) {
    Bytes out;
    for (uint32_t number : numbers) {
        for (int shift = 24; shift >= 0; shift -= 8) {
            out.push_back(uint8_t(number >> shift));
        }
    }
    return out;
}

TEST_F(FontTextureTest, RunsFromTheUpperLeftCorner) {
    platform::Headless device;
    auto image = FontTextures::Decode(Picture({2, 2, 0xFFFF0000, 0xFF0000FF, 0x80010203, 0}));
    EXPECT_EQ(
        image->GetPixels(0, 0, 2, 2),
        (std::vector<platform::Color32>{{255, 0, 0, 255}, {0, 0, 255, 255}, {1, 2, 3, 128}, {0, 0, 0, 0}}));
    EXPECT_EQ(FontTextures::Decode(Bytes()), nullptr);
}

TEST_F(FontTextureTest, DamagedSizesAreErrors) {
    platform::Headless device;
    // In turn: no height, no width, a negative height, one pixel where two are due, and two sizes
    // whose products overflow. In 32 bits 65536 * 65536 wraps to 0 and 0x7FFFFFFF squared wraps to
    // 1, which the single pixel given would seem to satisfy.
    const Bytes pictures[] = {
        Picture({1}),       Picture({0, 1, 7}),      Picture({1, 0xFFFFFFFF, 7}),
        Picture({2, 1, 7}), Picture({65536, 65536}), Picture({0x7FFFFFFF, 0x7FFFFFFF, 7})};
    for (const Bytes& picture : pictures) {
        EXPECT_THROW(FontTextures::Decode(picture), EOFException);
    }
}

TEST_F(FontTextureTest, TheDeviceDrawsTextsInTheirColour) {
    platform::Headless device;
    auto plain = FontTextures::Make(u"社", {int32_t(0xFF2040C0), 30}),
         bold = FontTextures::Make(u"社", {int32_t(0xFF2040C0), 30, 3, 2});
    // Counts only pixels of the full colour, so the soft edges of the letters are left out.
    auto inked = [](Image& image) {
        std::vector<platform::Color32> pixels = image.GetPixels(0, 0, image.GetWidth(), image.GetHeight());
        return std::count(pixels.begin(), pixels.end(), platform::Color32{0x20, 0x40, 0xC0, 255});
    };
    EXPECT_GT(inked(*plain), 50);
    EXPECT_GT(inked(*bold), inked(*plain) * 2);
    EXPECT_EQ(bold->GetWidth(), plain->GetWidth() + 6);
    EXPECT_EQ(std::ceil(PeltaPlugin::GetFontTextureSize(u"社", 30).Width), float(plain->GetWidth()));
}

} // namespace
} // namespace pelta
