/*
 * Checks the points for unlocked trophies, which are kept in static state that the calls of a test
 * build on, and the limits of the numbers given to it.
 */
#include "framework/app/Trophy.h"

#include <gtest/gtest.h>

#include "framework/core/Exception.h"

namespace pelta {
namespace {

TEST(Trophy, AddsUpWhatIsUnlocked) {
    EXPECT_FALSE(Trophy::IsUnlock(1)) << "without a table";
    Trophy::Unlock(1, true);
    Trophy::SetData(3);
    Trophy::GetData()[2].Load(u"2\t2\t1\t金\t説明");
    Trophy::Unlock(0, true);
    Trophy::Unlock(2, true);
    // 18 for trophy 2 and 3 for trophy 0. What was unlocked before there was a table adds nothing.
    EXPECT_EQ(Trophy::GetUnlockPoint(), 21);
    EXPECT_EQ(Trophy::GetUnlockPoint(1), 0);
    // Three numbers are too few, so the old points stay.
    Trophy::SetPoints(std::array{1, 2, 3});
    EXPECT_EQ(Trophy::GetUnlockPoint(2), 18) << "a grade was missing";
    Trophy::Lock(2);
    EXPECT_EQ(Trophy::GetUnlockPoint(), 3);
}

TEST(Trophy, ChecksItsNumbers) {
    Trophy::SetData(3);
    EXPECT_THROW(Trophy::Unlock(3, false), IndexOutOfRangeException);
    EXPECT_THROW(Trophy::GetData()[0].Load(u"0\t4\t0\tt\te"), IndexOutOfRangeException);
    Trophy::StartAchievementSystem(std::vector<String>(120, u"id"));
    EXPECT_EQ(Trophy::GetAchievementId(119), u"id");
    EXPECT_EQ(Trophy::GetAchievementId(120), std::nullopt);
}

} // namespace
} // namespace pelta
