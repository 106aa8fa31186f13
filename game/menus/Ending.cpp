/*
 * Shows the closing scene with its cast and a speech balloon, and on Select queues a message that
 * leads back to the office, so the game simply carries on.
 */
#include "game/menus/Ending.h"

#include "framework/app/TouchOption.h"
#include "framework/text/Balloon.h"
#include "game/menus/Writing.h"
#include "game/office/Words.h"
#include "game/sim/Talk.h"
#include "game/state/ScreenNumber.h"
#include "game/view/GameView.h"
#include "game/view/Paint.h"

namespace game {

using namespace pelta;

void Ending::Key() {
    if (KeyFlag == GameKey::Select) {
        Talk::AddKaiwa(Talk::Say(u"では引き続き最高販売記録の更新を狙ってゲームを進めていきましょう!!"),
                       ScreenNumber::Office);
    }
}

void Ending::Draw(Graphics& g) {
    constexpr int32_t FromLeft = 4, FromRight = 8, PlayAgain = 44;
    const int32_t step = KeyAnimeT / 3 % 2;
    Paint::DrawWindow(g, 220, 170, 11, u"エンディング");
    Paint::DrawBox(g, 17, 85, 222, 193);
    Writing::Line(g, Ink::Text, u"ゲーム躍進国++", 120, 82, Paint::CentredAt);
    // The figures alternate between two poses every three frames. The second and fourth use 1 -
    // step, so they are always in the opposite pose to their neighbours.
    Paint::DrawHuman(g, 47, 140, 40, 23, FromLeft + step);
    Paint::DrawHuman(g, 79, 140, 33, 24, FromLeft + 1 - step);
    Paint::DrawHuman(g, 111, 140, 32, 20, FromLeft + step);
    Paint::DrawHuman(g, 143, 140, 33, 24, FromRight + 1 - step);
    Paint::DrawHuman(g, 175, 140, 40, 23, FromRight + step);
    Balloon(Words::fukiList[PlayAgain], Balloon::COLOR_BLUE).Draw(g, 118, 124);
    Writing::Button(g, u"了解", 94, 197, 52);
    // No rectangle is passed here, unlike the touches tied to a drawn item, and the option gives
    // it the minimum priority.
    GameView::AddTouch(GameView::ID_DLGCMD, TouchOption::Create(TouchOption::FLAG_MIN_PRIORITY));
}

} // namespace game
