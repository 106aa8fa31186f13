#pragma once

#include "framework/core/Masked.h"

namespace pelta {
class InputStream;
class OutputStream;
} // namespace pelta

namespace game {

// Another player, as the server tells of them.
struct Friend {
    static constexpr int32_t STATE_APPLY = 1, // asks to be this player's friend
        STATE_APPLY_WAIT = 2,                 // was asked by this player
        STATE_FRIEND = 3;

    Friend() : Friend(u"", u"", STATE_APPLY, 0, 0) {}
    // A player from the server's words: "id|name|state|minutes|updated". What is missing at the end keeps its
    // default.
    explicit Friend(pelta::StringView record);
    Friend(pelta::StringView friendId, pelta::StringView name, int32_t state, int32_t minute,
           int32_t updated);

    void Serialize(pelta::OutputStream& os) const;
    void Deserialize(pelta::InputStream& stream);

    pelta::SecureString friendId_;
    pelta::SecureString name_; // ends with U+0008, so that it is never translated
    pelta::SecureInt state_;
    pelta::SecureInt minute_;  // how long they have played
    pelta::SecureInt updated_; // the server's own number
};

// How long a friend had played when it was counted last.
struct FriendPlayTimeData {
    static constexpr int32_t STATE_GONE = -1; // no friend any more

    void Serialize(pelta::OutputStream& os) const;
    void Deserialize(pelta::InputStream& stream);

    pelta::SecureString friendId_;
    pelta::SecureInt minute_;
    pelta::SecureInt state_; // the last one known
};

} // namespace game
