#include "game/online/PeltaService.h"

#include "framework/core/UiThread.h"
#include "game/online/MyLineup.h"
#include "game/online/MyNotify.h"
#include "game/state/AppData.h"
#include "game/state/EventState.h"
#include "game/state/FlowState.h"
#include "game/state/Saves.h"

namespace game {

using namespace pelta;

namespace {

// What a screen or an event still has to do isn't part of a save.
bool IsOfficeIdle() {
    return FlowState::MainMode == 0 && FlowState::ModeForm == 0 && FlowState::ModeMenu == 0 &&
           FlowState::PanelMode == 0 && EventState::EventMax == 0;
}

} // namespace

PeltaService& PeltaService::GetInstance() {
    static PeltaService instance;
    return instance;
}

// The managers are there before anybody can ask the client for them.
PeltaService::PeltaService() {
    MyLineup::GetInstance();
    MyNotify::GetInstance();
    instance_ = this;
}

void PeltaService::Save() {
    UiThread::Run([] { AppData::GetInstance().SaveSystem(); });
}

void PeltaService::SaveAll() {
    UiThread::Run([this] {
        const bool playing = AppData::GetInstance().save_.has_value();
        if (playing && IsOfficeIdle()) {
            return Saves::Store(Saves::AUTOMATIC);
        }
        Save();
        if (playing) {
            throw InvalidOperationException(u"the game can't be saved in the middle of a screen");
        }
    });
}

} // namespace game
