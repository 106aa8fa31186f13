/*
 * Demangles the type's name and keeps the part after its last colon, without template arguments.
 */
#include "framework/core/ClassName.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>

namespace pelta {

String ClassName(const std::type_info& type) {
    // The demangler allocates with malloc, hence std::free; null means failure and leaves the raw
    // name.
    std::unique_ptr<char, void (*)(void*)> full(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr),
                                                std::free);
    std::string_view name = full ? full.get() : type.name();
    // Cut first, since arguments can hold colons too: a::Box<b::Item> becomes Box.
    name = name.substr(0, name.find('<'));
    size_t last = name.rfind(':');
    return ToUtf16(last == name.npos ? name : name.substr(last + 1));
}

} // namespace pelta
