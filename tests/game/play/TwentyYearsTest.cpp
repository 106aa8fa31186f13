#include "framework/text/LanguageState.h"
#include "game/saves/GameBlock.h"
#include "game/state/AwardState.h"
#include "tests/game/play/PlayTest.h"
#include "tests/shared/DrawnTexts.h"
#include "tests/shared/ErrorsFail.h"

namespace game {
namespace {

using namespace pelta;

// Whatever the game drops because of an error fails the test, and whatever it says without its English.
class TwentyYearsTest : public PlayTest, protected AwardState {
protected:
    static constexpr int32_t Years = 20, YearWeeks = 48;

    TwentyYearsTest() {
        Speak(u"en-US", [](LanguageState& english) { english.LoadResourceTexts(); });
        DrawnTexts::Take();
    }

    // Each week leaves a state that can be saved and read again.
    void Play(Player::Character character, int32_t weeks) {
        Player player(character);
        for (; weeks > 0 && !HasFailure(); --weeks) {
            player.PlayWeek();
            ASSERT_EQ(GameBlock::Look(GameBlock::Write()).Day, TimeDay);
        }
        EXPECT_EQ(weeks, 0) << "it ended with the first error, in week " << TimeDay;
        DrawnTexts::ExpectEnglish();
    }

    ErrorsFail errors;
};

TEST_F(TwentyYearsTest, ACompanyRunWellProspers) {
    Play(Player::Able, Years * YearWeeks);
    EXPECT_EQ(KaishaOffice, 2);
    EXPECT_GT(Shikin, 100'000);
    EXPECT_GT(KaishaDendou, 5);
    EXPECT_GT(KaishaHardMax, 0) << "it had the money for a console of its own";
    EXPECT_GT(TaisyoZyusyoMax[RunnerUp] + TaisyoZyusyoMax[GrandPrize], 0);
}

TEST_F(TwentyYearsTest, ACompanyRunBadlySinksIntoDebtAndGoesOn) {
    Play(Player::Careless, Years * YearWeeks);
    EXPECT_LT(Shikin, 0);
    EXPECT_EQ(KaishaOffice, 0);
    EXPECT_GT(GameMax, 0);
}

TEST_F(TwentyYearsTest, AnyKeyAnywhereIsHarmless) {
    Shikin = ShikinMax; // gets everywhere
    Play(Player::Restless, 5 * YearWeeks);
    EXPECT_GT(GameMax, 0);
}

} // namespace
} // namespace game
