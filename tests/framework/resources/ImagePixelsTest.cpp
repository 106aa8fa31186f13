/*
 * Makes tiny pictures from known colours and reads them back after clearing, fading, keying and
 * resizing. Colours are 0xAARRGGBB, listed row by row from the top, so each expected list can be
 * worked out by hand. The alpha type is checked along the way, as it has to follow each change of
 * the pixels.
 */
#include "tests/framework/resources/Pictures.h"

namespace pelta {
namespace {

class ImagePixels : public PictureTest {
protected:
    static std::shared_ptr<Image> Make(int32_t width, int32_t height, const std::vector<int32_t>& pixels) {
        auto image = Image::CreateImage(width, height, Image::Format::ARGB32);
        image->SetARGBPixels(0, 0, width, height, pixels);
        return image;
    }
    // GREEN is half transparent, which is what separates the alpha types below.
    static constexpr int32_t RED = int32_t(0xFFFF0000), GREEN = 0x7F00FF00, NONE = 0,
                             BLUE = int32_t(0xFF0000FF);
};

TEST_F(ImagePixels, BlocksBeginAtTheUpperLeft) {
    auto image = Make(3, 2, {RED, GREEN, NONE, BLUE, BLUE, RED});
    EXPECT_EQ(image->GetPixel(0, 0), (platform::Color{1, 0, 0, 1}));
    EXPECT_EQ(image->GetARGBPixels(1, 0, 2, 2), (std::vector<int32_t>{GREEN, NONE, BLUE, RED}));
    // Reaches the first two pixels of the lower row and nothing else.
    image->Clear(0, 1, 2, 1, GREEN);
    EXPECT_EQ(image->GetARGBPixels(0, 0, 3, 2), (std::vector<int32_t>{RED, GREEN, NONE, GREEN, GREEN, RED}));
    // Columns 2 and 3 are asked for, but the last one is 2. An image without pixels gives an empty
    // list instead of throwing.
    EXPECT_THROW(image->GetPixels(2, 0, 2, 1), std::exception);
    EXPECT_TRUE(Image().GetPixels(0, 0, 1, 1).empty());
}

TEST_F(ImagePixels, TheAlphaTypeFollowsFromThePixels) {
    // Full alpha alone is opaque, and full alpha with none at all needs only a test. Partial alpha
    // makes it transparent, or OPATRANS if there are fully opaque pixels as well.
    const std::tuple<std::vector<int32_t>, int32_t> cases[] = {
        {{RED, BLUE}, Image::ALPHATYPE_OPAQUE},
        {{RED, NONE}, Image::ALPHATYPE_ALPHATEST},
        {{GREEN, NONE}, Image::ALPHATYPE_TRANSPARENT},
        {{GREEN, BLUE}, Image::ALPHATYPE_OPATRANS},
    };
    for (const auto& [pixels, type] : cases) {
        EXPECT_EQ(Make(2, 1, pixels)->GetAlphaType(), type);
    }
    auto faded = Make(2, 1, {RED, BLUE});
    faded->SetAlpha(100);
    EXPECT_EQ(faded->GetAlphaType(), Image::ALPHATYPE_TRANSPARENT);
    // 100 is 0x64, which takes the place of the full alpha. The pixels' own alpha isn't lost,
    // since 255 brings back the opaque type.
    EXPECT_EQ(faded->GetARGBPixels(0, 0, 1, 1)[0], 0x64FF0000);
    faded->SetAlpha(255);
    EXPECT_EQ(faded->GetAlphaType(), Image::ALPHATYPE_OPAQUE);
    faded->Clear(NONE);
    EXPECT_EQ(faded->GetAlphaType(), Image::ALPHATYPE_ALPHATEST);
}

TEST_F(ImagePixels, AColourKeyMakesItsColourTransparent) {
    auto image = Image::CreateImage(2, 1);
    image->SetARGBPixels(0, 0, 2, 1, std::vector{RED, BLUE});
    // The key is blue without an alpha. The pixel loses only its alpha, so switching the key off
    // brings the blue back.
    image->SetTransparentColor(0xFF);
    image->SetTransparentEnabled(true);
    EXPECT_EQ(image->GetARGBPixels(0, 0, 2, 1), (std::vector<int32_t>{RED, 0xFF}));
    EXPECT_EQ(image->GetAlphaType(), Image::ALPHATYPE_ALPHATEST);
    image->SetTransparentEnabled(false);
    EXPECT_EQ(image->GetARGBPixels(0, 0, 2, 1), (std::vector<int32_t>{RED, BLUE}));
}

TEST_F(ImagePixels, ResizingTakesTheRectangleWhole) {
    auto image = Make(3, 2, {NONE, RED, RED, NONE, BLUE, BLUE});
    // Takes the two right columns. The empty left column mustn't bleed into the result.
    image->Resize(2, 2, 1, 0, 2, 2);
    EXPECT_EQ(image->GetARGBPixels(0, 0, 2, 2), (std::vector<int32_t>{RED, RED, BLUE, BLUE}));
    image->Resize(1, 1);
    EXPECT_EQ(image->GetWidth(), 1);
    // Two red and two blue pixels: half of 255 is 127.5, rounded up to 0x80 in both channels.
    EXPECT_EQ(image->GetARGBPixels(0, 0, 1, 1)[0], int32_t(0xFF800080));
}

TEST_F(ImagePixels, OtherSizesAndColoursWithoutAlpha) {
    constexpr int32_t White = int32_t(0xFFFFFFFF);
    // The colours come without an alpha and are made fully opaque, black included.
    auto image =
        Image::CreateImage(std::vector{0xFF0000, 0x0000FF, 0xFFFFFF, 0}, 4, 1, Image::Format::ARGB32);
    EXPECT_EQ(image->GetARGBPixels(0, 0, 4, 1),
              (std::vector<int32_t>{RED, BLUE, White, int32_t(0xFF000000)}));
    // Point takes pixels 0 and 2 unmixed. This Resize changes the texture itself, so the result is
    // read through a new Image.
    Image::Resize(*image->GetTexture2D(), 2, 1, Image::Filter::Point);
    EXPECT_EQ(Image(image->GetImage()).GetARGBPixels(0, 0, 2, 1), (std::vector<int32_t>{RED, White}));
    Image::Resize(*image->GetTexture2D(), 1, 1, Image::Filter::Bilinear);
    // The mean of red and white: red stays at 0xFF, and green and blue come to 0x80.
    EXPECT_EQ(Image(image->GetImage()).GetARGBPixels(0, 0, 1, 1)[0], int32_t(0xFFFF8080));
    auto half = Make(2, 2, {RED, RED, RED, RED});
    // A single number is a percentage: 250 makes 5 out of 2.
    half->Resize(250);
    EXPECT_EQ(half->GetWidth(), 5);
}

} // namespace
} // namespace pelta
