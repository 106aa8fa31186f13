/*
 * Builds the two requests to notification.php: one registers this device under the player's friend
 * id, the other sends a text to another player's. Both return at once in offline mode, and neither
 * looks at the reply.
 */
#include "framework/online/NotificationRequests.h"

#include "framework/core/JString.h"
#include "framework/core/Log.h"
#include "framework/online/NotifyManager.h"
#include "framework/online/ScriptQuery.h"

namespace pelta {

void NotificationRequests::ConnectNotificationRegist(StringView gcmId) {
    if (PeltaBase::OfflineMode) {
        return;
    }
    // The registration is part of what follows a request, and nothing follows it.
    const PeltaBase& client = PeltaBase::GetInstance();
    const String script = ScriptQuery(
        u"notification.php", {{u"friendid", client.GetFriendId()}, {u"mode", u"regist"}, {u"gcmid", gcmId}});
    PeltaBase::HttpConnect(client.MakeUrl(script), std::nullopt, true);
}

void NotificationRequests::ConnectNotificationSend(int32_t friendId, StringView text, StringView key) {
    if (PeltaBase::OfflineMode) {
        return;
    }
    const NotifyManager* notifications = NotifyManager::GetInstance();
    // Without a manager there is no switch to ask, so the message goes out. A manager stops it
    // until SetPushEnable(true), as push is off at first.
    if (notifications && !notifications->IsPushEnable()) {
        Log::Info(u"プッシュ通知が無効になっています。PeltaBase.SetPushNotification で有効にしてください。");
        return;
    }
    // The text travels as the request's body, everything else in the query.
    PeltaBase::Connect(
        ScriptQuery(u"notification.php", {{u"friendid", PeltaBase::GetInstance().GetFriendId()},
                                          {u"mode", u"send"},
                                          {u"to_friendid", NumberText(int64_t(friendId))},
                                          {u"key", key}}),
        StringEx::GetBytes(text));
}

} // namespace pelta
