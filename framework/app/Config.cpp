/*
 * On Android, iPhone and Steam, swaps old media extensions for those used there: "a.gif" becomes
 * "a.png", "b.mld" becomes "b.ogg".
 */
#include "framework/app/Config.h"

#include "framework/core/StringUtil.h"

namespace pelta {

String Config::ConvertExtension(StringView file) {
    bool converted = APPLI_TYPE == APPLITYPE_ANDROID || APPLI_TYPE == APPLITYPE_IPHONE || APPLI_TYPE == APPLITYPE_STEAM;
    return converted ? StringUtil::Replace(StringUtil::Replace(file, u".gif", u".png"), u".mld", u".ogg") : String(file);
}

} // namespace pelta
