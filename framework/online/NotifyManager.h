#pragma once

#include <vector>

#include "framework/core/Text.h"

namespace pelta {

// The notifications that call a player back to the game, and the values that came with those of others. The
// game derives its own, which is the manager for as long as it lives. UI thread only.
class NotifyManager {
public:
    virtual ~NotifyManager();
    NotifyManager(const NotifyManager&) = delete;
    static NotifyManager* GetInstance() { return instance_; } // none: the game has none

    // When a running game is left, it schedules its notifications anew, ...
    void DoNotify();
    // ... and takes them back when the player returns.
    void DoCancel();

    // Takes over what has come in; once in each step.
    void UpdateValues();
    const std::vector<String>& GetValues() const { return values_; } // oldest first

protected:
    NotifyManager();
    virtual void OnNotify() {}
    virtual void OnReceiveValue() {}

private:
    void SaveValues() const;

    static inline NotifyManager* instance_ = nullptr;
    std::vector<String> values_;
};

} // namespace pelta
