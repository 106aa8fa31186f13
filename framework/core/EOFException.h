#pragma once

#include "framework/core/Exception.h"

namespace pelta {

// The data ended inside a value.
class EOFException : public EndOfStreamException {
public:
    using EndOfStreamException::EndOfStreamException;
};

} // namespace pelta
