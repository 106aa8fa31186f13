/*
 * Shows the employees as a scrolling table with two pages, which FormX selects: 0 for job, level
 * and salary, 1 for abilities and stamina. Draw paints the frame, headings and totals, then the
 * visible rows, where FormY is the first entry on screen and StatusY the marked row. Entries go
 * through List to a seat and from there to the person, so List and ListMax have to be filled
 * beforehand. Choosing a row hands over to the card of that person in StaffChoice.
 */
#include "game/menus/StaffList.h"

#include "framework/graphics/Graphics.h"
#include "framework/text/Language.h"
#include "game/menus/PageArrows.h"
#include "game/menus/StaffChoice.h"
#include "game/menus/StaffPaint.h"
#include "game/sim/Ability.h"
#include "game/state/Amounts.h"

namespace game {

using namespace pelta;
using Look = StaffPaint;

namespace {

constexpr int32_t Right = 213; // where salary and stamina end

// Numbers end at 95, 123, 151 and 179, which leaves the space up to Right for the stamina.
int32_t AbilityRight(int32_t ability) {
    return 95 + 28 * ability;
}

} // namespace

void StaffList::Draw(Graphics& g) {
    Look::DrawWindow(g, 220, 170, 11, Language::LT(u"社員一覧 <0>/2", FormX + 1));
    PageArrows::Draw(g, 30, 210, 49);
    Look::DrawBox(g, 17, 85, 219, 195);
    DrawBar(g, 219, 86, ListMax);
    const bool jp = Language::Japanese();
    // The marker is painted before the rows so that their text stands on top of it. It starts
    // further left and is wider in other languages, as the columns do not begin at the same place.
    Look::Fill(g, Ink::Highlight, jp ? 27 : 22, 93 + RowHeight * StatusY, jp ? 186 : 191, 14);
    DrawHeadings(g);
    DrawTotals(g);
    for (int32_t row = 0; row < Shown; ++row) {
        const int32_t y = 93 + RowHeight * row;
        // Rows past the last employee stay blank, but AddRow is still called for them with
        // ListMax.
        if (FormY + row < ListMax) {
            DrawEmployee(g, Employee(FormY + row), y + 13);
        }
        AddRow(g, row, ListMax, y, 186);
    }
}

void StaffList::DrawHeadings(Graphics& g) {
    const bool jp = Language::Japanese();
    Look::Line(g, Ink::Label, u"名前", jp ? 47 : 39, 82);
    if (FormX == 0) {
        Look::Line(g, Ink::Label, u"職業", 83, 82);
        Look::DrawLevelHead(g, 145, 72);
        Look::Line(g, Ink::Label, u"年俸", Right, 82, Paint::EndsAt);
        return;
    }
    Look::Line(g, Ink::Label, u"体力", Right, 82, Paint::EndsAt);
    for (int32_t ability = 0; ability < 4; ++ability) {
        // The icons are 14 wide, so starting 14 left of the column's edge lines them up with the
        // right end of the numbers: the first covers 81 to 95.
        Look::DrawAbility(g, ability, AbilityRight(ability) - 14, 70);
    }
}

void StaffList::DrawTotals(Graphics& g) {
    constexpr int32_t y = 210;
    const bool jp = Language::Japanese();
    int32_t salaries = 0;
    Ints<4> abilities{};
    // Adds up the whole list, not just the rows on screen, so the totals do not change while
    // scrolling.
    for (int32_t entry = 0; entry < ListMax; ++entry) {
        const int32_t syain = Employee(entry);
        salaries += SyainKyuryo[syain];
        for (int32_t ability = 0; ability < 4; ++ability) {
            abilities[ability] += Ability::ParaData(syain, ability);
        }
    }
    Look::Line(g, Ink::Label, u"合計", jp ? 27 : 21, y);
    g.SetColor(Look::Row);
    if (FormX == 0) {
        Look::DrawString(g, Language::LT(u"<0>人", ListMax), 75, y, Paint::EndsAt);
        Look::DrawString(g, Amounts::YEN(u"万", salaries), Right, y, Paint::EndsAt);
        return;
    }
    for (int32_t ability = 0; ability < 4; ++ability) {
        Look::DrawString(g, Text(abilities[ability]), AbilityRight(ability), y, Paint::EndsAt);
    }
}

// The y passed in is where the row's text stands; face, boxes and digits are placed upwards from
// it.
void StaffList::DrawEmployee(Graphics& g, int32_t syain, int32_t y) {
    const bool jp = Language::Japanese();
    const int32_t left = jp ? 27 : 21;
    g.PushClip(float(left), float(y - 15), 15, 16); // only the face
    Look::DrawHuman(g, left, y - 15, SyainFaceG[syain], SyainBodyG[syain], 8);
    g.PopClip();
    Look::Line(g, Look::Row, SyainMiniName[syain], jp ? 47 : 39, y);
    if (FormX == 0) {
        const int32_t job = SyainJobType[syain];
        Look::Box(g, Look::Row, JobTypeName[job], 83, y - 12, 62, 12);
        Look::DrawLevel(g, SyainJobLevel[syain][job], 146, y - 11);
        return Look::DrawSalary(g, Look::Row, syain, Right, y - 12);
    }
    const int32_t full = SyainTaikyu[syain];
    // The percentage is rounded down, and a maximum of 0 counts as 0 % instead of dividing by
    // zero. With 15 of 80 left it gives 18, which is 20 or less and so takes the warning colour.
    const int32_t stamina = full == 0 ? 0 : Look::Stamina(syain) * 100 / full;
    Look::Line(g, stamina <= 20 ? Ink::Less : Look::Row, Text(stamina, u"%"), Right, y, Paint::EndsAt);
    g.SetColor(Look::Row);
    for (int32_t ability = 0; ability < 4; ++ability) {
        Look::DrawString(g, Text(Ability::ParaData(syain, ability)), AbilityRight(ability), y, Paint::EndsAt);
    }
}

void StaffList::Key() {
    switch (KeyFlag) {
    case GameKey::Up:
        return Move(-1, ListMax);
    case GameKey::Down:
        return Move(1, ListMax);
    case GameKey::Right:
    case GameKey::Left:
        // With two pages, one step forward is the same as one step back, so both keys share this
        // line.
        FormX = (FormX + 1) % 2;
        return;
    case GameKey::Select:
        return Choose();
    }
}

void StaffList::Choose() {
    // The marker can stand on a blank row when the list is short; choosing that does nothing.
    if (const int32_t entry = Chosen(); entry < ListMax) {
        StaffChoice::Open(StaffChoice::RaiseLevel);
        // Set after Open, which resets StatusX. The entry can serve as the card's number because a
        // choice by seat reads the same List.
        StatusX = entry;
    }
}

} // namespace game
