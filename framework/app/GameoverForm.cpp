/*
 * Shades the whole screen and centres a window of fixed size on it, from the logical size found at
 * each call.
 */
#include "framework/app/GameoverForm.h"

#include "framework/graphics/Graphics.h"
#include "framework/text/TextLayout.h"

namespace pelta {

void GameoverForm::Draw(Graphics& g) {
    constexpr int32_t Width = 200, Height = 110, TitleHeight = 21;
    const float width = LogicalWidth(), height = LogicalHeight();
    // Truncating the halves keeps the corner on whole pixels: a width of 375 gives 187 - 100 = 87.
    const float x = std::trunc(width / 2) - Width / 2, y = std::trunc(height / 2) - Height / 2;
    g.PushOrigin(0, 0, false);
    g.FillRect(0, 0, width, height, Graphics::GetColorOfRGB(0, 0, 0, 192));
    DrawWindow(g, x, y, Width, Height, u"メッセージ");
    TextLayout::Draw(g, u"ゲームを再起動して下さい。", x, y + TitleHeight, Width, Height - TitleHeight,
                     TextColor, 6, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    g.PopOrigin();
}

} // namespace pelta
