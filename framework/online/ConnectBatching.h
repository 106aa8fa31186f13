#pragma once

#include <optional>
#include <span>

#include "framework/core/Text.h"

namespace pelta {

// Answers what is asked during a start by a single request: a start notes what it asks, and the next one gets
// all those replies at once, before it begins. Each is handed out once.
class ConnectBatching {
public:
    // What can be asked in advance are some scripts of the client's, and these regular expressions. With "1"
    // and a tab before it, a script stays noted even if a start doesn't ask for it.
    static void Start(std::span<const String> extCgiList = {});
    static void End();
    // The reply that is there already, cut as HttpObject cuts it; none: the request has to be sent.
    static std::optional<std::vector<Bytes>> Regist(StringView url, const std::optional<Bytes>& send,
                                                    bool check, bool split);
};

} // namespace pelta
