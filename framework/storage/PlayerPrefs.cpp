/*
 * Passes settings on to the engine's Preferences in UTF-8, under keys that GetKey has given a
 * prefix. Reading, writing, HasKey and DeleteKey go through Stored, so that they agree on the key.
 */
#include "framework/storage/PlayerPrefs.h"

#include "framework/core/Config.h"
#include "framework/core/Exception.h"
#include "framework/core/StringUtil.h"
#include "platform/engine/Preferences.h"

namespace pelta {

using platform::Preferences;

namespace {
std::string Stored(StringView key) {
    return ToUtf8(PlayerPrefs::GetKey(key));
}
} // namespace

String PlayerPrefs::GetKey(StringView key) {
    if (!Config::ROOT_FOLDER.empty()) {
        // A folder "mods/a/" and the key "volume" give "mods_a_volume". The folder takes
        // precedence over the "root_" prefix.
        return StringUtil::Replace(Config::ROOT_FOLDER, u"/", u"_") + String(key);
    }
    return Config::MULTIPLE_PACKAGE ? Text(u"root_", key) : String(key);
}

int32_t PlayerPrefs::GetInt(StringView key, int32_t defaultValue) {
    return Preferences::GetInt(Stored(key), defaultValue);
}
float PlayerPrefs::GetFloat(StringView key, float defaultValue) {
    return Preferences::GetFloat(Stored(key), defaultValue);
}
String PlayerPrefs::GetString(StringView key, StringView defaultValue) {
    return ToUtf16(Preferences::GetString(Stored(key), ToUtf8(defaultValue)));
}
void PlayerPrefs::SetInt(StringView key, int32_t value) {
    Preferences::SetInt(Stored(key), value);
}
void PlayerPrefs::SetFloat(StringView key, float value) {
    Preferences::SetFloat(Stored(key), value);
}
void PlayerPrefs::SetString(StringView key, StringView value) {
    Preferences::SetString(Stored(key), ToUtf8(value));
}
bool PlayerPrefs::HasKey(StringView key) {
    return Preferences::HasKey(Stored(key));
}
void PlayerPrefs::DeleteKey(StringView key) {
    Preferences::DeleteKey(Stored(key));
}
void PlayerPrefs::Save() {
    Preferences::Save();
}

void PlayerPrefs::DeleteAll() {
    // Checked before anything is deleted, and it applies to a module with a folder as well.
    if (Config::MULTIPLE_PACKAGE) {
        throw Exception(u"DeleteAll は使えません。");
    }
    if (Config::ROOT_FOLDER.empty()) {
        Preferences::DeleteAll();
        return;
    }
    // The part that GetKey puts before a module's keys, such as "mods_a_". Keys() gives the keys
    // as they are stored, so they are compared and deleted as they stand, without going through
    // Stored again.
    std::string prefix = Stored(u"");
    for (const std::string& key : Preferences::Keys()) {
        if (key.starts_with(prefix)) {
            Preferences::DeleteKey(key);
        }
    }
}

} // namespace pelta
