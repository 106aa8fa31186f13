/*
 * Paints the card of one person, either the front with abilities, job and stamina or the back with
 * the jobs and their levels, as FormY says. Draw picks the side and paints nothing below the card.
 * What stands there comes from the calling screen, through DrawLine, DrawChoice, DrawOffer or
 * DrawProfile. Nothing here changes the state of the game; buttons just register touch areas, and
 * the screen's key handling has to act on them.
 */
#include "game/menus/StaffCard.h"

#include "framework/app/TouchOption.h"
#include "framework/graphics/Graphics.h"
#include "framework/text/Language.h"
#include "game/sim/Ability.h"
#include "game/state/HiringState.h"
#include "game/state/KeyState.h"
#include "game/view/GameView.h"

namespace game {

using namespace pelta;

void StaffCard::Draw(Graphics& g, int32_t syain) {
    IsTurned() ? DrawBack(g, syain) : DrawFront(g, syain);
}

void StaffCard::DrawFront(Graphics& g, int32_t syain) {
    Line(g, Ink::Text, SyainName[syain], 70, 82, Paint::CentredAt);
    DrawAbilityPanel(g, 122, 88);
    g.SetColor(Ink::Text);
    for (int32_t ability = 0; ability < 4; ++ability) {
        DrawString(g, pelta::Text(Ability::ParaData(syain, ability)), 208, 113 + 16 * ability, Paint::EndsAt);
    }

    const int32_t job = SyainJobType[syain];
    Fill(g, Plate, 26, 98, 92, 15);
    if (IsSpecialist(syain)) {
        // For a specialist SyainKyuryo is no salary but the index of a name in GaichuName. Such a
        // card shows neither level nor stamina.
        Centred(g, Ink::Label, HiringState::GaichuName[SyainKyuryo[syain]], 30, 100, 80, 12);
    } else {
        Box(g, Ink::Label, JobTypeName[job], 28, 100, 60, 12);
        DrawLevelHead(g, 92, 102);
        DrawLevel(g, SyainJobLevel[syain][job], 106, 101);
        Fill(g, Plate, 26, 156, 92, 6);
        DrawImage(g, Pictures::imgMain, 27, 157, 0, 109, 24, 5);
        // The current stamina is looked up through SyainHuman for employees alone. Others get
        // their maximum for both values, which paints a full bar.
        const bool employed = SyainEnabled[syain] == Staffer::Employed; // applicants come fresh
        DrawStamina(g, SyainTaikyu[syain], employed ? Stamina(syain) : SyainTaikyu[syain], 52, 157);
    }

    Fill(g, Plate, 26, 114, 92, 41);
    DrawPerson(g, syain, Standing(), 74, 122);
    DrawJob(g, job, 54, 122);
}

void StaffCard::DrawBack(Graphics& g, int32_t syain) {
    constexpr int32_t Now = int32_t(0xFFA8FFA8), Never = int32_t(0xFFC8C8C8);
    // The figure starts at y 66 and the clip is 18 pixels high, so just its upper part looks out
    // beside the title.
    g.PushClip(0, 66, 240, 18);
    DrawPerson(g, syain, 4, 34, 66);
    g.PopClip();
    const String title = Language::LT(u"<0> 職務履歴", SyainName[syain]);
    Centred(g, Ink::Text, title, 54, 70, 132, 12);
    for (int32_t job = 0; job < JobTypeMax; ++job) {
        // Jobs fill two columns, row by row: job 5 goes to the right column of the third row, at x
        // 120 and y 145.
        const int32_t x = 24 + job % 2 * 96, y = 99 + job / 2 * 23;
        const int32_t level = SyainJobLevel[syain][job];
        // This fill is one pixel larger on each side than the plate painted over it, so what
        // remains visible is a frame around the present job.
        if (job == SyainJobType[syain]) {
            Fill(g, Now, x - 1, y - 1, 94, 18);
        }
        // A skipped job keeps its place empty, since positions follow from the job's number. Lower
        // jobs at level 0 do appear, in grey and without a level.
        if (level == 0 && JobTypePoint[job] > 3) {
            continue; // nobody hears of the higher jobs before somebody has one
        }
        Fill(g, Plate, x, y, 92, 16);
        Box(g, level == 0 ? Never : Ink::Label, JobTypeName[job], x + 2, y, 62, 16);
        if (level > 0) {
            DrawLevelHead(g, x + 66, y + 4);
            DrawLevel(g, level, x + 80, y + 3);
        }
    }
    DrawProfile(g, u"アイテムを使うと転職できます");
}

void StaffCard::DrawSalary(Graphics& g, int32_t syain) {
    Line(g, Ink::Label, u"年俸", 158, 82, Paint::EndsAt);
    // The qualification is needed: the DrawSalary of this class hides the inherited one, which
    // takes a colour and a position.
    StaffPaint::DrawSalary(g, Ink::Text, syain, 216, 70);
}

void StaffCard::DrawLine(Graphics& g, int32_t color, StringView text) {
    Centred(g, color, text, 30, 174, 180, 12);
}

void StaffCard::DrawChoice(Graphics& g, StringView caption, int32_t color) {
    DrawButton(g, caption, color);
    // The hand moves through x 148, 147 and 146, two ticks at each, then starts again.
    DrawHand(g, 148 - KeyState::KeyAnimeT / 2 % 3, 200);
    GameView::AddTouch(g, GameView::ID_DLGCMD, 94, 197, 52, 14);
}

// Reports the same touch command as DrawChoice, so a screen handles both kinds of button in one
// way.
void StaffCard::DrawOffer(Graphics& g, StringView label, StringView caption) {
    Line(g, Ink::Label, label, 32, 186);
    Fill(g, Ink::Highlight, 130, 173, 76, 14);
    Line(g, Ink::Text, caption, 166, 186, Paint::CentredAt);
    DrawHand(g, 200, 176);
    // The button is touched between the price and the bar that turns the card.
    GameView::AddTouch(g, GameView::ID_DLGCMD, 130, 173, 76, 14, 0,
                       TouchOption::Create().Margin(8, 12, 2, 5));
}

void StaffCard::DrawProfile(Graphics& g, StringView text) {
    Centred(g, Ink::Label, text, 20, 198, 200, 12);
}

} // namespace game
