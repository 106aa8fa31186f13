/*
 * Gives access to the game's client, passes a change of the playing state on to the notifications,
 * and runs saves that were asked for earlier. A request waits in reserveSave_ until
 * ExecuteReservedSave takes it out and calls Save or SaveAll.
 */
#include "framework/online/PeltaBase.h"

#include "framework/core/Log.h"
#include "framework/online/NotifyManager.h"
#include "platform/engine/Clock.h"

namespace pelta {

PeltaBase::~PeltaBase() {
    PeltaBase* self = this;
    instance_.compare_exchange_strong(self, nullptr);
}

PeltaBase& PeltaBase::GetInstance() {
    static PeltaBase dummy;
    PeltaBase* instance = instance_;
    return instance ? *instance : dummy;
}

void PeltaBase::SetGameState(bool playing) {
    NotifyManager* notifications = NotifyManager::GetInstance();
    if (isPlaying_.exchange(playing) != playing && notifications) {
        playing ? notifications->DoCancel() : notifications->DoNotify();
    }
}

void PeltaBase::SetReserveSave(bool all) {
    Reserve(all ? All : One);
}

// A larger request stays.
void PeltaBase::Reserve(ReserveSave save) {
    ReserveSave waiting = reserveSave_;
    // A failed exchange reloads waiting, so the size is compared anew: All replaces One, but One
    // never replaces All.
    while (waiting < save && !reserveSave_.compare_exchange_weak(waiting, save)) {
    }
}

void PeltaBase::ExecuteReservedSave() {
    const double now = platform::Clock::Seconds(); // the player can set the other clock
    if (!reserveSaveEnable_ || now < nextSave_) {
        return;
    }
    // Taken out before the saving, so a request that arrives meanwhile stays for the next call.
    const ReserveSave save = reserveSave_.exchange(None);
    if (save == None) {
        return;
    }
    try {
        save == All ? SaveAll() : Save();
        saveError_.clear();
    } catch (const std::exception& error) {
        if (const String text = ErrorText(error); std::exchange(saveError_, text) != text) {
            Log::Error(u"the reserved save", error);
        }
        // Goes back through Reserve, so an All that came in meanwhile isn't lowered to One.
        Reserve(save);
        nextSave_ = now + 10;
    }
}

} // namespace pelta
