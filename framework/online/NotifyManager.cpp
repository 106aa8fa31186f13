/*
 * Schedules notifications on this device, sends messages to other players and keeps the values
 * that come in with notifications. Options are "@" words that the helpers put in front of the
 * caller's own text. The values live in values_ and are mirrored in the preferences: the
 * constructor loads them, UpdateValues appends to them, and each change saves the whole list. The
 * senders are static and need no manager; a derived object enters itself in instance_, where other
 * code finds it.
 */
#include "framework/online/NotifyManager.h"

#include <algorithm>

#include "framework/app/IApplication.h"
#include "framework/bridge/PeltaPlugin.h"
#include "framework/core/Config.h"
#include "framework/core/JLocale.h"
#include "framework/core/JString.h"
#include "framework/core/JThread.h"
#include "framework/core/StringUtil.h"
#include "framework/core/Try.h"
#include "framework/core/URLEncoder.h"
#include "framework/online/Http.h"
#include "framework/online/PeltaBase.h"
#include "framework/text/Language.h"
#include "platform/engine/Preferences.h"

namespace pelta {
namespace {

// The values as lines. All modules of a package share them.
constexpr std::string_view NOTIFY_DATA_PREFS = "_notification_data";
constexpr std::string_view TOKEN_PREFS = "@GCM_ID"; // as the server was told last

// Finds "@level" only as a whole word: at the start or after a space, and with white space behind
// it. "a @level 2" counts; "a@level 2", "@levels 2" and a bare "@level" at the end don't. A miss
// goes on searching, since a real one may follow.
bool HasLevel(StringView customField) {
    constexpr StringView Option = u"@level";
    for (size_t at = customField.find(Option); at != customField.npos;
         at = customField.find(Option, at + 1)) {
        const StringView next = customField.substr(at + Option.size(), 1);
        const bool begins = at == 0 || customField[at - 1] == u' ';
        if (begins && !next.empty() && StringUtil::Trim(next).empty()) {
            return true;
        }
    }
    return false;
}

// The caller's own level wins. Otherwise the given one goes in front: level 1 and "abc" make
// "@level 1 abc".
String WithLevel(int32_t level, StringView customField) {
    return HasLevel(customField) ? String(customField) : Text(u"@level ", level, u" ", customField);
}

String WithLines(int32_t id, StringView customField) {
    return Text(u"@id ", id, u" @multiline on ", customField);
}

void SendToken() {
    const String token = PeltaPlugin::GetGCMRegistrationId().value_or(String());
    if (token.empty() || Config::PELTA_NOTIFICATION_SERVER.empty()) {
        return;
    }
    const JLocale& locale = JLocale::GetDefault();
    // Used for the country too: a device that names none sends the language's code in its place.
    const auto orLanguage = [](const String& code) {
        return code.empty() ? Language::GetLanguageCode() : code;
    };
    // The worker waits here, since the application is asked on the UI thread.
    const String advertisingId =
        IApplication::RunOnUiThread([] { return Deref(IApplication::GetCurrentApp()).GetAdvertisingId(); });
    const std::pair<StringView, String> fields[] = {{u"fcm=", token},
                                                    {u"&adid=", advertisingId},
                                                    {u"&country=", orLanguage(locale.GetCountry())},
                                                    {u"&pkg=", IApplication::GetPackageName()},
                                                    {u"&pid=", NumberText(int64_t(Config::PID))},
                                                    {u"&lang=", orLanguage(locale.GetLanguage())}};
    String form;
    for (const auto& [name, value] : fields) {
        // Only the values are encoded; the names already carry the "&" and "=" that must stay as
        // they are.
        form += Text(name, URLEncoder::Encode(value));
    }
    // If this throws, the storing below is skipped, so the preferences keep the last token that
    // got through.
    Http::Connect(Config::PELTA_NOTIFICATION_SERVER + u"notification.php", StringEx::GetBytes(form), false,
                  false, {.Mark = false});
    IApplication::RunOnUiThread([&] {
        platform::Preferences::SetString(TOKEN_PREFS, ToUtf8(token));
        platform::Preferences::Save();
    });
}

} // namespace

NotifyManager::NotifyManager() : filterLevel_(FilterLevel(PeltaPlugin::GetNotificationFilter())) {
    instance_ = this;
    values_ = StringUtil::Split(ToUtf16(platform::Preferences::GetString(NOTIFY_DATA_PREFS)), u"\n", false,
                                true, false);
}

NotifyManager::~NotifyManager() {
    NotifyManager* self = this;
    // Clears the pointer only if it still means this object; a manager that was made later stays
    // in place.
    instance_.compare_exchange_strong(self, nullptr);
}

void NotifyManager::SendString(int32_t id, int64_t delay, StringView text, StringView customField) {
    PeltaPlugin::SendNotification(delay, text, Text(u"@id ", id, u" ", WithLevel(0, customField)));
}

void NotifyManager::SendText(int32_t id, int64_t delay, StringView text, StringView customField) {
    // With the id 5 and "abc", the plugin gets "@id 0 @level 0 @id 5 @multiline on abc".
    SendString(0, delay, text, WithLines(id, customField)); // its own "@id" follows
}

void NotifyManager::SendPushString(int32_t id, int32_t friendId, StringView text, StringView customField) {
    // The id goes along as the key, in digits; -1 becomes an empty key.
    PeltaBase::ConnectNotificationSend(friendId,
                                       Text(u"@id ", id, u"@text ", text, u" ", WithLevel(1, customField)),
                                       id == -1 ? String() : NumberText(int64_t(id)));
}

void NotifyManager::SendPushText(int32_t id, int32_t friendId, StringView text, StringView customField) {
    SendPushString(PUSH_ID, friendId, text, WithLines(id, customField));
}

void NotifyManager::RegistFcmToken() {
    JThread([] { Try(u"RegistFcmToken", SendToken); }).Start(); // the next start tries again
}

void NotifyManager::DoNotify() {
    if (PeltaBase::GetInstance().IsGamePlaying()) {
        // The cancelling comes before OnNotify, as afterwards it could take back what the game has
        // just scheduled.
        PeltaPlugin::CancelNotifications(false, true);
        OnNotify();
    }
}

void NotifyManager::DoCancel() {
    PeltaPlugin::CancelNotifications(true, PeltaBase::GetInstance().IsGamePlaying());
}

void NotifyManager::UpdateValues() {
    Try(u"UpdateValues", [this] {
        std::vector<String> received = PeltaPlugin::GetNotificationData();
        if (received.empty()) {
            return;
        }
        // The values are taken over and saved before the plugin drops its copy, so a game that
        // ends in between doesn't lose them. OnReceiveValue comes last, when GetValues already has
        // the new ones.
        values_.insert(values_.end(), received.begin(), received.end());
        SaveValues();
        PeltaPlugin::RemoveNotificationData();
        OnReceiveValue();
    });
}

std::optional<String> NotifyManager::GetValue(int32_t index) const {
    // A negative index turns into a huge size_t and so fails the same test as one past the end.
    return size_t(index) < values_.size() ? std::optional(values_[size_t(index)]) : std::nullopt;
}

// The indices mean the list as it was before the call, so they needn't be sorted and may repeat or
// lie outside. From a, b, c the indices 2 and 0 leave b.
void NotifyManager::RemoveValues(std::span<const int32_t> indicies) {
    std::vector<String> left;
    for (size_t i = 0; i < values_.size(); i++) {
        if (std::ranges::find(indicies, int32_t(i)) == indicies.end()) {
            left.push_back(std::move(values_[i]));
        }
    }
    values_ = std::move(left);
    SaveValues();
}

void NotifyManager::ClearValues() {
    values_.clear();
    SaveValues();
}

void NotifyManager::SetFilterLevel(FilterLevel level) {
    filterLevel_ = level;
    PeltaPlugin::SetNotificationFilter(int32_t(level));
}

void NotifyManager::SaveValues() const {
    // What can't be saved still counts until the game ends.
    Try(u"SaveValues", [this] {
        // The constructor splits at the same line break, so a value has to be a single line to
        // come back whole.
        platform::Preferences::SetString(NOTIFY_DATA_PREFS, ToUtf8(StringUtil::Join(u"\n", values_)));
        platform::Preferences::Save();
    });
}

} // namespace pelta
