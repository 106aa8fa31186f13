#pragma once

#include "framework/core/JThread.h"
#include "framework/online/PeltaBase.h"

namespace game {

class ConnectForm;

// The game's side of the servers' client: it knows what there is to save, keeps the state of the shop, the
// friends, the recommendations and a transfer with the client's own, and grants what was bought.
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
    // Saves the running game as well, over the automatic save: the manual one is the player's. Between two
    // steps of a screen or an event there is no game to save; that is an error too, once the system record is
    // stored.
    void SaveAll() override;

    pelta::ITapjoy* GetTapjoy() const override;

    // Once the client has started, grants what was bought whenever the game's lowest screen is another one:
    // the title after the start, the game after the title.
    void Update() override;

protected:
    void OnInit() override;
    // Between the login and the title: a newer version, purchases, friends, and another game to recommend.
    void OnStart() override;
    void OnLoad(pelta::InputStream& stream) override;
    void OnWrite(pelta::OutputStream& os) override;
    void OnNewGame(int32_t take) override;
    void OnLoadGame(pelta::InputStream& stream) override;
    void OnWriteGame(pelta::OutputStream& os) override;
    void Connected() override;

private:
    PeltaService();

    void LeadToNewVersion() const;
    void MeetFriends() const;
    void Recommend() const;

    void Grant();
    void HandOver();

    pelta::JThread provideThread_;           // hands over what has to be struck off at the store first,
    std::shared_ptr<ConnectForm> sign_;      // behind this, if it takes a while
    std::atomic<bool> autoProvision_ = true; // until a purchase can't be handed over in this run
    int32_t lastFormId_ = -1;
};

} // namespace game
