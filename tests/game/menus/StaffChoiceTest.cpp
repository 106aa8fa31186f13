// Whom the player promotes, hires and dismisses, and who gets what to do.
#include "game/media/Resources.h"
#include "game/sim/ProjectUndo.h"
#include "game/state/ContractState.h"
#include "game/state/GenreState.h"
#include "game/state/SceneState.h"
#include "game/state/ShopState.h"
#include "tests/game/menus/Company.h"

namespace game {
namespace {

using namespace pelta;

// The order counts: the numbers go to OpenChoice as they are and are compared with FormPageNow.
enum Purpose { RaiseLevel, Dismiss, Hire, UseItem, Train, Planner, Designer, Musician };

class StaffChoiceTest : public CompanyTest {};

TEST_F(StaffChoiceTest, TurnsCardsAround) {
    OpenChoice(Train, {5, 6, 7});
    struct Case {
        int32_t Key, Card, Turned;
    };
    // A case goes on from where the one before ended. Left wraps from card 0 to card 2 and Right
    // wraps back. The second Down and the second Up change nothing, as the card is turned already.
    // Left from card 1 to card 0 keeps the back showing, so the turn belongs to the screen and not
    // to a single card.
    const Case cases[] = {{Left, 2, 0}, {Right, 0, 0}, {Right, 1, 0}, {Down, 1, 1},
                          {Down, 1, 1}, {Left, 0, 1},  {Up, 0, 0},    {Up, 0, 0}};
    for (const Case& c : cases) {
        Press(c.Key);
        EXPECT_EQ(StatusX, c.Card) << &c - cases;
        EXPECT_EQ(FormY, c.Turned) << &c - cases;
        EXPECT_EQ(StatusY, 0);
    }
}

TEST_F(StaffChoiceTest, RaisesALevelForResearchData) {
    OpenChoice(RaiseLevel, {});
    const int32_t syain = ZisyaSyain[2], job = SyainJobType[syain];
    const int32_t cost = JobTypeLevel[job][1], ability = SyainPara[syain][0];
    SyainJobLevel[syain][job] = 1;
    SyainKyuryo[syain] = 33;
    Press(Right);
    // One short of the price is refused, and the exact price is accepted below and leaves nothing.
    KaishaData = cost - 1;
    Press(Select);
    ExpectTalk(ScreenNumber::StaffChoice, u"研究データが足りません");
    KaishaData = cost;
    Press(Down);
    Press(Select);
    EXPECT_EQ(ModeForm, ScreenNumber::StaffChoice) << "only the card's front has the button";
    Press(Up);
    Press(Select);
    EXPECT_EQ(ModeForm, ScreenNumber::LevelUp);
    // The data is taken as the level screen opens, while level, ability and salary are still to
    // change when that screen is confirmed.
    EXPECT_EQ(KaishaData, 0);

    // The screen takes 118 steps to show everything. Select after 117 must do nothing, and one
    // step later it raises the level.
    Steps(117);
    Press(Select);
    EXPECT_EQ(SyainJobLevel[syain][job], 1) << "the player hasn't seen all of it";
    Steps(1);
    Press(Select);
    EXPECT_EQ(SyainJobLevel[syain][job], 2);
    EXPECT_EQ(SyainPara[syain][0], ability + JobLevelPoint[JobTypePoint[job]][0][0]);
    EXPECT_EQ(SyainKyuryo[syain], 39);
    ExpectTalk(ScreenNumber::StaffChoice, u"レベルアップ");
    EXPECT_EQ(StatusX, 1) << "another card";

    // Level 5 is the highest. With 999 there is data enough, so the refusal comes from the level,
    // and it must not cost anything.
    SyainJobLevel[syain][job] = 5;
    KaishaData = 999;
    Press(Select);
    ExpectTalk(ScreenNumber::StaffChoice, u"上限レベル");
    EXPECT_EQ(KaishaData, 999);
}

TEST_F(StaffChoiceTest, HiresWhoCanBePaid) {
    const int32_t first = Applicant(0), second = Applicant(1);
    OpenChoice(Hire, {first, second});
    // Money and fee are equal, so taking 1 away gives the highest sum that is still refused, 499
    // against 500. Putting it back gives the lowest that suffices, and hiring then leaves exactly
    // 0.
    Shikin = SyainKeiyaku[second] = 500;
    Press(Right);
    --Shikin;
    Press(Select);
    ExpectMessage(MessageNumber::NoMoney, ScreenNumber::StaffChoice);
    // A refused applicant stays available and can be chosen again right after the message.
    EXPECT_EQ(SyainEnabled[second], 1);
    ++Shikin;
    Press(Select);
    EXPECT_EQ(Shikin, 0);
    // Places 0 to 2 are taken, so the new employee gets the next one, and one of the two
    // applicants remains in the list.
    EXPECT_EQ(ZisyaSyain[3], second);
    EXPECT_EQ(KoyoListMax, 1);
    ExpectTalk(ScreenNumber::StaffChoice, u"");
    Press(Back);
    ExpectMessage(MessageNumber::EndHiring, ScreenNumber::StaffChoice);
}

// With all seats taken, somebody has to go first, unless the applicant is too expensive anyway.
TEST_F(StaffChoiceTest, MakesRoomForAnApplicant) {
    // Three places, all taken by the company that the fixture sets up, so that hiring needs a
    // dismissal first.
    KaishaZisyaMax = 3;
    const int32_t first = Applicant(0), second = Applicant(1);
    OpenChoice(Hire, {first, second});
    Press(Right);
    SyainKeiyaku[second] = 500;
    // Money is checked before the seats. With 499 for a fee of 500 the player hears of the money
    // at once and isn't asked to dismiss anybody in vain.
    Shikin = 499;
    Press(Select);
    ExpectMessage(MessageNumber::NoMoney, ScreenNumber::StaffChoice);
    Shikin = 500;
    Press(Select);
    ExpectTalk(ScreenNumber::StaffChoice, SyainName[second]);
    // The same screen changes its purpose to dismissal and lists two of the three employees.
    EXPECT_EQ(FormPageNow, Dismiss);
    EXPECT_EQ(ListMax, 2);
    Press(Select);
    ExpectMessage(MessageNumber::Dismiss, ScreenNumber::StaffChoice);
    EXPECT_EQ(YesNoX, 1);
    // Declining the dismissal leads back to hiring. The card has to be restored, since the list of
    // employees used the same StatusX in between.
    Press(Back);
    ExpectTalk(ScreenNumber::StaffChoice, u"他にも誰か");
    EXPECT_EQ(FormPageNow, Hire);
    EXPECT_EQ(StatusX, 1) << "the applicant who was chosen";
}

TEST_F(StaffChoiceTest, KeepsTheLastEmployee) {
    // An empty place holds -1. One employee is left in the list then, and choosing that one is
    // refused.
    ZisyaSyain[2] = -1;
    OpenChoice(Dismiss, {});
    Press(Select);
    ExpectMessage(MessageNumber::LastEmployee, ScreenNumber::StaffChoice);
    Press(Back);
    EXPECT_EQ(ModeForm, 0);
}

TEST_F(StaffChoiceTest, CanBeLeftWhenNobodyIsThere) {
    for (const int32_t purpose : {RaiseLevel, Dismiss, Hire, Train}) {
        OpenChoice(purpose, {-1});
        // Whatever number the list still holds, Back must get the player out, for each of these
        // purposes.
        List[0] = 99;
        Press(Back);
        EXPECT_NE(ModeForm, ScreenNumber::StaffChoice) << purpose;
    }
}

// What a technology brings, by job and by how often it was used.
TEST_F(StaffChoiceTest, LetsPeopleUseTechnologies) {
    // These names hide the purposes of the same name outside: Designer is 2 here and 6 there,
    // Musician 3 and 7. UseItem and Train below still mean the purposes.
    enum Job { Programmer, Writer, Designer, Musician, Director, Producer, Engineer, Hacker };
    struct Case {
        int32_t Kind, Job, Use, Least, Most;
    };
    // Use counts from 1, and the bounds are inclusive. The same technology wears out: kind 4
    // brings a writer 20 to 24 points the first time and nothing the fourth time.
    const Case cases[] = {
        {0, Writer, 1, 12, 15}, {0, Programmer, 1, 18, 22}, {0, Director, 1, 21, 27},
        {2, Hacker, 1, 21, 27}, {2, Designer, 2, 9, 12},    {3, Hacker, 3, 5, 9},
        {1, Engineer, 9, 0, 2}, {4, Writer, 1, 20, 24},     {4, Writer, 4, 0, 0},
    };
    for (const Case& c : cases) {
        // The points are drawn by chance, so the bounds have to hold for 20 seeds. Project, job
        // and data are set anew in each round, because using an item changes them.
        for (int32_t seed = 0; seed < 20; ++seed) {
            Chance::Rnd.SetSeed(seed);
            ProjectState::KikakuPara.Fill(0);
            ProjectState::KikakuPara[4] = 40;
            // The project counts the uses so far, one less than the use that is about to happen.
            ProjectState::KikakuItemTimeP[c.Kind] = c.Use - 1;
            ShopState::ItemIndex = ShopState::ItemPointIndex[c.Kind];
            SyainJobType[employee] = c.Job;
            KaishaData = 100;
            OpenChoice(UseItem, {employee});
            Press(Select);
            // The price of 30 research data is the same for all the kinds and jobs in the table,
            // even when the points come to 0.
            EXPECT_EQ(KaishaData, 70);
            EXPECT_GE(ChosenPoint, c.Least) << &c - cases;
            EXPECT_LE(ChosenPoint, c.Most) << &c - cases;
        }
    }
    // A customer pays for no more than was asked for.
    ProjectState::KikakuMode = Project::Contract;
    // The customer asks for 30 and 27 are there, which leaves room for 3. The employee is still
    // the writer of the last case, for whom a first use of kind 0 would bring 12 to 15.
    ContractState::ZyuchuPara[0][0] = 30;
    ProjectState::KikakuPara[0] = 27;
    ProjectState::KikakuItemTimeP.Fill(0);
    ShopState::ItemIndex = ShopState::ItemPointIndex[0];
    OpenChoice(UseItem, {employee});
    Press(Select);
    EXPECT_EQ(ChosenPoint, 3);
    EXPECT_EQ(ModeForm, ScreenNumber::SoloWork);
    // The solo work needs two waits with a key press after each. After the second, the 3 points
    // have brought 27 up to 30 and no screen is open.
    Steps(90);
    Press(Select);
    EXPECT_EQ(FormPageNow, Train);
    Steps(200);
    Press(Select);
    EXPECT_EQ(ProjectState::KikakuPara[0], 30);
    EXPECT_EQ(ModeForm, 0);
}

TEST_F(StaffChoiceTest, ChangesAJobWithTheTextbook) {
    ShopState::ItemIndex = ShopState::ItemPointIndex[7];
    ShopState::ItemHave[ShopState::ItemIndex] = 1;
    SyainJobType[employee] = 0;
    // Job 0 is the present one and is left out of the list. A level of 5 in job 1 doesn't keep
    // that job out, and neither does level 0 in job 2.
    SyainJobLevel[employee] = {5, 5, 0, 2};
    OpenChoice(UseItem, {employee});
    Press(Select);
    EXPECT_EQ(ModeForm, ScreenNumber::JobChange);
    EXPECT_EQ(std::vector(JobList.begin(), JobList.begin() + JobListMax), (std::vector{1, 2, 3, 4}));
    // Up wraps from the first row to the last, which lies beyond the four jobs.
    Press(Up);
    Press(Select);
    EXPECT_EQ(ModeForm, ScreenNumber::JobChange) << "nothing stands in the last row";
    // Leaving without a choice keeps the textbook. It is used up when a job is really changed.
    Press(Back);
    EXPECT_EQ(ModeForm, ScreenNumber::StaffChoice);
    EXPECT_EQ(ShopState::ItemHave[ShopState::ItemIndex], 1);
    Press(Select);
    // One row down stands job 2, which had level 0 and starts at level 1.
    Press(Down);
    Press(Select);
    EXPECT_EQ(SyainJobType[employee], 2);
    EXPECT_EQ(SyainJobLevel[employee][2], 1);
    EXPECT_EQ(ShopState::ItemHave[ShopState::ItemIndex], 0);
    ExpectTalk(0, JobTypeName[2]);
}

TEST_F(StaffChoiceTest, RemembersWhoPlannedTheLastGames) {
    struct Case {
        int32_t Last, Before, Mark;
    };
    const int32_t other = ZisyaSyain[2];
    // Mark 1 means the last game alone, 2 both games and 3 the one before it alone. With neither
    // it is 0.
    const Case cases[] = {
        {employee, employee, 2}, {employee, other, 1}, {other, employee, 3}, {other, other, 0}};
    for (const Case& c : cases) {
        Ints<3, 3>& staff = ProjectState::KikakuDevSyain;
        // Row 0 belongs to the game being planned, row 1 to the last and row 2 to the one before.
        // Column 0 holds the planner.
        staff[1][0] = c.Last;
        staff[2][0] = c.Before;
        OpenChoice(Planner, {employee});
        Press(Select);
        EXPECT_EQ(ProjectState::KikakuRenzokuSyain, c.Mark) << &c - cases;
        EXPECT_EQ(staff[0][0], employee);
        ExpectTalk(ScreenNumber::SoloWork, u"");
    }
}

TEST_F(StaffChoiceTest, GivesBackWhatAPlanHasCost) {
    Resources::LoadGame();
    int32_t& level = GenreState::ZyanruLevel[ProjectState::KikakuZyanru];
    int32_t& last = ProjectState::KikakuDevSyain[1][0];
    level = 0;
    last = employee;
    Shikin = 300;
    ProjectState::KikakuHiyou = 200;
    ProjectState::KikakuSeries = -1;
    // Has to come before the changes below, as it keeps the values that leaving the plan brings
    // back.
    ProjectUndo::Remember();
    level = 10; // the game starts
    last = 0;
    // One more than the 300 that are left, so the planner can't be paid.
    SyainHiyou[employee] = 301;
    OpenChoice(Planner, {employee});
    Press(Select);
    ExpectMessage(MessageNumber::NoMoney, ScreenNumber::StaffChoice);
    Press(Back);
    EXPECT_EQ(ModeForm, ScreenNumber::NewGame);
    // The 200 spent on the plan come back to the 300, and genre level and last planner are as they
    // were remembered.
    EXPECT_EQ(Shikin, 500);
    EXPECT_EQ(level, 0);
    EXPECT_EQ(last, employee);

    // Once somebody has agreed, it is spent.
    SyainHiyou[employee] = 20;
    Shikin = 300;
    OpenChoice(Planner, {employee});
    Press(Select);
    EXPECT_EQ(Shikin, 280);
    // The books show the 200 of the plan and the 20 of the planner as one sum.
    EXPECT_EQ(SyusiList[0][1][0], 220);
    EXPECT_EQ(KaishaProjectMax, 1);
}

} // namespace
} // namespace game
