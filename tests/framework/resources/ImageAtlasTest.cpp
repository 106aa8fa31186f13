/*
 * Packs pictures into shared textures and checks that nobody can tell. Add makes a picture whose
 * pattern follows from its index, and Check compares each living picture with that pattern and
 * looks for regions that touch. The tests pack whole groups, add and remove single pictures, tidy
 * up, and carry positions over in hint texts. They share the one ImageAtlasManager of the process,
 * so each test has to leave it empty.
 */
#include "framework/resources/ImageAtlas.h"

#include <random>
#include <thread>

#include "framework/app/IApplication.h"
#include "framework/graphics/Graphics.h"
#include "framework/resources/ImageAtlasManager.h"
#include "tests/framework/resources/Pictures.h"
#include "tests/shared/Empty.h"

namespace pelta {
namespace {

class ImageAtlasTest : public PictureTest {
protected:
    // The pictures go first, while their atlases still exist, then the atlases, then what the base
    // set up.
    void TearDown() override {
        images.clear();
        atlases.Dispose();
        PictureTest::TearDown();
    }

    std::shared_ptr<Image> Add(int32_t width, int32_t height) {
        // The seed is the index in images. A test may empty an entry but mustn't erase it, or
        // Check would compare the later pictures with the wrong pattern.
        int32_t seed = int32_t(images.size());
        images.push_back(Image::Make(Png(seed, width, height)));
        images.back()->SetName(Text(u"p", seed, u".png"));
        images.back()->Use();
        return images.back();
    }
    // Every picture shows what it showed before, and no two touch.
    void Check() {
        for (size_t i = 0; i < images.size(); i++) {
            ASSERT_TRUE(!images[i] || Shows(*images[i], int32_t(i))) << i;
        }
        for (int32_t id = 0; id < atlases.GetAtlasCount(); id++) {
            const auto& regions = atlases.GetAtlas(id)->Regions();
            for (size_t a = 0; a < regions.size(); a++) {
                for (size_t b = 0; b < a; b++) {
                    const AtlasRegion &r = *regions[a], &s = *regions[b];
                    // The comparison is strict, so a free pixel must lie between two regions:
                    // after one at X 0 with a width of 10, the next begins at 11 or later.
                    bool apart = r.X + r.Width < s.X || s.X + s.Width < r.X || r.Y + r.Height < s.Y ||
                                 s.Y + s.Height < r.Y;
                    // Regions that aren't valid hold no pixels and may overlap others.
                    ASSERT_TRUE(!r.Valid || !s.Valid || apart) << a << ' ' << b;
                }
            }
        }
    }
    bool InAtlas(size_t i) const { return images[i]->AtlasRegion() && images[i]->AtlasRegion()->IsValid(); }

    ImageAtlasManager& atlases = ImageAtlasManager::GetInstance();
    std::vector<std::shared_ptr<Image>> images;
};

// The tallest picture is added last and still gets the corner, so the order in the list doesn't
// decide.
TEST_F(ImageAtlasTest, AGroupIsPackedFromTheUpperLeftTheTallestFirst) {
    for (int i = 0; i < 100; i++) {
        Add(10 + i % 7, 10 + i % 11);
    }
    auto tallest = Add(20, 40);
    // With -1 no size is prescribed, and the atlas chooses 512 itself.
    atlases.ImageToAtlas(0, 1, -1, images);
    Check();
    EXPECT_EQ(atlases.GetAtlas(0)->GetImage()->GetWidth(), 512);
    EXPECT_EQ(atlases.GetAtlas(0)->GetAtlasInfo().AtlasImages, 101);
    EXPECT_EQ(tallest->AtlasRegion()->X, 0);
    EXPECT_EQ(tallest->AtlasRegion()->Y, 0);
    // A packed picture gives up its own texture, but it keeps its alpha type.
    EXPECT_FALSE(tallest->GetImage());
    EXPECT_EQ(tallest->GetAlphaType(), Image::ALPHATYPE_OPATRANS);
}

TEST_F(ImageAtlasTest, ASampleBetweenThePixelsIsTheSameInAnAtlas) {
    // Takes the corner, so that the picture under test lies away from it and its offset in the
    // atlas counts.
    Add(30, 40);
    auto image = Add(12, 9);
    const auto samples = [&] {
        return std::array{image->GetARGBPixelBilinear(3, 4), image->GetARGBPixelBilinear(3.5f, 4),
                          image->GetRGBPixelBilinear(4, 2)};
    };
    const auto own = samples();
    // At whole coordinates there is nothing to mix, the sample is the pixel itself.
    EXPECT_EQ(own[0], image->GetARGBPixels(3, 4, 1, 1)[0]);
    EXPECT_EQ(own[1], int32_t(0xBF010304)) << "half of two pixels, of which one is half transparent";
    EXPECT_EQ(own[2], int32_t(0xFF010402));
    atlases.ImageToAtlas(0, 1, -1, images);
    ASSERT_TRUE(InAtlas(1));
    ASSERT_GT(image->AtlasRegion()->X, 0);
    EXPECT_EQ(samples(), own);
}

// Two pictures of 31 and the free pixel between them take 63 of 64, so an atlas holds two by two.
// Two atlases take eight, the ninth stays on its own, and one 65 wide fits nowhere.
TEST_F(ImageAtlasTest, WhatHasNoRoomGoesIntoTheNextAtlasOrStaysOnItsOwn) {
    for (int i = 0; i < 9; i++) {
        Add(31, 31);
    }
    Add(65, 10);
    atlases.ImageToAtlas(0, 2, 64, images);
    Check();
    EXPECT_EQ(atlases.GetAtlas(0)->GetAtlasInfo().AtlasImages, 4);
    EXPECT_EQ(atlases.GetAtlas(1)->GetAtlasInfo().AtlasImages, 4);
    EXPECT_FALSE(InAtlas(8));
    EXPECT_TRUE(images[8]->GetImage());
    EXPECT_TRUE(images[9]->GetImage());
}

TEST_F(ImageAtlasTest, PicturesComeAndGoAndStayWhole) {
    // The seed is fixed and the generator is the standard one, so a failure comes back in the same
    // round.
    std::mt19937 random(1);
    atlases.CreateImageAtlas(0, 128, 128);
    for (int round = 0; round < 300; round++) {
        switch (random() % 8) {
        case 0:
            atlases.Compaction();
            break;
        case 1:
        case 2:
        case 3:
            // One more than the size avoids a division by zero while there are no pictures. An
            // index past the end or an emptied entry means that nothing happens in this round.
            if (size_t i = random() % (images.size() + 1); i < images.size() && images[i]) {
                // Either the picture leaves the atlas and lives on with its own pixels, or it ends
                // and its place becomes free.
                random() % 2 ? void(images[i]->SetImageAtlasId(-1)) : images[i].reset();
            }
            break;
        default:
            Add(1 + int32_t(random() % 30), 1 + int32_t(random() % 30))->SetImageAtlasId(0);
        }
        // An ASSERT in Check leaves only Check, so the loop has to be stopped here.
        ASSERT_NO_FATAL_FAILURE(Check());
    }
    EXPECT_GT(atlases.GetAtlas(0)->GetAtlasInfo().AtlasImages, 10);
    atlases.Compaction();
    EXPECT_EQ(atlases.GetAtlas(0)->GetAtlasInfo().FragmentPixels, 0);
    // Making the atlas anew under the same id sends its pictures out, and they must still show
    // their pixels.
    atlases.CreateImageAtlas(0, 128, 128);
    EXPECT_EQ(atlases.GetAtlas(0)->GetAtlasInfo().TotalImages, 0);
    Check();
}

TEST_F(ImageAtlasTest, APictureThatEndsOnAnotherThreadLeavesTheOthersWhole) {
    EmptyApplication application;
    for (int i = 0; i < 3; i++) {
        Add(10 + i, 10 + i)->SetImageAtlasId(0);
    }
    std::thread([&] { images[0].reset(); }).join();
    // The atlas is rearranged before the UI methods run, at a time when the end of the picture may
    // still wait there.
    atlases.Compaction();
    IApplication::ExecuteUIMethods();
    Check();
}

TEST_F(ImageAtlasTest, AFreedPlaceIsTakenAtOnceByAPictureOfAboutItsSize) {
    for (int i = 0; i < 3; i++) {
        Add(20, 20)->SetImageAtlasId(0);
    }
    int32_t x = images[1]->AtlasRegion()->X;
    images[1]->Dispose();
    images[1].reset();
    // Ten by ten would fill only 100 of the 400 free pixels, so it is put elsewhere. The next
    // picture of 20 by 20 then finds the gap still open.
    Add(10, 10)->SetImageAtlasId(0);
    EXPECT_NE(images[3]->AtlasRegion()->X, x);
    Add(20, 20)->SetImageAtlasId(0);
    EXPECT_EQ(images[4]->AtlasRegion()->X, x);
    Check();
}

TEST_F(ImageAtlasTest, AHintTextPutsPicturesWhereTheyWere) {
    for (int i = 0; i < 20; i++) {
        Add(5 + i, 25 - i);
    }
    // Too large for 64 by 64. It gets a region too, but one that isn't valid, and the hint must
    // lead to the same outcome.
    Add(100, 100);
    atlases.ImageToAtlas(0, 1, 64, images);
    String hint = atlases.GetAtlas(0)->GetHint();
    std::vector<AtlasRegion> before;
    for (const auto& image : images) {
        // Copied by value, because the second packing gives the pictures new regions.
        before.push_back(*image->AtlasRegion());
    }
    // The other order shows that the hint finds the pictures by name and not by their position in
    // the list.
    std::vector<std::shared_ptr<Image>> reversed(images.rbegin(), images.rend());
    atlases.ImageToAtlas(1, 1, 64, reversed, hint);
    for (size_t i = 0; i < images.size(); i++) {
        EXPECT_EQ(InAtlas(i), before[i].Valid);
        EXPECT_EQ(images[i]->AtlasRegion()->X, before[i].X);
        EXPECT_EQ(images[i]->AtlasRegion()->Y, before[i].Y);
    }
    Check();
}

// Whether a picture has its own texture, shares one, or is put together from pieces makes no difference on
// the screen.
TEST_F(ImageAtlasTest, APictureIsDrawnAlikeWhereverItsPixelsAre) {
    const int32_t width = 16, height = 8;
    auto drawn = [&](const std::shared_ptr<Image>& image) {
        auto target = Image::CreateImage(40, 20, Image::Format::ARGB32);
        target->Clear(0);
        std::shared_ptr<Graphics> g = target->GetGraphics();
        g->DrawImage(image, 3, 2);
        // Draws a part only, since a wrong offset or scale within a shared texture shows most
        // easily there.
        g->DrawImage(image, 22, 9, 2, 1, 5, 6);
        // The drawing has to be finished before the pixels are read.
        g->Finish();
        return target->GetARGBPixels(0, 0, 40, 20);
    };
    auto picture = [&] {
        auto image = Image::Make(Png(7, width, height));
        image->Use();
        return image;
    };
    auto own = picture(), shared = picture(), pieces = Image::Make();
    const std::vector<int32_t> expected = drawn(own);
    // The whole picture covers at most 16 times 8, or 128 pixels. More than that means the second
    // drawing left something too.
    EXPECT_GT(std::count_if(expected.begin(), expected.end(), [](int32_t pixel) { return pixel != 0; }),
              width * height);

    // Moves the shared picture away from the corner of the atlas.
    Add(5, 20)->SetImageAtlasId(0);
    shared->SetImageAtlasId(0);
    // Outside the atlas it would be drawn from its own texture, and the comparison would prove
    // nothing.
    ASSERT_TRUE(shared->AtlasRegion()->IsValid());
    EXPECT_EQ(drawn(shared), expected);

    // One block of two pieces, the left and the right half, from another sheet.
    const uint8_t w = width, h = height, half = width / 2;
    pieces->LoadOptimize(Bytes{w, h, 1, 1,    2, 0, 0, 0,    0, 0, 0, 0,    0, 0, 0, 0, half, 0, h, //
                               0, 0, 0, half, 0, 0, 0, half, 0, 0, 0, half, 0, h},
                         std::make_shared<Image::ImageList>(1, shared));
    EXPECT_EQ(drawn(pieces), expected);
}

TEST_F(ImageAtlasTest, HintsThatLeadOutOfTheAtlasDontCount) {
    Add(8, 8);
    // 60 and 8 make 68, beyond the 64. The largest int32_t would overflow when the width is added,
    // and the last two aren't numbers. All of them fall back to the usual packing, which begins at
    // 0.
    for (StringView place : {u"60,0", u"0,60", u"-5,0", u"2147483647,0", u"x,0", u""}) {
        atlases.ImageToAtlas(0, 1, 64, images, Text(u"0\n1\np0.png,", place, u",8,8"));
        EXPECT_TRUE(InAtlas(0));
        EXPECT_EQ(images[0]->AtlasRegion()->X, 0);
        Check();
    }
}

TEST_F(ImageAtlasTest, PicturesAreTakenFromAFinishedAtlas) {
    Add(9, 7);
    Add(6, 5);
    atlases.ImageToAtlas(0, 1, 64, images);
    String hint = atlases.GetAtlas(0)->GetHint();
    auto finished = Image::Load(atlases.GetAtlas(0)->GetPng(false));
    // The list names what must not be taken from this atlas, without the ending .png.
    atlases.LoadImageAtlas(1, finished, hint, std::vector<String>{u"p1"});

    Bytes file = Png(0, 9, 7);
    for (int times = 0; times < 2; times++) { // it can be taken again
        auto image = atlases.LoadImageFromAtlas(u"p0.png", file);
        ASSERT_TRUE(image);
        EXPECT_TRUE(Shows(*image, 0));
        EXPECT_EQ(image->GetAlphaType(), Image::ALPHATYPE_OPATRANS);
        // Gives back only this picture. The finished atlas keeps its pixels for the second round.
        image->Dispose();
    }
    // The name and pattern agree but the file is one pixel higher, so the atlas no longer has this
    // picture.
    EXPECT_FALSE(atlases.LoadImageFromAtlas(u"p0.png", Png(0, 9, 8)));
    EXPECT_FALSE(atlases.LoadImageFromAtlas(u"p1.png", Png(1, 6, 5)));
}

TEST_F(ImageAtlasTest, WhatHasNoPixelsStaysOutside) {
    Add(8, 8)->SetImageAtlasId(0);
    ImageAtlas& atlas = *atlases.GetAtlas(0);
    // Not yet in use, so it has no pixels to copy, just like the empty picture beside it.
    auto outside = Image::Make(Png(9, 6, 5));
    for (const auto& image : {Image::Make(), outside}) {
        EXPECT_FALSE(atlas.ImageToAtlas(*image));
        EXPECT_EQ(atlas.GetAtlasInfo().TotalImages, 1);
        atlas.AtlasToImage(*image);
    }
    outside->Use();
    // A picture that never was in the atlas keeps its own pixels when it is told to leave.
    atlas.AtlasToImage(*outside);
    EXPECT_TRUE(Shows(*outside, 9));
    Check();
}

} // namespace
} // namespace pelta
