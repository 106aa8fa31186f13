// After the first grand prize.
#include "framework/core/Config.h"
#include "game/saves/AppData.h"
#include "game/state/AwardState.h"
#include "game/state/CompanyState.h"
#include "game/state/ScreenNumber.h"
#include "game/state/TalkState.h"
#include "tests/shared/Browser.h"
#include "tests/shared/Driver.h"

namespace game {
namespace {

// Plays until the secretary speaks and counts the pages of the speech, which has one more when
// there is a store page to open.
struct ReviewTest : Driver {
    ReviewTest() {
        OpenTitle();
        OpenOffice();
        AwardState::TaisyoZyusyoMax[AwardState::GrandPrize] = 1;
        AppData::GetInstance().sysSave_.ints[AppData::SYSSAVEI_REVIEW] = 1; // is due
    }
    // Answers how many pages the secretary's speech has.
    int32_t Listen() {
        // Steps answers false once the program has ended, so a speech that never comes doesn't
        // hang the test.
        while (FlowState::ModeForm != ScreenNumber::Conversation && Steps()) {
        }
        Steps(30);
        Look("review");
        int32_t pages = 0;
        // One press turns one page, so the presses until the form is gone are the pages.
        for (; FlowState::ModeForm == ScreenNumber::Conversation; ++pages) {
            Press('z');
            Steps(30);
        }
        return pages;
    }
    const platform::Browser browser{home};
};

TEST_F(ReviewTest, WithoutAPageTheSecretaryOnlyCongratulates) {
    const int32_t before = CompanyState::Shikin;
    EXPECT_EQ(Listen(), 1);
    LeaveTalks();
    // At least the reward, because the game goes on meanwhile and the funds may change otherwise.
    EXPECT_GE(CompanyState::Shikin, before + 40'000) << "the reward comes all the same";
    EXPECT_FALSE(std::filesystem::exists(home / "opened"));
}

TEST_F(ReviewTest, OpensTheGamesPage) {
    // The address is what adds the second page and lets the browser open.
    pelta::Config::URL_STORE = u"https://store.example";
    EXPECT_EQ(Listen(), 2);
    EXPECT_TRUE(browser.Opened().starts_with("https://store.example/store/apps/details?id="));
}

} // namespace
} // namespace game
