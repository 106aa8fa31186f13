/*
 * Follows the schedule of backups on a clock that the test holds and moves by hand. Each Step
 * advances the time, lets the schedule decide once and waits until the backup is over. It answers
 * with the requests the servers got and how often the game was asked for its data, so an empty
 * text means that nothing was due. The steps add up: each one starts where the last left the
 * clock.
 */
#include "framework/storage/PlayerPrefs.h"
#include "platform/engine/Clock.h"
#include "tests/shared/StandIn.h"

namespace pelta {
namespace {

class BackupThreads : public StandInTest {
protected:
    struct Backups : Client {
        using BackupSchedule::backingUp_;
        using BackupSchedule::UpdateBackupReserve;
        using Client::Client;
        void Save() override { Saved = true; }
        bool Saved = false;
    };

    BackupThreads() {
        Servers::SAVE_PUB = ToUtf16(server.url) + u"/";
        backups.Init(254, u"", ToUtf16(server.url), std::nullopt, PeltaBase::NETLEVEL_LOW);
        Run([this] {
            backups.Start();
            PeltaBase::Connect(u"time.php"); // the start is counted with it
        });
        // Throws away the requests of the start, so that the first Step reports only its own.
        Asked();
        platform::Clock::Hold(1'000'000'000'000);
    }

    // A step after so many seconds. Answers what the servers were asked, and how often the game was.
    std::string Step(double seconds) {
        platform::Clock::Advance(seconds);
        // Cleared before the update, so that the count is this step's alone.
        asked = 0;
        backups.UpdateBackupReserve();
        // The backup runs on beside this thread, which executes UI methods until it has ended.
        while (backups.backingUp_) {
            IApplication::ExecuteUIMethods();
        }
        // If the game is asked but has nothing to send, the answer is " x1" with no scripts before
        // it.
        return Asked() + (asked ? " x" + std::to_string(asked) : "");
    }

    Backups backups{server.url};
    std::atomic<int> asked = 0;
};

const std::string Uploaded = "server.php savedata.php?mode=set x1";

TEST_F(BackupThreads, ComeWhenTheirPeriodIsOver) {
    backups.SetBackupMethod([this] { return asked++, Bytes{1}; }, 1'000'000);
    EXPECT_EQ(Step(0), "");
    // The period is 1,000,000 ms. After exactly 1000 seconds it isn't over yet; one second more
    // makes the backup due.
    EXPECT_EQ(Step(1000), "");
    EXPECT_EQ(Step(1), Uploaded);
    EXPECT_EQ(PeltaBase::GetLastBackupTime(), 1'000'001'001'000);
    backups.ExecuteReservedSave();
    EXPECT_TRUE(backups.Saved);
    EXPECT_EQ(Step(1000), "");
    platform::Clock::Hold(900'000'000'000); // the player sets the device's clock back
    // The last backup now lies in the future. The period counts anew from the time set back, so it
    // takes another 1001 seconds and not the 100,000 or so until the old date.
    EXPECT_EQ(Step(0), "");
    EXPECT_EQ(Step(1001), Uploaded);
    PeltaBase::SetAutoBackup(false);
    EXPECT_EQ(Step(5000), "");
    // A backup that is asked for comes at once, even with automatic ones switched off.
    backups.BackupUploadReserve();
    EXPECT_EQ(Step(0), Uploaded);

    backups.SetBackupMethod({});
    // Without a period one is chosen in seconds, from three days up to just under seven. It is
    // stored, and a second call keeps it.
    const int32_t period = PlayerPrefs::GetInt(u"BACKUP_INTERVAL");
    EXPECT_GE(period, 3 * 86'400);
    EXPECT_LT(period, 7 * 86'400);
    backups.SetBackupMethod({});
    EXPECT_EQ(PlayerPrefs::GetInt(u"BACKUP_INTERVAL"), period);
}

TEST_F(BackupThreads, AreTriedAgainLessAndLessOften) {
    std::string answer = "NG\n1";
    scripts["savedata.php"] = [&](auto&) { return answer; };
    std::optional<Bytes> data = Bytes{1};
    backups.SetBackupMethod([&] { return asked++, data; }, 0);
    backups.BackupUploadReserve();
    EXPECT_EQ(Step(0), Uploaded);
    // The minutes waited after each failure. One second less brings nothing, and the wait stays at
    // 60 in the end.
    for (int minutes : {5, 10, 30, 60, 60}) {
        EXPECT_EQ(Step(minutes * 60 - 1), "");
        EXPECT_EQ(Step(1), Uploaded);
    }
    data.reset(); // nothing to back up yet
    // The game is asked, but with no data no server is. The next try comes after 30 seconds.
    EXPECT_EQ(Step(3600), " x1");
    EXPECT_EQ(Step(29), "");
    data = Bytes{1};
    answer = "OK";
    EXPECT_EQ(Step(1), Uploaded);
    EXPECT_EQ(Step(3600), "");
    answer = "NG\n1";
    backups.BackupUploadReserve();
    EXPECT_EQ(Step(0), Uploaded);
    // The success in between has set the waits back to the first one, five minutes.
    EXPECT_EQ(Step(5 * 60), Uploaded);
}

// What the player buys while a backup is being sent needs another one.
TEST_F(BackupThreads, FollowEachOtherWhenOneIsAskedForMeanwhile) {
    bool bought = false;
    scripts["savedata.php"] = [&](auto&) {
        // True only for the first upload, which asks for another while it is being answered.
        // Without this each upload would bring the next.
        if (!std::exchange(bought, true)) {
            backups.BackupUploadReserve();
        }
        return "OK";
    };
    backups.SetBackupMethod([this] { return asked++, Bytes{1}; }, 0);
    backups.BackupUploadReserve();
    EXPECT_EQ(Step(0), Uploaded);
    // The second backup comes three minutes after the first, and no third follows.
    EXPECT_EQ(Step(3 * 60), Uploaded);
    EXPECT_EQ(Step(3 * 60), "");
}

} // namespace
} // namespace pelta
