/*
 * Builds offices and compares where chairs, desks and computers stand with known places, then
 * fills the object list to its end to see that building and bringing in people cope with it. Both
 * tests work on the static state of Layout, which CallHikkosi and Furnish rebuild.
 */
#include <gtest/gtest.h>

#include "tests/shared/Office.h"

namespace game {
namespace {

TEST(LayoutTest, FurnitureStandsAroundItsSeat) {
    struct Place {
        int32_t Office, Seat, ChairX, ChairY, DeskX, DeskY, PcX, PcY;
    };
    const Office office(0);
    // Seat 0 is compared by its chair alone, so the zeros after it are placeholders.
    for (const Place& place : {Place{0, 1, 117, 82, 113, 85, 122, 85},
                               {0, 3, 158, 111, 129, 93, 140, 93},
                               {2, 0, 148, 30, 0, 0, 0, 0},
                               {2, 7, 190, 128, 161, 107, 172, 107}}) {
        SCOPED_TRACE(testing::Message() << "office " << place.Office << ", seat " << place.Seat);
        CompanyState::KaishaOffice = place.Office;
        Layout::CallHikkosi(place.Office);
        const int32_t chair = Layout::ChairMainObjec[place.Seat];
        EXPECT_EQ(Layout::ObjecX[chair], place.ChairX);
        EXPECT_EQ(Layout::ObjecY[chair], place.ChairY);
        if (place.Seat > 0) {
            const int32_t desk = Layout::DeskObjec[place.Seat], pc = Layout::PCObjec[place.Seat];
            EXPECT_EQ(Layout::ObjecX[desk], place.DeskX);
            EXPECT_EQ(Layout::ObjecY[desk], place.DeskY);
            EXPECT_EQ(Layout::ObjecX[pc], place.PcX);
            EXPECT_EQ(Layout::ObjecY[pc], place.PcY);
        }
    }
}

TEST(LayoutTest, AFullOfficeTakesNothingMore) {
    // AddObjec returns a negative number once all 128 objects are taken.
    while (Layout::AddObjec(0, 0, 0, 0, 0, 0, 0, 0) >= 0) {
    }
    EXPECT_EQ(Layout::ObjecMax, 128);
    Layout::Furnish(0);
    EXPECT_FALSE(People::BringIn(0));
    // With one object free again, the first piece of furniture must get exactly that one.
    Layout::ObjecEnabled[5] = 0;
    Layout::Furnish(0); // drops what the last build could not place
    EXPECT_EQ(Layout::OfficeObjecList[0], 5);
}

} // namespace
} // namespace game
