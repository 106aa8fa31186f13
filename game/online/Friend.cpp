/*
 * Makes players from the server's text and stores them, and the history entries, as binary fields.
 * The tied lists below serve both writing and reading, so the two can't disagree on the order;
 * changing a list changes the stored form.
 */
#include "game/online/Friend.h"

#include "framework/core/JNumber.h"
#include "framework/core/RecordFields.h"
#include "framework/core/StringUtil.h"
#include "framework/core/URLEncoder.h"

namespace game {

using namespace pelta;

namespace {

constexpr char16_t Untranslated = u'\b';

// Adds the mark only if it is missing, so a name that passes through here again doesn't gain a
// second one.
String Untranslate(StringView name) {
    return name.ends_with(Untranslated) ? String(name) : Text(name, Untranslated);
}

// The stored forms: texts after their length, numbers in 32 bits.
auto Fields(auto& player) {
    return std::tie(player.friendId_, player.state_, player.minute_, player.updated_, player.name_);
}
auto HistoryFields(auto& entry) {
    return std::tie(entry.friendId_, entry.minute_, entry.state_);
}

} // namespace

Friend::Friend(StringView friendId, StringView name, int32_t state, int32_t minute, int32_t updated)
    : friendId_(friendId), name_(Untranslate(name)), state_(state), minute_(minute), updated_(updated) {}

Friend::Friend(StringView record) : Friend() {
    const std::vector<String> parts = StringUtil::Split(record, u"|");
    if (parts.size() > 0) {
        friendId_ = parts[0];
    }
    if (parts.size() > 1) {
        // Decoded only after the record is split, so an encoded "|" in a name doesn't separate
        // fields.
        name_ = Untranslate(URLDecoder::Decode(parts[1]));
    }
    SecureInt* const numbers[] = {&state_, &minute_, &updated_};
    // Fields 2 to 4 are the numbers: "a7|Ann|3|90|5" gives state 3, 90 minutes and updated 5.
    for (size_t i = 0; i < std::size(numbers) && i + 2 < parts.size(); ++i) {
        *numbers[i] = JInteger::ParseInt(parts[i + 2]);
    }
    constexpr int32_t Century = 100 * 365 * 24 * 60;
    // Negative times become 0, and none exceeds 52,560,000 minutes, which leaves room in 32 bits.
    minute_ = std::clamp(minute_.Get(), 0, Century);
}

void Friend::Serialize(OutputStream& os) const {
    WriteFields(os, Fields(*this));
}
void Friend::Deserialize(InputStream& stream) {
    ReadFields(stream, Fields(*this));
}

void FriendPlayTimeData::Serialize(OutputStream& os) const {
    WriteFields(os, HistoryFields(*this));
}
void FriendPlayTimeData::Deserialize(InputStream& stream) {
    ReadFields(stream, HistoryFields(*this));
}

} // namespace game
