/*
 * Pins the codecs' stored forms with exact bytes, then checks that round trips give the data back
 * and that damaged input ends in a known exception or in bounded output. Exact bytes matter
 * because a round trip would still pass if both directions changed together. The random data comes
 * from generators with fixed seeds, so a failure repeats on the next run. The encryption key is
 * static state that outlives a test.
 */
#include <gtest/gtest.h>

#include <random>

#include "framework/core/Exception.h"
#include "framework/storage/CRC64.h"
#include "framework/storage/Compressor.h"
#include "framework/storage/Encrypter.h"
#include "tests/shared/Hex.h"

namespace pelta {
namespace {

Bytes Ascii(std::string_view text) {
    return Bytes(text.begin(), text.end());
}

TEST(CRC64, GoesOnWhereItEnded) {
    const Bytes data{1, 2, 3, 0xFF, 5};
    // Update takes and returns the bare running state: the caller starts it at FFFFFFFF and
    // inverts the low 32 bits at the end. GetValue does both itself, so two bytes and then three
    // must match its result for all five.
    const int64_t begun = CRC64::Update(0xFFFFFFFF, data, 2);
    EXPECT_EQ(CRC64::Update(begun, std::span(data).subspan(2), 3) ^ 0xFFFFFFFF, CRC64::GetValue(data));
}

TEST(CRC64, HasItsOwnValues) {
    EXPECT_EQ(CRC64::GetValue({}), 0);
    EXPECT_EQ(CRC64::GetValue(Ascii("abc")), 0x359A67D0);
    // The checksum by its definition, bit by bit.
    Bytes data(10000);
    std::generate(data.begin(), data.end(), std::mt19937(1));
    uint32_t crc = 0xFFFFFFFF;
    for (uint8_t byte : data) {
        uint32_t row = (crc ^ byte) & 0xFF;
        for (int bit = 0; bit < 8; bit++) {
            // The polynomial goes in when the low bit is clear. The usual CRC-32 does it when the
            // bit is set, so a library's CRC-32 can't stand in here: it gives 352441C2 for "abc".
            row = row & 1 ? row >> 1 : row >> 1 ^ 0xEDB88320;
        }
        crc = row ^ crc >> 8;
    }
    EXPECT_EQ(CRC64::GetValue(data), int64_t(~crc));
}

TEST(Compressor, HasItsOwnForm) {
    const std::pair<const char*, const char*> Cases[] = {
        {"abc", "00 00 00 24 14 73 CC B0 08"},
        {"aaaa", "00 00 00 18 86 19 06"},
        // Bytes that are as frequent as each other, or as a pair of others: other trees would be as short.
        {"aab", "00 00 00 17 86 29 46"},
        {"abcdd", "00 00 00 34 28 E6 98 61 92 09 0E"},
    };
    for (const auto& [data, compressed] : Cases) {
        EXPECT_EQ(ToHex(Compressor::Compress(Ascii(data))), compressed) << data;
    }
    // Empty data has no length in front either, and Expand has to take that back without an error.
    EXPECT_TRUE(Compressor::Compress({}).empty());
    EXPECT_TRUE(Compressor::Expand({}).empty());
}

TEST(Compressor, BringsBackAnyBytes) {
    std::mt19937 random(1);
    for (int round = 0; round < 200; round++) {
        // Few values, many, and such weights that the codes get long.
        uint32_t values = 1 + random() % 256;
        Bytes data(1 + random() % 3000);
        for (uint8_t& byte : data) {
            // Odd rounds draw evenly from up to 256 values. Even rounds count trailing zero bits,
            // so 0 comes half the time, 8 a quarter, 16 an eighth. The set top bit keeps the count
            // at 31 or less, and 31 * 8 = 248 still fits a byte.
            byte = uint8_t(round % 2 ? random() % values : std::countr_zero(random() | 1u << 31) * 8);
        }
        EXPECT_EQ(Compressor::Expand(Compressor::Compress(data)), data);
    }
    // The rarest byte of this has a code of 24 bits.
    Bytes fibonacci;
    // Value 0 comes once, then 1, 2, 3, 5 times and so on. With such weights each merge joins the
    // next value to the tree so far, which makes the tree as deep as it can be.
    for (size_t value = 0, a = 1, b = 1; value < 25; value++, b += std::exchange(a, b)) {
        fibonacci.insert(fibonacci.end(), a, uint8_t(value));
    }
    EXPECT_EQ(Compressor::Expand(Compressor::Compress(fibonacci)), fibonacci);
}

// Bundles come from other devices and from the server.
TEST(Compressor, DamageIsAnErrorOrOtherData) {
    for (const char* data : {"00", "7F FF FF FF 00", "FF FF FF FF 00", "00 00 00 08 00", "00 00 00 09 03 00",
                             "00 00 00 10 00 00"}) {
        EXPECT_THROW(Compressor::Expand(FromHex(data)), IOException) << data;
    }
    EXPECT_THROW(Compressor::Expand(Bytes(100000, 0)), IOException); // a tree without an end
    Bytes whole = Compressor::Compress(Ascii("The quick brown fox jumps over the lazy dog."));
    std::mt19937 random(1);
    for (int round = 0; round < 20000; round++) {
        Bytes damaged = whole;
        // The first four bytes stay as they are, so the damage lands in what follows them. Up to
        // two bytes are also cut off the end.
        damaged[4 + random() % (damaged.size() - 4)] ^= uint8_t(1 << random() % 8);
        damaged.resize(damaged.size() - random() % 3);
        try {
            // A code has at least one bit, so n bytes can't expand to more than 8 * n. An
            // exception other than IOException fails the test.
            EXPECT_LE(Compressor::Expand(damaged).size(), damaged.size() * 8);
        } catch (const IOException&) {
        }
    }
}

TEST(Encrypter, RepeatsItsKey) {
    Bytes data(5);
    // Encode without a key argument takes the static key, so this needs a process in which nothing
    // has set one.
    Encrypter::Encode(data);
    EXPECT_EQ(ToHex(data), "00 00 00 00 00"); // no key yet
    Encrypter::Encode(data, Bytes{1, 2, 3});
    EXPECT_EQ(ToHex(data), "01 02 03 01 02");
    EXPECT_THROW(Encrypter::Encode(data, Bytes()), ArgumentException);

    Encrypter::SetEncryptionKey(Bytes{1});
    Encrypter::BackupKey();
    Encrypter::PushEncryptionKey(Bytes{2});
    Bytes one(1);
    // The byte becomes 0 ^ 2 = 2 under the pushed key. After both pops the key is 1 again, and 2 ^
    // 1 = 3.
    Encrypter::Encode(one);
    Encrypter::PopEncryptionKey();
    Encrypter::PopEncryptionKey();
    Encrypter::Encode(one);
    EXPECT_EQ(ToHex(one), "03");
}

TEST(Digests, AreTheUsualOnes) {
    EXPECT_EQ(MD5::GetValue(Ascii("abc")), u"900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(Base64::Encode(Ascii("abc")), u"YWJj");
    // Lengths 0 to 4 go through each kind of padding: none, two signs and one.
    for (std::string_view text : {"", "a", "ab", "abc", "abcd"}) {
        EXPECT_EQ(Base64::Decode(Base64::Encode(Ascii(text))), Ascii(text));
    }
    EXPECT_EQ(Base64::Decode(u"YW\r\nJj "), Ascii("abc"));
    // Decode answers with nullopt, not an exception, for a group that isn't full, a foreign
    // character, or padding in front, after a full group or three signs long.
    for (StringView text : {u"YWJ", u"YW!j", u"=YWJ", u"YWJj=", u"YWJj----", u"Y===", u"一"}) {
        EXPECT_EQ(Base64::Decode(text), std::nullopt) << ToUtf8(text);
    }
}

TEST(IntentUtil, PassesDataToOtherApplications) {
    for (std::string_view text : {"", "a", "id=5&from=8"}) {
        EXPECT_EQ(IntentUtil::UnpackReceivedData(IntentUtil::PackSendData(Ascii(text)).Get()), Ascii(text));
    }
    String pack = IntentUtil::PackSendData(Ascii("id=5")).Get();
    EXPECT_EQ(pack, u"x5MfXcJ8W8wVf0nxf9Nbr3jksg=="); // the others know no other key
    // The new character always differs from the old one and is still valid Base64, so the refusal
    // has to come from a check behind the decoding.
    pack[12] = pack[12] == u'A' ? u'B' : u'A';
    for (StringView received :
         {StringView(pack), StringView(), StringView(u"no pack"), StringView(u"YWJj")}) {
        EXPECT_THROW(IntentUtil::UnpackReceivedData(received), Exception);
    }
}

} // namespace
} // namespace pelta
