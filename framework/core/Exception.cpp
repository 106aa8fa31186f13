#include "framework/core/Exception.h"

#include "framework/core/ClassName.h"

namespace pelta {

Exception::Exception(StringView message, std::exception_ptr inner)
    : message_(message), utf8_(ToUtf8(message)), inner_(std::move(inner)) {}

String Exception::ToString() const {
    String name = ClassName(*this);
    return message_.empty() ? name : name + u": " + message_;
}

void ThrowIndexOutOfRange(int64_t index, int64_t length) {
    throw IndexOutOfRangeException(Text(u"index ", index, u" of ", length));
}
void ThrowNullReference() {
    throw NullReferenceException();
}
void ThrowDivideByZero() {
    throw DivideByZeroException();
}

String ErrorText(const std::exception& error) {
    if (auto* own = dynamic_cast<const Exception*>(&error)) {
        return own->ToString();
    }
    return ClassName(error) + u": " + ToUtf16(error.what());
}

String ErrorText(const std::exception_ptr& error) {
    if (!error) {
        return String();
    }
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& e) {
        return ErrorText(e);
    } catch (...) {
        return u"?";
    }
}

} // namespace pelta
