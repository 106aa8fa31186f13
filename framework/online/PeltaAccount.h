#pragma once

#include <atomic>

#include "framework/core/Text.h"

namespace pelta {

// The player's account on the maker's web pages. The player logs in there, in the browser; the server then
// links the account to this installation's key.
class PeltaAccount {
public:
    // The login page was opened, and what came of it isn't known yet.
    static inline std::atomic<bool> IsOpendLoginPage = false;

    static String Key(); // made when it is first wanted
    static String UserObjectId();
    static bool IsLogined() { return !UserObjectId().empty(); }

    // Lets the player log in, on a worker that waits until they are back. Answers whether they have.
    static bool OpenLoginPage();
    // Asks the server which account is linked now. An answer that doesn't come leaves the old one.
    static void UpdateUserObjectId();
    static void Resume() { UpdateUserObjectId(); }
};

} // namespace pelta
