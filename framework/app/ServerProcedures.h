#pragma once

#include <functional>
#include <memory>
#include <span>
#include <vector>

#include "framework/core/Text.h"

namespace platform {
class WebRequest;
}

namespace pelta {

// Posts texts to a server, as the fields "keyword1", "keyword2" ..., and hands on the text that comes back.
// UI thread only.
class ServerProcedures {
public:
    static constexpr double TIMEOUT_SEC = 10;
    // The reply is empty when the server failed or took too long.
    using Done = std::function<void(const String& reply)>;

    ServerProcedures();
    ~ServerProcedures(); // gives up those that are under way

    void Start(StringView url, std::span<const String> keys, Done done);
    void Update(); // once in each frame

private:
    struct Procedure {
        std::unique_ptr<platform::WebRequest> request;
        Done done;
    };
    std::vector<Procedure> running_;
};

} // namespace pelta
