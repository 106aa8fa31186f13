#pragma once

#include <memory>
#include <optional>

#include "framework/storage/Property.h"

namespace pelta {
class FormBase;
class Graphics;
struct TouchEvent;
} // namespace pelta

namespace game {

class SubForm;

// Moves the player's game to another device (see MigrationForm). From when the game lies with the server, it
// stands still here, behind a notice with the code for the new device; the player can still take it back. UI
// thread only.
class Migration {
public:
    virtual ~Migration() = default;
    Migration(const Migration&) = delete;

    // How far the transfer is, as the client's state keeps it.
    pelta::Bytes Write();
    void Load(const std::optional<pelta::Bytes>& data);

    bool IsMigrationStarted() const; // also once the game has arrived
    void Start(pelta::StringView code);
    // The state as the server tells it, see MigrationRequests. Answers whether it is another one.
    bool SetState(int32_t state);
    void AskBeforeCancel() { migSave_.ints[FORCE_MIGRATION] = 0; }

    // For the Update and Draw of the screen that stands still. Both answer whether the screen goes on.
    bool Update(pelta::FormBase& form);
    bool Draw(pelta::Graphics& g) const;

    // The button that opens MigrationForm.
    static void DrawButton(pelta::Graphics& g, int32_t x, int32_t y);
    static bool OnTouchEvent(const pelta::TouchEvent& event); // false: the event was the button's

protected:
    explicit Migration(pelta::StringView cancelLabel);

private:
    enum Number : int32_t { MIGRATION_VER, MIGRATION_STATE, FORCE_MIGRATION };

    void AskServer(int32_t job) const;
    void Cancel(pelta::FormBase& form);

    const pelta::StringView cancelLabel_; // of the soft key that takes the game back
    pelta::SecureProperty migSave_;
    std::shared_ptr<SubForm> dialog_; // asks whether to take it back
    double migrationCheckTime_ = 0;   // when the server was last asked how far it is; 0: not yet
};

} // namespace game
