/*
 * Reaches past SDL to Xlib over the connection and window that SDL already holds. Find looks these
 * up anew for each call and gives nothing unless a window is open on X11, so the screen saver and
 * key calls then do nothing. OnLoss needs no window, as Xlib has one such handler for the whole
 * process.
 */
#include "platform/engine/XServer.h"

#include "platform/engine/Display.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_syswm.h> // this and what follows last, because Xlib's macros have everyday names
#include <X11/extensions/scrnsaver.h>
#include <X11/keysym.h>

namespace platform {
namespace {

struct XWindow {
    ::Display* server;
    Window window;
};

std::optional<XWindow> Find() {
    SDL_SysWMinfo system;
    // SDL fills the structure only for a caller that has stated its version first.
    SDL_VERSION(&system.version);
    const bool found = Display::IsOpen() && SDL_GetWindowWMInfo(Display::Window(), &system) &&
                       system.subsystem == SDL_SYSWM_X11;
    return found ? std::optional(XWindow{system.info.x11.display, system.info.x11.window}) : std::nullopt;
}

} // namespace

void XServer::LetScreenSleep() {
    int event = 0, error = 0;
    if (const auto x = Find(); x && XScreenSaverQueryExtension(x->server, &event, &error)) {
        XScreenSaverSuspend(x->server, False);
    }
}

void XServer::EndComposing() {
    if (const auto x = Find()) {
        XEvent enter{};
        enter.xkey = {.type = KeyPress,
                      .display = x->server,
                      .window = x->window,
                      .root = DefaultRootWindow(x->server),
                      .keycode = XKeysymToKeycode(x->server, XK_Return),
                      .same_screen = True};
        XSendEvent(x->server, x->window, False, KeyPressMask, &enter);
        // The round trip to the server brings the key into the queue before SDL reads it.
        XSync(x->server, False);
        SDL_PumpEvents(); // at once: input methods get keys only while a text is typed
    }
}

void XServer::OnLoss(void (*end)()) {
    // Xlib takes a plain function, which can't capture `end`, so it is kept here.
    static void (*lost)();
    lost = end;
    XSetIOErrorHandler([](::Display*) {
        lost();
        return 0;
    });
}

} // namespace platform
