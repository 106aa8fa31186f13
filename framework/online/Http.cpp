#include "framework/online/Http.h"

#include "framework/core/Config.h"
#include "framework/core/StringUtil.h"

namespace pelta {

String Http::GetHttpsUrl(StringView url) {
    return Config::HTTPS ? StringUtil::Replace(url, u"http://", u"https://") : String(url);
}

} // namespace pelta
