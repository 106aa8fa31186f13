#include "game/online/NewsForm.h"

#include "framework/resources/Image.h"
#include "framework/storage/Storage.h"
#include "platform/engine/Headless.h"
#include "platform/engine/Texture.h"
#include "tests/shared/ErrorsFail.h"
#include "tests/shared/Speak.h"
#include "tests/shared/StandIn.h"

namespace game {
namespace {

using namespace pelta;

class NewsFormTest : public StandInTest {
protected:
    NewsFormTest() {
        Speak(u"ja-JP");
        NewsForm::domein_.Production = ToUtf16(server.url) + u"/";
        const Bytes file = platform::Texture2D::Create(40, 10, platform::TextureFormat::ARGB32)->EncodePng();
        scripts["getImgData.php"] = [this, file](const std::string& request) {
            // Keeps the img parameter as it was sent, still encoded, with a space behind it by
            // which the requests can be counted.
            images += request.substr(request.find("img="), request.find("&_ts") - request.find("img=")) + " ";
            return std::string(file.begin(), file.end());
        };
    }
    void Say(const std::string& list) {
        scripts["getNews.php"] = [list](auto&) { return "OK\n" + list; };
    }
    // Answers whether there are news to be shown.
    bool Fetch() {
        Run([this] { news.GetNewsData(); });
        return news.isNewsActive();
    }
    static std::string Stored() {
        const Bytes list = Storage::Read(Storage::MEDIA_DATAFOLDER, u"news/news.bin").value_or(Bytes());
        return std::string(list.begin(), list.end());
    }

    ErrorsFail errors;
    platform::Headless device{64, 64};
    NewsForm& news = NewsForm::GetInstance();
    std::string images; // that were asked for
};

TEST_F(NewsFormTest, ShowTheLastOnesWithoutAConnection) {
    // Entries are parted by | and their fields by #: banner, intro, banner intro and link. The
    // second banner's name has & and + in it, which must travel as %26 and %2B, or they would be
    // read as part of the query's own syntax.
    const std::string list =
        "a.png#Hello#Look!#https://example.com/?a=1|b&c+d.png#Bye#Wave#https://example.com/b";
    Say(list);
    ASSERT_TRUE(Fetch());
    // The first 32 characters are the login and the request for the list; the requests for the
    // banners come after them.
    EXPECT_EQ(Asked().substr(0, 32), "login.php getNews.php?lang=jaJP ");
    EXPECT_EQ(images, "img=%61.%70%6E%67 img=%62%26%63%2B%64.%70%6E%67 ");
    EXPECT_EQ(Stored(), list);

    // A refusal and an empty list both fall back on the stored news, whose banners are already
    // there.
    scripts["getNews.php"] = [](auto&) { return "NG\n2\nclosed"; };
    ASSERT_TRUE(Fetch());
    Say(""); // nothing new
    ASSERT_TRUE(Fetch());
    EXPECT_EQ(news.GetIntroList(), std::vector<String>({u"Hello", u"Bye"}));
    EXPECT_EQ(news.GetBnrIntroList(), std::vector<String>({u"Look!", u"Wave"}));
    EXPECT_EQ(news.GetUrlList()[0], u"https://example.com/?a=1");
    ASSERT_EQ(news.GetBnrImgList().size(), 2u);
    EXPECT_EQ(news.GetBnrImgList()[1]->GetWidth(), 40);
    EXPECT_EQ(std::ranges::count(images, ' '), 2) << "banners are fetched once";
}

TEST_F(NewsFormTest, AreNotShownWithoutTheirBanners) {
    const std::string list = "a.png#Hello#Look!#link";
    Say(list);
    ASSERT_TRUE(Fetch());
    scripts["getImgData.php"] = [](auto&) { return ""; };
    Say("b.png#New#New#link");
    EXPECT_FALSE(Fetch());
    EXPECT_EQ(Stored(), list);
    // With no address to load from, the stored list and its banner are shown again.
    NewsForm::domein_.Production.clear();
    EXPECT_TRUE(Fetch());
}

// The names come from outside, and become those of files.
TEST_F(NewsFormTest, TouchNoOtherFiles) {
    const std::string list = "a.png#Hello#Look!#link";
    Say(list);
    ASSERT_TRUE(Fetch());
    for (const std::string name : {"../a.png", "news.bin", "..", "", "x/a.png", "x\\a.png", "news.bin\x01"}) {
        // The bad name stands behind a good entry, so the exception shows that one such name
        // refuses the whole list. A banner saved as news.bin would otherwise overwrite the stored
        // list itself.
        Say(list + "|" + name + "#New#New#link");
        Run([this] { EXPECT_THROW(news.GetNewsData(), Exception); });
        EXPECT_FALSE(news.isNewsActive()) << name;
        EXPECT_EQ(Stored(), list) << name;
    }
}

} // namespace
} // namespace game
