#include "platform/engine/Application.h"

#include <SDL2/SDL.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <thread>

#include "platform/engine/Clock.h"
#include "platform/engine/Display.h"
#include "platform/engine/Error.h"
#include "platform/engine/Files.h"
#include "platform/engine/Folders.h"
#include "platform/engine/Loop.h"
#include "platform/engine/Panel.h"
#include "platform/engine/Preferences.h"
#include "platform/engine/Resources.h"
#include "platform/engine/Screen.h"
#include "platform/engine/Sound.h"
#include "platform/engine/TextField.h"
#include "platform/engine/XServer.h"

namespace platform {
namespace {

// Of two games on the same folder, each would replace what the other has saved. The system takes the lock
// back from a game that is killed. Where no lock can be made, nothing can be saved either.
class OnlyGame {
public:
    OnlyGame() {
        const std::filesystem::path root = DeviceRoot();
        try {
            lock_ = OpenFile(root / "lock");
        } catch (const Error&) {
            return;
        }
        if (flock(lock_, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) {
            close(lock_);
            throw Error("The game is already running.");
        }
    }
    ~OnlyGame() {
        if (lock_ >= 0) {
            close(lock_);
        }
    }
    OnlyGame(const OnlyGame&) = delete;

private:
    int lock_ = -1;
};

void (*askToQuit)(int) = nullptr; // SDL's own, which makes an event of the signals it knows

constexpr unsigned Patience = 10; // seconds, after which the system ends a game that hangs

// A game that hangs never sees the event.
void EndInOrder(int) {
    alarm(Patience);
    if (askToQuit) {
        askToQuit(SIGTERM);
    }
}

// Whether the user, the desktop or a terminal that is closed asks for it, the game ends in order. What it was
// told to outlive, as by nohup, it does.
void TakeSignals() {
    for (int signal : {SIGTERM, SIGINT, SIGHUP}) {
        const auto before = std::signal(signal, EndInOrder);
        if (before == SIG_IGN) {
            std::signal(signal, SIG_IGN);
        } else if (before != SIG_DFL && before != EndInOrder) {
            askToQuit = before;
        }
    }
}

Loop* running = nullptr;

void EndWithoutDisplay() {
    alarm(Patience);
    if (running) {
        std::exchange(running, nullptr)->End();
    }
    try {
        Preferences::Save();
    } catch (const Error& error) {
        std::fprintf(stderr, "%s\n", error.what());
    }
    std::_Exit(1); // what is drawn with can't be given back
}

// Answers false for the event that ends the program.
bool TakeWindowEvent(Loop& loop, const SDL_Event& event, bool& hidden) {
    if (event.type == SDL_QUIT) {
        return false;
    }
    if (event.type != SDL_WINDOWEVENT) {
        return true;
    }
    switch (event.window.event) {
    case SDL_WINDOWEVENT_MINIMIZED:
    case SDL_WINDOWEVENT_HIDDEN:
    case SDL_WINDOWEVENT_RESTORED:
    case SDL_WINDOWEVENT_SHOWN: {
        bool now =
            event.window.event == SDL_WINDOWEVENT_MINIMIZED || event.window.event == SDL_WINDOWEVENT_HIDDEN;
        if (now != hidden) {
            hidden = now;
            loop.Pause(now);
        }
        break;
    }
    case SDL_WINDOWEVENT_FOCUS_GAINED:
    case SDL_WINDOWEVENT_FOCUS_LOST:
        loop.Focus(event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED);
        break;
    default:
        break;
    }
    return true;
}

// How long a frame lasts at least. The sync of a screen holds up the frame by itself, but not every screen
// does.
double FrameSeconds() {
    int rate = Screen::TargetFrameRate();
    return 1.0 / (rate > 0 ? rate : 60);
}

void RunFrames(Loop& loop) {
    bool hidden = false;
    double last = Clock::Seconds();
    while (!Loop::QuitRequested()) {
        SDL_Event event;
        // A hidden game rests until something happens.
        for (bool got = hidden ? SDL_WaitEvent(&event) : SDL_PollEvent(&event); got;
             got = SDL_PollEvent(&event)) {
            if (!TakeWindowEvent(loop, event, hidden)) {
                return;
            }
            if (!Panels::Take(event) && !(TextField::Focus() && TextField::Focus()->Take(event))) {
                TakeInput(event);
            }
        }
        if (hidden) {
            continue;
        }
        AudioSource::KeepDevice();
        double now = Clock::Seconds();
        loop.Frame(now - std::exchange(last, now));
        Display::BeginOverlay();
        if (Panels::Any()) {
            Panels::Draw();
        }
        Display::Present();
        loop.Idle(now + FrameSeconds() - Clock::Seconds());
    }
}

} // namespace

void Application::Idle(double seconds) {
    std::this_thread::sleep_for(std::chrono::duration<double>(seconds));
}

int Run(const RunOptions& options, const MakeApplication& make) {
    // Each input comes once: as what it is.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1"); // a long name comes whole
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");   // until the application says otherwise
    SDL_SetHint(SDL_HINT_APP_NAME, options.title.c_str());
    setenv("SDL_VIDEO_X11_WMCLASS", options.title.c_str(), 0);
    KeepSoundErrorsQuiet();
    try {
        NameProgram(options.folder, options.package);
        OnlyGame here;
        Preferences::Load();
        std::for_each(options.needed.begin(), options.needed.end(), Resources::Need);
        Display::Open(options.title, options.width, options.height, true);
        Display::SetIcon(options.icon);
        TakeSignals();
        XServer::OnLoss(EndWithoutDisplay);
        {
            Loop loop(make, false);
            running = &loop;
            RunFrames(loop);
            running = nullptr;
            loop.End();
        }
        if (!Preferences::AreLeftAlone()) {
            Preferences::Save();
        }
    } catch (const Error& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
    Display::Close();
    alarm(0);
    return 0;
}

} // namespace platform
