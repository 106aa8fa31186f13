#pragma once

#include "framework/core/Text.h"
#include "framework/core/Types.h"

namespace pelta {

// Moves a player's data to another device: the old one leaves them with the server for a password, the new
// one fetches them by it. Offline, there is no answer: none, or -1.
struct MigrationRequests {
    static constexpr int32_t MIGRATION_NONE = -1, MIGRATION_START = 0, MIGRATION_COMPLETE = 1;

    static std::optional<String> ConnectMigrationStart(const Bytes& data); // the password
    static std::optional<Bytes> ConnectMigrationRead(StringView pw);
    static int32_t ConnectMigrationComplete(StringView pw);
    static int32_t ConnectMigrationCancel(StringView pw);
    static int32_t ConnectMigrationState(StringView pw);
    static int64_t ConnectMigrationCheck(StringView pw, int32_t backUserid); // its time in seconds

    // Packs data into an envelope that its reader knows by its mark; what has none is taken as it is.
    static Bytes Compress(const Bytes& data, bool verify);
    static Bytes Expand(const Bytes& data);
};

} // namespace pelta
