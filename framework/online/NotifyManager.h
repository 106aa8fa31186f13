#pragma once

#include <atomic>
#include <optional>
#include <span>
#include <vector>

#include "framework/core/Text.h"

namespace pelta {

// The notifications that call a player back to the game, and the values that came with those of others. The
// game derives its own, which is the manager for as long as it lives. UI thread only, but for the messages to
// other players and the registration.
class NotifyManager {
public:
    virtual ~NotifyManager();
    NotifyManager(const NotifyManager&) = delete;
    static NotifyManager* GetInstance() { return instance_; } // none: the game has none

    // Schedules a notification, so many milliseconds from now. What comes with it is "@" options (see
    // PeltaPlugin::SendNotification) and words of the game's own. Without an "@level", the player's filter
    // lets it through.
    static void SendString(int32_t id, int64_t delay, StringView text, StringView customField);
    static void SendString(int64_t delay, StringView text, StringView customField) {
        SendString(0, delay, text, customField);
    }
    // Schedules a notification with several lines.
    static void SendText(int32_t id, int64_t delay, StringView text, StringView customField);
    static void SendText(int64_t delay, StringView text, StringView customField) {
        SendText(0, delay, text, customField);
    }

    // Sends a message to another player's device, from a worker. With the id -1 it replaces no other one.
    static constexpr int32_t PUSH_ID = 100;
    static void SendPushString(int32_t id, int32_t friendId, StringView text, StringView customField);
    static void SendPushString(int32_t friendId, StringView text, StringView customField) {
        SendPushString(PUSH_ID, friendId, text, customField);
    }
    static void SendPushText(int32_t id, int32_t friendId, StringView text, StringView customField);
    static void SendPushText(int32_t friendId, StringView text, StringView customField) {
        SendPushText(PUSH_ID, friendId, text, customField);
    }
    // Whether this player takes part in such messages.
    void SetPushEnable(bool enable) { pushEnable_ = enable; }
    bool IsPushEnable() const { return pushEnable_; }
    // Tells the notification server how this device is reached, on a thread of its own.
    static void RegistFcmToken();

    // Schedules the game's notifications anew when the running game is left.
    void DoNotify();
    // Takes the notifications back when the player returns.
    void DoCancel();

    // Takes over what has come in; once in each step.
    void UpdateValues();
    const std::vector<String>& GetValues() const { return values_; } // oldest first
    std::optional<String> GetValue(int32_t index) const;             // none outside of the list
    void RemoveValues(std::span<const int32_t> indicies);
    void ClearValues();

    // Which notifications the player wants to see.
    enum class FilterLevel : int32_t { None, Important, Middle, All };
    FilterLevel GetFilterLevel() const { return filterLevel_; }
    void SetFilterLevel(FilterLevel level);

protected:
    NotifyManager();
    virtual void OnNotify() {}
    virtual void OnReceiveValue() {}

private:
    void SaveValues() const;

    static inline std::atomic<NotifyManager*> instance_ = nullptr;
    std::vector<String> values_;
    std::atomic<bool> pushEnable_ = false;
    FilterLevel filterLevel_;
};

} // namespace pelta
