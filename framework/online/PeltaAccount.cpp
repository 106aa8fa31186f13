#include "framework/online/PeltaAccount.h"

#include <openssl/rand.h>

#include "framework/app/Config.h"
#include "framework/app/IApplication.h"
#include "framework/core/Exception.h"
#include "framework/core/Types.h"
#include "framework/storage/PlayerPrefs.h"

namespace pelta {
namespace {

constexpr StringView PREF_USROBJID = u"USR_OBJ_ID";
constexpr StringView PREF_KEY = u"KEY";

// Whoever knows the key can take over the link, so nobody may guess it.
String MakeKey() {
    std::array<uint8_t, 6> random;
    if (RAND_bytes(random.data(), int(random.size())) != 1) {
        throw Exception(u"There is no randomness for a key.");
    }
    String key;
    for (uint8_t byte : random) {
        key += u"0123456789abcdef"[byte >> 4];
        key += u"0123456789abcdef"[byte & 15];
    }
    return key;
}

} // namespace

String PeltaAccount::Key() {
    return IApplication::RunOnUiThread([] {
        if (PlayerPrefs::GetString(PREF_KEY).empty()) {
            PlayerPrefs::SetString(PREF_KEY, MakeKey());
            PlayerPrefs::Save(); // the phone may end the game while the player logs in elsewhere
        }
        return PlayerPrefs::GetString(PREF_KEY);
    });
}

String PeltaAccount::UserObjectId() {
    return IApplication::RunOnUiThread([] { return PlayerPrefs::GetString(PREF_USROBJID); });
}

void PeltaAccount::UpdateUserObjectId() {
    const String keys[] = {Key()};
    Deref(IApplication::GetCurrentApp())
        .DoProcOnSrv(Config::NUMB_SERVER + u"getUsrObjId.php", keys, [](const String& id) {
            IsOpendLoginPage = false;
            if (!id.empty()) {
                PlayerPrefs::SetString(PREF_USROBJID, id);
                PlayerPrefs::Save();
            }
        });
}

} // namespace pelta
