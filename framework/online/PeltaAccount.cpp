#include "framework/online/PeltaAccount.h"

#include <openssl/rand.h>

#include "framework/app/IApplication.h"
#include "framework/core/Config.h"
#include "framework/core/Exception.h"
#include "framework/core/JNumber.h"
#include "framework/core/StringUtil.h"
#include "framework/core/Types.h"
#include "framework/storage/PlayerPrefs.h"

namespace pelta {
namespace {

constexpr StringView PREF_USROBJID = u"USR_OBJ_ID";
constexpr StringView PREF_KEY = u"KEY";

// Whoever knows the key can take over the link, so nobody may guess it.
String MakeKey() {
    uint64_t random = 0;
    if (RAND_bytes(reinterpret_cast<uint8_t*>(&random), sizeof(random)) != 1) {
        throw Exception(u"There is no randomness for a key.");
    }
    return StringUtil::FormatString(RadixText(random >> 16, 16), 12, u'0');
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
