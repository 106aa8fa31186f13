#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "platform/engine/Values.h"

namespace platform {

class Texture2D;

enum class Orientation { Portrait, PortraitUpsideDown, LandscapeLeft, LandscapeRight, Auto };

struct PixelPosition {
    int x = 0, y = 0;
};

// The window as the application sees it: a phone's screen.
class Screen {
public:
    static int Width();
    static int Height();
    // The size that the device's own services count in, and percent of it that the application draws at: from
    // 1 to 100, in the frames to come.
    static int DeviceWidth();
    static int DeviceHeight();
    static void SetResolution(float percent);
    static float Resolution();
    // How many pixels of the drawing so many of the device's are.
    static int Scaled(int devicePixels);
    // Turning the screen swaps the window's sides where they don't fit.
    static Orientation GetOrientation();
    static void SetOrientation(Orientation orientation);
    static bool IsAutoOrientation(); // the window's shape decides
    static float Dpi();
    // Where the window's centre lies on the desktop.
    static PixelPosition DesktopCenter();
    static void SetFullscreen(bool fullscreen);
    static bool IsFullscreen();
    // What is forbidden holds while the window has the focus.
    static void SetSleepAllowed(bool allowed);
    static void SetTitle(const std::string& title); // of the window

    // Frames per second; 0 leaves it to the vertical sync, or to 60 where that is off.
    static void SetTargetFrameRate(int rate);
    static void SetVerticalSync(bool on);
    static int TargetFrameRate();
    static bool VerticalSync();

    // The picture that was finished last.
    static std::shared_ptr<Texture2D> Capture();
};

} // namespace platform
