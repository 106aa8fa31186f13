/*
 * Writes five figures about the main screen's speed in a small white box.
 */
#include "game/screen/TimingPanel.h"

#include "framework/graphics/Graphics.h"
#include "game/view/FormManager.h"

namespace game {

using namespace pelta;

std::array<int64_t, 5> TimingPanel::Figures() {
    const FormManager& forms = FormManager::GetInstance();
    return {update_time, draw_time, cycle_time, forms.GetFps(), forms.GetTargetFps()};
}

void TimingPanel::Draw(Graphics& g) {
    g.FillRect(7, 39, 18, 62, Graphics::WHITE);
    g.SetColor(Graphics::BLACK);
    // Five rows of 12 pixels reach from 40 to 100, and the box ends at 101: another figure needs a
    // higher box.
    float y = 40;
    for (const int64_t figure : Figures()) {
        g.DrawString(figure, 22, y, Graphics::ANCHOR_RIGHT);
        y += 12;
    }
}

} // namespace game
