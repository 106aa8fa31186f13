// Names that the player types.
#include "framework/app/FepPanel.h"

#include "tests/shared/Screens.h"

namespace pelta {
namespace {

using platform::Headless;

class FepPanelTest : public ScreensTest {
protected:
    struct Result {
        std::optional<String> Text;
        std::string Warning;
    };
    // After a warning the player gives up.
    Result Enter(const std::shared_ptr<FepPanel>& panel, const std::optional<std::string>& text,
                 bool refused = false) {
        // The list of what was shown grows through the whole test, so this call's entries are
        // counted from here: the panel, then the warning, then the panel once more.
        size_t before = Headless::Shown().size();
        Headless::AnswerText(text);
        // The answers are laid out in the order in which they will be asked for: the refused text,
        // the warning's button, and then no text, which is giving up.
        if (refused) {
            Headless::AnswerDialog(0);
            Headless::AnswerText(std::nullopt);
        }
        // Starts with a text that no case expects, so that a function that is never called isn't
        // taken for a player who went back.
        Result result{u"no answer", ""};
        panel->Show([&](const std::optional<String>& entered) { result.Text = entered; });
        device.Frames(3, 0.05);
        if (refused) {
            result.Warning = Headless::Shown().at(before + 1);
            EXPECT_NE(Headless::Shown().at(before + 2).find(*text), std::string::npos) << "offered again";
        }
        return result;
    }
};

TEST_F(FepPanelTest, KeepsNamesToTheRules) {
    setenv("LC_ALL", "ja_JP.UTF-8", 1);
    Push("a")->SetSoftLabel(u"決定", u"戻る");
    Frames();
    struct Case {
        int32_t Mode;
        std::optional<std::string> Entered;
        std::optional<String> Text;
        const char* Warning;
    };
    // The limit of 14 counts half-width places, so seven full-width characters fit and eight
    // don't. An emoji counts as one full-width character even if it is joined from several code
    // points, so the family, the flag and the thumb take six places together. An accepted KANA
    // name ends in \b, which the ALPHA one lacks. Line breaks inside a name become spaces, and a
    // letter followed by its voicing mark becomes a single one.
    const Case Cases[] = {
        {FepPanel::KANA, "一二三四五六七", u"一二三四五六七\b", ""},
        {FepPanel::KANA, "一二三四五六七八", std::nullopt, "全角7文字以内にして下さい"},
        {FepPanel::KANA, "abcdefghijklmn", u"abcdefghijklmn\b", ""},
        {FepPanel::KANA, "🎮🎮🎮🎮", u"🎮🎮🎮🎮\b", ""},
        {FepPanel::KANA, "👨‍👩‍👧🇯🇵👍🏽𠮷🎮一二",
         u"👨‍👩‍👧🇯🇵👍🏽𠮷🎮一二\b", ""},
        {FepPanel::KANA, "🎮🎮🎮🎮一二三a", std::nullopt, "全角7文字以内にして下さい"},
        {FepPanel::KANA, "ｱﾞﾞﾞﾞﾞﾞﾞﾞ一二三", std::nullopt, "全角7文字以内にして下さい"},
        {FepPanel::KANA, "名前", u"名前\b", ""},                    // as it was given
        {FepPanel::KANA, "The Wonderful ", u"The Wonderful\b", ""}, // cut where the room ended
        {FepPanel::KANA, "a/b", std::nullopt, "/ | < >"},
        {FepPanel::KANA, "a/';", std::nullopt, "';"},
        {FepPanel::KANA, "              ", std::nullopt, "会社名を入力して下さい"},
        {FepPanel::KANA, "　　", std::nullopt, "会社名を入力して下さい"},
        {FepPanel::KANA, "\u200B\u3164\u2800\uFE0F", std::nullopt,
         "会社名を入力して下さい"}, // nothing is seen
        {FepPanel::KANA, "カ\u3099ンハ\u3099\nロ二三\n", u"ガンバ ロ二三\b", ""},
        {FepPanel::KANA, std::nullopt, std::nullopt, ""},
        {FepPanel::ALPHA, " ab　", u"ab", ""},
        {FepPanel::ALPHA, "一二三四五六七八", std::nullopt, "\n14文字以内にして下さい"},
    };
    for (const Case& c : Cases) {
        // A case with a warning text is one that is refused, so Enter then also lays out the
        // answers that follow a warning.
        Result result = Enter(std::make_shared<FepPanel>(u"会社", u"名前\b", 14, c.Mode, u"会社名"),
                              c.Entered, *c.Warning != 0);
        EXPECT_EQ(result.Text, c.Text) << c.Entered.value_or("back");
        EXPECT_NE(result.Warning.find(c.Warning), std::string::npos) << result.Warning;
    }
    // After all the panels the screen is on top again, with its own label on the right soft key.
    EXPECT_EQ(Frames(), "update a, draw a,");
    EXPECT_EQ(Canvas::GetInstance().GetSoftLabelR(), u"戻る");
}

TEST_F(FepPanelTest, WaitsForTheAnswer) {
    setenv("LC_ALL", "ja_JP.UTF-8", 1);
    auto screen = Push("a");
    device.Frames(12);
    std::vector<std::optional<String>> entered;
    screen->OnUpdate = [&] {
        // Without a function, Show waits in the middle of the update and returns the text itself,
        // so the answers must be laid out before the frame runs.
        entered.push_back(std::make_shared<FepPanel>(u"会社", u"名前", 14)->Show());
        return true;
    };
    // The first frame uses up all three: a/b is refused, the warning is closed, and ab is taken.
    // One call of Show covers all of this.
    Headless::AnswerText("a/b");
    Headless::AnswerDialog(0);
    Headless::AnswerText("ab");
    Frames();
    Headless::AnswerText(std::nullopt);
    Frames();
    EXPECT_EQ(entered, (std::vector<std::optional<String>>{u"ab\b", std::nullopt}));
    // The key that closed the panel isn't meant for the screen.
    bool pressed = false;
    screen->OnUpdate = [&] {
        pressed |= Canvas::GetInstance().CheckKeyState(Canvas::KEY_SELECT);
        return true;
    };
    // The key stays down through all these frames. The first must not see it, and within the next
    // four it counts again.
    device.KeyDown(platform::KeyReturn);
    Frames();
    EXPECT_FALSE(pressed);
    Frames(4);
    EXPECT_TRUE(pressed);
}

// In other languages the room counts, not the number of characters.
TEST_F(FepPanelTest, OffersWhatFitsInOtherLanguages) {
    Push("a");
    Frames();
    // The proposal has twenty letters for a room of 4. The narrow ones at its start are offered,
    // and the wide ones at its end fall off.
    auto panel = std::make_shared<FepPanel>(u"会社", u"iiiiiiiiiiiiiiiiwwww", 4);
    Enter(panel, std::nullopt);
    EXPECT_NE(Headless::Shown()[0].find("iiii"), std::string::npos);
    EXPECT_EQ(Headless::Shown()[0].find("wwww"), std::string::npos);
    // Four wide Latin letters still fit, while three 社 don't, though they are fewer characters.
    EXPECT_EQ(Enter(panel, "wwww").Text, u"wwww\b");
    EXPECT_EQ(Enter(panel, "社社社", true).Text, std::nullopt);
}

} // namespace
} // namespace pelta
