#pragma once

#include <atomic>
#include <functional>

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
    static void UpdateUserObjectId(std::function<void()> then = {});
    static void Unlink(); // here; the server still knows the link
    static void Resume() { UpdateUserObjectId(); }

    // Posts texts to a script of the accounts' server. The reply is empty where there is none, only a web
    // page, or no server. UI thread only.
    static void Ask(StringView script, const std::vector<String>& keys,
                    std::function<void(const String& reply)> done);
};

} // namespace pelta
