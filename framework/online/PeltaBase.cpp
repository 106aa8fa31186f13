#include "framework/online/PeltaBase.h"

#include "framework/core/ClockTime.h"
#include "framework/core/JSystem.h"
#include "framework/core/Log.h"

namespace pelta {

PeltaBase& PeltaBase::GetInstance() {
    static PeltaBase instance;
    return instance;
}

void PeltaBase::ConnectTime() {
    ClockTime::SetTime(JSystem::CurrentTimeMillis(), 10);
}

void PeltaBase::ExecuteReservedSave() {
    const int64_t now = JSystem::CurrentTimeMillis();
    if (reserveSave_ == SaveKind::None || !reserveSaveEnable_ || now < nextSave_) {
        return;
    }
    try {
        reserveSave_ == SaveKind::All ? SaveAll() : Save();
        reserveSave_ = SaveKind::None;
    } catch (const std::exception& error) {
        Log::Error(u"the reserved save", error);
        nextSave_ = now + 10000;
    }
}

} // namespace pelta
