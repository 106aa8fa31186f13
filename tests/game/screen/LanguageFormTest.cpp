// The player changes the language at the title.
#include "game/screen/LanguageForm.h"

#include "framework/bridge/PeltaPlugin.h"
#include "framework/core/Config.h"
#include "framework/online/Servers.h"
#include "framework/text/Language.h"
#include "game/online/HttpForm.h"
#include "game/view/SubForm.h"
#include "tests/shared/Browser.h"
#include "tests/shared/Driver.h"
#include "tests/shared/Mishaps.h"
#include "tests/shared/StandIn.h"

namespace game {
namespace {

using namespace pelta;

// Each test begins at the title in Japanese, whatever language was set before, since the rows and
// texts that the tests expect depend on it.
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
        // A failed ASSERT leaves only this helper, and the test that called it goes on.
        ASSERT_FALSE(IsOnTop<TitleForm>());
    }
};

TEST_F(LanguageFormTest, TheNextStartSpeaksAnotherLanguage) {
    OpenList();
    Press(platform::KeyDown); // to the only other one
    Press('z');
    Steps(10);
    EXPECT_TRUE(IsOnTop<SubForm>());
    EXPECT_EQ(Canvas::GetInstance().GetSoftLabelR(), u"") << "there is no way back";
    Press(platform::KeyEscape);
    Press(platform::KeyRightShift);
    // Steps returns true while the program runs. Neither key closes the notice, so the player
    // can't go back to a title in the old language.
    EXPECT_TRUE(Steps(10));
    EXPECT_TRUE(IsOnTop<SubForm>());
    Press('z');
    EXPECT_FALSE(Steps(10));
    // Stands for the next start: the language has to come from what was stored when it was chosen.
    Language::Init();
    EXPECT_EQ(Language::GetLanguagePackFile(), Language::PELTA_ENGLISH);
}

// The list opens, and the player reads why the choice isn't taken.
TEST_F(LanguageFormTest, AFullDiskEndsNothing) {
    errors.Expect(u"the languages that were seen");
    // Made after the constructor has set Japanese, so the writes that fail are those of opening
    // the list and of choosing.
    const platform::FullDisk full(0);
    OpenList();
    Press(platform::KeyDown);
    // The answer has to be waiting before the key is pressed that brings up the dialog.
    platform::Headless::AnswerDialog(0);
    Press('z');
    EXPECT_TRUE(Steps(10));
    EXPECT_NE(platform::Headless::Shown().back().find("preferences.json"), std::string::npos);
    EXPECT_TRUE(IsOnTop<TitleForm>());
    EXPECT_TRUE(Language::Japanese());
}

TEST_F(LanguageFormTest, TheDeviceAsksInTheSameLanguage) {
    constexpr int32_t YesOrNo = 3;
    for (const auto& [pack, yes] :
         {std::pair{Language::PELTA_JAPANESE, "[はい]"}, std::pair{Language::PELTA_ENGLISH, "[Yes]"}}) {
        // The pack changes between the two dialogs without a restart, so the button's label has to
        // follow the language of the moment.
        Language::SetLanguagePack(String(pack), std::nullopt, true);
        platform::Headless::AnswerDialog(0);
        PeltaPlugin::ShowDialog(YesOrNo, u"確認", u"？", std::nullopt);
        EXPECT_NE(platform::Headless::Shown().back().find(yes), std::string::npos) << yes;
    }
}

// With nullptr in place of somebody to tell, no notice comes up and the program doesn't end: the
// title is on top again, in English at once.
TEST_F(LanguageFormTest, NobodyHasToBeToldOfTheChange) {
    FormManager::GetInstance().Push(std::make_shared<LanguageForm>(nullptr));
    Steps(10);
    Press(platform::KeyDown);
    Press('z');
    Steps(10);
    EXPECT_TRUE(IsOnTop<TitleForm>());
    EXPECT_TRUE(Language::English());
}

TEST_F(LanguageFormTest, TheGameGoesOnInTheSameLanguage) {
    // Both are made int because the braces need a single type.
    for (const int key : {int('z'), int(platform::KeyEscape)}) { // the current one, and none
        OpenList();
        Press(key);
        Steps(10);
        EXPECT_TRUE(IsOnTop<TitleForm>());
    }
    EXPECT_TRUE(Language::Japanese());
}

// The own pack is the last one, after those of the game.
TEST_F(LanguageFormTest, ThePlayersOwnPackCanBeChosenAgain) {
    const std::string data = ToUtf8(u"@title,Français\n@author,Marie\n@language,fr-FR\n#00007,Connexion\n");
    platform::Headless::AnswerDialog(1); // it isn't shared
    ASSERT_TRUE(
        Language::SetLanguagePack(u"https://example.com/fr.csv", Bytes(data.begin(), data.end()), true));
    EXPECT_EQ(Language::GetCustomLanguagePack()->Title, u"Français@Marie");
    // Goes back to a pack of the game's, so that the own one has to be found again through the
    // list.
    Language::SetLanguagePack(Language::GetSystemLanguagePackFiles()[0].File, std::nullopt, true);
    OpenList();
    // From the first row, up goes round to the last.
    Press(platform::KeyUp);
    Press('z');
    Steps(10);
    EXPECT_EQ(Language::GetLanguageCode(), u"fr-FR");
}

// The device's own list has more to offer than the game's, to translators and developers.
class LanguagePackTest : public LanguageFormTest {
protected:
    LanguagePackTest() {
        // The test server speaks plain HTTP, and without the game's form the choice is left to the
        // device's list.
        Config::HTTPS = Config::FORM_LANGUAGESELECT = false;
        Servers::COMMON.Production = Servers::COMMON.Debug = ToUtf16(server.url + "/");
    }
    // By a row below the two languages.
    static void AnswerList(int row) { platform::Headless::AnswerDialog(2 + row); }
    void OpenDeviceList() {
        Config::DEBUG = true;
        // Debug mode is on just for the tap and the two steps that take it in. What the list sets
        // off afterwards runs without it.
        device.Tap(660, 60, 0.05);
        Steps(2);
        Config::DEBUG = false;
    }

    // Declared before the server, whose handler writes to it, so that it is made earlier and
    // destroyed later.
    std::string asked; // the scripts' requests
    platform::WebServer server{[this](const std::string& request) {
        if (request.starts_with("GET /fr.csv")) {
            return platform::WebServer::Reply("@title,Français\n@language,fr-FR\n#00007,Connexion\n");
        }
        // Cuts the path out of the request's first line: in "GET /a.csv HTTP/1.1", " HTTP" is
        // found at 10, and the 6 characters from position 4 are "/a.csv".
        const std::string url = ReadUrl(request.substr(4, request.find(" HTTP") - 4));
        if (url.find("langpack.php") != url.npos) {
            // Notes just the value, so "mode=check&" adds "check ". If no & follows, the rest of
            // the address is taken.
            const size_t mode = url.find("mode=") + 5;
            asked += url.substr(mode, url.find('&', mode) - mode) + " ";
            return platform::WebServer::Reply("OK\n1");
        }
        // The address /missing.csv ends here, which gives the first try its error.
        return platform::WebServer::Reply("", "404 Not Found");
    }};
};

TEST_F(LanguagePackTest, APackComesFromTheWeb) {
    Steps(10);
    // All answers are queued in the order in which they will be asked for: the list, two
    // addresses, then the question about sharing. Closing the error with z leads to the second
    // address.
    AnswerList(0);
    platform::Headless::AnswerText(server.url + "/missing.csv");
    platform::Headless::AnswerText(server.url + "/fr.csv"); // corrected
    platform::Headless::AnswerDialog(1);                    // it isn't shared
    OpenDeviceList();
    WaitFor<SubForm>(); // what went wrong
    EXPECT_TRUE(Language::Japanese());
    Press('z');
    WaitFor([] { return !Language::Japanese(); });
    EXPECT_EQ(Language::GetLanguageCode(), u"fr-FR");
}

TEST_F(LanguagePackTest, TranslatorsFindTheGamesTextsOnTheMakersPage) {
    const platform::Browser browser(home);
    Steps(10);
    AnswerList(1);
    OpenDeviceList();
    WaitFor<HttpForm>();
    Look("transmission");
    WaitFor<TitleForm>();
    EXPECT_TRUE(
        browser.Opened().starts_with(server.url + "/com/cgi/langpack.php?file=PixelClimbChronicle_ja.csv"));
    // The form has made two requests, and the check came before the text was set.
    EXPECT_EQ(asked, "check set ");
}

} // namespace
} // namespace game
