/*
 * Moves through the staff list in both directions, with more entries than the screen has rows and
 * with fewer, and opens the card of the chosen row.
 */
#include "tests/game/menus/Company.h"

namespace game {
namespace {

class StaffListTest : public CompanyTest {};

TEST_F(StaffListTest, ScrollsAroundAndOpensACard) {
    struct Case {
        int32_t Entries, FirstRow, Row, Key, NewFirstRow, NewRow;
    };
    // Six rows are visible. With 8 entries the first row goes up to 2, and Down from the last
    // entry returns to the top. With 2 entries the empty rows can still be reached.
    const Case cases[] = {
        {8, 0, 0, Up, 2, 5}, {8, 2, 5, Down, 0, 0}, {8, 1, 5, Down, 2, 5},
        {8, 1, 0, Up, 0, 0}, {2, 0, 0, Up, 0, 5},   {2, 0, 5, Down, 0, 0},
    };
    ModeForm = ScreenNumber::StaffList;
    for (const Case& c : cases) {
        ListMax = c.Entries;
        FormY = c.FirstRow;
        StatusY = c.Row;
        Press(c.Key);
        EXPECT_EQ(FormY, c.NewFirstRow) << &c - cases;
        EXPECT_EQ(StatusY, c.NewRow) << &c - cases;
    }
    StatusY = 5;
    Press(Select);
    EXPECT_EQ(ModeForm, ScreenNumber::StaffList) << "nobody stands in the last row";
    StatusY = 1;
    Press(Select);
    EXPECT_EQ(ModeForm, ScreenNumber::StaffChoice);
    EXPECT_EQ(StatusX, 1);
}

} // namespace
} // namespace game
