#pragma once

#include "game/state/FlowState.h"
#include "game/view/Keys.h"
#include "game/view/MyFormBase.h"

namespace game {

// The main screen: the running company. Menus and screens open over it, and it stands still for them.
class GameForm : public MyFormBase, public FlowState, KeyState {
public:
    GameForm() : MyFormBase(2) {}
    // Leaves the title for the game that was begun or loaded.
    static void Open();
    static void Step(); // of the running company
    static int32_t StepsPerSecond();
    // Shares a picture of the running game, which is taken once the windows over it have gone. See
    // ShareWindow.
    static void CaptureMode(int32_t kind);
    // Lets the player send the saves to the support, with a note for it.
    static void SendSaveData(pelta::StringView text);

    bool Init() override;
    bool Update() override;
    void Draw(pelta::Graphics& g) override;
    bool Finish() override;
    bool ProcessEvent(const pelta::AppEvent& event) override;
    bool ProcessBackKey() override;
    pelta::String ToString() const override {
        return pelta::Text(u"GameForm:", int32_t(state_), u",", int32_t(errFunc_), u",", MainMode);
    }

private:
    void UpdateGame();
    void KeepDecisions(); // that were made on the screens over it
    int32_t CountSteps() const;
    void Capture();
    void FinishCapture();
    static void Shared(bool unlock);
    // After a grand prize the player is asked to rate the game, and rewarded.
    static void AskForReview();
    static void RewardReview();

    enum State { STATE_MAIN, STATE_CAPTURE, STATE_CAPTURE_EXE };

    Keys keys_;
    State state_ = STATE_MAIN;
    bool unlockShare_ = false; // by the picture that is being taken
    pelta::Bytes covered_;     // the game as a screen was opened over it
    // What runs, for the log of errors: an error leaves it as it was.
    enum { None = -1, Updating = 1, Drawing } errFunc_ = None;
};

} // namespace game
