#pragma once

#include <functional>
#include <vector>

#include "framework/core/Text.h"

namespace game {

// The server of the players' accounts. Its pages open in the browser; what stands in their addresses it
// encrypts itself. UI thread only, but for Connect.
struct AccountServer {
    struct Value {
        pelta::String Text;
        pelta::StringView Key;   // the number of the server's key for it
        pelta::StringView Error; // what the player is told when the server doesn't answer
    };
    using Then = std::function<void(const std::vector<pelta::String>& encrypted)>;
    // Has the values encrypted one by one. The first one that fails ends that, with a message for the player.
    static void Encrypt(std::vector<Value> values, Then then, std::function<void()> otherwise = {});

    // The address has "<0>", "<1>" ... where encrypted values belong.
    static void OpenPage(pelta::StringView address, const std::vector<pelta::String>& encrypted);

    // Asks a script beside the pages, as the client asks its own servers. On a worker.
    static pelta::Bytes Connect(pelta::StringView script, const pelta::Bytes& body);
    static void ShowError(pelta::StringView code);

    // What most pages want to know: the product, and whose account is linked.
    static Value Product(pelta::StringView key, pelta::StringView error);
    static Value Account(pelta::StringView error);
};

} // namespace game
