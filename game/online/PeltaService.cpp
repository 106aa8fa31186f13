#include "game/online/PeltaService.h"

#include "game/state/AppData.h"

namespace game {

PeltaService& PeltaService::GetInstance() {
    static PeltaService instance;
    return instance;
}

void PeltaService::Save() {
    AppData::GetInstance().SaveSystem();
}

} // namespace game
