/*
 * Checks where the framework's settings come from: a game's registered class, a developer's
 * config.inf and the hosts from which Init builds addresses. Config is static state shared by the
 * whole process, so two of the tests put values back through Finally when they end.
 */
#include "framework/core/Config.h"

#include <fstream>

#include "framework/core/Finally.h"
#include "framework/core/ReflectionUtil.h"
#include "platform/engine/Folders.h"
#include "tests/shared/TemporaryHome.h"

namespace pelta {
namespace {

struct GameConfig {
    static inline bool DEBUG = true;
    static inline int32_t PID = 31;
    static inline bool LANG_KR_ENABLE = false;
    static inline String GENRE = u"Racing"; // the framework knows none
};

TEST(ConfigTest, TakesTheGamesValuesByName) {
    Finally restore([debug = Config::DEBUG, pid = Config::PID] {
        Config::DEBUG = debug;
        Config::PID = pid;
    });
    ReflectionUtil::Regist<GameConfig>(u"game.GameConfig")
        .Field(u"DEBUG", &GameConfig::DEBUG)
        .Field(u"PID", &GameConfig::PID)
        .Field(u"LANG_KR_ENABLE", &GameConfig::LANG_KR_ENABLE)
        .Field(u"GENRE", &GameConfig::GENRE);
    const ReflectionType& config = ReflectionUtil::GetType(u"game.GameConfig");
    // With false, the PID is taken over but DEBUG stays off.
    Config::Create(config, false);
    EXPECT_EQ(Config::PID, 31);
    EXPECT_FALSE(Config::LANG_KR_ENABLE);
    EXPECT_FALSE(Config::DEBUG) << "a hosted module made a release into a debug build";
    // Now DEBUG is taken too, and it turns Korean on although the game's own value is false.
    Config::Create(config);
    EXPECT_TRUE(Config::DEBUG);
    EXPECT_TRUE(Config::LANG_KR_ENABLE) << "developers see all languages";
}

using DeveloperConfigTest = platform::HomeTest;

TEST_F(DeveloperConfigTest, ReadsADevelopersOwnSettings) {
    EXPECT_EQ(Config::GetConfigValue(u"server"), std::nullopt);
    // Spaces and the carriage return around a name or value are dropped, the first of two equal
    // names wins, and "80-1" isn't accepted as a value. The temporary stream closes at the end of
    // the statement, so the file is complete before it is read.
    std::ofstream(platform::DeviceRoot() / "config.inf") << "port=80-1\n  server =  test2 \r\nserver=other\n";
    EXPECT_EQ(Config::GetConfigValue(u"server"), u"test2");
    EXPECT_EQ(Config::GetConfigValue(u"port"), std::nullopt);
}

TEST(ConfigTest, MakesAddressesOfTheHostsThatAreSet) {
    // The addresses are derived from the hosts, so putting the hosts back takes another Init.
    Finally restore([] {
        Config::APPLI_TYPE = Config::APPLITYPE_ANDROID;
        Config::APPLI_SERVER.clear();
        Config::ACCOUNT_SERVER = {};
        Config::Init();
    });
    Config::APPLI_SERVER = u"https://apps.example/";
    Config::ACCOUNT_SERVER = {u"https://account.example/", u"https://test.example/"};
    Config::Init();
    EXPECT_EQ(Config::URL_SP, u"https://apps.example/R5wnQe2b/qj25/save.php?&pid=25");
    // The first of the two account servers is used.
    EXPECT_EQ(Config::NUMB_SERVER, u"https://account.example/ncmb/");
    EXPECT_EQ(Config::PELTA_NOTIFICATION_SERVER, u"") << "a host that isn't set";

    Config::APPLI_TYPE = Config::APPLITYPE_DOCOMO;
    // Here the addresses follow the game's own: the site takes its host, the ranking its folder.
    Config::Init(u"https://old.example/a/b/game.jar");
    EXPECT_EQ(Config::URL_SITE, u"https://old.example/?&from=qj25");
    EXPECT_EQ(Config::URL_RANKING, u"https://old.example/a/b/../../cgi/ranking.php?&pid=25");
}

} // namespace
} // namespace pelta
