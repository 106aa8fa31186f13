#pragma once

#include <atomic>
#include <functional>
#include <optional>

#include "framework/core/Text.h"
#include "framework/core/Types.h"

namespace pelta {

// Backups that are sent to the maker's servers every few days, while the player has them on and the game has
// said what there is to back up. One that fails is tried again after a while, which grows up to an hour.
class BackupSchedule {
public:
    using BackupDelegate = std::function<std::optional<Bytes>()>; // called on a worker

    static bool IsAutoBackup();
    static void SetAutoBackup(bool on);

    void SetBackupMethod(BackupDelegate method); // every three to seven days
    // Backups are so many milliseconds apart; 0: only those that are asked for.
    void SetBackupMethod(BackupDelegate method, int64_t autoBackupInterval);
    void BackupUploadReserve(); // one is due
    // Makes a backup now, on this thread. False: the game has nothing to back up.
    bool BackupUpload();
    static int64_t GetLastBackupTime(); // in milliseconds, 0: there was none

    static String
    ConnectSaveServer(); // the name of the server that keeps this player's data; empty: the usual
    static void ConnectSaveSet(const Bytes& data);

protected:
    void UpdateBackupReserve(); // once in each step; before the client's start, none is due

    std::atomic<bool> backingUp_ = false; // on a worker

private:
    void UpdatePeriod() const;
    void RunBackup();

    // UI thread only.
    BackupDelegate backupMethod_;
    int64_t autoBackupInterval_ = 0;
    int32_t reserved_ = 0; // how often a backup was asked for

    // The worker has these for itself while it runs.
    int32_t failedBackupCount_ = 0; // in a row
    double nextBackup_ = 0;         // not before this time
};

} // namespace pelta
