#pragma once

#include "game/state/FlowState.h"
#include "game/state/RecordState.h"

namespace game {

// Saving and loading, as the screens and the calendar ask for it.
struct Saves : RecordState {
    static constexpr int32_t LOAD_MODE_SYSTEM = 0, LOAD_MODE_GAME = 1;
    static constexpr int32_t MANUAL = 1, AUTOMATIC = 2;

    static void GameLoad(int32_t mode, int32_t id);
    // The whole manual save, with its summary, as the menu, the soft key and a shared picture ask for it.
    // False: storage refused, and the message says so.
    static bool SaveManually();
    static void GameSave(int32_t mode); // 0 the system record, 1 the manual game
    static void AutoSave();
    static void HiScoreSave();
};

} // namespace game
