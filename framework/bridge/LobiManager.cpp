/*
 * Opens the community with data about the game. Open saves the client first, then packs the
 * product, the number and, for rankings, the score lists, and launches through PeltaPlugin. The
 * derived manager supplies the lists and says whether the game is global; the country is read
 * once, at construction.
 */
#include "framework/bridge/LobiManager.h"

#include "framework/bridge/PeltaPlugin.h"
#include "framework/core/Config.h"
#include "framework/core/JLocale.h"
#include "framework/core/StreamUtil.h"
#include "framework/core/Try.h"
#include "framework/storage/Encrypter.h"

namespace pelta {

LobiManager::LobiManager() : country_(JLocale::GetDefault().GetCountry()) {}

LobiManager::~LobiManager() {
    // If another manager has been set since, its pointer must survive the end of this one.
    if (instance_ == this) {
        instance_ = nullptr;
    }
}

bool LobiManager::IsEnabled() const {
    return IsGlobal() || country_ == u"JP";
}

void LobiManager::Open(int32_t type, int32_t number) {
    if (!IsEnabled()) {
        return;
    }
    Try(u"before the community", SaveClient); // or else it reads what was saved last
    const String data = IntentUtil::PackSendData(WriteSendData(type, number));
    Try(u"LobiManager: Open Lobi failed.", [&] { PeltaPlugin::LaunchLobi(data, type); });
}

Bytes LobiManager::WriteSendData(int32_t type, int32_t number) const {
    ByteArrayOutputStream out;
    StreamUtil::WriteInt(out, Config::PID);
    StreamUtil::WriteLong(out, number);
    if (type == TYPE_RANKING) {
        StreamUtil::WriteArray<std::vector<int64_t>>(out, GetScoreList());
    }
    return out.ToByteArray();
}

} // namespace pelta
