/*
 * Swaps desks by picking two of them one after the other and checks that DeskSyain and
 * SyainMyDesk, which map desks to people and people to desks, stay in step. A free desk holds -1
 * and can be swapped like a taken one.
 */
#include "tests/game/menus/Company.h"

namespace game {
namespace {

class SeatChangeTest : public CompanyTest {
protected:
    void Open() {
        ListMax = 0;
        // Desk 0 is left out of the list, so it can't be picked.
        for (int32_t desk = 1; desk < KaishaZisyaMax; ++desk) {
            List[ListMax++] = desk;
        }
        StatusX = StatusY = FormTime = FormTime2 = 0;
        ModeForm = ScreenNumber::SeatChange;
    }
    // Moves the cursor there: odd desks stand on the right.
    void Pick(int32_t desk) {
        // Two desks share a row: desk 3 is at column 1, row 1 and desk 4 at column 0, row 1.
        StatusX = desk % 2;
        StatusY = (desk - 1) / 2;
        Press(Select);
    }
};

TEST_F(SeatChangeTest, SwapsPeopleAndFreeDesks) {
    DeskSyain = {0, 11, -1, 13, 14};
    Open();
    Pick(1);
    Pick(3);
    EXPECT_EQ(DeskSyain[1], 13);
    EXPECT_EQ(DeskSyain[3], 11);
    EXPECT_EQ(SyainMyDesk[11], 3);
    EXPECT_EQ(SyainMyDesk[13], 1);
    Pick(2);
    Pick(4);
    EXPECT_EQ(DeskSyain[2], 14);
    EXPECT_EQ(DeskSyain[4], -1);
    EXPECT_EQ(SyainMyDesk[14], 2);
    Pick(1);
    // Picking the same desk twice moves nobody; it starts a short countdown that has run out ten
    // steps later.
    Pick(1);
    EXPECT_EQ(DeskSyain[1], 13);
    EXPECT_GT(FormTime2, 0);
    Steps(10);
    EXPECT_EQ(FormTime2, 0);

    Pick(1);
    Press(Back);
    EXPECT_EQ(ModeForm, ScreenNumber::SeatChange) << "only the pick is dropped";
    Press(Back);
    EXPECT_EQ(ModeForm, 0);
}

} // namespace
} // namespace game
