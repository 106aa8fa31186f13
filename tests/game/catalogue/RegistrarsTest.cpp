/*
 * Checks how the registrars hand out table rows. AddSyain and AddHard take a free row and return
 * its number, or -1 if there is none, while AddHousin appends and throws when its table is full.
 */
#include "game/catalogue/Registrars.h"

#include <gtest/gtest.h>

namespace game {
namespace {

class RegistrarsTest : public testing::Test, protected Registrars {};

TEST_F(RegistrarsTest, GivesAwayFreeRowsAndSaysWhenThereAreNone) {
    SyainEnabled.Fill(-1);
    const SyainRow newcomer{.Point = 7, .Name = u"新人", .JobType = 2, .JobLevel = {0, 4}};
    for (int32_t row = 0; row < SyainEnabled.Length; ++row) {
        ASSERT_EQ(AddSyain(newcomer), row);
    }
    EXPECT_EQ(AddSyain(newcomer), -1);
    EXPECT_EQ(SyainMax, SyainEnabled.Length);
    // Freed rows are used again, and the index by number then points to the newest row with that
    // number.
    SyainEnabled[40] = -1;
    EXPECT_EQ(AddSyain(newcomer), 40);
    EXPECT_EQ(SyainPointIndex[7], 40);
    // The newcomer's job type is 2, and the level at that place, 0 in the row given, is stored as
    // 1.
    EXPECT_EQ(SyainJobLevel[40], (Ints<8>{0, 4, 1}));

    for (int32_t row = 0; row < HardEnabled.Length; ++row) {
        ASSERT_EQ(AddHard({.Enabled = 1}), row);
    }
    EXPECT_EQ(AddHard({.Enabled = 1}), -1);
}

TEST_F(RegistrarsTest, CountsMonthsFromTheFirstYear) {
    AddHard({.Enabled = 1, .Year = 3, .Month = 2, .EndYear = 7, .EndMonth = 7});
    AddHard({.Enabled = 1, .Year = 1, .Month = 1, .EndYear = -1, .EndMonth = 5});
    // A month counts 4 and a year 48, both from 1: year 3, month 2 gives 2 * 48 + 1 * 4 = 100, and
    // year 7, month 7 gives 288 + 24 = 312. An end year of -1 means no end, whatever the month.
    EXPECT_EQ(HardYoteiDay[0], 100);
    EXPECT_EQ(HardEndDay[0], 312);
    EXPECT_EQ(HardYoteiDay[1], 0);
    EXPECT_EQ(HardEndDay[1], -1);
}

TEST_F(RegistrarsTest, LeavesAFullTableAlone) {
    const int32_t capacity = HousinHiyou.Length;
    for (int32_t row = 0; row < capacity; ++row) {
        AddHousin({u"方針", row, u""});
    }
    // The row too many is refused before it is counted.
    EXPECT_THROW(AddHousin({u"多すぎる", 99, u""}), pelta::IndexOutOfRangeException);
    EXPECT_EQ(HousinMax, capacity);
}

} // namespace
} // namespace game
