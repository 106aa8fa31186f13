#pragma once

#include <array>
#include <utility>

#include "framework/core/Config.h"

namespace pelta {

// Settings: the maker's servers, with a "/" at their ends. A request to one that isn't set fails before
// anything is sent. Debug builds and replays have their own. Further ones are in Config.
//
// All speak alike. A reply begins with "OK" and a separator; what the client asked for follows. A refusal
// begins with "NG" and a separator; a code and a line for the player follow. Code 2 is maintenance. Servers
// know a request that comes twice.
struct Servers {
    static inline Config::Server COMMON;      // what all products share: "com/cgi/"
    static inline Config::Server PAYMENT;     // "vc/cgi/"; the debug one is for developers' accounts too
    static inline String SAVE_PUB;            // names the server that a player's backup lies on
    static inline String SUPPORT;             // takes and gives files of players who need help
    static constexpr int32_t MAINTENANCE = 2; // the code of a refusal

    // Scrambles the queries of all requests; the servers have the same.
    static inline std::array<uint8_t, 3> QUERY_KEY = {0x6B, 0xD2, 0x35};
    // Hosts that have moved: the old name and the new one. Asked for by https alone.
    static inline std::array<std::pair<String, String>, 5> HTTP_TO_HTTPS;
};

} // namespace pelta
