/*
 * Opens the language list with a number of entries and a preselected index, works it with keys or
 * touches and looks at the index that its callback gets. That index is set back to -1 before a
 * list opens, which tells a list closed without a choice from one where entry 0 was picked. One
 * test is about a file that the form writes for developers.
 */
#include "framework/app/LanguageSelectForm.h"

#include "framework/core/Config.h"
#include "platform/engine/Files.h"
#include "tests/shared/Browser.h"
#include "tests/shared/Screens.h"

namespace pelta {
namespace {

class LanguageSelectFormTest : public ScreensTest {
protected:
    LanguageSelectFormTest() {
        Push("a");
        Frames(12);
    }
    void Open(int32_t languages, int32_t current) {
        chosen = -1;
        forms.Push(std::make_shared<LanguageSelectForm>(std::vector<String>(size_t(languages), u"x"), current,
                                                        [this](int32_t index) { chosen = index; }));
        Frames(4);
    }
    int32_t chosen = -1;
};

TEST_F(LanguageSelectFormTest, KeysGoRoundInOneColumnOrTwo) {
    struct Case {
        int32_t Languages, Current;
        std::vector<int> Keys;
        int32_t Chosen;
    };
    // Six languages make one column, where Right does nothing: 2 stays 2 and Down gives 3. Seven
    // make two, filled row by row, so Up and Down move by 2, Left and Right by 1, and both go
    // round at 7: 0 - 2 gives 5 and 6 + 1 gives 0.
    const Case Cases[] = {{6, 0, {platform::KeyUp}, 5},
                          {6, 2, {platform::KeyRight, platform::KeyDown}, 3},
                          {7, 0, {platform::KeyUp}, 5},
                          {7, 6, {platform::KeyRight}, 0},
                          {7, 1, {platform::KeyDown, platform::KeyLeft}, 2}};
    for (const Case& c : Cases) {
        Open(c.Languages, c.Current);
        for (int key : c.Keys) {
            device.Press(key, 0.05);
        }
        device.Press('z', 0.05);
        EXPECT_EQ(chosen, c.Chosen) << c.Languages << " languages, from " << c.Current;
    }
}

TEST_F(LanguageSelectFormTest, AnEmptyListIsOnlyLeft) {
    Open(0, 0);
    const auto form = forms.GetTopForm();
    // With no entries there is nothing to go round, so the key has to leave the form as it is. The
    // z then closes it without calling back.
    device.Press(platform::KeyUp, 0.05);
    EXPECT_EQ(forms.GetTopForm(), form);
    device.Press('z', 0.05);
    EXPECT_NE(forms.GetTopForm(), form);
    EXPECT_EQ(chosen, -1);
}

// The languages lie about the middle of the window, also where the list has to be drawn smaller.
TEST_F(LanguageSelectFormTest, FingersFindTheLanguages) {
    struct Case {
        int Width, Height;
        int32_t Languages;
        float X, Y; // of the touch, from the middle
        int32_t Chosen;
    };
    // In the window 240 high the list shrinks: entry 6 is touched 38 below the middle instead of
    // 50. With two columns the even indexes lie on the left and the odd ones on the right.
    const Case Cases[] = {{240, 280, 2, 0, 0, 0},     {240, 280, 2, 0, 25, 1},    {240, 280, 7, -100, 50, 6},
                          {240, 280, 7, 100, 20, 5},  {380, 240, 7, -100, 38, 6}, {380, 240, 7, 100, -30, 1},
                          {500, 400, 7, 140, -30, 1}, {500, 400, 7, -140, 50, 6}};
    for (const Case& c : Cases) {
        device.Resize(c.Width, c.Height);
        Open(c.Languages, 0);
        device.Tap(float(c.Width) / 2 + c.X, float(c.Height) / 2 + c.Y, 0.05);
        Frames(2);
        EXPECT_EQ(chosen, c.Chosen) << c.Width << " x " << c.Height << ", " << c.X << ", " << c.Y;
    }
}

TEST_F(LanguageSelectFormTest, DevelopersGetTheFileForTranslators) {
    const platform::Browser folderIsShown(home);
    const std::filesystem::path file = home / "Localize" / "output_ko.csv";
    // The plain player comes first, since the file stays after the developer's pass and would
    // spoil the check that it is missing.
    for (bool developer : {false, true}) {
        Config::DEBUG = Config::ENGINE_EDITOR = developer;
        forms.Push(std::make_shared<LanguageSelectForm>(std::vector<String>{u"English", u"한국어"}, 1,
                                                        [](int32_t) {}));
        Frames(4);
        device.Press(platform::KeyLeftShift, 0.05);
        EXPECT_EQ(std::filesystem::exists(file), developer);
    }
    const auto pack = platform::ReadWholeFile(file).value();
    EXPECT_TRUE(std::string(pack.begin(), pack.end()).starts_with("\"@title\",\"日本語\"\r\n"));
}

} // namespace
} // namespace pelta
