#pragma once

#include <utility>

namespace pelta {

// Runs an action when its scope ends, also when an error leaves it.
template <class F> class [[nodiscard]] Finally {
public:
    explicit Finally(F action) : action_(std::move(action)) {}
    ~Finally() { action_(); }
    Finally(const Finally&) = delete;
    Finally& operator=(const Finally&) = delete;

private:
    F action_;
};

} // namespace pelta
