/*
 * Exercises how pictures gain and lose their pixels: Use and CheckUse bring them, while age, the
 * limits on count and pixels, and Unuse take them away. Time passes only through DrawFrame, which
 * raises Config::checkCount, marks what is drawn and lets Image::UnuseExpirationImages clear the
 * rest. The later tests assemble tiny GIF files byte by byte and overwrite their colour tables,
 * first in memory and then through files in a package folder.
 */
#include "framework/resources/Image.h"

#include <chrono>
#include <latch>
#include <thread>

#include "framework/resources/PieceMap.h"
#include "platform/engine/Files.h"
#include "tests/framework/resources/Pictures.h"
#include "tests/shared/PackagedFolder.h"

namespace pelta {
namespace {

using ImageLoading = PictureTest;

TEST_F(ImageLoading, APictureComesWhenItIsDrawnAndGoesWhenItIsNot) {
    auto image = Image::Make(Png(1, 7, 5));
    image->SetExpiration(true, 40);
    EXPECT_EQ(image->GetWidth(), 7);
    EXPECT_EQ(image->GetHeight(), 5);
    EXPECT_FALSE(image->GetImage());

    DrawFrame({image});
    ASSERT_TRUE(image->GetImage());
    // The frame above marked the image, so these frames bring it to ages 1 to 40, which a limit of
    // 40 still allows. The one after the loop makes it 41, and the pixels go while the size stays
    // known.
    for (int i = 0; i < 40; i++) {
        DrawFrame({});
        ASSERT_TRUE(image->GetImage()) << i;
    }
    DrawFrame({});
    EXPECT_FALSE(image->GetImage());
    EXPECT_EQ(image->GetWidth(), 7);

    DrawFrame({image});
    EXPECT_TRUE(Shows(*image, 1));
    EXPECT_EQ(image->GetAlphaType(), Image::ALPHATYPE_OPATRANS);
}

TEST_F(ImageLoading, WhatCannotBeLoadedAgainEndsWhenItExpires) {
    auto decoded = Image::Load(Png(1, 4, 4));
    auto created = Image::CreateImage(4, 4);
    for (int i = 0; i < 30; i++) {
        DrawFrame({});
    }
    EXPECT_TRUE(decoded->GetImage());
    EXPECT_TRUE(created->GetImage());
    // Neither image has a source to load from again, so expiry disposes of it instead of just
    // dropping its pixels. The 30 frames before this call don't count towards the 20, or the first
    // frame below would already end the image.
    decoded->SetExpiration(true, 20);
    created->MarkUsed();
    created->SetExpiration(true, 20);
    // The check stands before the frame, so both images must outlast 20 frames and end in the
    // 21st.
    for (int i = 0; i < 21; i++) {
        EXPECT_FALSE(decoded->IsDisposed());
        DrawFrame({});
    }
    EXPECT_TRUE(decoded->IsDisposed());
    EXPECT_TRUE(created->IsDisposed());
    // Disposal takes an image off the list even though this test still holds pointers to both.
    EXPECT_TRUE(Image::All().empty());
}

TEST_F(ImageLoading, NothingIsLeftOfThousandsThatCameAndWent) {
    Bytes png = Png(1, 4, 4);
    auto image = Image::Make(png);
    image->SetExpiration(true, 1);
    for (int i = 0; i < 10000; i++) {
        // The temporary pointer is the only owner, so the image ends with this statement, right
        // after its pixels were loaded.
        Image::Make(png)->Use();
        DrawFrame({});
        // With a limit of 1, the three empty frames between two drawings are enough to unload this
        // image, so it is loaded anew in each fourth round.
        if (i % 4 == 0) {
            DrawFrame({image});
        }
    }
    EXPECT_EQ(Image::All().size(), 1u);
}

TEST_F(ImageLoading, ImagesMayEndOnAnyThread) {
    std::vector<std::shared_ptr<Image>> loaded;
    for (int i = 0; i < 400; i++) {
        loaded.push_back(Image::CreateImage(2, 2));
        loaded.back()->SetExpiration(true, 1);
    }
    // Only the worker touches the vector until it is joined. What the two threads share is the
    // list of images, which shrinks and grows here while DrawFrame and Image::All go through it.
    std::thread worker([&] {
        while (!loaded.empty()) {
            loaded.pop_back();
            Image::Make();
        }
    });
    for (int i = 0; i < 100; i++) {
        DrawFrame({});
        Image::All();
    }
    worker.join();
    EXPECT_TRUE(Image::All().empty());
}

TEST_F(ImageLoading, BeyondTheLimitTheOneUnseenForLongestGoes) {
    std::vector<std::shared_ptr<Image>> images;
    for (int i = 0; i < 4; i++) {
        images.push_back(Image::Make(Png(i, 10, 10)));
    }
    DrawFrame({images[0]});
    DrawFrame({images[1]});
    DrawFrame({images[2]});
    DrawFrame({images[0]});
    // Image 0 was drawn a second time, so image 1 is now the one unseen for longest. Drawing image
    // 3 makes four loaded pictures, one above the limit, and image 1 has to go.
    Image::SetSourceImageMaxCount(3);
    DrawFrame({images[3]});
    EXPECT_TRUE(images[0]->GetImage());
    EXPECT_FALSE(images[1]->GetImage());
    // One picture has 10 x 10 = 100 pixels, so there is room for just the one drawn last.
    Image::SetSourceImageMaxPixels(100);
    DrawFrame({images[1]});
    EXPECT_TRUE(images[1]->GetImage());
    EXPECT_FALSE(images[0]->GetImage() || images[2]->GetImage() || images[3]->GetImage());
}

TEST_F(ImageLoading, ADamagedPictureIsAnErrorThatDrawingLeavesOut) {
    Bytes png = Png(1, 20, 20);
    png.resize(png.size() / 2);
    auto image = Image::Make(png);
    // Half of the file isn't enough to decode. Use passes the error on to its caller, while
    // CheckUse, which a frame calls, swallows it and leaves the image without pixels.
    EXPECT_THROW(image->Use(), std::exception);
    EXPECT_NO_THROW(image->CheckUse());
    EXPECT_FALSE(image->GetImage());
}

TEST_F(ImageLoading, AnAsynchronousPictureTakesThePlaceOfItsStandIn) {
    Bytes png = Png(3, 6, 4);
    std::latch seen(1);
    // The loader waits for a latch that is released only after this call has returned, so a call
    // that ran the loader itself would hang here. The lambda refers to locals, so it must be done
    // before the test ends.
    auto image = Image::CreateAsyncImage([&] {
        seen.wait();
        return Image::Make(png);
    });
    EXPECT_EQ(image->GetWidth(), 0);
    seen.count_down();
    while (image.use_count() > 1) { // its loader holds it
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    DrawFrame({image});
    EXPECT_TRUE(Shows(*image, 3));
}

// A GIF of a red and a green pixel. Its colours are common to all its pictures or belong to its first, after
// two extensions.
Bytes Gif(bool common) {
    const Bytes colors{255, 0, 0, 0, 255, 0}, none;
    const uint8_t has = 0x80;
    Bytes gif;
    // The header takes 13 bytes, so common colours lie at 13 to 18. Colours of the first picture
    // end 6 bytes before the end of the file instead. The tests below rely on both distances.
    for (const Bytes& part :
         {Bytes{'G', 'I', 'F', '8', '9', 'a', 2, 0, 1, 0, common ? has : uint8_t(0), 0, 0},
          common ? colors : none, Bytes{0x21, 0xFF, 3, 'a', 'b', 'c', 1, 'd', 0, 0x21, 0xFE, 0},
          Bytes{0x2C, 0, 0, 0, 0, 2, 0, 1, 0, common ? uint8_t(0) : has}, common ? none : colors,
          Bytes{2, 2, 0x44, 0x0A, 0, 0x3B}}) {
        gif.insert(gif.end(), part.begin(), part.end());
    }
    return gif;
}

TEST_F(ImageLoading, APaletteFileGivesAGifItsColours) {
    // Three whole colours and a stray byte, for a picture that has two colours. What is left over
    // must not run into the bytes behind the table.
    const Bytes palette{0, 0, 255, 9, 9, 9, 1, 2, 3, 4};
    for (bool common : {true, false}) {
        Bytes gif = Gif(common);
        Image::OverwritePaletteData(gif, palette);
        EXPECT_EQ(Image::Load(gif)->GetPixels(0, 0, 2, 1), (Pixels{{0, 0, 255, 255}, {9, 9, 9, 255}}));
    }
}

TEST_F(ImageLoading, APartOfAPaletteReplacesAPartOfTheColours) {
    const Bytes palette{1, 1, 1, 2, 2, 2, 3, 3, 3};
    const Bytes before = Gif(true);
    // A case copies up to "colors" entries, starting at entry "from" of the palette, to place "to"
    // of the picture. In the first one entry 1, whose red is 2, lands on place 0, giving 2 and 0.
    // A count of 9 is cut to what both tables have, and a start that is negative or past the end
    // changes nothing, even where three times its value would overflow.
    const struct {
        int32_t to, from, colors;
        uint8_t first, second; // red of the picture's colours; they were 255 and 0
    } cases[] = {{0, 1, 1, 2, 0},           {1, 0, 9, 255, 1},        {0, 1, 9, 2, 3},   {-1, 0, 2, 255, 0},
                 {0, -1, 2, 255, 0},        {0, 0, -1, 255, 0},       {2, 0, 1, 255, 0}, {0, 3, 1, 255, 0},
                 {INT32_MAX, 0, 1, 255, 0}, {0, INT32_MAX, 1, 255, 0}};
    for (const auto& c : cases) {
        Bytes gif = before;
        Image::OverwritePaletteData(gif, palette, c.to, c.from, c.colors);
        // The table begins at byte 13 with three bytes a colour, so 13 and 16 are the reds of its
        // two entries. The difference of pointers names the failing case by its index.
        EXPECT_EQ(std::pair(gif[13], gif[16]), std::pair(c.first, c.second)) << &c - cases;
        EXPECT_TRUE(std::equal(gif.begin() + 19, gif.end(), before.begin() + 19, before.end()));
    }
}

TEST_F(ImageLoading, APackagedPictureComesWithItsColoursAndItsPieces) {
    const platform::PackagedFolder package;
    auto name = [&](const char* file) { return ToUtf16(package.Name(file)); };
    auto write = [&](const char* file, const Bytes& data) {
        platform::ReplaceFile(package.Path() / file, data);
    };
    write("face.png", Gif(true));
    write("face.pal", {0, 0, 255, 9, 9, 9});
    write("face.opt", {8, 8, 1, 1, 1, 0, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 2, 0, 1});
    auto image = Image::Make(name("face.png"), name("face.pal"));
    auto sheet = Image::Make();
    // The real width is 2, but a picture named by a file doesn't learn it before Use and answers
    // 240 until then.
    EXPECT_EQ(image->GetWidth(), 240);
    image->Use();
    EXPECT_EQ(image->GetPixels(0, 0, 2, 1), (Pixels{{0, 0, 255, 255}, {9, 9, 9, 255}}));
    EXPECT_EQ(image->GetAlphaType(), Image::ALPHATYPE_ALPHATEST);
    ASSERT_TRUE(image->GetOptimize());
    const Piece piece = image->GetOptimize()->Block(0, 0)[0];
    // The map names another sheet by number, and no list of sheets has been given yet.
    EXPECT_FALSE(image->GetOptimizeImage(piece));

    // The sheets that a set gives it stay known when the texture comes anew.
    image->LoadOptimize(platform::ReadWholeFile(package.Path() / "face.opt").value(),
                        std::make_shared<Image::ImageList>(Image::ImageList{image, sheet}));
    image->Unuse();
    image->Use();
    EXPECT_EQ(image->GetOptimizeImage(piece), sheet);

    // This map breaks off after its first two bytes. That costs the picture its pieces but not its
    // pixels.
    write("face.opt", {255, 1});
    auto damaged = Image::Make(name("face.png"), u"");
    damaged->Use();
    EXPECT_TRUE(damaged->GetImage());
    EXPECT_FALSE(damaged->GetOptimize());

    // Drawing looks for a file once. One that turns up later comes with Use.
    auto missing = Image::Make(name("later.png"), u"");
    missing->CheckUse();
    write("later.png", Gif(true));
    missing->CheckUse();
    EXPECT_FALSE(missing->GetImage());
    missing->Use();
    // Dropping the pixels makes the next CheckUse load by itself, which shows that Use also
    // cleared the memory of the failed search.
    missing->Unuse();
    missing->CheckUse();
    EXPECT_TRUE(missing->GetImage());
}

TEST_F(ImageLoading, APaletteLeavesAloneWhatHasNoRoomForIt) {
    const Bytes palette(768, 7);
    std::vector<Bytes> files{Png(1, 4, 4), Bytes()};
    for (bool common : {true, false}) {
        Bytes gif = Gif(common);
        // The whole file has 47 bytes, so the table ends at 19 or at 41. Each shorter length is
        // tried, up to the one that lacks just the table's last byte.
        size_t tableEnd = common ? 13 + 6 : gif.size() - 6;
        for (size_t size = 0; size < tableEnd; size++) {
            files.emplace_back(gif.begin(), gif.begin() + ptrdiff_t(size));
        }
    }
    for (const Bytes& file : files) {
        Bytes same = file;
        // A table that is cut short must not be filled in part either, so the bytes are compared
        // as a whole.
        Image::OverwritePaletteData(same, palette);
        EXPECT_EQ(same, file) << file.size();
    }
}

TEST(ImageFormat, FollowsFromTheSignature) {
    // Each signature stands beside the same one without its last byte, which must give no format.
    const std::pair<std::string_view, StringView> cases[] = {
        {"GIF", u"gif"},
        {"GI", u""},
        {"\x89PNG\r\n\x1A\n", u"png"},
        {"\x89PNG\r\n\x1A", u""},
        {"\xFF\xD8", u"jpg"},
        {"\xFF", u""},
        {"", u""},
    };
    for (const auto& [data, format] : cases) {
        EXPECT_EQ(Image::GetFileFormat(Bytes(data.begin(), data.end())), format) << data.size();
    }
}

} // namespace
} // namespace pelta
