/*
 * Plays the yearly shift of the fans as a table sliding down by one row. It changes no counts:
 * GameZinko must already hold the shifted ones when the screen opens. Step runs the clock and sets
 * FormUnload at frame 32, and only then does Key let the player leave.
 */
#include "game/menus/FanGenerations.h"

#include "game/menus/FanTable.h"
#include "game/menus/Ink.h"
#include "game/sim/Talk.h"
#include "game/state/ScreenNumber.h"
#include "game/view/GameView.h"
#include "game/view/Paint.h"

namespace game {

using namespace pelta;

constexpr int32_t MovedAt = 32; // frames

void FanGenerations::Open() {
    FormTime = FormUnload = 0;
    ModeForm = ScreenNumber::FanGenerations;
}

void FanGenerations::Key() {
    if (KeyFlag == GameKey::Select && FormUnload == 1) {
        FormUnload = ModeForm = 0;
    }
}

void FanGenerations::Step() {
    if (++FormTime >= MovedAt) {
        FormUnload = 1;
    }
}

void FanGenerations::Draw(Graphics& g) {
    Paint::DrawWindow(g, 218, 170, 11, u"ファンの世代交代");
    Paint::DrawFan(g);
    const int32_t fans = CountFans();
    if (FormTime < MovedAt) {
        FanTable::DrawHeadline(g, Talk::Say(u"<0>のファン 流入中", CompanyState::KaishaName));
        // The notice blinks four frames on and four off, last seen in frames 24 to 27, as the rows
        // come to rest.
        if (FormTime < 28 && FormTime / 4 % 2 == 0) {
            g.SetColor(Ink::Label);
            Paint::DrawString(g, u"世代交代がおきています", 120, 210, Paint::CentredAt);
        }
    } else {
        FanTable::DrawTotal(g, fans);
        FanTable::DrawGrowth(g, fans, Text(fans));
    }
    DrawRows(g);
    GameView::AddTouch(GameView::ID_KEYCLICK);
}

// At first the rows stand where they stood before, and the new one waits above the table. The oldest fans
// leave below it.
void FanGenerations::DrawRows(Graphics& g) {
    // The rows wait one row too high, at -17, through frame 10, then sink a pixel a frame: -7 at
    // frame 20 and 0 from frame 27.
    const int32_t shift = FormTime < 10 ? -17 : std::min(FormTime - 27, 0);
    // Without the clip, the rows on their way in and out would be drawn over the headings and the
    // line below the table.
    g.PushClip(0, 106, 240, 84);
    for (int32_t generation = 0; generation < GameZinko.size(); ++generation) {
        for (const int32_t sex : {0, 1}) {
            const int32_t fans = GameZinko[generation][sex], y = shift + 17 * generation;
            g.SetColor(Ink::Text);
            Paint::DrawString(g, Text(fans), 98 + 66 * sex, 119 + y, Paint::EndsAt);
            FanTable::DrawBar(g, fans, 101 + 66 * sex, 110 + y);
        }
    }
    g.PopClip();
}

} // namespace game
