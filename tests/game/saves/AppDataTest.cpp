/*
 * Checks that AppData's lists come back from their text and byte forms, that deleting the games
 * spares the settings, and that the kind of build decides whether the site is opened.
 */
#include "game/saves/AppData.h"

#include "framework/core/Config.h"
#include "framework/storage/RecordStore.h"
#include "game/saves/SaveStore.h"
#include "platform/engine/Headless.h"
#include "tests/shared/Browser.h"
#include "tests/shared/TemporaryHome.h"

namespace game {
namespace {

using pelta::Bytes;

TEST(AppData, KeepsListsAsTextsAndBytes) {
    using Ints = std::vector<int32_t>;
    using Bools = std::vector<bool>;
    EXPECT_EQ(AppData::GetIntArray(u"3, -4,5"), (Ints{3, -4, 5}));
    EXPECT_EQ(AppData::GetInt2Array(u"1,2&3"), (std::vector<Ints>{{1, 2}, {3}}));

    // The count comes first, then the numbers, high byte first: 0 0 0 3 for three of them, then 0
    // 0 0 1 for the 1.
    const Bytes ints = AppData::IntToByteArray({1, -1, 3});
    EXPECT_EQ(Bytes(ints.begin(), ints.begin() + 8), (Bytes{0, 0, 0, 3, 0, 0, 0, 1}));
    EXPECT_EQ(AppData::SbyteArrayToInt(ints), (Ints{1, -1, 3}));
    // The second argument is the wanted length: 2 drops the last number, and 4 adds a zero.
    EXPECT_EQ(AppData::SbyteArrayToInt(ints, 2), (Ints{1, -1}));
    EXPECT_EQ(AppData::SbyteArrayToInt(ints, 4), (Ints{1, -1, 3, 0}));

    const Bytes bools = AppData::BooleanToByteArray({true, false});
    EXPECT_EQ(bools, (Bytes{0, 0, 0, 2, 1, 0}));
    EXPECT_EQ(AppData::SbyteArrayToBoolean(bools), (Bools{true, false}));
    EXPECT_EQ(AppData::SbyteArrayToBoolean(bools, 1), Bools{true});
}

using AppDataTest = platform::HomeTest;

TEST_F(AppDataTest, DeletedGamesLeaveTheSettings) {
    platform::Headless device;
    pelta::RecordStore::Setup();
    AppData& data = AppData::GetInstance();
    data.LoadSystem();
    data.sysSave_.ints[AppData::SYSSAVEI_REVIEW] = 2;
    data.sysSave_.bins[SaveStore::BLOCK] = Bytes(9, 1);
    pelta::Config::DEBUG = true;
    data.ResetAllSaveData();
    // Loaded again, so that the checks see what was stored and not what memory still held.
    data.LoadSystem();
    EXPECT_EQ(data.sysSave_.ints[AppData::SYSSAVEI_REVIEW], 2);
    EXPECT_EQ(data.sysSave_.bins[SaveStore::BLOCK], Bytes());
}

TEST_F(AppDataTest, ArcadesDontOpenTheSite) {
    platform::Headless device;
    const platform::Browser browser(home);
    pelta::Config::URL_SITE = u"https://arcade.example/";
    pelta::Config::BUILD_TYPE = pelta::Config::BUILDTYPE_ARCADE;
    AppData::JumpSite();
    pelta::Config::URL_SITE = u"https://site.example/";
    pelta::Config::BUILD_TYPE = pelta::Config::BUILDTYPE_NORMAL;
    AppData::JumpSite();
    // The normal build has to open its site, or the test would pass where nothing is opened at
    // all.
    EXPECT_TRUE(browser.Opened().starts_with("https://site.example/"));
}

} // namespace
} // namespace game
