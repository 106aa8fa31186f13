// What a row of the game's tables needs elsewhere: English, pictures, and a maker.
#include "framework/text/LanguageState.h"
#include "game/catalogue/NewGame.h"
#include "game/media/Pictures.h"
#include "game/media/Resources.h"
#include "game/sim/Articles.h"
#include "game/state/EventState.h"
#include "game/view/Setting.h"
#include "platform/engine/Headless.h"
#include "tests/shared/Speak.h"
#include "tests/shared/TemporaryHome.h"

namespace game {
namespace {

using namespace pelta;

// Inherits NewGame so that the tests can call MakeCatalogue and read the tables by their bare
// names.
class CatalogueTest : public platform::HomeTest, protected NewGame {
protected:
    // Counts kana, kanji and half-width katakana as Japanese: ｱ is 0xFF71 and lies inside the
    // range. The comma 、 is 0x3001 and lies below it, so punctuation alone doesn't fail a
    // translated text.
    static bool IsJapanese(StringView text) {
        return std::ranges::any_of(text, [](char16_t c) { return c >= 0x3040 && c < 0xFFA0; });
    }

    platform::Headless device;
};

TEST_F(CatalogueTest, IsWrittenInEnglishToo) {
    // The tables take the language spoken while they are filled, so this comes before the change
    // to English: check needs the Japanese words to look up.
    MakeCatalogue();
    Speak(u"en-US", [](LanguageState& english) { ASSERT_TRUE(english.LoadResourceTexts()); });
    const auto check = [](StringView text) {
        // A text passes if nothing Japanese is left after the lookup, so one without Japanese
        // characters needs no translation.
        EXPECT_FALSE(IsJapanese(Language::LT(text)))
            << '"' << ToUtf8(text) << "\" needs a line in package/xls/english.lproj/text.txt";
    };
    ForEachText(check);
    for (int32_t news = 0; news < EventState::NewsTalk.size(); ++news) {
        // Numbers without an article are passed over.
        if (const Article* article = Article::Find(news)) {
            check(article->Title);
            check(article->Text);
        }
    }
    for (const Setting& setting : Setting::OnScreen()) {
        for (const StringView text : {setting.Label, setting.Explanation[0], setting.Explanation[1],
                                      setting.Choices[0].Caption, setting.Choices[1].Caption}) {
            check(text);
        }
    }
}

TEST_F(CatalogueTest, HasItsPicturesAndMakers) {
    Speak(u"ja-JP");
    Resources::LoadGame();
    Pictures::Load();
    MakeCatalogue();
    static constexpr std::string_view Lacks = " lacks its picture or the line in package/game/set.txt: ";
    const auto checkPerson = [](const String& who, int32_t face, int32_t body) {
        // Faces numbered from OddNumbers on aren't looked up in imgFace. The test for them comes
        // first, so the array isn't read at such a number.
        const bool isOdd = face >= Pictures::OddNumbers;
        EXPECT_TRUE(isOdd || Pictures::imgFace[face]) << ToUtf8(who) << Lacks << "face_" << face;
        EXPECT_TRUE(Pictures::imgBody[body]) << ToUtf8(who) << Lacks << "body" << body;
    };
    for (int32_t syain = 0; syain < SyainMax; ++syain) {
        checkPerson(SyainName[syain], SyainFaceG[syain], SyainBodyG[syain]);
    }
    for (int32_t job = 0; job < AnkenMax; ++job) {
        checkPerson(AnkenName[job], AnkenFace[job], AnkenBody[job]);
    }
    for (int32_t speaker = 0; speaker < KaiwaHumanSetMax; ++speaker) {
        checkPerson(KaiwaHumanSetName[speaker], KaiwaHumanSetFaceG[speaker], KaiwaHumanSetBodyG[speaker]);
    }
    for (int32_t console = 0; console < HardMax; ++console) {
        EXPECT_TRUE(Pictures::Hardware(HardGraph[console]))
            << ToUtf8(HardName[console]) << Lacks << "hard" << HardGraph[console];
        // A maker of -1 is allowed and means none; otherwise it must be a row from 0 to MakerMax -
        // 1.
        EXPECT_TRUE(HardMaker[console] >= -1 && HardMaker[console] < MakerMax)
            << ToUtf8(HardName[console]) << " has maker " << HardMaker[console] << ", whom MAKERS lacks";
    }
}

} // namespace
} // namespace game
