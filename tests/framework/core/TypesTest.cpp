/*
 * Checks the core helpers where plain C++ would be undefined or silent: table bounds, integer
 * edges, conversions from floating point, null pointers, damaged UTF-8 and exception names.
 */
#include "framework/core/Types.h"

#include <gtest/gtest.h>

#include "framework/core/ClassName.h"

namespace pelta {
namespace {

TEST(Types, ABadStepIsAnErrorNotAFault) {
    Table<int, 3, 2> table;
    table[2][1] = 5;
    EXPECT_EQ(table[2][1], 5);
    EXPECT_THROW(table[3], IndexOutOfRangeException);
    EXPECT_THROW(table[0][-1], IndexOutOfRangeException);
    EXPECT_THROW(Div(1, 0), DivideByZeroException);
    // The true quotient, 2147483648, doesn't fit into 32 bits and would be undefined in C++; Div
    // has to wrap.
    EXPECT_EQ(Div(INT32_MIN, -1), INT32_MIN);
    EXPECT_EQ(Mod(INT32_MIN, -1), 0);
    EXPECT_EQ(ToInt(1e20f), INT32_MAX);
    EXPECT_EQ(ToInt(-2147483648.0), INT32_MIN);
    EXPECT_EQ(ToInt(NAN), 0);
    EXPECT_THROW(Deref(std::unique_ptr<int>()), NullReferenceException);
}

TEST(Text, CrossesUtf8) {
    EXPECT_EQ(ToUtf8(u"ゲーム😀"), "ゲーム😀");
    EXPECT_EQ(ToUtf16("ゲーム😀"), u"ゲーム😀");
    // Split because \xFF would otherwise swallow the b as another hex digit. The cut-off E3 82
    // gives two replacement characters.
    EXPECT_EQ(ToUtf16("a\xFF"
                      "b\xE3\x82"),
              u"a\uFFFDb\uFFFD\uFFFD");
    EXPECT_FALSE(IsValidUtf8("\xC0\x80"));
    EXPECT_TRUE(IsValidUtf8("\xEF\xBF\xBD"));
    EXPECT_EQ(Text(u"第", -3, u'週', INT64_MIN), u"第-3週-9223372036854775808");
}

TEST(Exception, NamesItsClass) {
    EndOfStreamException error(u"x");
    const std::exception& base = error;
    EXPECT_EQ(ErrorText(base), u"EndOfStreamException: x");
}

} // namespace
} // namespace pelta
