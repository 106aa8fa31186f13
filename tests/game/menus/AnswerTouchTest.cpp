// Where a finger answers, pays, hires and dismisses, and where it mustn't.
#include "game/menus/Message.h"
#include "game/menus/SoloWork.h"
#include "game/menus/StaffChoice.h"
#include "game/saves/Saves.h"
#include "game/screen/GameForm.h"
#include "game/sim/Talk.h"
#include "game/state/CompanyState.h"
#include "game/view/SubForm.h"
#include "tests/shared/Driver.h"

namespace game {
namespace {

class AnswerTouchTest : public Driver, protected StaffChoice {};

// Each case taps twice on the same opened screen: first beside the button, where ModeForm must
// stay, then on the button, where it must change. The second tap proves that the screen was taking
// touches at all; without it the first check would also pass on a screen that is still deaf.
TEST_F(AnswerTouchTest, OnlyTheButtonAnswersNotTheTextOrPictureBesideIt) {
    struct Case {
        const char* Name;
        int32_t Screen, Page;
        pelta::Point Beside, Button;
    };
    const Case cases[] = {
        {"a question's text", ScreenNumber::Message, 0, {70, 144}, {88, 162}},
        {"the office below a question", ScreenNumber::Message, 0, {88, 182}, {88, 162}},
        {"the people above a project's button", ScreenNumber::NewGame, 0, {120, 190}, {120, 204}},
        {"the applicant's skills", ScreenNumber::StaffChoice, Hire, {170, 160}, {168, 180}},
        {"the applicant's price", ScreenNumber::StaffChoice, Hire, {112, 180}, {168, 180}},
        {"the applicant's own words", ScreenNumber::StaffChoice, Hire, {150, 204}, {168, 180}},
        {"the plea of whoever is dismissed", ScreenNumber::StaffChoice, Dismiss, {120, 182}, {120, 204}},
    };
    OpenTitle();
    OpenOffice();
    for (const Case& c : cases) {
        // An earlier case may have hired, dismissed or moved the cursor, so the lists and the
        // cursor are set anew for each one. KoyoList holds a single person, number 20.
        ListSeats();
        KoyoList[0] = 20;
        KoyoListMax = 1;
        StatusX = StatusY = FormX = FormY = 0;
        FormPageNow = c.Page;
        // Only the message screen needs a question put to it first. ModeForm is assigned
        // afterwards in either case.
        if (c.Screen == ScreenNumber::Message) {
            Message::Ask(MessageNumber::GiveUpProject, ScreenNumber::Office, 1);
        }
        ModeForm = c.Screen;
        Steps(10); // the first touches of a screen don't count
        Tap(c.Beside.X, c.Beside.Y);
        Steps(2);
        EXPECT_EQ(ModeForm, c.Screen) << c.Name;
        Tap(c.Button.X, c.Button.Y);
        Steps(2);
        EXPECT_NE(ModeForm, c.Screen) << "the button beside " << c.Name;
        // Neighbouring cases share a screen number. Two steps in the office between them close
        // what the button opened and make the next case begin with a change of ModeForm.
        ModeForm = ScreenNumber::Office;
        Steps(2);
    }
}

TEST_F(AnswerTouchTest, RowsOfAProjectCountToTheirEdges) {
    // Rows are 18 high but 19 apart, so one line between two rows belongs to neither. Row 2 begins
    // at 91 + 2 * 19 = 129 and ends at 146; row 3 begins at 148.
    constexpr int32_t Top = 91, Step = 19, Height = 18, Rows = 4;
    OpenTitle();
    OpenOffice();
    // Opens the list of a project afresh, taps at the height y and returns where that led. The
    // page belongs to the result, because the screen's number alone needn't tell two rows apart.
    // StatusY goes back to 0 so that no row stays chosen from the tap before.
    const auto opened = [this](int32_t y) {
        StatusY = 0;
        ModeForm = ScreenNumber::NewGame;
        Steps(10); // the first touches of a screen don't count
        Tap(120, y);
        Steps(2);
        const std::pair screen(ModeForm, FormPageNow);
        ModeForm = ScreenNumber::Office;
        Steps(2);
        return screen;
    };
    for (int32_t row = 0; row < Rows; ++row) {
        const int32_t y = Top + Step * row;
        const auto own = opened(y + Height / 2);
        // The middle of the row has to lead somewhere else. If it did nothing, the two comparisons
        // of the edges below would pass with edges that do nothing either.
        EXPECT_NE(own.first, ScreenNumber::NewGame) << row;
        EXPECT_EQ(opened(y), own) << row;
        EXPECT_EQ(opened(y + Height - 1), own) << row;
    }
}

// Whoever clicks on where the last click has opened a screen hasn't read it.
TEST_F(AnswerTouchTest, ImpatientClicksDecideOneThing) {
    constexpr int32_t Shop = 1;
    struct Case {
        const char* Name;
        int32_t Screen, Page;
        pelta::Point Button;
    };
    const Case cases[] = {
        {"raising a level", ScreenNumber::StaffChoice, RaiseLevel, {120, 204}},
        {"hiring the next applicant", ScreenNumber::StaffChoice, Hire, {168, 180}},
        {"buying an item", ScreenNumber::ItemList, Shop, {120, 188}},
        {"answering who wants to try something", ScreenNumber::SoloWork, SoloWork::Question, {88, 184}},
        {"the usual stake of that", ScreenNumber::SoloWork, SoloWork::Stake, {88, 184}},
    };
    OpenTitle();
    OpenOffice();
    // A click has decided something as soon as the screen, its page or FormTime differs from what
    // open() has set. FormTime is compared too, for a decision that leaves both the screen and the
    // page as they were.
    const auto decided = [](const Case& c) {
        return std::tuple(ModeForm, FormPageNow, FormTime) != std::tuple(c.Screen, c.Page, 0);
    };
    for (const Case& c : cases) {
        // Puts a short talk in front of the case's screen and ends it with a click at lastClick,
        // so that the screen opens just after that click. Where this last click was is what the
        // two halves of the test vary.
        const auto open = [&](pelta::Point lastClick) {
            ListSeats();
            CompanyState::Shikin = CompanyState::KaishaData = 10'000;
            SyainIndex = KoyoList[0] = 20;
            KoyoListMax = 1;
            StatusX = FormX = FormY = FormTime = 0;
            FormPageNow = c.Page;
            Talk::AddKaiwa(u"はい。", c.Screen);
            Steps(12);
            TouchDown(lastClick.X, lastClick.Y);
            device.TouchUp();
            Steps(); // the next click begins before the screen is there
        };
        SCOPED_TRACE(c.Name);
        open(c.Button);
        // Two more clicks follow at once, 2 and 1 pixels away from the last one. A hand that
        // clicks impatiently isn't quite still, so a small distance must not make them count as
        // new ones.
        Tap(c.Button.X + 2, c.Button.Y);
        Tap(c.Button.X, c.Button.Y + 1);
        EXPECT_FALSE(decided(c));
        // The same place answers once the screen has been open for ten steps.
        Steps(10);
        Tap(c.Button.X, c.Button.Y);
        EXPECT_TRUE(decided(c));
        // This time the talk was clicked away at (30, 30), far from each case's button. A click on
        // the button then was aimed at it, and counts without any wait.
        open({30, 30});
        Tap(c.Button.X, c.Button.Y);
        EXPECT_TRUE(decided(c)) << "a quick click is lost that was meant";
    }
}

// What begins with "no" chosen can't be undone, and nobody has read it in its first half second.
class UnreadQuestionTest : public Driver, protected FlowState {
protected:
    // The places lie almost on each other: Begin is 1 pixel above Yes, and OlderSave 6 below it.
    // The second half of a double click on the title or on a save therefore falls on the
    // question's "yes".
    static constexpr pelta::Point Yes{88, 161}, Begin{88, 160}, OlderSave{88, 167};

    // On a title with two saves, of which the suspended game has more.
    UnreadQuestionTest() {
        OpenTitle();
        OpenOffice();
        // The order matters: the manual save is made first and is the one left behind, then the
        // funds change, and only then is the suspended game stored.
        Saves::Store(Saves::MANUAL);
        CompanyState::Shikin -= 100;
        Saves::AutoSave();
        FormManager::GetInstance().ChangeCurrentForm(std::make_shared<TitleForm>());
        Steps(10);
    }
    // Hides the Tap of Driver, which takes two numbers, so the call inside has to name the base
    // class.
    void Tap(pelta::Point place) { Driver::Tap(place.X, place.Y); }
    // Leaves the older save marked but not yet chosen; the next tap on it or 'z' opens the
    // question. A failed ASSERT here ends only this function, not the test that called it.
    void ChooseSave() {
        Press('z');
        ASSERT_EQ(ModeForm, ScreenNumber::SaveChoice);
        Tap(OlderSave); // marks it
    }
};

TEST_F(UnreadQuestionTest, ADoubleClickOpensItAndALaterClickAnswers) {
    // The first tap opens the question and the second comes at once, where "yes" is. The caption
    // shows that the question was opened, and ModeForm that it is still unanswered.
    Tap(Begin);
    Tap(Yes);
    ASSERT_EQ(ModeCaption, MessageNumber::BeginAnew);
    EXPECT_EQ(ModeForm, ScreenNumber::Message);
    Steps(5);
    // The name has to be ready before the tap, since accepting "yes" is what asks for it.
    platform::Headless::AnswerText("Mio");
    Tap(Yes);
    Steps(10);
    EXPECT_EQ(CompanyState::KaishaName, u"Mio\b");
}

TEST_F(UnreadQuestionTest, ADoubleClickOnTheOlderSaveDoesntLoadIt) {
    ChooseSave();
    // The save is marked already, so this tap opens the question. The one after it hits the same
    // place and must be ignored.
    Tap(OlderSave);
    Tap(OlderSave);
    ASSERT_EQ(ModeCaption, MessageNumber::LoadOlder);
    EXPECT_EQ(ModeForm, ScreenNumber::Message);
    Steps(5);
    Tap(Yes);
    EXPECT_TRUE(IsOnTop<GameForm>());
}

// The soft key leads back at once.
TEST_F(UnreadQuestionTest, AsMessagesOverAScreenDo) {
    Press(platform::KeyEscape);
    ASSERT_TRUE(IsOnTop<SubForm>());
    Tap(Yes);
    EXPECT_TRUE(IsOnTop<SubForm>());
    // This tap goes to the device itself, with the device's coordinates instead of the game's. It
    // comes without any wait, because leading back decides nothing that can't be undone.
    device.Tap(680, 820, 0.05);
    EXPECT_TRUE(IsOnTop<TitleForm>());

    // Opened a second time, the question has to wait anew; the time it was open before doesn't
    // count.
    Press(platform::KeyEscape);
    Tap(Yes);
    EXPECT_TRUE(IsOnTop<SubForm>());
    Steps(5);
    Tap(Yes);
    // Steps() returns false once the program has ended, which is what "yes" does here.
    EXPECT_FALSE(Steps()) << "the program goes on";
}

// Wherever a finger is lifted that came too soon: on the question, or on what it was about.
TEST_F(UnreadQuestionTest, AFingerThatRestsThereAnswersNothing) {
    // The finger goes down too early and is lifted 20 steps later, when the question would take an
    // answer. What counts is when the touch began, not when it ended.
    ChooseSave();
    Press('z');
    TouchDown(Yes.X, Yes.Y);
    Steps(20);
    device.TouchUp();
    Steps(3);
    EXPECT_EQ(ModeForm, ScreenNumber::Message);
    Press('z'); // "no" is chosen

    // Now the question is closed with a key while the finger rests on the older save. Lifting it
    // over the list must not choose that save, as the touch began on another screen.
    Press('z');
    TouchDown(OlderSave.X, OlderSave.Y);
    Press('z');
    ASSERT_EQ(ModeForm, ScreenNumber::SaveChoice);
    device.TouchUp();
    Steps(3);
    EXPECT_EQ(ModeForm, ScreenNumber::SaveChoice);
}

} // namespace
} // namespace game
