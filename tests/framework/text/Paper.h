/*
 * Gives a test a screen to draw on and tells afterwards which pixels have changed. The display is
 * open for as long as the Paper lives. Draw paints one frame over a white ground and keeps a copy
 * of its pixels, which At and Painted then read; neither may be called before the first Draw, when
 * there are no pixels yet.
 */
#pragma once

#include <functional>

#include "framework/core/Rect.h"
#include "framework/graphics/Graphics.h"
#include "framework/resources/Image.h"
#include "platform/engine/Display.h"
#include "platform/engine/Texture.h"
#include "tests/shared/Empty.h"
#include "tests/shared/Speak.h"

namespace pelta {

// A white screen to draw on, one pixel of the game to a pixel, and what came out.
class Paper {
public:
    static constexpr int32_t Width = 240, Height = 280;

    Paper() { platform::Display::Open("test", Width, Height, false); }
    ~Paper() { platform::Display::Close(); }

    void Draw(const std::function<void(Graphics&)>& draw) {
        platform::Display::FitWindow();
        platform::Display::BeginFrame();
        Graphics g;
        g.SetColor(Graphics::WHITE);
        g.FillRect(0, 0, Width, Height);
        draw(g);
        platform::Display::EndFrame();
        // The copy is made after EndFrame, when the frame is complete, and stands until the next
        // Draw.
        pixels_.resize(size_t(Width) * Height);
        platform::Display::LastPicture()->GetPixels(0, 0, Width, Height, pixels_);
    }
    // 0xAARRGGBB, from the upper left corner.
    int32_t At(int32_t x, int32_t y) const {
        // The rows are kept from the bottom up, so y = 0 is found in the last one, 279.
        platform::Color32 c = pixels_[size_t((Height - 1 - y) * Width + x)];
        return int32_t(0xFF000000u | uint32_t(c.r) << 16 | uint32_t(c.g) << 8 | c.b);
    }
    // What isn't white any more.
    Rect Painted() const {
        // Right and bottom lie one past the last painted pixel, so any paint makes right at least
        // 1, and 0 means that there was none.
        int32_t left = Width, top = Height, right = 0, bottom = 0;
        for (int32_t y = 0; y < Height; y++) {
            for (int32_t x = 0; x < Width; x++) {
                if (At(x, y) != Graphics::WHITE) {
                    left = std::min(left, x);
                    right = std::max(right, x + 1);
                    top = std::min(top, y);
                    bottom = std::max(bottom, y + 1);
                }
            }
        }
        return right == 0 ? Rect() : Rect(left, top, right - left, bottom - top);
    }

private:
    std::vector<platform::Color32> pixels_;
};

} // namespace pelta
