#include "platform/engine/Display.h"

#include <GLES3/gl3.h>
#include <SDL2/SDL.h>
#include <SDL2/SDL_image.h>
#include <malloc.h>

#include "platform/engine/Error.h"
#include "platform/engine/Gl.h"
#include "platform/engine/Glyphs.h"
#include "platform/engine/Gui.h"
#include "platform/engine/Panel.h"
#include "platform/engine/Renderer.h"
#include "platform/engine/Resources.h"
#include "platform/engine/Texture.h"

#include <X11/Xlib.h> // last, because its macros have everyday names

namespace platform {
namespace {

SDL_Window* window = nullptr;
SDL_GLContext context = nullptr;
// The picture as it is being drawn, and as it was finished last: a dialog can come up in the middle of a
// frame.
std::shared_ptr<RenderTexture> drawn, finished;
bool overlay = false, painting = true;
int wantedWidth = 0, wantedHeight = 0; // without a visible window
float resolution = 100, wantedResolution = 100;

bool RunsWithoutScreen(const char* driver) {
    return std::strcmp(driver, "offscreen") == 0 || std::strcmp(driver, "dummy") == 0;
}

// Loads the driver. Where there is none, Xlib would end the process; SDL says so too.
bool LoadDriver() {
    auto* before = XSetErrorHandler([](::Display*, XErrorEvent*) { return 0; });
    bool loaded = SDL_GL_LoadLibrary(nullptr) == 0;
    XSetErrorHandler(before);
    return loaded;
}

// Where a window of this size is seen whole, with its title bar: as large as the display allows, in its own
// proportions.
SDL_Rect PlaceOf(int width, int height) {
    SDL_Rect usable{};
    if (SDL_GetDisplayUsableBounds(0, &usable) != 0) {
        return {SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height};
    }
    // Desktops differ in whether a position is the title bar's or that of the picture below it: there is room
    // for one above and below.
    int titleBars = usable.h / 12;
    double scale = std::min({1.0, double(usable.w) / width, double(usable.h - titleBars) / height});
    width = std::max(1, int(width * scale));
    height = std::max(1, int(height * scale));
    return {usable.x + (usable.w - width) / 2, usable.y + (usable.h - height) / 2, width, height};
}

void OpenWindow(const std::string& title, int width, int height, bool visible) {
    // Or SDL 2 on SDL 3 takes the size for pixels: on a fine screen, the window would be half as large. A
    // hint comes too late for it.
    setenv("SDL_VIDEO_WAYLAND_SCALE_TO_DISPLAY", "0", 0);
    const char* asked = SDL_getenv("SDL_VIDEODRIVER");
    if (SDL_Init(SDL_INIT_VIDEO | SDL_INIT_GAMECONTROLLER) != 0 ||
        (RunsWithoutScreen(SDL_GetCurrentVideoDriver()) && !(asked && RunsWithoutScreen(asked)))) {
        throw Error("There is no display to open a window on: start it from a desktop session.");
    }
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    // Held until the process ends: a driver that is unloaded and loaded again leaks each time.
    static const bool loaded = LoadDriver();
    Uint32 flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI |
                   (visible ? SDL_WINDOW_SHOWN : SDL_WINDOW_HIDDEN);
    SDL_Rect place = visible ? PlaceOf(width, height) : SDL_Rect{0, 0, width, height};
    window = loaded ? SDL_CreateWindow(title.c_str(), place.x, place.y, place.w, place.h, flags) : nullptr;
    context = window ? SDL_GL_CreateContext(window) : nullptr;
    if (!context) {
        throw Error(std::string("OpenGL ES 3 isn't available (") + SDL_GetError() +
                    "): install a graphics driver, such as the Debian package libgl1-mesa-dri.");
    }
    if (visible) {
        SDL_SetWindowMinimumSize(window, width / 3, height / 3); // below that, nothing can be read
    }
}

void MakePictures(int width, int height) {
    auto before = finished;
    drawn = RenderTexture::Create(width, height, 24, TextureFormat::ARGB32);
    finished = RenderTexture::Create(width, height, 0, TextureFormat::ARGB32);
    if (before) {
        // Until the next frame is drawn, the old picture stands in the new size.
        Gl::Blit(*before, drawn);
        Gl::Blit(*before, finished);
    }
}

} // namespace

void Display::Open(const std::string& title, int width, int height, bool visible) {
    // Mesa's software driver takes and frees megabytes in every frame. Handing them back to the system each
    // time costs more than all the drawing.
    mallopt(M_MMAP_THRESHOLD, 32 << 20);
    mallopt(M_TRIM_THRESHOLD, 512 << 20);
    mallopt(M_TOP_PAD, 64 << 20);
    OpenWindow(title, width, height, visible);
    SDL_StopTextInput(); // on since SDL began; a panel switches it on while a text is typed
    Renderer::Open();
    wantedWidth = visible ? 0 : width;
    wantedHeight = visible ? 0 : height;
    resolution = wantedResolution = 100;
    MakePictures(WindowWidth(), WindowHeight());
    Gl::SetTarget(nullptr);
}

void Display::SetIcon(std::string_view file) {
    if (const auto picture = Resources::Load(file)) {
        SDL_Surface* icon = IMG_Load_RW(SDL_RWFromConstMem(picture->data(), int(picture->size())), 1);
        SDL_SetWindowIcon(window, icon);
        SDL_FreeSurface(icon);
    }
}

void Display::Close() {
    if (!window) {
        return;
    }
    Gl::SetTarget(nullptr);
    drawn.reset();
    finished.reset();
    Glyphs::Close();
    Renderer::Close();
    SDL_GL_DeleteContext(context);
    SDL_DestroyWindow(window);
    window = nullptr;
    context = nullptr;
}

bool Display::IsOpen() {
    return window != nullptr;
}

bool Display::HasScreen() {
    const char* driver = SDL_GetCurrentVideoDriver();
    return driver && !RunsWithoutScreen(driver);
}

SDL_Window* Display::Window() {
    return window;
}

uint32_t Display::Framebuffer() {
    return overlay || !drawn ? 0 : drawn->Framebuffer();
}

int Display::Width() {
    return overlay ? WindowWidth() : drawn ? drawn->Width() : 0;
}

int Display::Height() {
    return overlay ? WindowHeight() : drawn ? drawn->Height() : 0;
}

void Display::Resize(int width, int height) {
    SDL_SetWindowSize(window, width, height);
    if (wantedWidth > 0) {
        wantedWidth = width;
        wantedHeight = height;
    }
}

int Display::WindowWidth() {
    int width = 0;
    SDL_GL_GetDrawableSize(window, &width, nullptr);
    return wantedWidth > 0 ? wantedWidth : std::max(width, 1);
}
int Display::WindowHeight() {
    int height = 0;
    SDL_GL_GetDrawableSize(window, nullptr, &height);
    return wantedHeight > 0 ? wantedHeight : std::max(height, 1);
}

void Display::SetResolution(float percent) {
    wantedResolution = std::clamp(percent, 1.0f, 100.0f);
}
float Display::Resolution() {
    return resolution;
}

int Display::Scaled(int windowPixels) {
    return int(resolution * float(windowPixels) / 100 + 0.01f);
}

float Display::PixelsPerUnit(int width) {
    int units = 0;
    SDL_GetWindowSize(window, &units, nullptr);
    return units > 0 ? float(width) / float(units) : 1;
}

void Display::FitWindow() {
    if (Panels::IsOpen()) {
        return;
    }
    resolution = wantedResolution;
    const int width = std::max(1, Scaled(WindowWidth())), height = std::max(1, Scaled(WindowHeight()));
    if (width != Width() || height != Height()) {
        MakePictures(width, height);
        Gl::SetTarget(nullptr);
    }
}

void Display::BeginFrame() {
    Gl::SetTarget(nullptr);
    Gl::LoadPixelMatrix();
    // The colours stay: a frame that draws nothing leaves the picture as it is.
    Gl::Clear(true, false, {}, true);
}

void Display::EndFrame() {
    Gl::SetTarget(nullptr);
    if (painting) {
        Gl::Blit(*drawn, finished);
    }
}

const std::shared_ptr<RenderTexture>& Display::LastPicture() {
    return finished;
}

void Display::SetPainting(bool on) {
    painting = on;
}
bool Display::IsPainting() {
    return painting;
}

void Display::BeginOverlay() {
    Renderer::Flush();
    overlay = true;
    Gl::SetTarget(nullptr);
    Gl::LoadPixelMatrix();
    // Below a panel the window may have got another shape than the picture, which lies in its middle then.
    const Area window{0, 0, float(Width()), float(Height())};
    const float x = window.width / float(finished->Width()), y = window.height / float(finished->Height()),
                scale = std::min(x, y);
    if (scale < std::max(x, y) * 0.99f) {
        const float width = scale * float(finished->Width()), height = scale * float(finished->Height());
        Gui::Fill(window, {0, 0, 0, 1});
        Gui::DrawTexture({(window.width - width) / 2, (window.height - height) / 2, width, height}, *finished,
                         {0, 0, 1, 1}, false);
    } else {
        Gl::Blit(*finished, nullptr);
    }
}

void Display::Present() {
    if (!overlay) {
        BeginOverlay();
    }
    Renderer::Flush();
    SDL_GL_SwapWindow(window);
    overlay = false;
    Gl::SetTarget(nullptr);
}

} // namespace platform
