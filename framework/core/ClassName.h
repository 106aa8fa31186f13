#pragma once

#include <typeinfo>

#include "framework/core/Text.h"

namespace pelta {

// The class's name as it is shown and logged: without namespaces and enclosing classes.
String ClassName(const std::type_info& type);

// The name of the object's own class, which may derive from T.
template <class T> String ClassName(const T& object) {
    return ClassName(typeid(object));
}

} // namespace pelta
