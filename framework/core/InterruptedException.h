#pragma once

#include "framework/core/Types.h"

namespace pelta {

// JThread::Interrupt ended a sleep.
class InterruptedException : public Exception {
public:
    using Exception::Exception;
};

} // namespace pelta
