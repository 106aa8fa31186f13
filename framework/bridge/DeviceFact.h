#pragma once

#include <mutex>
#include <optional>

#include "framework/core/UiThread.h"

namespace pelta {

// A fact of the device that doesn't change: asked for on the UI thread when it is first wanted, then kept.
// When asking fails, the next caller asks again.
template <class T> class DeviceFact {
public:
    template <class F> T Get(F ask) {
        if (std::lock_guard guard(lock_); value_) {
            return *value_;
        }
        // The UI thread may want the same fact meanwhile, so it isn't asked under the lock.
        T answer = UiThread::Run(ask);
        std::lock_guard guard(lock_);
        value_ = answer;
        return answer;
    }
    void Forget() {
        std::lock_guard guard(lock_);
        value_.reset();
    }

private:
    std::mutex lock_;
    std::optional<T> value_;
};

} // namespace pelta
