#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace platform {

// Year, number within it, and correction.
inline constexpr std::string_view EngineVersion = "2026.1.0";

// One event of the GUI pass. The position is in screen pixels from the upper left corner.
struct GuiEvent {
    enum class Type { Layout, PointerDown, PointerUp, PointerDrag, Repaint };
    Type type = Type::Layout;
    float x = 0, y = 0;
};

// What the program derives its application object from. All calls come on the thread that Run was called on:
// Awake, Start, then in each frame Update, LateUpdate, the cameras (see Camera), PreRender, and the GUI
// events: one Layout, one pointer event where a finger went down, moved or went up (Input tells the rest),
// and one Repaint, in which the screen is drawn. Once the picture is shown, Idle has the rest of the frame's
// time.
class Application {
public:
    virtual ~Application() = default;
    virtual void Awake() {}
    virtual void Start() {}
    virtual void Update() {}
    virtual void LateUpdate() {}
    virtual void PreRender() {}
    virtual void Gui(const GuiEvent& event) {}
    virtual void Idle(double seconds);
    virtual void Pause(bool paused) {}
    virtual void Focus(bool focused) {}
    virtual void Quit() {}
};

struct RunOptions {
    std::string title;
    // The names of its folder in the user's data folder, and of its package, as servers know it. Its saves
    // lie there: no other program may have them, and they never change. Without them, it needs GAME_HOME.
    std::string folder, package;
    int width = 720;
    int height = 840;
    std::vector<std::string> needed; // packaged files that it can't be played without
    std::string icon;                // a packaged picture for the window
};

using MakeApplication = std::function<std::unique_ptr<Application>()>;

// Opens the window and runs the application until it asks to quit or the window is closed. Answers the
// process's exit code: 1, with one line on stderr, where there is no display or no way to draw, where a
// needed file or the program's names are missing, or where the game runs already. An exception that leaves a
// callback is logged there, and the loop goes on. Leave by std::quick_exit: a worker may still be busy.
int Run(const RunOptions& options, const MakeApplication& make);

// Ends the loop after this frame.
void RequestQuit();

// From the next frame on, another application runs in place of this one: it is made, the old one goes, and it
// wakes and starts. Answers how the old one was made.
MakeApplication ChangeApplication(MakeApplication make);

} // namespace platform
