#pragma once

#include "framework/online/PeltaBase.h"

namespace game {

// The game's side of the server's client: it knows what there is to save.
class PeltaService : public pelta::PeltaBase {
public:
    // First asked on the UI thread, at the start of the program.
    static PeltaService& GetInstance();

    // Marks for Check, On and Off.
    static constexpr int32_t FLAG_INSTALL_BONUS_SYSTEM_SAVE_DATA = 1, FLAG_MIGRATION_SYSTEM_SAVE_DATA = 2;
    static constexpr int32_t FLAG_BILLING_LIST_ERR = 0x10000,  // the shop's list has failed once
        FLAG_BILLING_IN = 0x20000, FLAG_BILLING_OUT = 0x40000, // it was entered, and left by the back key
        FLAG_BILLING_NOTES = 0x80000,                          // something was chosen there
        FLAG_BILLING_CONFIRM = 0x100000,                       // the screen of a single item was seen
        FLAG_INSTALL_BONUS_GAME_SAVE_DATA = 0x200000;

    using PeltaBase::ConnectLogin; // for screens that are nothing without it

    // Any thread may save, unless it holds a lock that the UI thread may wait for. What storage refuses is an
    // error.
    void Save() override; // the system record
    // The running game as well, over the automatic save: the manual one is the player's. Between two steps of
    // a screen or an event there is no game to save; that is an error too, once the system record is stored.
    void SaveAll() override;

private:
    PeltaService();
};

} // namespace game
