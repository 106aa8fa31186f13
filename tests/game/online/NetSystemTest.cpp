/*
 * Checks the addresses that are built for the old servers and the score that is read from a reply.
 * The addresses come from static settings and from the numbers given to SetUp on the one NetSystem
 * instance. The checks of the unset state therefore have to stand before the settings are made.
 */
#include "game/online/NetSystem.h"

#include <gtest/gtest.h>

#include "framework/core/Config.h"
#include "tests/shared/Speak.h"

namespace game {
namespace {

using namespace pelta;

TEST(NetSystemTest, MakesTheAddressesOfTheOldServers) {
    NetSystem& net = NetSystem::GetInstance();
    EXPECT_THROW(net.GetCgiUrl(NetSystem::CGI_RANKING), std::exception);
    EXPECT_EQ(net.SP_OUT_URL, u"");

    NetSystem::SOURCE_SERVER = u"http://old/";
    NetSystem::SAVE_SERVER = u"http://saves/";
    NetSystem::HIDDEN_FOLDER = u"x";
    Config::SITE_SERVER = u"http://site/";
    Config::PID = 8;
    for (const bool japanese : {false, true}) {
        Speak(japanese ? u"ja-JP" : u"en-US");
        net.SetUp(19, 254);
        EXPECT_EQ(net.SITE_URL, japanese ? u"http://site/android/?pid=8&from=on50"
                                         : u"http://site/android/en/?pid=8&from=on50");
    }
    EXPECT_EQ(net.URL_DAT, u"http://old/appli/orchid3/bin/903/");
    EXPECT_EQ(net.SP_OUT_URL, u"http://saves/SB/game/x/spout/qj19/");
    // The std::nullopt in the middle leaves its parameter out altogether: m=1 is followed directly
    // by p=2.
    EXPECT_EQ(net.CgiRankingURL(u"1", std::nullopt, u"2"),
              u"http://old/appli/orchid3/bin/../../x/ranking.php?sga=2&hfk=VH70&cGlk=19&ver=254&m=1&p=2");
    EXPECT_EQ(ScoreScripts::OfFirstVersion().CgiGetScoreURL(u"0"),
              u"get_score.php?uid=NULLGWDOCOMO&pid=19&ver=254&m=0");
}

TEST(NetSystemTest, ReadsTheLastScore) {
    // The score is what follows the last comma, 34 here, and the empty field before it does no
    // harm. Nothing after the comma counts as 0, while a word there throws.
    EXPECT_EQ(NetSystem::GetInstance().ReadScore(u"OK\n12,,34"), 34);
    EXPECT_EQ(NetSystem::ReadScore(u"OK\n5,"), 0);
    for (const char16_t* reply : {u"", u"NG", u"OK\n5,x"}) {
        EXPECT_THROW(NetSystem::ReadScore(reply), std::exception);
    }
}

} // namespace
} // namespace game
