// Where a finger answers, pays, hires and dismisses, and where it mustn't.
#include "game/menus/Message.h"
#include "game/menus/StaffChoice.h"
#include "tests/shared/Driver.h"

namespace game {
namespace {

class AnswerTouchTest : public Driver, protected StaffChoice {};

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
        ListSeats();
        KoyoList[0] = 20;
        KoyoListMax = 1;
        StatusX = StatusY = FormX = FormY = 0;
        FormPageNow = c.Page;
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
        ModeForm = ScreenNumber::Office;
        Steps(2);
    }
}

} // namespace
} // namespace game
