#include "game/menus/ShopQueue.h"

#include "game/menus/Ink.h"
#include "game/view/GameView.h"
#include "game/view/Paint.h"

namespace game {

using namespace pelta;

void ShopQueue::Key() {
    if (KeyFlag == GameKey::Select && FormUnload == 1) {
        FormUnload = ModeForm = 0;
    }
}

// People wait on one foot and on the other. The text comes out from the top, three pixels a frame.
void ShopQueue::Step() {
    constexpr int32_t TextHeight = 49;
    for (int32_t person = 0; person < HumanDexMax; ++person) {
        ++HumanDexTime[person];
    }
    FormUnload = 3 * ++EventTextTime >= TextHeight;
}

void ShopQueue::Draw(Graphics& g) {
    Paint::DrawWindow(g, 218, 170, 11, u"イベント");
    Paint::DrawBox(g, 18, 70, 220, 209);
    DrawPeople(g);
    DrawText(g);
    if (FormUnload == 1 && KeyAnimeT / 3 % 2 == 0) {
        Paint::DrawImage(g, Pictures::imgMain, 211, 202, 60, 0, 6, 3);
    }
    GameView::AddTouch(GameView::ID_KEYCLICK);
}

void ShopQueue::DrawPeople(Graphics& g) {
    constexpr int32_t StepTime = 14;
    Paint::DrawImage(g, Pictures::imgEvent, 20, 72, 0, 0, 198, 82);
    g.PushClip(20, 72, 198, 82);
    for (int32_t person = 0; person < HumanDexMax; ++person) {
        Paint::DrawHuman(g, 10 + 18 * person, 120, HumanDexFaceG[person], HumanDexBodyG[person],
                         8 + HumanDexTime[person] / StepTime % 2);
    }
    Paint::DrawImage(g, Pictures::imgEvent, 18 * HumanDexMax - 12, 105, 198, 0, 35, 47); // the queue's end
    g.PopClip();
}

void ShopQueue::DrawText(Graphics& g) {
    constexpr int32_t PageLines = 3;
    Paint::DrawImage(g, Pictures::imgEvent, 58, 141, 0, 82, 160, 13);
    g.SetColor(231, 248, 255);
    Paint::DrawString(g, KaiwaLine[0], 120, 90, Paint::CentredAt);

    const int32_t first = PageLines * KaiwaPage;
    const int32_t top = KaiwaLine[first + PageLines - 1].empty() ? 177 : 169;
    g.PushClip(28, 154, 182, float(std::min(3 * EventTextTime, 49)));
    for (int32_t line = 0; line < PageLines; ++line) {
        const int32_t y = top + 16 * line;
        g.SetColor(Ink::SpeechShadow);
        Paint::DrawString(g, KaiwaLine[first + line], 120, y + 1, Paint::CentredAt);
        g.SetColor(Ink::Speech);
        Paint::DrawString(g, KaiwaLine[first + line], 120, y, Paint::CentredAt);
    }
    g.PopClip();
}

} // namespace game
