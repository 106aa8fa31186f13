/*
 * Takes LineupManager from the list a server sends to the product and picture it shows. The
 * scripted lineup.php returns the list, or a picture if the request names a file, and tests change
 * both between calls of Start. A choice depends on the weights in the list, on the known products
 * and on how often each was shown, which is saved and loaded as bytes. A fixed random seed makes
 * the choices repeatable.
 */
#include "framework/core/JRandom.h"
#include "framework/core/StreamUtil.h"
#include "framework/online/LineupManager.h"
#include "framework/resources/Image.h"
#include "framework/storage/Compressor.h"
#include "platform/engine/Headless.h"
#include "platform/engine/Texture.h"
#include "tests/shared/Hex.h"
#include "tests/shared/StandIn.h"

namespace pelta {
namespace {

class LineupTest : public StandInTest {
protected:
    LineupTest() {
        JRandom::FixedSeed = true;
        client.commonServer_ = client.host_;
        scripts["appli.php"] = [](auto&) {
            // Makes products 12, 13 and 14 known; a product missing here gets no weight.
            const std::string table = "0,2,12\n12,a,1\n13,b,1\n14,c,1";
            // The 10 keeps the zeros in the literal. Its last three bytes and the size form the
            // table's four-byte length, here 27, so a table has to stay below 256 bytes.
            return std::string("OK\n\0\0\0\1\0\0\0", 10) + char(table.size()) + table;
        };
        Run([this] { client.UpdateAppList(); });
        scripts["lineup.php"] = [this](const std::string& request) {
            const std::string url = ReadUrl(request.substr(0, request.find(" HTTP")));
            const size_t file = url.find("files=");
            if (file == url.npos) {
                return Parts({Compress(list), "1.2.2024"});
            }
            // Takes the name after the 6 characters of "files=". Without a following & the count
            // becomes huge, and substr then stops at the end of the text.
            const auto picture = pictures.find(url.substr(file + 6, url.find('&', file) - file - 6));
            // An unknown picture is answered with OK and no parts, so the request succeeds but
            // brings nothing.
            return picture == pictures.end() ? "OK\n" : Parts({picture->second});
        };
    }

    static std::string Compress(const std::string& text) {
        const Bytes bytes = Compressor::Compress(Bytes(text.begin(), text.end()));
        return std::string(bytes.begin(), bytes.end());
    }
    static std::string Parts(const std::vector<std::string>& parts) {
        std::string reply = "OK\n";
        for (const std::string& part : parts) {
            ByteArrayOutputStream os;
            StreamUtil::WriteBlock(os, Bytes(part.begin(), part.end()));
            reply.append(os.Content().begin(), os.Content().end());
        }
        return reply;
    }
    void Start(LineupManager& manager) {
        Run([&] { manager.Start(1); });
    }
    void Start() { Start(lineup); }
    // The width is what tests tell pictures apart by, as the pixels don't matter.
    static std::string Picture(int width) {
        const Bytes png = platform::Texture2D::Create(width, 2, platform::TextureFormat::ARGB32)->EncodePng();
        return std::string(png.begin(), png.end());
    }

    platform::Headless device;
    std::string list;
    std::map<std::string, std::string> pictures;
    LineupManager lineup;
};

TEST_F(LineupTest, ShowsEachOnceAtFirst) {
    pictures = {{"qj12_a.png", Picture(7)}, {"qj13.png", Picture(9)}};
    // Tabs separate the product's number, the Japanese entry and the other one. Product 13 weighs
    // a million times as much as 12, and still 12 has to come first.
    list = "13\t\tb text@http://b/@@0@0,1000000\n12\tja@x@_ja@0@0,5\ta text@net.a@_a@1@0,1";
    Start();
    ASSERT_TRUE(lineup.CheckShowableLineup());
    const LineupData& first = *lineup.GetShowableLineups()[0];
    EXPECT_EQ(first.GetExplain(), u"a text");
    EXPECT_EQ(first.GetImage()->GetWidth(), 7);
    EXPECT_EQ(first.GetURL(), u"market://details?id=net.a&referrer=utm_source%3Dappli%26utm_medium%3Dhouse_ad"
                              u"%26utm_content%3Dcompany_title%26utm_campaign%3Dbanner");
    // Two bytes hold the number of counts, 14 for products 0 to 13, and then each product has one
    // byte. The 01 belongs to product 12.
    EXPECT_EQ(ToHex(lineup.Write()), "00 0E 00 00 00 00 00 00 00 00 00 00 00 00 01 00");

    LineupManager next; // in the next run
    // The loaded counts say that 12 was shown already, so now it is the turn of 13.
    next.Load(lineup.Write());
    Start(next);
    ASSERT_TRUE(next.CheckShowableLineup());
    EXPECT_EQ(next.GetShowableLineups()[0]->GetURL(), u"http://b/");
    next.UnloadImage();
    EXPECT_FALSE(next.GetShowableLineups()[0]->GetImage());
}

TEST_F(LineupTest, KeepsWhatItWasSent) {
    pictures["qj12.png"] = Picture(7);
    list = "12\ttext@x@@0@0,5";
    Start();
    // A reply that can't be read as a list must not replace the one received before.
    list = "no list";
    Start();
    EXPECT_TRUE(lineup.CheckShowableLineup());
    scripts["lineup.php"] = [](auto&) { return "NG\n2\nlater"; };
    // A new manager has nothing in memory, so what it shows while the server refuses must come
    // from storage.
    LineupManager next;
    Start(next);
    EXPECT_TRUE(next.CheckShowableLineup());
}

// The screen that showed the chosen game has taken its picture away.
TEST_F(LineupTest, ForgetsWhatAnEarlierStartHasChosen) {
    pictures["qj12.png"] = Picture(7);
    list = "12\ttext@x@@0@0,5";
    Start();
    lineup.UnloadImage();
    // There is no picture for 13, so nothing new can be chosen. Were the earlier choice kept, 12
    // would be offered without its picture.
    list = "13\tno picture@x@@0@0,5";
    Start();
    EXPECT_FALSE(lineup.CheckShowableLineup());
}

// A number beyond the stored ones, and a picture that would replace another file.
TEST_F(LineupTest, LeavesOutWhatItCannotShow) {
    pictures["qj12.png"] = Picture(7);
    const char* cases[] = {"13\ttext@x@@0@0,5", "2000000000\ttext@x@@0@0,5", "-1\ttext@x@@0@0,5",
                           "12\ttext@x@/../../app/list@0@0,5", "no list"};
    for (const char* text : cases) {
        list = text;
        Start();
        EXPECT_FALSE(lineup.CheckShowableLineup()) << text;
        // 16 bytes are the 2 of the length and 14 counts. The number 2000000000 must not make the
        // table grow to its size.
        EXPECT_LE(lineup.Write().size(), 16u) << text;
    }
    list = "12\tja@x@@0@0,5"; // in Japanese, for want of another language
    Start();
    EXPECT_TRUE(lineup.CheckShowableLineup());
}

TEST_F(LineupTest, WeighsByProduct) {
    // Pairs after & replace the weight for one product, and this game is product 8. So &8,20 gives
    // 20, while &9,1 is for another and &8,-1 leaves the 5. A negative weight, an empty text, the
    // game itself and an unknown product all give 0.
    const struct {
        int32_t Id;
        StringView Entry;
        int32_t Ratio;
    } cases[] = {{12, u"text@x@@0@0,5&8,-1", 5}, {12, u"text@x@@0@0,5&9,1&8,20", 20},
                 {12, u"text@x@@0@0,-3", 0},     {12, u"@x@@0@0,5", 0},
                 {8, u"this game@x@@0@0,5", 0},  {99, u"an unknown one@x@@0@0,5", 0}};
    for (const auto& c : cases) {
        LineupData data;
        data.Load(c.Id, c.Entry);
        EXPECT_EQ(data.GetRatio(), c.Ratio) << ToUtf8(c.Entry);
    }
}

} // namespace
} // namespace pelta
