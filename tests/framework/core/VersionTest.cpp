/*
 * Checks that a VersionCode stands for the version of the innermost open reader and falls back to
 * the one before when that reader is destroyed.
 */
#include <gtest/gtest.h>

#include "framework/core/Exception.h"
#include "framework/core/VersionCode.h"

namespace pelta {
namespace {

TEST(VersionCode, TellsTheVersionOfWhatIsBeingRead) {
    VersionCode code(3);
    EXPECT_EQ(code.OpenWrite().ToByteArray(), (Bytes{0, 0, 0, 3}));
    {
        auto outer = code.OpenRead({0, 0, 0, 1, 7});
        EXPECT_EQ(outer->Read(), 7);
        {
            auto inner = code.OpenRead({0, 0, 0, 2});
            EXPECT_EQ(code, 2);
        }
        EXPECT_EQ(code, 1);
        EXPECT_EQ(code.OpenWrite().ToByteArray(), (Bytes{0, 0, 0, 1}))
            << "written anew while the old one is read";
    }
    EXPECT_EQ(code, 3);
    EXPECT_THROW(code.OpenRead({0, 0, 0, 4}), Exception);
    // Two bytes can't hold the four-byte number; a failed opening must leave 3 in place.
    EXPECT_ANY_THROW(code.OpenRead({0, 0}));
    EXPECT_EQ(code, 3);
}

} // namespace
} // namespace pelta
