/*
 * Covers the lines of a set's lists: PlaceEntries gives each line its number, and ResourceEntry
 * and ImageOptions split a line into a file name and its options.
 */
#include "framework/resources/ResourceEntry.h"

#include <gtest/gtest.h>

#include "framework/core/Exception.h"

namespace pelta {
namespace {

TEST(ResourceEntryTest, LinesWithoutAnIndexFillTheFreeNumbers) {
    using Lines = std::vector<String>;
    EXPECT_EQ(PlaceEntries({u" 5\ta.png,bin\r", u"b.png", u"", u"c.png"}),
              (Lines{u"b.png", u"", u"c.png", u"", u"", u"a.png,bin"}));
    // Written numbers are placed first, and the later of two equal ones wins, so e replaces c at
    // 2. The lines a and d then fill 1 and 3.
    EXPECT_EQ(PlaceEntries({u"a", u"0\tb", u"2\tc", u"d", u"2\te"}), (Lines{u"b", u"a", u"e", u"d"}));
    EXPECT_EQ(PlaceEntries({}), Lines());
    for (const char16_t* bad : {u"x\ta", u"65536\ta", u"-2\ta", u"99999999999\ta"}) {
        EXPECT_THROW(PlaceEntries({bad}), Exception) << ToUtf8(bad);
    }
}

TEST(ResourceEntryTest, OptionsOfPictures) {
    // Case and blanks around an option don't matter, the folder is cut off but remembered as
    // elsewhere, and the unknown "odd" is ignored. A known option with a bad value throws, as
    // shown below.
    ResourceEntry entry(u"..\\other/pic.png, BIN,tri,565,Red.PAL,q-3,@,640x480,e320x240,odd");
    EXPECT_EQ(entry.file, u"pic.png");
    EXPECT_TRUE(entry.elsewhere);
    ImageOptions options(entry, false);
    EXPECT_TRUE(options.bin);
    EXPECT_EQ(options.filter, ImageFilter::Trilinear);
    EXPECT_EQ(options.format, ImageFormat::RGB565);
    EXPECT_EQ(options.palette, u"Red.PAL");
    EXPECT_EQ(options.renderQueue, -3);
    EXPECT_EQ(options.atlas, 0);
    EXPECT_EQ(options.width, 640);
    EXPECT_EQ(ImageOptions(entry, true).width, 320);
    for (const char16_t* bad : {u"a,@256", u"a,@-2", u"a,q+", u"a,12x", u"a,99999999999x1"}) {
        EXPECT_THROW(ImageOptions(ResourceEntry(bad), false), Exception) << ToUtf8(bad);
    }
}

} // namespace
} // namespace pelta
