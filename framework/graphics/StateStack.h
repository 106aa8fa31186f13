#pragma once

#include <vector>

namespace pelta {

// Takes the value back that was pushed last; without one, it stays.
template <class T> void Restore(T& value, std::vector<T>& stack) {
    if (!stack.empty()) {
        value = stack.back();
        stack.pop_back();
    }
}

} // namespace pelta
