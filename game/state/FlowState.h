#pragma once

#include <atomic>

#include "game/state/Values.h"

namespace game {

// What the main screen shows (FlowState::MainMode).
struct MainScreen {
    enum Place : int32_t { Office, Stage = 3, Expo, Title };
};

// What the player is looking at, and how the game goes on from frame to frame.
struct FlowState {
    static inline constinit std::atomic<int32_t> DDCount = 0; // how far the loader's thread is
    static inline constinit int32_t GameInstall = 0;          // 1: all is loaded
    static inline constinit int32_t GameStart = 0;            // 1: the title has opened, and keys count

    static inline constinit int32_t MainMode = MainScreen::Office;
    // The ScreenNumber that is open over the office, 0 for none; the world stands still for it.
    static inline constinit int32_t ModeForm = 0;
    static inline constinit int32_t ModeFormBack = 0; // the screen after it
    static inline constinit int32_t ModeMenu = 0;     // 1: the main menu is open
    static inline constinit int32_t PanelMode = 0; // a name is typed: 1 of the company, 2 a game, 3 a console
    static inline constinit int32_t ModeCaption = 0; // the MessageNumber that is shown

    // The tune that is heard again when the volume rises from 0.
    static inline constinit int32_t SoundBGM = 0;

    // How the last grand prize leads to a question for a review: frames waited, and its step.
    static inline constinit int32_t review_Frame_ = 0, reviewStep_ = 0;

    // Captions of the left and the right soft key.
    static inline constinit pelta::String SoftLabel1{}, SoftLabel2{};
};

} // namespace game
