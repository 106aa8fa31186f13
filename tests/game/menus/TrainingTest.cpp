/*
 * Lets an employee take courses and checks the price, the tiredness, the limits of the gains and
 * the contents found on the way. The fixture replaces the catalogue with eleven courses that
 * differ in point and office, so the expected numbers are known. A test calls Open first, which
 * goes through the staff choice to the course list, and then Choose or Train. Train plays one
 * course to its end and returns the gains.
 */
#include "game/menus/Training.h"
#include "game/state/EventState.h"
#include "game/state/GenreState.h"
#include "tests/game/menus/Company.h"

namespace game {
namespace {

using namespace pelta;

class TrainingTest : public CompanyTest {
protected:
    // Trainings of the test's own, whatever the catalogue offers: five for the first office, six more for the
    // next.
    TrainingTest() {
        // Counting starts at 0 again, so a course's number is also its index in the catalogue's
        // arrays.
        EduMax = 0;
        for (int32_t course = 0; course < 11; ++course) {
            // A pair holds what one training adds and the value from which it adds nothing more.
            AddEdu({.Point = course,
                    .Office = course < 5 ? 0 : 1,
                    .Name = u"映画鑑賞",
                    .Hiyou = 500,
                    .SuperRnd = 1'000'000,
                    .Para = {{0, 60}, {0, 50}, {4, 45}, {4, 50}, {20, 50}}});
        }
    }

    void Open() {
        Shikin = 100'000;
        GenreState::NaiyoEnabled.Fill(2); // nothing to be found
        // The employee stands second, hence the Right before Select. The tests rely on this when
        // they look for card 1 after Back.
        OpenChoice(StaffPurpose::Train, {ZisyaSyain[2], employee});
        Press(Right);
        Press(Select);
        EXPECT_EQ(ModeForm, ScreenNumber::Training);
    }
    void Choose(int32_t course) {
        // The course has to be in the list at this moment. Six entries fill a column, so entry 7
        // lies in column 1, row 1.
        const int32_t entry = int32_t(std::find(List.begin(), List.end(), course) - List.begin());
        FormX = entry / 6;
        StatusY = entry % 6;
        Press(Select);
    }
    // Trains, and gives back what it has brought.
    Ints<4> Train(int32_t course) {
        const Ints<5> before = SyainEduPara[employee];
        // Filled up before each training, because the last one has used some of it and a tired
        // employee is refused.
        Stamina() = 100;
        Choose(course);
        // The result is written when the player closes the finished screen. After 108 steps Select
        // is still ignored, and after 109 it counts.
        Steps(108);
        Press(Select);
        EXPECT_EQ(SyainEduPara[employee][2], before[2]) << "the player hasn't seen all of it";
        Steps(1);
        Press(Select);
        EXPECT_EQ(Stamina(), 100 - EduPlus[course][4]);
        EXPECT_EQ(FormPageNow, Training::Courses);
        Ints<4> gain;
        for (int32_t ability = 0; ability < 4; ++ability) {
            gain[ability] = SyainEduPara[employee][ability] - before[ability];
        }
        return gain;
    }
    // Stamina belongs to the person in the office and not to the employee's record, so it is
    // looked up through SyainHuman.
    int32_t& Stamina() { return HumanTairyoku[SyainHuman[employee]]; }
};

TEST_F(TrainingTest, ListsWhatTheOfficeGets) {
    Open();
    EXPECT_EQ(ListMax, 5);
    Press(Up);
    Press(Select);
    EXPECT_EQ(FormPageNow, Training::Courses) << "nothing stands in the last row";
    Press(Back);
    EXPECT_EQ(ModeForm, ScreenNumber::StaffChoice);
    EXPECT_EQ(FormPageNow, StaffPurpose::Train);
    EXPECT_EQ(StatusX, 1);
    // A larger office keeps the five courses of the first and adds its own six, which makes 11 and
    // a second column. Left from column 0 then wraps to column 1.
    KaishaOffice = 1;
    Press(Select);
    EXPECT_EQ(ListMax, 11);
    Press(Left);
    EXPECT_EQ(FormX, 1);
}

TEST_F(TrainingTest, RefusesThePoorAndTheTired) {
    Open();
    Shikin = EduHiyou[0] - 1;
    Choose(0);
    ExpectMessage(MessageNumber::NoMoney, ScreenNumber::Training);
    Shikin = 10'000;
    // Money is no obstacle here, and the refusal must come before anything is paid.
    Stamina() = 20;
    Choose(0);
    ExpectTalk(ScreenNumber::Training, u"体力の限界");
    EXPECT_EQ(Shikin, 10'000);
}

TEST_F(TrainingTest, TrainsUpToACeiling) {
    constexpr int32_t Movies = 2;
    Open();
    SyainPara[employee].Fill(100);
    SyainSuperMax[employee] = 0;
    // The third ability is at 44, below its ceiling of 45, and gets the full 4, up to 48. The
    // fourth is at its ceiling of 50 already and gets nothing.
    SyainEduPara[employee] = {0, 0, 44, 50};
    EXPECT_EQ(Train(Movies), (Ints<4>{0, 0, 4, 0}));
    EXPECT_EQ(SyainEduPara[employee][2], 48);
    EXPECT_EQ(Train(Movies), (Ints<4>{0, 0, 0, 0}));
    // A training without any gain costs as much as another.
    EXPECT_EQ(Shikin, 100'000 - 2 * EduHiyou[Movies]);

    // The company's third training is three times as good.
    SyainSuperMax[employee] = 1;
    // Three times 4 is added to both abilities although they are at or above their ceilings. The
    // bonus is used up by it, so the next training brings nothing again.
    EXPECT_EQ(Train(Movies), (Ints<4>{0, 0, 12, 12}));
    EXPECT_EQ(SyainSuperMax[employee], 0);
    EXPECT_EQ(Train(Movies), (Ints<4>{0, 0, 0, 0}));
}

TEST_F(TrainingTest, FindsContents) {
    Open();
    const int32_t content = 5, job = SyainJobType[employee];
    GenreState::NaiyoEnabled[content] = 0;
    // The content asks for this course's point, this job and level 2. At level 1 the same training
    // finds nothing.
    GenreState::NaiyoPara[content] = {EduPoint[1], job, 2};
    SyainJobLevel[employee][job] = 1;
    Train(1);
    EXPECT_EQ(GenreState::NaiyoEnabled[content], 0);
    SyainJobLevel[employee][job] = 2;
    Train(1);
    EXPECT_EQ(GenreState::NaiyoEnabled[content], 2);
    EXPECT_NE(EduNewNaiyo.find(GenreState::NaiyoName[content]), String::npos);
}

} // namespace
} // namespace game
