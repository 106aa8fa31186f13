#pragma once

#include "framework/core/Exception.h"

namespace pelta {

// An error with words for the player beside those for the log.
class PeltaException : public Exception {
public:
    explicit PeltaException(StringView displayMessage) : displayMessage_(displayMessage) {}
    PeltaException(StringView message, StringView displayMessage, std::exception_ptr inner = nullptr)
        : Exception(message, std::move(inner)), displayMessage_(displayMessage) {}

    const String& DisplayMessage() const { return displayMessage_; }

private:
    String displayMessage_;
};

// The device refuses access. The player is told which permission to give.
class NotPermitException : public PeltaException {
public:
    enum class PermissionType { Storage = 0 };

    NotPermitException(PermissionType type, StringView message, std::exception_ptr inner = nullptr);
    NotPermitException(PermissionType type, StringView message, StringView displayMessage,
                       std::exception_ptr inner)
        : PeltaException(message, displayMessage, std::move(inner)), type_(type) {}

    PermissionType Type() const { return type_; }
    // The error that the device gave, where there is one.
    String ToString() const override;

private:
    PermissionType type_;
};

// The disk is full.
class NoRoomException : public IOException {
public:
    using IOException::IOException;
};

// A stored file is damaged.
class IllegalFileException : public IOException {
public:
    using IOException::IOException;
};

} // namespace pelta
