#pragma once

#include <utility>

#include "framework/core/Exception.h"

namespace pelta {

// A function of a room above. The lower room declares and calls it, the upper one registers it before the
// program begins.
template <class F> class Upcall;
template <class R, class... A> class Upcall<R(A...)> {
public:
    using Function = R (*)(A...);

    constexpr Upcall() = default;
    // What is called in programs that lack the upper room.
    constexpr Upcall(Function instead) : function_(instead) {}

    void Regist(Function function) { function_ = function; }
    R operator()(A... arguments) const {
        if (!function_) {
            throw InvalidOperationException(u"The program lacks the room that answers this.");
        }
        return function_(std::forward<A>(arguments)...);
    }

private:
    Function function_ = nullptr;
};

} // namespace pelta
