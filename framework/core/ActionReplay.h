#pragma once

#include <array>
#include <deque>
#include <filesystem>
#include <optional>
#include <span>
#include <vector>

#include "framework/core/Text.h"
#include "framework/core/Upcall.h"

namespace pelta {

// Repeats a run of the game for developers. While one is recorded, the mouse of every step is noted; the file
// has it together with the saves that the run began with. A replay puts these saves in place of the player's
// own, moves the mouse as it was and ends the application; then the player's saves are back. Meanwhile
// nothing is stored and random numbers are always the same, so that each replay goes like the recorded run.
//
// Preferences say what is done, while Config::ENGINE_EDITOR is on:
//
//   DEVCMD_REPLAY_RECORD    "on": the next run is recorded as "default"
//   DEVCMD_REPLAY_PLAY      the name of the recording that each run replays
//   DEVCMD_REPLAY_CAPTURE   "on": the replay takes the pictures that the recorded run took
//
// Recordings lie in the device's folder, in "Assets/Resources/Replay". UI thread only, except Mode.
class ActionReplay {
public:
    enum class Modes : int32_t { None, Record, Play };

    // The mouse in one step.
    struct Record {
        std::array<float, 2> scrollDelta_{};
        std::array<float, 3> position_{};                          // in pixels from the lower left corner
        std::array<bool, 2> button_{}, buttonDown_{}, buttonUp_{}; // left, right
        float wheel_ = 0;
        bool capture_ = false; // a picture of the screen was asked for
    };

    // What this run is for, by the preferences. Any thread.
    static Modes Mode();
    // What is going on: nothing before the first form after the boot form.
    static Modes CurrentMode() { return mode_; }
    static bool CheckReplayFile();

    // Called when the application wakes, when a form becomes the current one, and at the end.
    static void Init();
    static void Start(StringView form);
    static void Finish();

    // Notes the mouse of a step, and gives that of the next one to play.
    static void Push(bool capture);
    static std::optional<Record> Pop();
    // Whether the application ends with the last step.
    static bool EndsWithReplay() { return oldVersion_ ? !oldReplay_ : mode_ == Modes::Play; }
    static bool CaptureEnable() { return captureEnable_; }

    // A recording as a file. A damaged one is an error, and changes no save.
    static void Load(std::span<const uint8_t> data);
    static Bytes Save();
    // Brings the player's saves back, after a run that was killed too.
    static void Restore();

    // Where the saves lie.
    static inline Upcall<std::filesystem::path()> GetRecordFolder;

private:
    static inline Modes mode_ = Modes::None, reserveMode_ = Modes::None;
    static inline std::vector<Record> records_;
    static inline std::deque<Record> replay_;
    static inline bool captureEnable_ = false;
    static inline bool start_ = false;
    // The file has the older layout, whose steps begin with the first form after the title.
    static inline bool oldVersion_ = false;
    static inline std::optional<std::deque<Record>> oldReplay_; // an older file's steps, until they begin
};

} // namespace pelta
