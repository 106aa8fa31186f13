// The player changes the language at the button of a screen.
#include "game/screen/LanguageForm.h"

#include <fstream>

#include "framework/storage/PlayerPrefs.h"
#include "framework/text/Language.h"
#include "platform/engine/Input.h"
#include "platform/engine/Texture.h"
#include "tests/game/screen/SurfaceTest.h"

namespace game {
namespace {

using namespace pelta;

class LanguageFormTest : public SurfaceTest {
protected:
    LanguageFormTest() {
        Language::SetLanguagePack(String(Language::PELTA_JAPANESE), std::nullopt, true);
        Show([this](Graphics& g) {
            LanguageForm::DrawButton(g, Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_TOP, [this] { changes++; });
        });
    }
    void Open() {
        Tap(220, 20);
        device.Frames(10, Step);
        ASSERT_TRUE(IsOpen());
    }
    bool IsOpen() const { return FormManager::GetInstance().GetTopForm() != form; }
    void Press(int key) {
        device.Press(key, Step);
        device.Frames(4, Step);
    }

    int32_t changes = 0;
};

TEST_F(LanguageFormTest, AnotherLanguageIsSpokenFromThenOn) {
    Open();
    Press(platform::KeyDown);
    Press('z');
    EXPECT_FALSE(IsOpen());
    EXPECT_EQ(changes, 1);
    Language::Init(); // the next start
    EXPECT_EQ(Language::GetLanguagePackFile(), Language::PELTA_ENGLISH);
}

TEST_F(LanguageFormTest, NothingChangesWithoutAnotherLanguage) {
    for (const int key : {int('z'), int(platform::KeyEscape)}) { // the current one, and none
        Open();
        Press(key);
        EXPECT_FALSE(IsOpen());
    }
    EXPECT_EQ(changes, 0);
    EXPECT_TRUE(Language::Japanese());
}

// It is the last one, after those of the game.
TEST_F(LanguageFormTest, ThePlayersOwnPackCanBeChosenAgain) {
    const StringView pack = u"@title,Français\n@author,Marie\n@language,fr-FR\n#00008,Compris\n";
    const std::string data = ToUtf8(pack);
    platform::Headless::AnswerDialog(1); // it isn't shared
    ASSERT_TRUE(
        Language::SetLanguagePack(u"https://example.com/fr.csv", Bytes(data.begin(), data.end()), true));
    EXPECT_EQ(Language::GetCustomLanguagePack()->Title, u"Français@Marie");
    Language::SetLanguagePack(String(Language::PELTA_JAPANESE), std::nullopt, true);
    Open();
    Press(platform::KeyUp);
    Press('z');
    EXPECT_EQ(Language::GetLanguageCode(), u"fr-FR");
}

TEST_F(LanguageFormTest, DISABLED_Look) {
    const std::pair<int, int> sizes[] = {{480, 480}, {480, 800}, {900, 540}};
    for (StringView file : {Language::PELTA_JAPANESE, Language::PELTA_ENGLISH}) {
        Language::SetLanguagePack(String(file), std::nullopt, true);
        for (auto [w, h] : sizes) {
            device.Resize(w, h);
            device.Frames(4, Step);
            auto save = [&](const std::string& name) {
                const auto png = device.Picture()->EncodePng();
                std::ofstream("/tmp/lf/" + ToUtf8(file.substr(1)) + std::to_string(w) + "x" +
                                  std::to_string(h) + name + ".png",
                              std::ios::binary)
                    .write(reinterpret_cast<const char*>(png.data()), std::streamsize(png.size()));
            };
            save("button");
            FormManager::GetInstance().Push(std::make_shared<LanguageForm>([] {}));
            device.Frames(8, Step);
            save("list");
            Press(platform::KeyDown);
            save("down");
            Press(platform::KeyEscape);
        }
    }
}

} // namespace
} // namespace game
