#pragma once

#include <memory>
#include <span>

#include "framework/core/Text.h"

namespace platform {
class WebRequest;
}

namespace pelta {

// Posts texts to a server, as the fields "keyword1", "keyword2" ..., and gets a text back. It is under way
// from the start; whoever waits for it asks in each frame. Letting go of it gives it up.
class ServerProcedure {
public:
    static constexpr double TIMEOUT_SEC = 10;

    ServerProcedure(StringView url, std::span<const String> keys);
    ~ServerProcedure();

    bool IsDone() const;
    // Empty until it is done, and when it failed or took too long.
    String GetRet() const;

private:
    std::unique_ptr<platform::WebRequest> request_;
};

} // namespace pelta
