#pragma once

#include "framework/core/Text.h"

namespace pelta {

class Graphics;

// Shows developers where the time of a frame goes: by name, averaged over each second, as a table over the
// game. UI thread only. While it is off, a sample costs one test.
class Profiler {
public:
    enum class Modes {
        Normal, // a sample holds those within it
        Unit,   // ... shows them, but counts its own time alone
        Flat,   // each name once
    };

    // Measures until it goes out of scope.
    class Sample {
    public:
        explicit Sample(StringView name) : open_(enabled_) {
            if (open_) {
                Begin(name);
            }
        }
        ~Sample() {
            if (open_) {
                End();
            }
        }
        Sample(const Sample&) = delete;

    private:
        bool open_;
    };

    static void FrameUpdate();  // after each frame
    static void SecondUpdate(); // makes the table, about once in a second
    static void Draw(Graphics& g, float x, float y, float width, float height);

    // The table begins anew when it is shown or switched on, and with another mode.
    static bool Visible() { return visible_; }
    static void SetVisible(bool visible);
    static bool Enabled() { return enabled_; }
    static void SetEnabled(bool enabled);
    static Modes Mode() { return mode_; }
    static void SetMode(Modes mode);
    static void Reset();
    // Goes from hidden through the modes, each running and held still, back to hidden.
    static void ChangePattern();
    // The rows of the table: indent, what stands on the left and on the right, name, and time.
    static std::vector<std::array<String, 5>> Logs();
    // Milliseconds in each frame of the last second.
    static double GetSampleTime(StringView name);

private:
    static void Begin(StringView name);
    static void End();

    static inline bool enabled_ = false, visible_ = false;
    static inline Modes mode_ = Modes::Normal;
};

} // namespace pelta
