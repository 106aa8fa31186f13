#pragma once

#include "game/online/PeltaAccountConnect.h"
#include "game/online/ScreenWork.h"
#include "game/view/MyFormBase.h"

namespace game {

// The screen on which the player leaves the game with the server for another device, or fetches it there by
// the code that the old one shows.
class MigrationForm : public MyFormBase {
public:
    static constexpr int32_t FORMID_MIGRATION = 915;

    // What the server can be asked for.
    static constexpr int32_t THMODE_MIG_START = 2, // to keep this device's game
        THMODE_MIG_READ = 3,                       // for another one's, by its code
        THMODE_MIG_CANCEL = 4,                     // to forget the game
        THMODE_MIG_STATE = 5,                      // how far it is
        THMODE_MIG_ACCOUNTT = 6;                   // whether there is one for the player's account

    static std::shared_ptr<MigrationForm> CreateMigration();
    // Without the screen: asks this one thing and goes.
    static std::shared_ptr<MigrationForm> CreateMigrationThread(int32_t thMode, pelta::StringView code);

    MigrationForm() : MyFormBase(FORMID_MIGRATION) {}
    bool Init() override;
    bool Update() override;
    void Draw(pelta::Graphics& g) override;
    pelta::String ToString() const override { return pelta::Text(u"MigrationForm:", thMode_); }
    // Whether a game has arrived in this run, for which the program began anew.
    static bool GetMigrationReboot() { return migrationReboot_; }
    int32_t GetTouchValue(int32_t type, int32_t index) override;
    void SetTouchValue(int32_t type, int32_t value) override;

private:
    static constexpr int32_t THMODE_NONE = -1;
    static inline constinit bool migrationReboot_ = false;

    void ThreadStart(int32_t thMode, const pelta::String& code = {});
    std::function<ScreenWork::Rest()> Work(const pelta::String& code);
    void EndWork();
    void Started(const pelta::String& code);
    void TakeOver(const pelta::Bytes& data, const pelta::String& code);
    static void SetState(int32_t state);

    void Input();
    void Receive();
    void AskForCode();

    void DrawWaiting(pelta::Graphics& g) const;
    void DrawPanel(pelta::Graphics& g);
    void DrawRow(pelta::Graphics& g, int32_t row, int32_t y);

    ScreenWork work_;
    int32_t thMode_ = THMODE_NONE; // what it is doing
    int32_t thExeOrderMode_ = THMODE_NONE;
    pelta::String thExeOrderArg_;
    int32_t migrationSelect_ = 0;                      // 0: send, 1: receive
    std::optional<PeltaAccountConnect::Note> account_; // the game that is there for the player's account
};

} // namespace game
