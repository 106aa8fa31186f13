#pragma once

#include "framework/core/Exception.h"

namespace pelta {

// An error of the screens, which reports carry with its status.
class UIException : public Exception {
public:
    static constexpr int32_t UNDEFINED = 0, ILLEGAL_STATE = 1, NO_RESOURCES = 2, BUSY_RESOURCE = 3,
                             UNSUPPORTED_FORMAT = 4;

    using Exception::Exception;
    int32_t GetStatus() const { return -1; }
};

} // namespace pelta
