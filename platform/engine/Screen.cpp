/*
 * Answers questions about the window's size by handing them to Display, and keeps orientation,
 * frame rate, vertical sync and the permission to sleep in variables of its own. Those settings
 * can be made before there is a window, because what needs one asks Display::IsOpen first. The
 * frame rate is merely stored for others to read, while the rest also act on the window or on SDL.
 * Sleep depends on the focus as well, so an event watch leads each change of focus to LetSleep.
 */
#include "platform/engine/Screen.h"

#include <SDL2/SDL.h>

#include "platform/engine/Display.h"
#include "platform/engine/Error.h"
#include "platform/engine/Texture.h"
#include "platform/engine/XServer.h"

namespace platform {
namespace {

Orientation orientation = Orientation::Portrait;
int frameRate = 0;
bool verticalSync = true;
bool sleepAllowed = true;

// Brings the screen saver in line with the focus and sleepAllowed. Where it is already enabled and
// may stay so, nothing is called.
void LetSleep(bool inFront) {
    if (inFront && !sleepAllowed) {
        SDL_DisableScreenSaver();
    } else if (!SDL_IsScreenSaverEnabled()) {
        SDL_EnableScreenSaver();
        XServer::LetScreenSleep();
    }
}

// Sees the window's events as they come in, whoever takes them afterwards.
int FollowFocus(void*, SDL_Event* event) {
    if (event->type == SDL_WINDOWEVENT && (event->window.event == SDL_WINDOWEVENT_FOCUS_GAINED ||
                                           event->window.event == SDL_WINDOWEVENT_FOCUS_LOST)) {
        LetSleep(event->window.event == SDL_WINDOWEVENT_FOCUS_GAINED);
    }
    // SDL ignores what a watch returns: the event goes on to the queue either way.
    return 0;
}

// Auto counts as not landscape, so SetOrientation has to rule it out first, or it would turn a
// wide window upright.
bool IsLandscape(Orientation o) {
    return o == Orientation::LandscapeLeft || o == Orientation::LandscapeRight;
}

} // namespace

int Screen::Width() {
    return Display::Width();
}
int Screen::Height() {
    return Display::Height();
}

int Screen::DeviceWidth() {
    return Display::WindowWidth();
}
int Screen::DeviceHeight() {
    return Display::WindowHeight();
}
void Screen::SetResolution(float percent) {
    Display::SetResolution(percent);
}
float Screen::Resolution() {
    return Display::Resolution();
}
int Screen::Scaled(int devicePixels) {
    return Display::Scaled(devicePixels);
}

// Never answers Auto: the shape of the drawing stands in for it, and a square counts as Portrait.
Orientation Screen::GetOrientation() {
    if (orientation != Orientation::Auto) {
        return orientation;
    }
    return Width() > Height() ? Orientation::LandscapeRight : Orientation::Portrait;
}

void Screen::SetOrientation(Orientation wanted) {
    orientation = wanted;
    // Just a change between upright and wide turns the window. For a drawing of 400 by 800,
    // LandscapeLeft gives true != false and turns it; PortraitUpsideDown gives false != false and
    // leaves it.
    bool turned = wanted != Orientation::Auto && IsLandscape(wanted) != (Width() > Height());
    if (Display::IsOpen() && turned) {
        int width = 0, height = 0;
        SDL_GetWindowSize(Display::Window(), &width, &height);
        Display::Resize(height, width);
    }
}

bool Screen::IsAutoOrientation() {
    return orientation == Orientation::Auto;
}

float Screen::Dpi() {
    float dpi = 0;
    // The horizontal density is asked for. SDL answers a negative index when it can't tell the
    // window's display, and the first display is taken then.
    bool known =
        Display::IsOpen() && SDL_GetDisplayDPI(std::max(0, SDL_GetWindowDisplayIndex(Display::Window())),
                                               nullptr, &dpi, nullptr) == 0;
    return known && dpi > 0 ? dpi : 96;
}

PixelPosition Screen::DesktopCenter() {
    PixelPosition corner, size;
    if (Display::IsOpen()) {
        SDL_GetWindowPosition(Display::Window(), &corner.x, &corner.y);
        SDL_GetWindowSize(Display::Window(), &size.x, &size.y);
    }
    // A corner at (100, 50) and a size of 400 by 800 give (300, 450). Without a window all four
    // numbers are still 0.
    return {corner.x + size.x / 2, corner.y + size.y / 2};
}

void Screen::SetFullscreen(bool fullscreen) {
    if (Display::IsOpen()) {
        SDL_SetWindowFullscreen(Display::Window(), fullscreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    }
}

bool Screen::IsFullscreen() {
    // SDL's desktop fullscreen flag has more than one bit and shares one with plain fullscreen, so
    // all of its bits are compared.
    return Display::IsOpen() && (SDL_GetWindowFlags(Display::Window()) & SDL_WINDOW_FULLSCREEN_DESKTOP) ==
                                    SDL_WINDOW_FULLSCREEN_DESKTOP;
}

void Screen::SetSleepAllowed(bool allowed) {
    sleepAllowed = allowed;
    SDL_DelEventWatch(FollowFocus, nullptr); // one watch is enough
    SDL_AddEventWatch(FollowFocus, nullptr);
    // The watch reports changes of focus alone, so the focus that the window has now is applied
    // here.
    LetSleep(Display::IsOpen() && (SDL_GetWindowFlags(Display::Window()) & SDL_WINDOW_INPUT_FOCUS));
}

void Screen::SetTitle(const std::string& title) {
    SDL_SetHint(SDL_HINT_APP_NAME, title.c_str());
    if (!SDL_IsScreenSaverEnabled()) { // the screen is kept on under the old name
        // The saver has to be enabled in between, because disabling it again while it is disabled
        // does nothing. If sleep is allowed, the second call leaves it enabled.
        LetSleep(false);
        LetSleep(true);
    }
    if (Display::IsOpen()) {
        SDL_SetWindowTitle(Display::Window(), title.c_str());
    }
}

void Screen::SetTargetFrameRate(int rate) {
    frameRate = std::clamp(rate, 0, 1000);
}
int Screen::TargetFrameRate() {
    return frameRate;
}

// Without a window the choice is just remembered.
void Screen::SetVerticalSync(bool on) {
    if (on != verticalSync && Display::IsOpen()) {
        SDL_GL_SetSwapInterval(on ? 1 : 0);
    }
    verticalSync = on;
}
bool Screen::VerticalSync() {
    return verticalSync;
}

// The result is a copy with pixels of its own, so later frames don't change it. RGB24 leaves out
// the picture's alpha.
std::shared_ptr<Texture2D> Screen::Capture() {
    if (!Display::LastPicture()) {
        throw Error("There is no picture yet.");
    }
    const RenderTexture& picture = *Display::LastPicture();
    std::vector<Color32> pixels(size_t(picture.Width()) * size_t(picture.Height()));
    picture.GetPixels(0, 0, picture.Width(), picture.Height(), pixels);
    auto copy = Texture2D::Create(picture.Width(), picture.Height(), TextureFormat::RGB24);
    copy->SetPixels(0, 0, picture.Width(), picture.Height(), pixels);
    copy->Apply();
    return copy;
}

} // namespace platform
