#pragma once

#include <optional>

#include "framework/core/Text.h"

namespace game {

// A note on the account server about a transfer, so that other devices of the same account find it without
// its code. Whatever fails there is only logged. Not on the UI thread.
struct PeltaAccountConnect {
    static bool SendPeltaAccountMigData(pelta::StringView code);

    struct Note {
        int32_t UserId; // of the device that sent the game
        pelta::String Code;
        int64_t Time; // in seconds
    };
    static std::optional<Note> GetPeltaAccountMigData();
};

} // namespace game
