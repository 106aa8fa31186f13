/*
 * Stores binary values through the plugin in a temporary home folder and checks what comes back.
 * The tests go from awkward keys and two root folders to file permissions, a write killed at many
 * points and a full disk. Whatever goes wrong, the key has to keep a complete value, the old or
 * the new one.
 */
#include <sys/stat.h>

#include "framework/bridge/PeltaPlugin.h"
#include "framework/core/Config.h"
#include "platform/engine/Error.h"
#include "tests/shared/Mishaps.h"
#include "tests/shared/TemporaryHome.h"

namespace pelta {
namespace {

using PreferencesTest = platform::HomeTest;

TEST_F(PreferencesTest, KeepValuesByAnyKey) {
    EXPECT_TRUE(PeltaPlugin::GetPreferenceKeys().empty());
    EXPECT_EQ(PeltaPlugin::GetPreference(u"0001"), std::nullopt);
    // The list is in ascending order as well as in the order of insertion, and the last check
    // compares it whole, so a new key has to keep both.
    const std::vector<String> keys = {u" ,&@\\\"%", u".", u"..", u"0001", u"社名"};
    for (const String& key : keys) {
        PeltaPlugin::PutPreference(key, Bytes(key.begin(), key.end()));
    }
    PeltaPlugin::PutPreference(u"0002", {});
    // A key that climbs out of the folder must neither replace the value of 0001 nor turn up among
    // the listed keys.
    PeltaPlugin::PutPreference(u"../0001", Bytes{9});
    // An empty value is still a value: nullopt comes only after the removal.
    EXPECT_EQ(PeltaPlugin::GetPreference(u"0002"), Bytes());
    EXPECT_EQ(PeltaPlugin::GetPreference(u"0001"), Bytes({'0', '0', '0', '1'}));
    PeltaPlugin::RemovePreference(u"0002");
    EXPECT_EQ(PeltaPlugin::GetPreference(u"0002"), std::nullopt);
    EXPECT_EQ(PeltaPlugin::GetPreferenceKeys(), keys);
}

TEST_F(PreferencesTest, ApplicationsOfOneStoreDontMeet) {
    PeltaPlugin::PutPreference(u"0001", Bytes{1});
    Config::ROOT_FOLDER = u"second/";
    PeltaPlugin::PutPreference(u"0001", Bytes{2});
    // Listed keys carry their root folder as a prefix.
    EXPECT_EQ(PeltaPlugin::GetPreferenceKeys(), std::vector<String>{u"second/0001"});
    Config::ROOT_FOLDER.clear();
    EXPECT_EQ(PeltaPlugin::GetPreferenceKeys(), std::vector<String>{u"0001"});
    EXPECT_EQ(PeltaPlugin::GetPreference(u"0001"), Bytes{1});
}

TEST_F(PreferencesTest, AreTheUsersOwn) {
    // With no bits masked, 0600 has to come from the store's own call.
    umask(0);
    PeltaPlugin::PutPreference(u"KEY", Bytes{1});
    int files = 0;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(home)) {
        if (entry.is_regular_file()) {
            EXPECT_EQ(entry.status().permissions(), std::filesystem::perms(0600)) << entry.path();
            files++;
        }
    }
    // Also catches a loop that met no file at all.
    EXPECT_EQ(files, 1);
}

TEST_F(PreferencesTest, AKillLeavesTheOldSaveOrTheNewOne) {
    // Different lengths and letters, so a mixture or a cut file equals neither.
    const Bytes old(40000, 'a'), save(30000, 'b');
    PeltaPlugin::PutPreference(u"save", old);
    std::optional<Bytes> now;
    platform::KillEverywhere([&] { PeltaPlugin::PutPreference(u"save", save); },
                             [&] {
                                 now = PeltaPlugin::GetPreference(u"save");
                                 ASSERT_TRUE(now == old || now == save);
                                 ASSERT_EQ(PeltaPlugin::GetPreferenceKeys(), std::vector<String>{u"save"});
                                 // Puts the old save back for the next round.
                                 PeltaPlugin::PutPreference(u"save", old);
                             });
    EXPECT_EQ(now, save);
}

TEST_F(PreferencesTest, AFullDiskIsAnErrorAndTheOldSaveStands) {
    PeltaPlugin::PutPreference(u"save", Bytes(100, 'a'));
    // Lasts to the end of the test, so the reads below also run on the full disk.
    platform::FullDisk full;
    EXPECT_THROW(PeltaPlugin::PutPreference(u"save", Bytes(5000, 'b')), platform::Error);
    EXPECT_EQ(PeltaPlugin::GetPreference(u"save"), Bytes(100, 'a'));
    EXPECT_EQ(PeltaPlugin::GetPreferenceKeys(), std::vector<String>{u"save"});
}

} // namespace
} // namespace pelta
