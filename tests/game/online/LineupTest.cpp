// Another of the maker's games is recommended at a start.
#include "framework/core/StreamUtil.h"
#include "framework/online/PeltaBase.h"
#include "framework/resources/Image.h"
#include "framework/storage/Compressor.h"
#include "framework/storage/Encrypter.h"
#include "framework/storage/Storage.h"
#include "framework/text/Language.h"
#include "game/online/LineupForm.h"
#include "game/online/MyLineup.h"
#include "tests/shared/Browser.h"
#include "tests/shared/Driver.h"

namespace game {
namespace {

using namespace pelta;

class LineupTest : public Driver {
protected:
    // As the server would have sent them.
    static void Advertise(StringView description) {
        const auto store = [](StringView name, const Bytes& data) {
            Storage::Write(Storage::MEDIA_DATAFOLDER, true, name, data);
        };
        ByteArrayOutputStream applis;
        StreamUtil::WriteInt(applis, 1);
        StreamUtil::WriteString(applis, StringView(u"0,12\n5,0"));
        Bytes list = applis.ToByteArray();
        Encrypter::Encode(list);
        store(u"app/list.bin", list);
        const std::string lineup = ToUtf8(Text(u"5\t", description, u"@http://store/5@_a@0@0,1"));
        store(u"lineup/list.bin",
              Compressor::Compress({reinterpret_cast<const uint8_t*>(lineup.data()), lineup.size()}));
        const auto picture = Image::CreateImage(62, 59, Image::Format::ARGB32);
        picture->Clear(Graphics::RED);
        store(u"lineup/qj5_a.png", picture->GetTexture2D()->EncodePng());
    }
};

TEST_F(LineupTest, RecommendsAGameUntilThePlayerGoesOn) {
    OpenTitle();
    PeltaBase::IsUpdateLineup = PeltaBase::IsUpdateAppList = false;
    const platform::Browser browser(home);
    for (const StringView language : {Language::PELTA_ENGLISH, Language::PELTA_JAPANESE}) {
        Language::SetLanguagePack(String(language), std::nullopt, true);
        Advertise(language == Language::PELTA_JAPANESE
                      ? u"温泉宿を作って<br>日本一を目指そう!"
                      : u"Build a hot spring inn and make it the best in the whole country!");
        MyLineup::GetInstance().Start();
        ASSERT_TRUE(MyLineup::GetInstance().CheckShowableLineup());
        FormManager::GetInstance().Push(std::make_shared<LineupForm>());
        Steps(20);
        Look("lineup-opening-" + ToUtf8(language.substr(1)));
        Press('z'); // nothing can be chosen before it is open
        EXPECT_TRUE(IsOnTop<LineupForm>());
        Steps(40);
        Press(platform::KeyUp);
        Look("lineup-" + ToUtf8(language.substr(1)));
        Press('z');
        EXPECT_TRUE(browser.Opened().starts_with("http://store/5"));
        EXPECT_TRUE(IsOnTop<LineupForm>());
        Tap(120, 195); // the button below
        Steps(5);
        EXPECT_TRUE(IsOnTop<TitleForm>());
    }
}

} // namespace
} // namespace game
