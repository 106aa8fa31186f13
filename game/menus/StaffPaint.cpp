/*
 * Holds the painting that the staff screens share: buttons, levels, ability icons, stamina bars,
 * salaries and figures. The functions work out a position in a sheet of pictures from a number
 * such as a level or a job, then copy that piece to the screen. They keep no state of their own.
 * People are passed by number, and their looks and salary are read from the shared staff arrays.
 */
#include "game/menus/StaffPaint.h"

#include "framework/text/Balloon.h"
#include "game/office/Words.h"
#include "game/state/Amounts.h"
#include "game/state/KeyState.h"

namespace game {

using namespace pelta;

void StaffPaint::DrawButton(Graphics& g, StringView caption, int32_t color) {
    Fill(g, Ink::Highlight, 88, 197, 64, 14);
    Centred(g, color, caption, 88, 197, 64, 14);
}

// The fifth level has a mark of its own above the digits.
void StaffPaint::DrawLevel(Graphics& g, int32_t level, int32_t x, int32_t y) {
    // Level 3 is taken from 30, 139 and level 5 from 50, 128, one row higher. The division gives 0
    // up to level 4 and 1 for 5 to 9.
    DrawImage(g, Pictures::imgMain, x, y, 10 * level, 139 - 11 * (level / 5), 10, 11);
}

void StaffPaint::DrawLevelHead(Graphics& g, int32_t x, int32_t y) {
    DrawImage(g, Pictures::imgMain, x, y, 73, 84, 13, 10);
}

void StaffPaint::DrawAbility(Graphics& g, int32_t ability, int32_t x, int32_t y) {
    // Icons stand 15 apart though they are 14 wide, so ability 2 starts at 84 in the sheet.
    DrawImage(g, Pictures::imgMain, x, y, 54 + 15 * ability, 95, 14, 14);
}

void StaffPaint::DrawAbilityPanel(Graphics& g, int32_t x, int32_t width) {
    constexpr int32_t Edge = int32_t(0xFFA4FFE2), Name = int32_t(0xFF527DEC), Width = 45;
    Fill(g, Panel, x, 98, width, 64);
    const auto font = PushCommonFont(g, AbilityNames, 12, Width);
    for (int32_t ability = 0; ability < 4; ++ability) {
        const int32_t y = 102 + 16 * ability;
        DrawAbility(g, ability, x + 2, y - 2);
        // The light copy goes first, one pixel right and down, so that the name painted over it
        // gets an edge.
        Box(g, Edge, AbilityNames[ability], x + 19, y, Width, 12);
        Box(g, Name, AbilityNames[ability], x + 18, y - 1, Width, 12);
    }
}

void StaffPaint::DrawChange(Graphics& g, int32_t ability, int32_t change, int32_t drop) {
    constexpr int32_t Unchanged = int32_t(0xFFB4B4B4); // or else a 3 beside it would read as thirty
    const int32_t y = 99 + 16 * ability;
    // Clipped to the 15 pixels of its row, so a text that has not yet slid into place does not
    // show over the row above. A plus sign is added by hand below; negative numbers bring their
    // own sign.
    g.PushClip(20, float(y), 200, 15);
    Line(g,
         change > 0   ? Ink::More
         : change < 0 ? Ink::Less
                      : Unchanged,
         pelta::Text(change > 0 ? u"+" : u"", change), 190, y + drop);
    g.PopClip();
}

void StaffPaint::DrawJob(Graphics& g, int32_t job, int32_t x, int32_t y) {
    // The sheet has four jobs to a row: job 6 is in the third column of the second row, at 84, 30.
    DrawImage(g, Pictures::imgJobType, x, y, job % 4 * 42, job / 4 * 30, 42, 30);
}

void StaffPaint::DrawStamina(Graphics& g, int32_t most, int32_t now, int32_t x, int32_t y) {
    // Two pixels stand for each full ten points: a maximum of 85 puts the end at 16, and 47 left
    // fills 9 pixels. The filled part comes last because it lies over the empty bar.
    const int32_t end = most / 10 * 2;
    DrawImage(g, Pictures::imgMain, x, y, 0, 115, end + 1, 5);
    DrawImage(g, Pictures::imgMain, x + end, y, 65, 115, 1, 5);
    DrawImage(g, Pictures::imgMain, x, y, 0, 120, now / 10 * 2 + 1, 5);
}

void StaffPaint::DrawSalary(Graphics& g, int32_t color, int32_t syain, int32_t x, int32_t y) {
    constexpr int32_t Room = 54;
    // The box reaches 54 pixels to the left of x and the text is anchored at its right, so sums of
    // different length end at the same place.
    Box(g, color, Amounts::YEN(u"万", SyainKyuryo[syain]), x - Room, y, Room, 12,
        Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_MIDDLE);
}

void StaffPaint::DrawPerson(Graphics& g, int32_t syain, int32_t pose, int32_t x, int32_t y) {
    DrawHuman(g, x, y, SyainFaceG[syain], SyainBodyG[syain], pose, false);
}

int32_t StaffPaint::Standing(int32_t frames) {
    // Switches between poses 8 and 9: with the default of 7, ticks 0 to 6 give 8 and ticks 7 to 13
    // give 9. The argument is a divisor and must not be 0.
    return 8 + KeyState::KeyAnimeT / frames % 2;
}

void StaffPaint::DrawBalloon(Graphics& g, int32_t x, int32_t y, int32_t word) {
    Balloon(Words::fukiList[word], Balloon::COLOR_BLUE).Draw(g, float(x), float(y));
}

} // namespace game
