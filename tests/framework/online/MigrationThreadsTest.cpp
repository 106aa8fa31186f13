/*
 * Moves a block of data to another device through calls to migration.php, with a script in the
 * test standing in for the server. Each step sets the reply, makes one call and checks its result.
 * Asked() then gives the requests in order and starts afresh.
 */
#include "framework/core/JNumber.h"
#include "tests/shared/StandIn.h"

namespace pelta {
namespace {

using MigrationThreads = StandInTest;

TEST_F(MigrationThreads, CarryTheDataToAnotherDevice) {
    const Bytes data(300, 'a'), tiny = {'x'};
    Bytes packed = PeltaBase::Compress(data, true);
    EXPECT_LT(packed.size(), data.size());
    // Packing a single byte wouldn't make it smaller, so it comes back as it is.
    EXPECT_EQ(PeltaBase::Compress(tiny, true), tiny);
    EXPECT_EQ(PeltaBase::Expand({'Z', 'I', 'P'}), (Bytes{'Z', 'I', 'P'}));
    std::string reply;
    // The script reads reply by reference when a request comes, so a new value counts from the
    // next call on.
    scripts["migration.php"] = [&](const std::string&) { return "OK\n" + reply; };
    client.login_ = true;
    Run([&] {
        reply = "code";
        EXPECT_EQ(PeltaBase::ConnectMigrationStart(data), u"code");
        // The reader takes packed and plain data alike and gives the same 300 bytes.
        for (const Bytes& stored : {packed, data}) {
            reply.assign(stored.begin(), stored.end());
            EXPECT_EQ(PeltaBase::ConnectMigrationRead(u"code"), data);
        }
        reply = "1";
        EXPECT_EQ(PeltaBase::ConnectMigrationState(u"code"), PeltaBase::MIGRATION_COMPLETE);
        EXPECT_EQ(PeltaBase::ConnectMigrationCheck(u"code", 5), 1);
        reply = "0";
        EXPECT_EQ(PeltaBase::ConnectMigrationCheck(u"code", 5), -1);
        reply = "none";
        EXPECT_EQ(PeltaBase::ConnectMigrationCheck(u"code", 5), -1);
        // "none" is no number: Check turns it into -1, but Cancel throws.
        EXPECT_THROW(PeltaBase::ConnectMigrationCancel(u"code"), FormatException);
        EXPECT_EQ(Asked(),
                  "migration.php?mode=start migration.php?mode=read&pw=code "
                  "migration.php?mode=read&pw=code migration.php?mode=state&pw=code "
                  "migration.php?mode=check&pw=code&back_userid=5 "
                  "migration.php?mode=check&pw=code&back_userid=5 "
                  "migration.php?mode=check&pw=code&back_userid=5 migration.php?mode=cancel&pw=code");
        // Offline, the calls fail by their results alone, and no request goes out.
        PeltaBase::SetOfflineMode(true);
        EXPECT_FALSE(PeltaBase::ConnectMigrationStart(data));
        EXPECT_FALSE(PeltaBase::ConnectMigrationRead(u"code"));
        EXPECT_EQ(PeltaBase::ConnectMigrationComplete(u"code"), -1);
        EXPECT_EQ(Asked(), "");
    });
}

} // namespace
} // namespace pelta
