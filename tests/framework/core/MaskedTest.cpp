/*
 * Checks that the masked types can stand in for plain numbers, texts and byte arrays while their
 * memory doesn't show the value. Arithmetic, conversions and lists are compared with what the
 * plain types would give, and one test looks at the raw bytes of an object.
 */
#include "framework/core/Masked.h"

#include <gtest/gtest.h>

#include <cstring>
#include <limits>

#include "framework/core/BitUtil.h"
#include "framework/core/Exception.h"
#include "framework/core/JMath.h"

namespace pelta {
namespace {

TEST(Masked, ReadsAndWritesLikeANumber) {
    SecureInt a;
    a = a + 1;
    a += 4;
    a--;
    EXPECT_EQ(a, 4);
    EXPECT_EQ(a++, 4);
    EXPECT_EQ(a * 2, 10);
    EXPECT_EQ(JMath::Max(a, 4), 5);
    EXPECT_EQ(BitUtil::On(a, 2), 7);
    SecureInt copy = a;
    copy = 0;
    EXPECT_EQ(a, 5);
    // Stepping past the top wraps at the width of the type: 127 becomes -128 in eight bits.
    XByte byte = 127;
    EXPECT_EQ(++byte, -128);
    a = std::numeric_limits<int32_t>::max();
    EXPECT_EQ(++a, std::numeric_limits<int32_t>::min());
    XDouble number = -1.5;
    EXPECT_EQ(number, -1.5);
    number = XFloat(2.5f);
    EXPECT_EQ(number, 2.5);
    number = XInt(7);
    const XLong longer = XInt(-7);
    EXPECT_EQ(longer + number, 0);
    const XFloat half = 0.5f;
    const double wider = half;
    EXPECT_EQ(half + wider, 1);
    EXPECT_TRUE(half ? true : false) << "it isn't 0";
}

TEST(Masked, TurnsFractionsIntoTheNearestWholeNumbers) {
    EXPECT_EQ(XInt(XDouble(1e20)), INT32_MAX);
    XInt number;
    number = XFloat(3e9f);
    EXPECT_EQ(number, INT32_MAX);
    EXPECT_EQ(XInt(XFloat(NAN)), 0);
    // The short is cut from the clamped 32-bit number: 0x7FFFFFFF keeps its low half 0xFFFF, which
    // is -1.
    EXPECT_EQ(XShort(XDouble(1e20)), -1);
    EXPECT_EQ(int64_t(XDouble(-1e20)), INT64_MIN);
    static_assert(!std::is_convertible_v<XDouble, XInt>, "not by itself");
}

TEST(Masked, StandsInTextsAndListsAsItsValue) {
    // A masked byte is written as a number, not as a character.
    EXPECT_EQ(Text(SecureInt(65), u'/', XByte(-1)), u"65/-1");
    const std::vector<std::vector<int32_t>> plain{{1, 2}, {}, {3}};
    // The inner call masks the rows and the outer one unmasks them, with the empty row kept.
    EXPECT_EQ(XInt::ToArray(XInt::ToArray(plain)), plain);
    const String text = u"b";
    EXPECT_TRUE(XString(u"b") == text && text != XString(u"a"));
    EXPECT_EQ(u"a" + XString(text) + text, u"abb");
}

// A cheater looks for the number in memory, and for what changes with it.
TEST(Masked, NeverStandsInMemoryAsItIs) {
    SecureInt number;
    std::set<std::string> patterns;
    for (int i = 0; i < 100; i++) {
        // The same value is written each time, so a differing pattern comes from the masking
        // alone.
        number = 123456789;
        std::string memory(reinterpret_cast<const char*>(&number), sizeof number);
        // These are the bytes of 123456789, 0x075BCD15, with the lowest first.
        EXPECT_EQ(memory.find(std::string("\x15\xCD\x5B\x07", 4)), std::string::npos);
        patterns.insert(memory);
    }
    // A few chance repeats among the 100 patterns are allowed.
    EXPECT_GT(patterns.size(), 90u);
}

TEST(Masked, HoldsTexts) {
    SecureString text = u"abc";
    EXPECT_EQ(text, u"abc");
    EXPECT_EQ(text.CharAt(1), u'b');
    EXPECT_EQ(text.Length(), 3);
    EXPECT_THROW(text.CharAt(3), IndexOutOfRangeException);
    SecureByteArray bytes(Bytes{1, 2});
    EXPECT_EQ(bytes.Get(), (Bytes{1, 2}));
    // Source and target are the same array, so the second byte becomes a copy of the first. A
    // length of 2 would end at 3, past the array.
    SecureByteArray::Arraycopy(bytes, 0, bytes, 1, 1);
    EXPECT_EQ(bytes.Get(), (Bytes{1, 1}));
    EXPECT_THROW(SecureByteArray::Arraycopy(bytes, 0, bytes, 1, 2), IndexOutOfRangeException);
}

} // namespace
} // namespace pelta
