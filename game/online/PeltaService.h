#pragma once

#include "framework/online/PeltaBase.h"

namespace game {

// The game's side of the server's client: it knows what there is to save.
class PeltaService : public pelta::PeltaBase {
public:
    static PeltaService& GetInstance();

    // Marks for Check, On and Off.
    static constexpr int32_t FLAG_INSTALL_BONUS_SYSTEM_SAVE_DATA = 1, FLAG_MIGRATION_SYSTEM_SAVE_DATA = 2;
    static constexpr int32_t FLAG_BILLING_LIST_ERR = 0x10000,  // the shop's list has failed once
        FLAG_BILLING_IN = 0x20000, FLAG_BILLING_OUT = 0x40000, // it was entered, and left by the back key
        FLAG_BILLING_NOTES = 0x80000,                          // something was chosen there
        FLAG_BILLING_CONFIRM = 0x100000,                       // the screen of a single item was seen
        FLAG_INSTALL_BONUS_GAME_SAVE_DATA = 0x200000;

    void Save() override;
    void SaveAll() override { Save(); }

private:
    PeltaService() { instance_ = this; }
};

} // namespace game
