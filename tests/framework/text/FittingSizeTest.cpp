/*
 * Checks that the largest size from 12 down to 5 is chosen at which a text fits, and that asking
 * again measures nothing. Four characters take 32 at 8 and 36 at 9, so a room of 35 gives 8.
 */
#include "framework/text/FittingSize.h"

#include <gtest/gtest.h>

#include "framework/graphics/Font.h"
#include "tests/framework/text/Paper.h"

namespace pelta {
namespace {

int32_t measured = 0;

int32_t WidthOf(const Font& font, StringView text) {
    measured++;
    return font.GetSize() * int32_t(text.size());
}

TEST(FittingSize, IsMeasuredOnceForEachRoom) {
    Paper paper;
    Speak(u"ja-JP");
    for (auto [room, size] : {std::pair(35, 8), std::pair(100, 12), std::pair(1, 5)}) {
        for (int32_t draw = 0; draw < 2; draw++) {
            measured = 0;
            EXPECT_EQ(FittingSize(Font(), u"会社の名", 12, 5, float(room), WidthOf), size);
            EXPECT_EQ(measured > 0, draw == 0);
        }
    }
}

} // namespace
} // namespace pelta
