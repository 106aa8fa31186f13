/*
 * Checks the text helpers: decoding and encoding, splitting and joining, filling in arguments,
 * strict number parsing and URL encoding, with the seeded random numbers at the end. Many cases
 * come in pairs that differ in one detail, such as a missing and an empty argument, to fix where
 * the line between them runs.
 */
#include <gtest/gtest.h>

#include "framework/core/InputStream.h"
#include "framework/core/JNumber.h"
#include "framework/core/JRandom.h"
#include "framework/core/JString.h"
#include "framework/core/StringUtil.h"
#include "framework/core/URLEncoder.h"

namespace pelta {
namespace {

using Strings = std::vector<String>;

TEST(JString, ReadsBothEncodings) {
    struct Case {
        Bytes bytes;
        String text;
    };
    // Bytes without a character give a 0 in the text: one for the pair F0 40, and one for a first
    // byte that has no second.
    const Case sjis[] = {
        {{0x82, 0xA0}, u"あ"},        {{0xB1}, u"ｱ"},
        {{0x81, 0x5F}, u"＼"},        {{0x81, 0x60}, u"～"},
        {{0x87, 0x40}, u"①"},         {{0xFA, 0x40}, u"ⅰ"},
        {{0x80}, String(1, 0)},       {{0xA0}, String(1, 0)},
        {{0xF0, 0x40}, String(1, 0)}, {{'a', 0x82}, String{u'a', 0}},
        {{0x1A, 0x7F}, u"\x1A\x7F"},
    };
    for (const Case& c : sjis) {
        EXPECT_EQ(JString::GetSJIS(c.bytes), c.text) << ToUtf8(c.text);
    }
    // The byte order mark is taken off, even when nothing follows it.
    EXPECT_EQ(JString::New(Bytes{0xEF, 0xBB, 0xBF}), u"");
    EXPECT_EQ(JString::New(Bytes{0xEF, 0xBB, 0xBF, 'a'}), u"a");
    EXPECT_EQ(JString::New(Bytes{0xE3, 0x81, 0x82}, u"UTF-8"), u"あ");
    // é has no place in Shift_JIS and becomes a question mark.
    EXPECT_EQ(StringEx::GetBytes(u"あｱ①ⅰ髙\x1A\x7Fé", u"Shift_JIS"),
              (Bytes{0x82, 0xA0, 0xB1, 0x87, 0x40, 0xFA, 0x40, 0xFB, 0xFC, 0x1A, 0x7F, '?'}));
}

// Saves of old versions hold Shift_JIS. What is valid UTF-8 is UTF-8, even where a name was cut in the middle
// of an emoji.
TEST(StringUtil, TellsTheEncodingByTheBytes) {
    // 0x82 can't begin a UTF-8 character, so the bytes are read as Shift_JIS.
    EXPECT_EQ(StringUtil::GetString(Bytes{0x82, 0xA0}), u"あ");
    EXPECT_EQ(StringUtil::GetString(Bytes{0xE3, 0x81, 0x82, 0xEF, 0xBF, 0xBD}), u"あ\uFFFD");
    EXPECT_EQ(StringUtil::GetString(Bytes{0xEF, 0xBB, 0xBF}), u"");
    EXPECT_EQ(StringUtil::GetString({}), u"");
}

TEST(StringUtil, SplitsAndJoins) {
    // Pieces are trimmed, and the empty one after the last comma counts. The true in the next case
    // drops it.
    EXPECT_EQ(StringUtil::Split(u" a , b,", u","), (Strings{u"a", u"b", u""}));
    EXPECT_EQ(StringUtil::Split(u"a,b,", u",", true), (Strings{u"a", u"b"}));
    EXPECT_EQ(StringUtil::Split(u" a ,b", u",", false, false, false), (Strings{u" a ", u"b"}));
    // An escaped comma belongs to the text. The doubled backslash becomes one and leaves the comma
    // behind it as a separator.
    EXPECT_EQ(StringUtil::Split(u"a\\,b\\\\,c", u",", true, false, true), (Strings{u"a,b\\", u"c"}));
    EXPECT_EQ(StringUtil::Split(u"", u","), Strings());
    // An unknown escape vanishes together with its letter, and so does a lone backslash at the
    // end.
    EXPECT_EQ(StringUtil::Escape(u"a\\qb\\tc\\"), u"ab\tc");
    EXPECT_THROW(StringUtil::Split(u"abc", u""), ArgumentException);
    EXPECT_THROW(StringUtil::Replace(u"abc", u"", u"x"), ArgumentException);
}

TEST(StringUtil, FillsInArgumentsAndPads) {
    EXPECT_EQ(StringUtil::Replace(u"<0>と<1>", u"a\tb"), u"aとb");
    // Arguments are parted by tabs. A place without one stays as it is, whereas the empty argument
    // between two tabs below fills its place with nothing.
    EXPECT_EQ(StringUtil::Replace(u"<0>と<1>", u"a"), u"aと<1>");
    EXPECT_EQ(StringUtil::Replace(u"<1>と<2>", u"a\t\tb"), u"とb");
    EXPECT_EQ(StringUtil::Replace(u"<0>", u""), u"<0>");
    // Inserted text isn't searched again, so the <1> that comes in as an argument stays. <01>
    // isn't a place for one.
    EXPECT_EQ(StringUtil::Replace(u"<<1><0>2<01>", u"<1>\tb"), u"<b<1>2<01>"); // a company can be called so
    // A name from right to left stays a piece of its own, and so does whatever stands among such letters.
    EXPECT_EQ(StringUtil::Replace(u"<0>: <1>", u"שלום\t10"), u"\u2068שלום\u2069: 10");
    EXPECT_EQ(StringUtil::Replace(u"قائمة <0>", u"Pico 2"), u"قائمة \u2068Pico 2\u2069");
    // Direction marks inside an argument mustn't reach beyond it. The override and the stray
    // closing mark are removed, and the opened U+2067 gets its own end before the outer one.
    EXPECT_EQ(StringUtil::Replace(u"<0> 10", u"a\u202Eb\u2069c\u2067d"), u"\u2068abc\u2067d\u2069\u2069 10");
    // The search goes on behind what was inserted. Otherwise the new letters would be replaced
    // without end.
    EXPECT_EQ(StringUtil::Replace(u"aaa", u"a", u"aa"), u"aaaaaa");
    EXPECT_EQ(StringUtil::Format(12, 5), u"   12");
    EXPECT_EQ(StringUtil::Format(12, 5, u' ', true), u"12   ");
    EXPECT_EQ(StringUtil::Format(12, 1), u"12");
    EXPECT_EQ(StringUtil::FormatString(u"ア", 4), u" ア") << "a full-width character takes three";
    // The letter takes three of the five, and one full-width space covers the two that are left.
    EXPECT_EQ(StringUtil::FormatString(u"ア", 5, u'\u3000'), u"\u3000ア");
    EXPECT_EQ(StringUtil::ToWideString(u"A 1"), u"Ａ １");
    ByteArrayInputStream lines(Bytes{'a', '\r', '\n', '\n', 'b', '\n'});
    // Lines end at the line feed alone, so the carriage return stays, and the last line feed is
    // followed by an empty line.
    EXPECT_EQ(StringUtil::LoadStringArray(lines), (Strings{u"a\r", u"", u"b", u""}));
}

// True when the call compiles, which lets a forbidden type be tested without breaking the build.
template <class T>
concept IsShown = requires(String out, T value) {
    AppendText(out, value);
};
static_assert(IsShown<char16_t> && IsShown<uint8_t> && !IsShown<float> && !IsShown<bool>);

TEST(StringUtil, JoinsListsInLists) {
    const std::vector<Strings> rows{{u"a", u"b"}, {}, {u"c"}};
    // An empty row adds no separator of its own.
    EXPECT_EQ(StringUtil::Join(u",", rows), u"a,b,c");
    String out = u"x";
    // out already holds text, so a separator goes before the first number too.
    StringUtil::Join(out, u",", std::vector<int32_t>{1, 2});
    EXPECT_EQ(out, u"x,1,2");
}

TEST(StringEx, ChecksItsPositions) {
    EXPECT_EQ(StringEx::SubstringJ(u"hello", 1, 3), u"el");
    EXPECT_TRUE(StringEx::StartsWith(u"abc", u"bc", 1));
    // A prefix longer than the rest is a plain no, not an error.
    EXPECT_FALSE(StringEx::StartsWith(u"abc", u"bcd", 1));
    EXPECT_TRUE(StringEx::EqualsIgnoreCase(u"ABC", u"abc"));
    EXPECT_TRUE(JCharacter::IsDigit(u'０'));
    EXPECT_ANY_THROW(StringEx::CharAt(u"abc", 3));
    EXPECT_ANY_THROW(StringEx::SubstringJ(u"abc", 2, 5));
}

TEST(Numbers, AreReadStrictly) {
    EXPECT_EQ(JInteger::ParseInt(u" 42 "), 42);
    EXPECT_EQ(JInteger::ParseInt(u"+7"), 7);
    EXPECT_EQ(JInteger::ParseInt(u"ff", 16), 255);
    // In base 16 the digits are the bit pattern, so eight Fs are -1 and a byte of 80 is -128. A
    // minus sign is therefore refused below.
    EXPECT_EQ(JInteger::ParseInt(u"FFFFFFFF", 16), -1);
    EXPECT_EQ(JByte::ParseByte(u"80", 16), -128);
    // Doubles accept separators between thousands and a minus at the end. Whole numbers refuse the
    // separators.
    EXPECT_EQ(JDouble::ParseDouble(u"1,234.5"), 1234.5);
    EXPECT_EQ(JDouble::ParseDouble(u"12-"), -12);
    for (StringView bad : {u"1,000", u"1.5", u"", u"-", u"１x"}) {
        EXPECT_THROW(JInteger::ParseInt(bad), FormatException) << ToUtf8(bad);
    }
    EXPECT_THROW(JInteger::ParseInt(u"-1", 16), FormatException);
    EXPECT_THROW(JDouble::ParseDouble(u"1e3"), FormatException);
    EXPECT_THROW(JInteger::ParseInt(u"2147483648"), OverflowException);
    EXPECT_EQ(JInteger::ToString(-255, 16), u"-ff");
    // The lowest number has no positive counterpart in 32 bits, so simply negating it wouldn't
    // work.
    EXPECT_EQ(JInteger::ToString(JInteger::MIN_VALUE, 16), u"-80000000");
    // Gives the bit pattern, where ToString above writes a sign and the amount.
    EXPECT_EQ(JInteger::ToHexString(-1), u"ffffffff");
    EXPECT_EQ(JInteger::ToBinaryString(5), u"101");
}

TEST(URLEncoder, GivesBackEveryText) {
    // Letters and digits are encoded as well. The dot, hyphen, underscore and star stay, and a
    // space becomes a plus.
    EXPECT_EQ(URLEncoder::Encode(u"a b.c"), u"%61+%62.%63");
    EXPECT_EQ(URLEncoder::Encode(u"A-Z_0*9"), u"%41-%5A_%30*%39");
    EXPECT_EQ(URLDecoder::Decode(u"%e3%81%82+x"), u"あ x");
    // The last text begins with a byte order mark, which has to survive here although JString::New
    // drops one.
    for (StringView text : {u"", u"あ いう&=%+", u"emoji 🎮!", u"\uFEFFmark"}) {
        EXPECT_EQ(URLDecoder::Decode(URLEncoder::Encode(text)), text) << ToUtf8(text);
    }
    for (StringView bad : {u"100%", u"%zz", u"%1"}) {
        EXPECT_THROW(URLDecoder::Decode(bad), FormatException) << ToUtf8(bad);
    }
}

TEST(JRandom, RepeatsASeed) {
    // The low 32 bits of the seed decide, so a and b give the same numbers.
    JRandom a(7), b((int64_t(1) << 32) + 7), c(8);
    bool differs = false;
    for (int i = 0; i < 20; i++) {
        int32_t number = a.NextInt();
        EXPECT_EQ(number, b.NextInt());
        // One difference is enough, since two seeds may share a number by chance.
        differs = differs || number != c.NextInt();
        // The sign of the bound is ignored: -3 gives 0 to 2. A bound of 0 below must not fail.
        int32_t bounded = c.NextInt(-3);
        EXPECT_TRUE(bounded >= 0 && bounded < 3);
        c.NextInt(0);
    }
    EXPECT_TRUE(differs);
}

} // namespace
} // namespace pelta
