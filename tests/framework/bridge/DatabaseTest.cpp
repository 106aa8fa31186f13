#include <sqlite3.h>
#include <sys/stat.h>

#include <numeric>

#include "framework/bridge/PeltaPlugin.h"
#include "framework/core/Config.h"
#include "framework/core/EOFException.h"
#include "framework/core/StreamUtil.h"
#include "platform/device/Classes.h"
#include "platform/engine/Error.h"
#include "platform/engine/Files.h"
#include "tests/shared/Hex.h"
#include "tests/shared/Mishaps.h"
#include "tests/shared/TemporaryHome.h"

namespace pelta {
namespace {

using platform::JavaValue;
using Record = PeltaPlugin::Record;
using DatabaseTest = platform::HomeTest;

constexpr auto All = std::nullopt;

// A device that has the companion application, and answers each selection with these bytes.
void SelectionIs(JavaValue bytes) {
    platform::JavaMethods methods = platform::UtilityMethods();
    methods["isInstalledApplication"] = [](auto) { return true; };
    methods["SelectSQL"] = [bytes](auto) { return bytes; };
    platform::JavaClass::Add(platform::JavaObject("pelta.android.plugin.Utility", methods));
}

TEST_F(DatabaseTest, GivesRecordsBackAsTheyWere) {
    umask(0);
    const Record record = {{u"id", -5},
                           {u"name", u"社\"'; DROP TABLE `a`"},
                           {u"digits", u"007"},
                           {u"face", Bytes{0, 255}},
                           {u"empty", u""},
                           {u"nothing", Bytes()},
                           {u"key`\"'", std::monostate()}};
    PeltaPlugin::InsertSQL(u"table`\"'", record);
    PeltaPlugin::InsertSQL(u"table`\"'", {{u"later", 1}});
    auto rows = PeltaPlugin::SelectSQL(u"table`\"'", All, All).value();
    ASSERT_EQ(rows.size(), 2u);
    EXPECT_EQ(std::exchange(rows[0][u"later"], 1), Record::mapped_type(std::monostate()));
    rows[0].erase(u"later");
    EXPECT_EQ(rows[0], record);
    EXPECT_EQ(std::filesystem::status(home / "records.db").permissions(), std::filesystem::perms(0600));
}

// Beside a file of its own, SQLite would look for what a killed run was writing. Whoever makes such a journal
// names a file in it that is deleted then.
TEST_F(DatabaseTest, AJournalThatSomebodyElseHasMadeDeletesNothing) {
    PeltaPlugin::InsertSQL(u"t", {{u"a", 1}});
    const std::string thesis = home / "thesis";
    platform::ReplaceFile(thesis, Bytes{1});
    constexpr int32_t Sector = 512, Page = 4096, LockedPage = (1 << 30) / Page + 1;
    const Bytes mark = FromHex("d9d505f920a163d7");
    const auto pages = int32_t(std::filesystem::file_size(home / "records.db") / Page);
    ByteArrayOutputStream journal;
    journal.Write(mark);
    for (const int32_t value : {0, 0, pages, Sector, Page}) {
        StreamUtil::WriteInt(journal, value);
    }
    journal.Write(Bytes(Sector - journal.Content().size()));
    StreamUtil::WriteInt(journal, LockedPage);
    journal.Write(Bytes(thesis.begin(), thesis.end()));
    StreamUtil::WriteInt(journal, int32_t(thesis.size()));
    StreamUtil::WriteInt(journal, std::accumulate(thesis.begin(), thesis.end(), 0));
    journal.Write(mark);
    platform::ReplaceFile(home / "records.db-journal", journal.Content());
    EXPECT_TRUE(PeltaPlugin::ExistsSQL(u"t", All));
    EXPECT_TRUE(std::filesystem::exists(thesis));
}

// Such a database would hold whoever asks it, or fill the memory.
TEST_F(DatabaseTest, ADatabaseThatSomebodyElseHasMadeIsAnErrorAndStays) {
    const std::string endless =
        "WITH RECURSIVE n(a) AS (SELECT 1 UNION ALL SELECT a + 1 FROM n) SELECT a FROM n";
    const std::string cases[] = {
        "CREATE VIEW t AS " + endless,
        "CREATE TABLE t (a INTEGER); CREATE TRIGGER r AFTER INSERT ON t BEGIN INSERT INTO t " + endless +
            "; END",
        "CREATE TABLE t (a INTEGER, b AS (zeroblob(900000000))); INSERT INTO t VALUES (1)",
        "CREATE TABLE t (a INTEGER, b DEFAULT (zeroblob(900000000)))",
        "CREATE TABLE t (a INTEGER); CREATE INDEX i ON t (hex(zeroblob(400000000)))",
        "CREATE TABLE t (a INTEGER); INSERT INTO t VALUES (zeroblob(5000000))",
    };
    const std::filesystem::path file = home / "records.db";
    for (const std::string& sql : cases) {
        sqlite3* database = nullptr;
        ASSERT_EQ(sqlite3_open(file.c_str(), &database), SQLITE_OK);
        ASSERT_EQ(sqlite3_exec(database, sql.c_str(), nullptr, nullptr, nullptr), SQLITE_OK) << sql;
        sqlite3_close(database);
        const auto before = platform::ReadWholeFile(file);
        EXPECT_THROW(PeltaPlugin::SelectSQL(u"t", All, All), platform::Error) << sql;
        EXPECT_THROW(PeltaPlugin::InsertSQL(u"t", {{u"a", 1}}), platform::Error) << sql;
        EXPECT_EQ(platform::ReadWholeFile(file), before) << sql;
        std::filesystem::remove(file);
    }
}

// Each page names the next one 400 times: that makes more rows than anybody can count.
TEST_F(DatabaseTest, EndlessPagesAreAnError) {
    constexpr int32_t Size = 4096, First = 2, Last = 19;
    PeltaPlugin::InsertSQL(u"t", {{u"a", 1}});
    const Bytes file = platform::ReadWholeFile(home / "records.db").value();
    ASSERT_EQ(file.size(), First * Size);
    const std::span<const uint8_t> head = std::span(file).first(Size), rows = std::span(file).last(Size);
    ByteArrayOutputStream forged;
    forged.Write(head.first(28));
    StreamUtil::WriteInt(forged, Last);
    forged.Write(head.subspan(32));
    for (int32_t next = First + 1; next <= Last; next++) {
        constexpr int16_t Names = 400, NameSize = 5, Begin = Size - Names * NameSize;
        ByteArrayOutputStream page;
        page.Write(Bytes{5, 0, 0});
        StreamUtil::WriteShort(page, Names);
        StreamUtil::WriteShort(page, Begin);
        page.Write(0);
        StreamUtil::WriteInt(page, next);
        for (int16_t i = 0; i < Names; i++) {
            StreamUtil::WriteShort(page, int16_t(Begin + i * NameSize));
        }
        page.Write(Bytes(Begin - page.Content().size()));
        for (int16_t i = 0; i < Names; i++) {
            StreamUtil::WriteInt(page, next);
            page.Write(i % 127 + 1);
        }
        forged.Write(page.Content());
    }
    forged.Write(rows);
    platform::ReplaceFile(home / "records.db", forged.Content());
    EXPECT_NE(
        platform::ErrorOf<platform::Error>([] { PeltaPlugin::SelectSQL(u"t", All, All); }).find("damaged"),
        std::string::npos);
}

TEST_F(DatabaseTest, ChangesWhatTheConditionMeans) {
    EXPECT_FALSE(PeltaPlugin::ExistsSQL(u"staff", All));
    PeltaPlugin::DeleteSQL(u"staff", All, {});
    for (int32_t id : {1, 2, 3}) {
        PeltaPlugin::InsertSQL(u"staff", {{u"id", id}, {u"name", u"a"}});
    }
    PeltaPlugin::UpdateSQL(u"staff", {{u"name", u"b"}, {u"pay", 9}}, u"id = ? or name = ?",
                           {u"2", u"' or 1"});
    PeltaPlugin::DeleteSQL(u"staff", u"id = ?", {u"1"});
    EXPECT_EQ(PeltaPlugin::SelectSQL(u"staff", u"name", u"id > 0"),
              (std::vector<Record>{{{u"name", u"b"}}, {{u"name", u"a"}}}));
    EXPECT_TRUE(PeltaPlugin::ExistsSQL(u"staff", u"name = 'b'"));
    // Whoever then updates instead of inserting would lose the record.
    EXPECT_FALSE(PeltaPlugin::ExistsSQL(u"staff", u"id=1"));
    EXPECT_THROW(PeltaPlugin::DeleteSQL(u"staff", u"id = 7; DROP TABLE staff", {}), platform::Error);
    EXPECT_THROW(PeltaPlugin::SelectSQL(u"staff", u"age", All), platform::Error);
    EXPECT_TRUE(PeltaPlugin::ExistsSQL(u"staff", All));
}

TEST_F(DatabaseTest, RecordsCrossInBytes) {
    EXPECT_EQ(PeltaPlugin::PackRecords({{u"a", 1}}), (Bytes{0, 0, 0, 1, 'a', 0, 0, 0, 0, 1}));
    EXPECT_EQ(PeltaPlugin::PackRecords({{u"a", std::monostate()}}), (Bytes{0, 0, 0, 1, 'a', 3}));
    EXPECT_EQ(PeltaPlugin::PackRecords({{u"a", u""}}), (Bytes{0, 0, 0, 1, 'a', 1, 0, 0, 0, 0}));
    SelectionIs(Bytes());
    EXPECT_EQ(PeltaPlugin::SelectSQL(u"t", All, All), std::vector<Record>());
    EXPECT_TRUE(PeltaPlugin::ExistsSQL(u"t", All));
    SelectionIs(Bytes{0, 0, 0, 12, 0, 0, 0, 1, 'a', 3, 0, 0, 0, 1, 'b', 9});
    EXPECT_EQ(PeltaPlugin::SelectSQL(u"t", All, All), (std::vector<Record>{{{u"a", std::monostate()}}}));
    SelectionIs(Bytes{0, 0, 0, 8, 0, 0, 0, 1, 'a', 0, 0, 0});
    EXPECT_THROW(PeltaPlugin::SelectSQL(u"t", All, All), EOFException);
    SelectionIs(Bytes{127, 255, 255, 255, 0});
    EXPECT_THROW(PeltaPlugin::SelectSQL(u"t", All, All), EOFException);
}

String asked; // of the server
Bytes Server(StringView host, StringView cgi, const std::optional<Bytes>& send) {
    asked = Text(host, cgi, send ? u" +" : u"");
    return Bytes();
}

TEST_F(DatabaseTest, AnAccountsNameStaysOneParameter) {
    PeltaPlugin::AskServer.Regist(Server);
    PeltaPlugin::CLOUD_SERVER = u"host";
    PeltaPlugin::InsertSQL(u"club_user", {{u"account", u"a"}});
    EXPECT_EQ(PeltaPlugin::GetCloudData(), All); // without the companion application
    EXPECT_EQ(asked, u"");
    Bytes user = PeltaPlugin::PackRecords({{u"account", u"&a=1"}});
    user.insert(user.begin(), {0, 0, 0, uint8_t(user.size())});
    SelectionIs(user);
    EXPECT_EQ(PeltaPlugin::GetCloudData(), All);
    EXPECT_EQ(asked, u"host/android/qj904/cgi/user.php?mode=get_data&userid=%26%61%3D%31");
    PeltaPlugin::SetCloudData({1});
    EXPECT_EQ(asked, u"host/android/qj904/cgi/user.php?mode=set_data&userid=%26%61%3D%31 +");
}

} // namespace
} // namespace pelta
