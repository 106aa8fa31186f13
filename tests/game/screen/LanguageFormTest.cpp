// The player changes the language at the title.
#include "game/screen/LanguageForm.h"

#include "framework/text/Language.h"
#include "game/menus/SubForm.h"
#include "tests/shared/Driver.h"

namespace game {
namespace {

using namespace pelta;

class LanguageFormTest : public Driver {
protected:
    LanguageFormTest() {
        OpenTitle();
        Language::SetLanguagePack(String(Language::PELTA_JAPANESE), std::nullopt, true);
    }
    void OpenList() {
        Steps(10);
        device.Tap(660, 60, 0.05); // the upper right corner
        Steps(10);
        ASSERT_FALSE(IsOnTop<TitleForm>());
    }
};

TEST_F(LanguageFormTest, TheNextStartSpeaksAnotherLanguage) {
    OpenList();
    Press(platform::KeyDown); // to the only other one
    Press('z');
    Steps(10);
    EXPECT_TRUE(IsOnTop<SubForm>());
    Press(platform::KeyEscape); // there is no way back
    EXPECT_FALSE(Steps(10));
    Language::Init();
    EXPECT_EQ(Language::GetLanguagePackFile(), Language::PELTA_ENGLISH);
}

TEST_F(LanguageFormTest, TheGameGoesOnInTheSameLanguage) {
    for (const int key : {int('z'), int(platform::KeyEscape)}) { // the current one, and none
        OpenList();
        Press(key);
        Steps(10);
        EXPECT_TRUE(IsOnTop<TitleForm>());
    }
    EXPECT_TRUE(Language::Japanese());
}

// It is the last one, after those of the game.
TEST_F(LanguageFormTest, ThePlayersOwnPackCanBeChosenAgain) {
    const std::string data = ToUtf8(u"@title,Français\n@author,Marie\n@language,fr-FR\n#00007,Connexion\n");
    platform::Headless::AnswerDialog(1); // it isn't shared
    ASSERT_TRUE(
        Language::SetLanguagePack(u"https://example.com/fr.csv", Bytes(data.begin(), data.end()), true));
    EXPECT_EQ(Language::GetCustomLanguagePack()->Title, u"Français@Marie");
    Language::SetLanguagePack(Language::GetSystemLanguagePackFiles()[0].File, std::nullopt, true);
    OpenList();
    Press(platform::KeyUp);
    Press('z');
    Steps(10);
    EXPECT_EQ(Language::GetLanguageCode(), u"fr-FR");
}

} // namespace
} // namespace game
