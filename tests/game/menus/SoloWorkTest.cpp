// Somebody works on the project alone: power-ups, and the planning of a game.
#include "game/media/Resources.h"
#include "game/sim/EventScreen.h"
#include "game/state/ContractState.h"
#include "game/state/InfoState.h"
#include "game/state/SceneState.h"
#include "game/state/ShopState.h"
#include "tests/game/menus/Company.h"

namespace game {
namespace {

using namespace pelta;

// The values of FormPageNow. A power-up goes from Question over Stake to Result; ItemUse and
// Production are entered directly by the tests.
enum Page { Question, Stake, ItemUse, Production, Result };

class SoloWorkTest : public CompanyTest {
protected:
    // Loads the real resources in place of the empty ones that the base class sets up.
    SoloWorkTest() { Resources::LoadGame(); }
    void Ask(int32_t mode) {
        KikakuMode = mode;
        KikakuPara.Fill(0);
        SyainIndex = employee;
        // The choice names the parameter to raise, so success shows in KikakuPara[2]. The money is
        // exactly the price, and the lock has to be gone when the work is over.
        ChosenMode = 2;
        ChosenHiyou = 100;
        KaishaData = 30;
        Shikin = 100;
        FormPageNow = Question;
        FormTime = FormUnload = StatusX = SceneState::GaichuSyurui = 0;
        InfoState::InfoLock = 1;
        ModeForm = ScreenNumber::SoloWork;
    }
    // Until it ends as wanted.
    void Try(
        int32_t mode, bool success, const std::function<void()>& prepare = [] {}) {
        // Tries one seed after another until the outcome is the wanted one. The first Select opens
        // the stake and the second pays and decides, so Ask has to restore the money and data
        // before each try. The caller's own values come after it, as Ask clears the parameters.
        for (int32_t seed = 0; seed < 100; ++seed) {
            Ask(mode);
            prepare();
            Chance::Rnd.SetSeed(seed);
            Press(Select);
            Press(Select);
            if ((ChosenSuccessOK == 1) == success) {
                return;
            }
        }
        FAIL();
    }
};

TEST_F(SoloWorkTest, AsksForWhatAChanceTakes) {
    Ask(0);
    // Research data and money are both needed to begin: first the data is gone, then the money is
    // one short.
    KaishaData = 0;
    Press(Select);
    ExpectTalk(ScreenNumber::SoloWork, u"研究データがありません");
    KaishaData = 30;
    --Shikin;
    Press(Select);
    ExpectTalk(ScreenNumber::SoloWork, u"資金が足りません");
    ++Shikin;
    Press(Select);
    EXPECT_EQ(FormPageNow, Stake);
    EXPECT_EQ(ChosenData, 20);
    // Right and Up both raise the stake, which starts at 20 and ends at the 30 that the company
    // owns. Left and Down lower it to no less than 1. A smaller stake means a smaller chance.
    for (int32_t i = 0; i < 40; ++i) {
        Press(i % 2 ? Up : Right);
    }
    EXPECT_EQ(ChosenData, 30);
    const int32_t chance = ChosenSuccessPer;
    for (int32_t i = 0; i < 40; ++i) {
        Press(i % 2 ? Down : Left);
    }
    EXPECT_EQ(ChosenData, 1);
    EXPECT_LT(ChosenSuccessPer, chance);
    Press(Back);
    EXPECT_EQ(FormPageNow, Question);
    // The other answer leaves without paying and releases the lock.
    Press(Left);
    Press(Select);
    EXPECT_EQ(ModeForm, 0);
    EXPECT_EQ(InfoState::InfoLock, 0);
    EXPECT_EQ(Shikin, 100);
}

TEST_F(SoloWorkTest, RaisesAParameter) {
    Try(0, true);
    EXPECT_EQ(Shikin, 0);
    // The stake of 20 is taken from the 30 along with the money.
    EXPECT_EQ(KaishaData, 10);
    Steps(10);
    for (int32_t key : {Back, Up, Left, Select}) {
        Press(key);
    }
    EXPECT_EQ(FormPageNow, Stake) << "what is paid for can't be left";
    Steps(80);
    const int32_t points = ChosenPoint;
    Press(Select);
    EXPECT_EQ(FormPageNow, Result);
    Press(Select);
    EXPECT_EQ(FormPageNow, Result) << "the points still fly";
    Steps(300);
    // Points gather here first and reach the project's parameter with the Select that closes the
    // result.
    EXPECT_EQ(SceneState::GaichuParaPlus[2], points);
    Press(Select);
    EXPECT_EQ(KikakuPara[2], points);
    EXPECT_EQ(KikakuPara[5], 20);
    ExpectTalk(0, u"ありがとうございました");
    EXPECT_EQ(InfoState::InfoLock, 0);
}

TEST_F(SoloWorkTest, FailureBringsBugsOrCostsTheCustomerPoints) {
    Try(0, false);
    Steps(90);
    Press(Select);
    Steps(300);
    Press(Select);
    EXPECT_EQ(KikakuPara[2], 0);
    EXPECT_GE(KikakuPara[4], 11);
    EXPECT_LE(KikakuPara[4], 22);

    // In a contract a failure takes points away. The five set here are the most it can take,
    // however large the loss would have been.
    Try(5, false, [] { KikakuPara[2] = 5; });
    Steps(90);
    Press(Select);
    EXPECT_EQ(ModeForm, ScreenNumber::Event);
    EXPECT_EQ(EventState::EventActionMode, EventScreen::LosePoints);
    EXPECT_EQ(ChosenPoint, 5) << "no more than there is";
    EXPECT_NE(Said().find(u"5減りました"), String::npos) << ToUtf8(Said());
}

TEST_F(SoloWorkTest, CustomersGetNoMoreThanTheyAskedFor) {
    Try(5, true, [] {
        // The project already has the 20 points that the customer wants, so even a success adds
        // nothing.
        ContractState::ZyuchuPara[KikakuZyuchu][2] = 20;
        KikakuPara[2] = 20;
    });
    Steps(90);
    Press(Select);
    Steps(50);
    Press(Select);
    EXPECT_EQ(KikakuPara[2], 20);
    ExpectTalk(0, u"この仕事の完成");
}

TEST_F(SoloWorkTest, TellsWhatATechnologyHasDone) {
    constexpr int32_t Bugs = 4, Fire = 5;
    const struct {
        int32_t Kind, Points;
        StringView Text;
    } uses[] = {{Bugs, 6, u"6減少しました"},
                {Bugs, 0, u"変化しませんでした"},
                {Fire, 2, u"2人が炎を出します"},
                {Fire, 0, u"効果がありませんでした"}};
    for (const auto& use : uses) {
        KikakuPara[Bugs] = 10;
        ShopState::ItemPoint[ShopState::ItemIndex] = use.Kind;
        ChosenPoint = use.Points;
        FormPageNow = ItemUse;
        // Starts from the finished page, where Select goes on to the report.
        FormUnload = 1;
        ModeForm = ScreenNumber::SoloWork;
        Press(Select);
        EXPECT_EQ(ModeForm, ScreenNumber::Event);
        EXPECT_NE(Said().find(use.Text), String::npos) << ToUtf8(Said());
        Steps(20);
        Press(Select);
        EXPECT_EQ(ModeForm, 0);
        // Using an item with 6 points against bugs leaves 10 - 6 = 4; the other kind doesn't touch
        // them.
        EXPECT_EQ(KikakuPara[Bugs], use.Kind == Bugs ? 10 - use.Points : 10);
    }
}

// The name of a specialist is worth something beyond what every game starts with.
TEST_F(SoloWorkTest, ASpecialistsNameCounts) {
    int32_t specialist = 0;
    // Stops at the first employee of kind 3, so there has to be one.
    while (SyainSyurui[specialist] != 3) {
        ++specialist;
    }
    int32_t expectation[2];
    for (int32_t worth : {0, 30}) {
        KikakuPara.Fill(0);
        KikakuSeries = -1;
        SyainIndex = specialist;
        // For this kind of employee SyainKyuryo is an index into GaichuKitai. The same person is
        // thus worth nothing in the first round and 30 in the second.
        GaichuKitai[SyainKyuryo[specialist]] = worth;
        SceneState::GaichuParaPlus.Fill(0);
        // Points from before have to be built upon, so the result must be more than 7.
        SceneState::GaichuParaPlus[0] = 7;
        FormX = FormTime = FormUnload = 0;
        FormPageNow = Production;
        ModeForm = ScreenNumber::SoloWork;
        Steps(3000);
        EXPECT_EQ(FormUnload, 1);
        const int32_t fun = SceneState::GaichuParaPlus[0];
        EXPECT_GT(fun, 7);
        Press(Select);
        EXPECT_EQ(KikakuPara[0], fun);
        EXPECT_EQ(ModeForm, ScreenNumber::Event);
        expectation[worth > 0] = KikakuPara[5];
    }
    // What both rounds have in common cancels out, which leaves just the 30 that the name is
    // worth.
    EXPECT_EQ(expectation[1], expectation[0] + 30);
}

} // namespace
} // namespace game
