/*
 * Checks that a VersionCode names the version of the innermost block being read, and its own
 * version, here 3, while no block is open. OpenRead takes four bytes, highest first, as the
 * block's version, and the end of the stream takes that version off again.
 */
#include <gtest/gtest.h>

#include "framework/core/Exception.h"
#include "framework/storage/JarInflater.h"
#include "framework/storage/VersionCode.h"
#include "package/tool/Archive.h"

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
    // A version above the code's own and a header of two bytes are both refused, and neither may
    // leave a version behind.
    EXPECT_THROW(code.OpenRead({0, 0, 0, 4}), Exception);
    EXPECT_ANY_THROW(code.OpenRead({0, 0}));
    EXPECT_EQ(code, 3);
}

TEST(VersionCode, EndsOneBlockAtATime) {
    VersionCode code(3);
    code.Pop(); // there is none
    EXPECT_EQ(code.Push(1).Push(2), 2);
    const JarInflater jar(package::PackArchive({{"block", {0, 0, 0, 0, 7}}}));
    EXPECT_EQ(code.OpenRead(jar, u"missing"), nullptr);
    {
        auto block = code.OpenRead(jar, u"block");
        EXPECT_EQ(code, 0);
        EXPECT_EQ(block->Read(), 7);
    }
    EXPECT_EQ(code, 2);
    {
        auto block = code.OpenRead(jar, u"block");
        // Takes off 0, 2 and 1, so the stream's own end finds nothing left to take and 3 still
        // stands.
        for (int open = 3; open > 0; --open) {
            code.Pop();
        }
    }
    EXPECT_EQ(code, 3);
}

} // namespace
} // namespace pelta
