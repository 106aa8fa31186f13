#pragma once

#include <functional>
#include <optional>

#include "framework/core/Text.h"
#include "framework/core/Types.h"

namespace pelta {

// Backups that are sent to the maker's servers every few days, while the player has them on and the game has
// said what there is to back up.
class BackupSchedule {
public:
    using BackupDelegate = std::function<std::optional<Bytes>()>; // called on a worker

    static bool IsAutoBackup();
    static void SetAutoBackup(bool on);

    void SetBackupMethod(BackupDelegate method); // every three to seven days
    void SetBackupMethod(BackupDelegate method, int64_t autoBackupInterval);
    void BackupUploadReserve(); // one is due
    bool BackupUpload();        // one now, on this thread
    static int64_t GetLastBackupTime();

protected:
    void UpdateBackupReserve(); // once in each step of a started client
};

} // namespace pelta
