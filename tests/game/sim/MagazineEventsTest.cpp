// What the magazine and the fans write, and what comes of it.
#include "game/saves/AppData.h"
#include "game/sim/Tick.h"
#include "game/state/FanState.h"
#include "tests/game/sim/Events.h"

namespace game {
namespace {

class MagazineEventsTest : public EventsTest, protected FanState {
protected:
    MagazineEventsTest() {
        KaishaName = u"星空社";
        // One game on sale in row 0, so that letters have something to write about.
        GameEnabled[0] = MarketStage::OnSale;
        GameTitle[0] = u"大冒険";
        GameMax = 1;
    }
};

TEST_F(MagazineEventsTest, PrintsAwardsAndWinsFansWhereThereAreFew) {
    // 251 fans are too many to win more in this group, while the group beside it gains at least 5.
    GameZinko[1][0] = 251;
    const pelta::String said = Tell(Article, 9, 4);
    EXPECT_TRUE(Has(said, u"星空社")) << pelta::ToUtf8(said);
    EXPECT_TRUE(Has(said, u"準ｸﾞﾗﾝﾌﾟﾘ"));
    EXPECT_EQ(NewsTitle, u"ゲーム躍進大賞の結果");
    EXPECT_EQ(ZinkoHenka[1][0], 0);
    EXPECT_GE(ZinkoHenka[1][1], 5);
    EXPECT_EQ(FlowState::ModeForm, ScreenNumber::Message);
    // The message is on top and the article waits behind it, to be shown when the player goes
    // back.
    EXPECT_EQ(FlowState::ModeFormBack, ScreenNumber::Article);
    EXPECT_EQ(FlowState::ModeCaption, MessageNumber::NewMagazine);

    // A reference into the save itself, so that the 2 set below is what the next article finds.
    // Article 10 turns 0 into 1 but must leave 2 as it is.
    int32_t& review = AppData::GetInstance().sysSave_.ints[AppData::SYSSAVEI_REVIEW];
    Tell(Article, 10);
    EXPECT_EQ(review, 1);
    review = 2;
    Tell(Article, 10);
    EXPECT_EQ(review, 2) << "the player is asked twice";
}

TEST_F(MagazineEventsTest, FansWhoWaitedInVainLeave) {
    GameZinko[3][1] = 100;
    Tell(Article, 46);
    // Thirty of the hundred leave. The group beside it is left without a change.
    EXPECT_EQ(ZinkoHenka[3][1], -30);
    EXPECT_EQ(ZinkoHenka[3][0], 0);
    EXPECT_EQ(HenkaMode, 1);
    EXPECT_EQ(FlowState::ModeCaption, MessageNumber::FanLetter);
}

// Whatever the draws, a letter is complete, and changes as many fans as it sounds like.
TEST_F(MagazineEventsTest, SomebodyWritesAboutTheNewestGame) {
    // Places 1 and 3 are low, so a bored fan has something to complain of; the letter must name
    // place 3.
    GamePara[0] = {60, 20, 60, 20};
    GameMax = 2;
    GameDayListGame[1] = 1; // an older one
    std::set<pelta::String> letters;
    for (int32_t seed = 0; seed < 400; ++seed) {
        Chance::Rnd.SetSeed(seed);
        // Runs through the pairings 0 to 5 again and again, since the tone of a letter depends on
        // how well genre and content match.
        const int32_t pairing = seed % 6;
        KumiZyanruNaiyo[ZyanruPoint[0]][NaiyoPoint[0]] = int8_t(pairing);
        GameBestListGame[0] = seed % 2; // another one sells better, or none
        GameTitle[1] = u"名作";
        // Emptied before each letter, so that the changes counted below belong to this one alone.
        ZinkoHenka.Fill({});
        const pelta::String said = Tell(Article, 45);
        letters.insert(said);
        // A "<" left in the text would be a placeholder that nobody filled in.
        EXPECT_TRUE(Has(said, u"星空社") && Has(said, u"大冒険") && !Has(said, u"<")) << pelta::ToUtf8(said);
        EXPECT_FALSE(NewsTitle.empty());
        int32_t most = 0, least = 0;
        for (const Ints<2>& cell : ZinkoHenka) {
            most = std::max({most, cell[0], cell[1]});
            least = std::min({least, cell[0], cell[1]});
        }
        const bool bored = Has(said, u"面白くなかった"), regrets = Has(said, u"まずいのでは");
        // Fans are won by each letter except the bored and the regretful ones.
        EXPECT_EQ(most > 0, !bored && !regrets) << pelta::ToUtf8(said);
        // This and the lines below read as "if bored, then": a bored letter costs exactly 10 fans
        // at worst, and needs another game as the best seller and a pairing other than 2.
        EXPECT_TRUE(!bored || least == -10);
        EXPECT_TRUE(!bored || Has(said, ParaName[3] + u"が低かった")) << pelta::ToUtf8(said);
        EXPECT_TRUE(!bored || (pairing != 2 && GameBestListGame[0] == 1));
        EXPECT_TRUE(!regrets || pairing == 3 || pairing == 4);
    }
    // Four hundred draws have to give more than a hundred different texts, or the choice of
    // sentences has become too narrow.
    EXPECT_GT(letters.size(), 100u);
}

// Whichever rows they have.
TEST_F(MagazineEventsTest, LettersTellTheNewestGameFromTheBestSeller) {
    GameMax = 3;
    GameTitle[1] = u"名作";
    // Row 1 has sold the most and row 2 is the newest, so neither is in row 0, where a letter
    // would find it by accident.
    GameSyukka[1] = 500'000;
    GameTitle[2] = u"新作";
    GameDay[2] = 40;
    FlowState::GameInstall = 1;
    FlowState::MainMode = MainScreen::Stage; // no time passes
    // Here the lists of newest and best games are worked out from days and copies rather than set
    // by hand. The letters go by these lists.
    Tick::MainProcess();
    int32_t compared = 0;
    for (int32_t letter = 0; letter < 100 && !HasFailure(); ++letter) {
        const pelta::String said = Tell(Article, 45);
        EXPECT_TRUE(Has(said, u"新作")) << pelta::ToUtf8(said);
        compared += Has(said, u"名作みたいなゲーム");
    }
    // The comparison is drawn, so it needn't be in each letter, but it must turn up among the
    // hundred.
    EXPECT_GT(compared, 0);
}

TEST_F(MagazineEventsTest, NobodyHasPlayedAGameThatIsStillBeingShipped) {
    GameEnabled[1] = MarketStage::Announced;
    GameTitle[1] = u"新作";
    // The announced game heads the list of the newest, so a letter has to pass over it and take
    // row 0.
    GameDayListGame = {1, 0};
    for (const int32_t letter : {40, 45}) {
        const pelta::String said = Tell(Article, letter);
        EXPECT_TRUE(Has(said, u"大冒険") && !Has(said, u"新作")) << pelta::ToUtf8(said);
    }
}

} // namespace
} // namespace game
