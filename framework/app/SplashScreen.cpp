/*
 * Shows a sign that fades in and out on a plain ground, timed by the clock and not by counting
 * frames. The constructor keeps the platform's vertical sync and frame rate and sets its own; the
 * destructor puts them back. Draw() is called until IsDisposed() tells that the time is up.
 */
#include "framework/app/SplashScreen.h"

#include "framework/app/Canvas.h"
#include "framework/core/Graph.h"
#include "framework/core/JSystem.h"
#include "framework/graphics/Graphics.h"
#include "framework/resources/Peltalib.h"
#include "framework/resources/Seb.h"
#include "platform/engine/Screen.h"

namespace pelta {

using platform::Screen;

SplashScreen::SplashScreen()
    : bkVSync_(Screen::VerticalSync()), bkTargetFrameRate_(Screen::TargetFrameRate()) {
    Screen::SetVerticalSync(false);
    Screen::SetTargetFrameRate(60);
}

SplashScreen::~SplashScreen() {
    Screen::SetVerticalSync(bkVSync_);
    Screen::SetTargetFrameRate(bkTargetFrameRate_);
}

void SplashScreen::Draw() {
    constexpr int32_t FadeIn = 300, FadeOut = 2000, Fade = 500, End = 3000; // milliseconds
    const int64_t now = JSystem::UptimeMillis();
    // Time runs from the first Draw(), so a delay after construction doesn't shorten the show.
    beginTime_ = beginTime_.value_or(now);
    // Limited before the cast, so that a long pause can't overflow 32 bits.
    const int32_t time = int32_t(std::min<int64_t>(now - *beginTime_, End));
    const int32_t alpha = time < FadeOut ? Graph::Easing(0, 255, Fade, time - FadeIn, 0)
                                         : Graph::Easing(255, 0, Fade, time - FadeOut, 0);
    Canvas& canvas = Canvas::GetInstance();
    Graphics& g = canvas.BeginPaint();
    const float width = float(Screen::Width()), height = float(Screen::Height());
    g.FillRect(0, 0, width, height, Graphics::GetColorOfRGB(41, 49, 57));
    const Sprite sign = Peltalib::Splash()->GetSprite(0, 0);
    // The test of the width also keeps the division below from dividing by zero.
    if (sign.W > 0 && alpha > 0) {
        const float w = float(canvas.GetWidth()) / 2, h = w * float(sign.H) / float(sign.W);
        g.SetRenderMode(Graphics::OP_ADD, alpha, 255 - alpha);
        g.DrawScaledImage(Peltalib::img(sign.TexId), (width - w) / 2, (height - h) / 2, w, h, 0, 0,
                          float(sign.W), float(sign.H));
        g.SetRenderMode();
    }
    canvas.EndPaint();
    disposed_ = time >= End;
}

} // namespace pelta
