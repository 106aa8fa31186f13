/*
 * Runs the crowd at an expo tick by tick and checks its size, its places and how it closes. Open()
 * puts people and counters back to the start, then Play() calls StepExpo() until the closing talk
 * and returns its words. The best number of visitors is kept between two runs, which the test of
 * the record depends on.
 */
#include "game/sim/ExpoCrowd.h"
#include "tests/game/sim/Events.h"

using namespace pelta;

namespace game {
namespace {

class ExpoCrowdTest : public EventsTest, protected ExpoCrowd {
protected:
    ExpoCrowdTest() {
        Chance::Rnd.SetSeed(1);
        Open();
    }
    static void Open() {
        // GameDexSaiko isn't among these: it has to outlast a second Open(), or there would be no
        // record to beat.
        GameDexTime = GameDexHuman = DexSaikoTime = 0;
        GameDexEndTime = 300;
        GameDexSpot = {};
        HumanDexMode = HumanDexTime = {};
        HumanDexSpot.Fill(-1);
        for (int32_t person = 0; person < 32; ++person) {
            // People wait outside the hall, the even ones on the left and the odd ones on the
            // right.
            HumanDexX[person] = HumanDexPX[person] = person % 2 == 0 ? -300 : 2900;
            HumanDexY[person] = HumanDexPY[person] = 1800;
        }
        KaiwaNextAction = 0;
    }
    // Plays the expo to its end; the words with which it closes.
    static String Play() {
        // Action 16 comes with the closing words. The limit of 2000 ticks ends the loop if they
        // never come.
        while (KaiwaNextAction != 16 && GameDexTime < 2000) {
            StepExpo();
            // Counted afresh in each tick, as a place may pass from one person to another over
            // time.
            Ints<4> held;
            for (const int32_t spot : HumanDexSpot) {
                if (spot >= 0) {
                    EXPECT_EQ(++held[spot], 1) << "two people in one place, tick " << GameDexTime;
                }
            }
        }
        String words;
        for (const String& line : KaiwaLine) {
            words += line;
        }
        return words;
    }
};

TEST_F(ExpoCrowdTest, GrowsWithTheVisitors) {
    struct Size {
        int32_t Visitors, People;
    };
    // The steps are tried on both sides: 3000 visitors still make 4 people, one more makes 8. From
    // 50'000 on it stays at 31.
    for (const Size size : {Size{3000, 4}, {3001, 8}, {20'000, 20}, {50'000, 31}, {50'001, 31}}) {
        GameDexHuman = size.Visitors;
        StepExpo();
        EXPECT_EQ(HumanDexMax, size.People) << size.Visitors;
    }
}

TEST_F(ExpoCrowdTest, ClosesWhenTheHallIsEmptyAndTellsOfARecord) {
    GameDexNinki = 10;
    GameDexTimeido = 20;
    DexGuest = 2;
    EXPECT_EQ(Play().find(u"過去最高"), String::npos); // the first one has nothing to beat
    EXPECT_GT(GameDexTime, GameDexEndTime);
    // The total depends on draws, so it is held between 3108 and 3589.
    EXPECT_GE(GameDexHuman, 37 * 84);
    EXPECT_LE(GameDexHuman, 37 * 97);
    EXPECT_EQ(GameDexSaiko, GameDexHuman);
    for (const int32_t x : HumanDexX) {
        // Everybody must have walked out on one side or the other before it closes.
        EXPECT_TRUE(x < -99 || x > 2499) << x;
    }

    const int32_t first = GameDexSaiko;
    GameDexNinki = 200;
    Open();
    EXPECT_NE(Play().find(u"過去最高"), String::npos);
    EXPECT_EQ(DexSaikoTime, 1);
    EXPECT_GT(GameDexSaiko, first);
}

} // namespace
} // namespace game
