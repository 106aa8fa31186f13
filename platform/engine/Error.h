#pragma once

#include <stdexcept>

namespace platform {

// What the platform couldn't do, in words for a log or a caller.
class Error : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// The user may not read or write at that place.
class AccessError : public Error {
public:
    using Error::Error;
};

// The disk is full, or the user's share of it.
class NoRoomError : public Error {
public:
    using Error::Error;
};

// The file is larger than any that was written in its place, so it wasn't read.
class TooLargeError : public Error {
public:
    using Error::Error;
};

} // namespace platform
