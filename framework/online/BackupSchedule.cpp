#include "framework/online/BackupSchedule.h"

#include "framework/app/IApplication.h"
#include "framework/core/ClockTime.h"
#include "framework/core/Finally.h"
#include "framework/core/JRandom.h"
#include "framework/core/JString.h"
#include "framework/core/JThread.h"
#include "framework/core/Log.h"
#include "framework/online/ScriptQuery.h"
#include "framework/online/Servers.h"
#include "framework/storage/PlayerPrefs.h"
#include "platform/engine/Clock.h"

namespace pelta {
namespace {

constexpr StringView BACKUP_AUTO = u"BACKUP_AUTO";
constexpr StringView BACKUP_INTERVAL = u"BACKUP_INTERVAL"; // how long this period is
constexpr StringView BACKUP_LASTTIME = u"BACKUP_LASTTIME"; // when it began
constexpr StringView BACKUP_RESERVE = u"BACKUP_RESERVE";   // 1: a backup is due
constexpr StringView BACKUP_LASTDATE = u"BACKUP_LASTDATE"; // the last one that went well

int32_t Seconds() {
    return int32_t(ClockTime::GetTime() / 1000);
}

} // namespace

bool BackupSchedule::IsAutoBackup() {
    return IApplication::RunOnUiThread([] { return PlayerPrefs::GetInt(BACKUP_AUTO, 1) == 1; });
}

void BackupSchedule::SetAutoBackup(bool on) {
    IApplication::RunOnUiThread([on] {
        PlayerPrefs::SetInt(BACKUP_AUTO, on ? 1 : 0);
        PlayerPrefs::Save();
    });
}

void BackupSchedule::SetBackupMethod(BackupDelegate method) {
    constexpr int64_t Day = 86'400'000;
    JRandom random(ClockTime::GetTime()); // spreads the players over the days
    SetBackupMethod(std::move(method), 3 * Day + random.NextInt() % (4 * Day));
}

void BackupSchedule::SetBackupMethod(BackupDelegate method, int64_t autoBackupInterval) {
    IApplication::RunOnUiThread([&] {
        backupMethod_ = std::move(method);
        autoBackupInterval_ = autoBackupInterval;
        // A period goes on across starts.
        if (autoBackupInterval > 0 && !PlayerPrefs::HasKey(BACKUP_INTERVAL)) {
            PlayerPrefs::SetInt(BACKUP_INTERVAL, int32_t(autoBackupInterval / 1000));
            PlayerPrefs::Save();
        }
    });
}

void BackupSchedule::BackupUploadReserve() {
    IApplication::RunOnUiThread([this] {
        reserved_++;
        PlayerPrefs::SetInt(BACKUP_RESERVE, 1);
        PlayerPrefs::Save();
    });
}

int64_t BackupSchedule::GetLastBackupTime() {
    return IApplication::RunOnUiThread(
        [] { return int64_t(uint32_t(PlayerPrefs::GetInt(BACKUP_LASTDATE))) * 1000; });
}

String BackupSchedule::ConnectSaveServer() {
    if (Servers::SAVE_PUB.empty()) {
        throw IOException(u"The server's address isn't set.");
    }
    return JString::New(PeltaBase::Connect(Servers::SAVE_PUB + u"cgi/server.php"));
}

void BackupSchedule::ConnectSaveSet(const Bytes& data) {
    const String host = ConnectSaveServer();
    const String server = host.empty() ? Servers::SAVE_PUB : Text(u"https://", host, u"/");
    PeltaBase::Connect(ScriptQuery(server + u"cgi/savedata.php", {{u"mode", u"set"}}),
                       PeltaBase::Compress(data, true));
}

bool BackupSchedule::BackupUpload() {
    const auto [method, reserved] =
        IApplication::RunOnUiThread([this] { return std::pair(backupMethod_, reserved_); });
    std::optional<Bytes> data;
    try {
        data = method ? method() : std::nullopt;
    } catch (const std::exception& error) {
        Log::Info(u"BackupUpload", error);
    }
    if (!data) {
        return false;
    }
    ConnectSaveSet(*data);
    IApplication::RunOnUiThread([this, reserved = reserved] {
        const int32_t now = Seconds();
        PlayerPrefs::SetInt(BACKUP_LASTDATE, now);
        PlayerPrefs::SetInt(BACKUP_LASTTIME, now);
        if (reserved_ == reserved) { // what was bought meanwhile isn't in this one
            PlayerPrefs::DeleteKey(BACKUP_RESERVE);
        }
        PlayerPrefs::Save();
    });
    PeltaBase::GetInstance().SetReserveSave(false);
    return true;
}

void BackupSchedule::UpdateBackupReserve() {
    // A game without backups reads no setting in its steps.
    if (!backupMethod_ || !PeltaBase::GetInstance().IsStart() || Servers::SAVE_PUB.empty() || backingUp_ ||
        platform::Clock::Seconds() < nextBackup_) {
        return;
    }
    if (autoBackupInterval_ > 0 && IsAutoBackup()) {
        UpdatePeriod();
    }
    if (PlayerPrefs::GetInt(BACKUP_RESERVE) == 1) {
        backingUp_ = true;
        JThread([this] { RunBackup(); }).Start();
    }
}

void BackupSchedule::UpdatePeriod() const {
    const int32_t interval = int32_t(autoBackupInterval_ / 1000);
    const int32_t now = Seconds();
    const int32_t passed = now - PlayerPrefs::GetInt(BACKUP_LASTTIME, now);
    const bool due = passed > PlayerPrefs::GetInt(BACKUP_INTERVAL, interval);
    if (due) {
        PlayerPrefs::SetInt(BACKUP_RESERVE, 1);
        PlayerPrefs::DeleteKey(BACKUP_INTERVAL);
    }
    // The period also begins anew when the clock was set back.
    if (due || passed < 0 || !PlayerPrefs::HasKey(BACKUP_LASTTIME)) {
        PlayerPrefs::SetInt(BACKUP_LASTTIME, now);
        PlayerPrefs::Save();
    }
}

void BackupSchedule::RunBackup() {
    constexpr double Minute = 60;
    constexpr double AfterFailures[] = {5 * Minute, 10 * Minute, 30 * Minute, 60 * Minute};
    const Finally ended([this] { backingUp_ = false; });
    double pause = Minute / 2; // there was nothing to back up
    try {
        // Screens don't hear of a backup's failures.
        [[maybe_unused]] const auto connection = PeltaBase::GetInstance().ReadyConnection();
        if (BackupUpload()) {
            failedBackupCount_ = 0;
            pause = 3 * Minute;
        }
    } catch (const std::exception& error) {
        Log::Info(u"RunBackup", error);
        pause = AfterFailures[failedBackupCount_];
        failedBackupCount_ = std::min(failedBackupCount_ + 1, 3);
    }
    nextBackup_ = platform::Clock::Seconds() + pause;
}

} // namespace pelta
