#pragma once

#include "game/menus/Writing.h"
#include "game/office/Words.h"
#include "game/state/PeopleState.h"
#include "game/state/StaffState.h"

namespace game {

// What the screens of the staff look like: how a person's level, abilities and stamina are shown.
struct StaffPaint : Writing, PeopleState, StaffState {
    static constexpr int32_t Row = int32_t(0xFF46325A), Plate = int32_t(0xFFFFF5FF),
                             Panel = int32_t(0xFFF1F8F0);

    static void DrawButton(pelta::Graphics& g, pelta::StringView caption, int32_t color = Ink::Text);

    static void DrawLevel(pelta::Graphics& g, int32_t level, int32_t x, int32_t y);
    static void DrawLevelHead(pelta::Graphics& g, int32_t x, int32_t y);
    static constexpr pelta::StringView AbilityNames[] = {u"ﾌﾟﾛｸﾞﾗﾑ", u"ｼﾅﾘｵ", u"ｸﾞﾗﾌｨｯｸ", u"ｻｳﾝﾄﾞ"};
    static void DrawAbility(pelta::Graphics& g, int32_t ability, int32_t x, int32_t y); // its icon
    // The panel in which the values of the four abilities stand.
    static void DrawAbilityPanel(pelta::Graphics& g, int32_t x, int32_t width);
    // By how much an ability changes. The text slides down into its row.
    static void DrawChange(pelta::Graphics& g, int32_t ability, int32_t change, int32_t drop);
    static void DrawJob(pelta::Graphics& g, int32_t job, int32_t x, int32_t y);
    static void DrawStamina(pelta::Graphics& g, int32_t most, int32_t now, int32_t x, int32_t y);
    // The salary ends at x, with room for those of masters.
    static void DrawSalary(pelta::Graphics& g, int32_t color, int32_t syain, int32_t x, int32_t y);
    static void DrawPerson(pelta::Graphics& g, int32_t syain, int32_t pose, int32_t x, int32_t y);
    static int32_t Standing(int32_t frames = 7); // a pose that changes after so many

    static void DrawBalloon(pelta::Graphics& g, int32_t x, int32_t y, int32_t word); // see Word

    static int32_t Stamina(int32_t syain) { return HumanTairyoku[SyainHuman[syain]]; }
    static constexpr int32_t Exhausted = 20; // with so little stamina people refuse to be trained
};

} // namespace game
