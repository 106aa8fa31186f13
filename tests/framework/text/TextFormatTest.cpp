/*
 * Checks how a format of font, x, y and anchor, separated by commas, changes the values that a
 * caller hands to its getters.
 */
#include "framework/text/TextFormat.h"

#include <gtest/gtest.h>

namespace pelta {
namespace {

TEST(TextFormatTest, MovesAndResizes) {
    struct Case {
        StringView format;
        int32_t font;
        float x, y;     // of (100, 100)
        int32_t anchor; // of 17
    };
    // A plain number replaces the value, a sign adds to it, and * or / scales it: *1.5 makes 150
    // of 100, /4 makes 25. An empty field changes nothing, and a font that isn't given is -1.
    const Case cases[] = {
        {u"", -1, 100, 100, 17},
        {u"10,,+2", 10, 100, 102, 17},
        {u",-20", -1, 80, 100, 17},
        {u", 5, *1.5,2,9", -1, 5, 150, 18},
        {u",/4,+2.55,64", -1, 25, 102.5, 65},
        // What can't be read changes nothing.
        {u"x,+y,/0,z", -1, 100, 100, 17},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(ToUtf8(c.format));
        TextFormat format = TextFormat::Create(c.format);
        EXPECT_EQ(format.GetFont(), c.font);
        EXPECT_FLOAT_EQ(format.GetX(100), c.x);
        EXPECT_FLOAT_EQ(format.GetY(100), c.y);
        EXPECT_EQ(format.GetAnchor(17), c.anchor);
    }
}

} // namespace
} // namespace pelta
