#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

struct SDL_Window;

namespace platform {

class RenderTexture;

// The window with its drawing context, and the framebuffer that the application's picture is drawn into. For
// the frame loop and the device's dialogs; nothing above the platform includes it.
class Display {
public:
    // Throws Error, with what the user can do, where there is no display or no way to draw. The driver
    // without a screen counts as a display only when it was asked for.
    static void Open(const std::string& title, int width, int height, bool visible);
    static void SetIcon(std::string_view file); // a packaged picture; a missing one leaves the desktop's own
    static void Close();
    static bool IsOpen();
    // False with the driver that draws for nobody, whose input never comes.
    static bool HasScreen();
    static SDL_Window* Window();
    // The picture's framebuffer, or the window's own while an overlay is drawn.
    static uint32_t Framebuffer();

    // The picture's size in pixels, which follows the window's at the next FitWindow; the window's own while
    // an overlay is drawn.
    static int Width();
    static int Height();
    static void Resize(int width, int height);
    // The window's own size in pixels.
    static int WindowWidth();
    static int WindowHeight();
    // Percent of the window's size that the picture has, from 1 to 100. A new one counts from the next
    // FitWindow on.
    static void SetResolution(float percent);
    static float Resolution();
    // How many of the picture's pixels so many of the window's are.
    static int Scaled(int windowPixels);
    // What a unit of the window's mouse positions is in a picture that fills the window and is so wide.
    static float PixelsPerUnit(int width);

    // Gives the picture the window's size, but not below a panel. It comes before a frame, so that whatever
    // is decided and drawn in it goes by the same size.
    static void FitWindow();
    // Until EndFrame, Gl's screen target is the picture; what was finished last is kept until then.
    static void BeginFrame();
    static void EndFrame();
    static const std::shared_ptr<RenderTexture>& LastPicture();
    // While painting is off, frames run as ever but leave the picture as it is.
    static void SetPainting(bool on);
    static bool IsPainting();

    // Puts the last finished picture into the window. What is drawn between BeginOverlay and Present appears
    // on top of it and isn't part of it.
    static void BeginOverlay();
    static void Present();
};

} // namespace platform
