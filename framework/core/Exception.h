#pragma once

#include <cstdint>
#include <exception>
#include <string>

#include "framework/core/Text.h"

namespace pelta {

// The base of every error that the system raises. Its message is for the log; the class name goes before it
// there, see ClassName.
class Exception : public std::exception {
public:
    explicit Exception(StringView message = u"", std::exception_ptr inner = nullptr);

    const String& Message() const { return message_; }
    // The error that led to this one, or none.
    std::exception_ptr Inner() const { return inner_; }
    const char* what() const noexcept override { return utf8_.c_str(); }
    // Class name and message; classes with a form of their own override it.
    virtual String ToString() const;

private:
    String message_;
    std::string utf8_;
    std::exception_ptr inner_;
};

#define PELTA_EXCEPTION(name, base)                                                                          \
    class name : public base {                                                                               \
    public:                                                                                                  \
        using base::base;                                                                                    \
    }

PELTA_EXCEPTION(NullReferenceException, Exception);
PELTA_EXCEPTION(IndexOutOfRangeException, Exception);
PELTA_EXCEPTION(DivideByZeroException, Exception);
PELTA_EXCEPTION(InvalidCastException, Exception);
PELTA_EXCEPTION(InvalidOperationException, Exception);
PELTA_EXCEPTION(NotSupportedException, Exception);
PELTA_EXCEPTION(OutOfMemoryException, Exception);
PELTA_EXCEPTION(FormatException, Exception);
PELTA_EXCEPTION(ArgumentException, Exception);
PELTA_EXCEPTION(ArgumentOutOfRangeException, ArgumentException);
PELTA_EXCEPTION(IOException, Exception);
PELTA_EXCEPTION(EndOfStreamException, IOException);
PELTA_EXCEPTION(FileNotFoundException, IOException);
PELTA_EXCEPTION(UnauthorizedAccessException, Exception);

#undef PELTA_EXCEPTION

// Ends the calling worker thread without an error, once the application ends. It is no std::exception, and a
// `catch (...)` passes it on.
struct ThreadAbort {};

[[noreturn]] void ThrowIndexOutOfRange(int64_t index, int64_t length);
[[noreturn]] void ThrowNullReference();
[[noreturn]] void ThrowDivideByZero();

// Class name and message of whatever was caught.
String ErrorText(const std::exception& error);
String ErrorText(const std::exception_ptr& error);

} // namespace pelta
