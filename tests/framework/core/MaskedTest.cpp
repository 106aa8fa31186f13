#include "framework/core/Masked.h"

#include <gtest/gtest.h>

#include <cstring>
#include <limits>

#include "framework/core/Exception.h"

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
    SecureInt copy = a;
    copy = 0;
    EXPECT_EQ(a, 5);
    XByte byte = 127;
    EXPECT_EQ(++byte, -128);
    a = std::numeric_limits<int32_t>::max();
    EXPECT_EQ(++a, std::numeric_limits<int32_t>::min());
    XDouble number = -1.5;
    EXPECT_EQ(number, -1.5);
}

// A cheater looks for the number in memory, and for what changes with it.
TEST(Masked, NeverStandsInMemoryAsItIs) {
    SecureInt number;
    std::set<std::string> patterns;
    for (int i = 0; i < 100; i++) {
        number = 123456789;
        std::string memory(reinterpret_cast<const char*>(&number), sizeof number);
        EXPECT_EQ(memory.find(std::string("\x15\xCD\x5B\x07", 4)), std::string::npos);
        patterns.insert(memory);
    }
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
}

} // namespace
} // namespace pelta
