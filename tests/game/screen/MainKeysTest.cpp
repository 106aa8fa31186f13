// What the keys do in the office and on the stages.
#include "game/screen/MainKeys.h"

#include "framework/core/Config.h"
#include "framework/core/Exception.h"
#include "game/state/SalesState.h"
#include "game/state/ScreenNumber.h"
#include "game/view/Keys.h"
#include "tests/shared/Driver.h"
#include "tests/shared/OpenWith.h"
#include "tests/shared/Speak.h"

namespace game {
namespace {

// Outside of any function, so that lambdas without a capture can count. Each count starts from 0
// again.
int actions;

// How often a key acts that is held for so many steps.
int Held(int32_t key, int steps) {
    actions = 0;
    Keys::Press(key);
    // Says that the key is still down; a press alone counts as let go.
    KeyState::KeyPress = 1;
    for (int i = 0; i < steps; ++i) {
        Keys::Repeat([] { ++actions; });
    }
    return actions;
}

// Up has acted once after 9 steps and 4 times after 12, so it acts in each of the last three.
// Select acts once, however long it is held.
TEST(KeysTest, ArrowsThatAreHeldActAgain) {
    EXPECT_EQ(Held(GameKey::Up, 9), 1);
    EXPECT_EQ(Held(GameKey::Up, 12), 4);
    EXPECT_EQ(Held(GameKey::Select, 12), 1);
    Keys::Press(GameKey::Select); // and let go at once
    actions = 0;
    for (int i = 0; i < 12; ++i) {
        Keys::Repeat([] { ++actions; });
    }
    EXPECT_EQ(actions, 1);
}

// Repeat catches the exception itself and clears the key, or the same action would be tried again
// in the next step.
TEST(KeysTest, AnActionThatFailsIsDropped) {
    Keys::Press(GameKey::Select);
    EXPECT_NO_THROW(Keys::Repeat([] { throw pelta::Exception(u"a rule that nobody wrote"); }));
    EXPECT_EQ(KeyState::KeyFlag, GameKey::None);
}

// Calls the key handler directly on the static state it shares with the office, without opening
// title or office.
struct StageTest : Driver, protected MainKeys {
    StageTest() {
        OpenWith(device);
        pelta::Speak(u"ja-JP");
        MainMode = MainScreen::Stage;
    }
    // Each line shows for a while.
    static void GoOn() {
        // The same key is offered twice: at a FormTime of 6 the line has to stay, at 7 it may go
        // on.
        KeyFlag = GameKey::Select;
        FormTime = 6;
        const int32_t line = HardHappyouMode;
        SubKeyEvent();
        EXPECT_EQ(HardHappyouMode, line) << "too fast to be read";
        FormTime = 7;
        SubKeyEvent();
    }
};

TEST_F(StageTest, AwardsChangeTheCompanysName) {
    struct Night {
        Ints<5> Winners; // design, music, worst, runner-up, grand prize; below 0 a rival
        int32_t Popularity, Trophy, GrandPrize;
    };
    // In the second night, game 0 wins design and music: popularity goes from 50 to 58 and
    // NewsTalk[9] becomes 1. In the last one it is the worst game and also takes the grand prize,
    // which still ends at 70.
    const Night nights[] = {{{-1, -1, -1, -1, -1}, 0, 0, 0},
                            {{0, 0, -1, -1, -1}, 8, 1, 0},
                            {{-1, 0, 0, -1, -1}, -10, 2, 0},
                            {{-1, -1, 0, -1, 0}, 20, 0, 1}};
    TaisyoCorpName[0] = u"ライバル";
    GameTitle[0] = u"ピコ";
    for (const Night& night : nights) {
        DexIndex = 1;
        DexZyusyoGame = night.Winners;
        KaishaNinki = 50;
        // All of this is static. The night before has ended in a conversation, and without the
        // reset the next would begin there.
        HardHappyouMode = ModeForm = NewsTalk[9] = NewsTalk[10] = 0;
        for (int line = 1; line <= 15; ++line) {
            GoOn();
        }
        // The fifteenth line names the winner of the grand prize alone, so a design or music prize
        // of one's own still leaves the rival's name here.
        EXPECT_EQ(HardHappyouMemo,
                  night.Winners[4] == 0 ? u"ピコが受賞しました!!" : u"ライバルが受賞しました!!");
        for (int line = 16; line <= 20; ++line) {
            EXPECT_EQ(ModeForm, 0);
            GoOn();
        }
        EXPECT_EQ(KaishaNinki - 50, night.Popularity);
        EXPECT_EQ(NewsTalk[9], night.Trophy);
        EXPECT_EQ(NewsTalk[10], night.GrandPrize);
        EXPECT_EQ(ModeForm, ScreenNumber::Conversation);
        EXPECT_EQ(KaiwaNextAction, 7);
    }
}

TEST_F(StageTest, ShowsAConsole) {
    HardName[2] = u"ピコステ";
    HardSyukka[2] = 1'234'567;
    HardIndex = 2;
    HardPoint[2] = 15; // nobody has an opinion of it
    std::vector<pelta::String> lines;
    while (ModeForm == 0) {
        GoOn();
        lines.push_back(HardHappyouMemo);
    }
    EXPECT_EQ(lines.size(), 6u);
    EXPECT_EQ(lines[1], u"ピコステの発表です！！");
    // 1,234,567 is told in units of 10,000, which makes 123 of them; the rest is left out.
    EXPECT_EQ(lines[4], u"なお初回出荷台数は 123万台の予定です");
}

// A developer who holds the key 4.
TEST_F(StageTest, DevelopersRunThroughIt) {
    pelta::Config::DEBUG = true;
    device.KeyDown('4');
    Steps(2);
    Keys keys;
    for (int step = 0; step < 3; ++step) {
        keys.Update([] {});
        // The exchange empties the flag each time, so every update has to set it anew while the
        // key is held.
        EXPECT_EQ(std::exchange(KeyFlag, GameKey::None), GameKey::Select) << step;
    }
    device.KeyUp('4');
}

// Needs no device or running game, since the handler is called directly and works on inherited
// state.
struct OfficeKeysTest : testing::Test, protected MainKeys, protected SalesState {};

TEST_F(OfficeKeysTest, TurnThePagesOfTheBar) {
    InfoMax = 1;
    const auto press = [](int32_t key) {
        KeyFlag = key;
        SubKeyEvent();
    };
    // With a single page, neither key may touch InfoTime. With two, key 3 shows page 1 and sets
    // the time to 7.
    press(3);
    press(1);
    EXPECT_EQ(InfoTime, 0) << "there is only one";
    InfoMax = 2;
    press(3);
    EXPECT_EQ(InfoIndex, 1);
    EXPECT_EQ(InfoTime, 7);
}

// The page of a game on sale leads to that game, wherever it stands in the list of all.
TEST_F(OfficeKeysTest, OpenThePageThatShows) {
    GameEnabled[4] = GameEnabled[6] = MarketStage::OnSale;
    GameDay[6] = 20;
    GameDay[4] = 10;
    HanbaiGame[3] = 4;
    InfoMax = 1;
    InfoMode[0] = BarPage::GameOnSale;
    InfoList[0] = 3;
    KeyFlag = GameKey::Select;
    SubKeyEvent();
    EXPECT_EQ(ModeForm, ScreenNumber::ProductDetails);
    // The page's entry 3 leads through HanbaiGame[3] to game 4. StatusX is a place in List and not
    // a game's number, so it has to be looked up there; game 6 is on sale as well and would show a
    // wrong row.
    EXPECT_EQ(List[StatusX], 4);
}

} // namespace
} // namespace game
