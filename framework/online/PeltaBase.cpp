#include "framework/online/PeltaBase.h"

#include "framework/core/ClockTime.h"
#include "framework/core/JSystem.h"

namespace pelta {

PeltaBase& PeltaBase::GetInstance() {
    static PeltaBase instance;
    return instance;
}

void PeltaBase::ConnectTime() { ClockTime::SetTime(JSystem::CurrentTimeMillis(), 10); }

} // namespace pelta
