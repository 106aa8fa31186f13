/*
 * Passes an event on to the OnEvent of the common control that the current application holds.
 */
#include "framework/app/CommonControl.h"

#include "framework/app/IApplication.h"
#include "framework/core/Types.h"

namespace pelta {

void CommonControl::DoEvent(Id evtId, int32_t value, const Parameters& param) {
    Deref(IApplication::GetCurrentApp()).GetCommonControl().OnEvent(evtId, value, param);
}

} // namespace pelta
