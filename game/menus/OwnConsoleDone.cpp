/*
 * Presents the finished console and lets the player rename it or ship it. HardIndex says which
 * console is meant, and StatusX which of the two buttons is highlighted. Draw takes the parts from
 * OwnConsolePlan, so it relies on the plan still holding the choices this console was built with.
 * Renaming opens the name panel, and shipping goes on to an event screen.
 */
#include "game/menus/OwnConsoleDone.h"

#include "framework/graphics/Graphics.h"
#include "game/media/Sounds.h"
#include "game/menus/OwnConsolePlan.h"
#include "game/menus/StaffPaint.h"
#include "game/screen/NamePanel.h"
#include "game/sim/EventScreen.h"
#include "game/sim/Talk.h"
#include "game/state/InfoState.h"
#include "game/view/GameView.h"

namespace game {

using namespace pelta;
using Look = StaffPaint;

void OwnConsoleDone::Key() {
    if (StepX() != 0) {
        // Two buttons make left and right the same move.
        StatusX = 1 - StatusX;
    } else if (KeyFlag == GameKey::Select && StatusX == ShipButton) {
        Ship();
    } else if (KeyFlag == GameKey::SelectReleased &&
               StatusX == NameButton) { // the panel would take the key's release for its own
        NamePanel::Open(NamePanel::Console);
    }
}

void OwnConsoleDone::Ship() {
    Sounds::SoundPlay(Sounds::Effect, Sounds::GoodNews);
    EventScreen::Show(
        Talk::Say(u"第 <0>台目の自社ゲーム機|<1>を出荷します!!", KaishaHardMax, HardName[HardIndex]),
        EventScreen::Idea);
    EventState::EventHyouzyou = EventScreen::Glad;
    InfoState::InfoIndex = 1;
}

void OwnConsoleDone::Draw(Graphics& g) {
    Look::DrawWindow(g, 220, 170, 11, u"自社ハードが完成");
    Look::DrawBox(g, 17, 85, 223, 195);
    Look::Centred(g, Ink::Text, HardName[HardIndex], 15, 70, 210, 12);
    // Without a picture the space stays empty and the rest is drawn as usual.
    if (const Paint::Picture& console = Look::Hardware(HardGraph[HardIndex])) {
        Look::DrawImage(g, console, 32, 102, 0, 0, 80, 64);
    }
    Look::Centred(g, Ink::Text, Talk::Say(u"<0>台目のｹﾞｰﾑ機", KaishaHardMax), 22, 174, 100, 12);
    DrawParts(g);
    DrawButtons(g);
}

void OwnConsoleDone::DrawParts(Graphics& g) {
    for (int32_t row = 0; row < OwnConsolePlan::Parts; ++row) {
        const OwnConsolePlan::Part part = OwnConsolePlan::Get(row);
        // Each part takes 32 pixels, the caption above and the name 16 below it: 106 and 122 for
        // the first, 138 and 154 for the second.
        Look::Line(g, Ink::Label, part.Caption, 128, 106 + 32 * row);
        Look::Line(g, Ink::Text, part.Name(), 174, 122 + 32 * row, Paint::CentredAt);
    }
}

void OwnConsoleDone::DrawButtons(Graphics& g) {
    constexpr int32_t X = 58, Y = 197, Width = 52, Step = 72;
    // The button's number also gives its place, 58 for NameButton and 130 for ShipButton, so the
    // order in the enum must match the texts below.
    const int32_t x = X + Step * StatusX;
    Look::Fill(g, Ink::Highlight, x, Y, Width, 14);
    Look::Centred(g, Ink::Text, u"名前変更", X, Y, Width, 14);
    Look::Centred(g, Ink::Text, u"出荷する", X + Step, Y, Width, 14);
    Look::DrawHand(g, x + Width - 2 - KeyAnimeT / 3 % 2, Y + 3);
    for (const int32_t button : {NameButton, ShipButton}) {
        GameView::AddTouch(g, GameView::ID_DLGCMD, X + Step * button, Y, Width, 14,
                           GameView::VALUE_STATUSX | button);
    }
}

} // namespace game
