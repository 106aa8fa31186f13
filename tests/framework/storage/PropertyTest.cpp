/*
 * Checks how nested records of five lists are written, loaded over defaults and refused when
 * damaged. Sample supplies a record with something in each list, and its bytes are the starting
 * point for the loading and damage tests. Loading works on the record as it stands, so what it
 * held before decides what remains afterwards.
 */
#include "framework/storage/Property.h"

#include <gtest/gtest.h>

#include <random>

#include "framework/core/EOFException.h"
#include "framework/core/StreamUtil.h"
#include "tests/shared/Allocated.h"
#include "tests/shared/Hex.h"

namespace pelta {
namespace {

// Has the awkward cases in it: a nested record, a negative number, a character of two UTF-8 bytes,
// and a missing block beside a present one.
Property Sample() {
    Property inner;
    inner.ints = {7};
    Property record;
    record.pros = {inner};
    record.ints = {1, -1};
    record.lngs = {2};
    record.strs = {u"é"};
    record.bins = {Bytes{0xAB}, std::nullopt};
    return record;
}

TEST(Property, HasOneStoredForm) {
    EXPECT_EQ(ToHex(Property().ToByteArray()),
              "00 00 00 05 00 00 00 00 00 00 00 00 00 00 00 01 00 00 00 00 00 00 00 02 "
              "00 00 00 00 00 00 00 03 00 00 00 00 00 00 00 04 00 00 00 00");
    std::string inner =
        "00 00 00 05 00 00 00 00 00 00 00 00 00 00 00 01 00 00 00 01 00 00 00 07 00 00 00 02 00 00 00 00 "
        "00 00 00 03 00 00 00 00 00 00 00 04 00 00 00 00";
    // After the number of lists, each list has its type, its count and its elements. The nested
    // record is preceded by its length: 4 + 5 * 8 + 4 = 48, or 30 in hex. A missing block is
    // stored as the length -1.
    EXPECT_EQ(ToHex(Sample().ToByteArray()), "00 00 00 05 00 00 00 00 00 00 00 01 00 00 00 30 " + inner +
                                                 " 00 00 00 01 00 00 00 02 00 00 00 01 FF FF FF FF"
                                                 " 00 00 00 02 00 00 00 01 00 00 00 00 00 00 00 02"
                                                 " 00 00 00 03 00 00 00 01 00 00 00 02 C3 A9"
                                                 " 00 00 00 04 00 00 00 02 00 00 00 01 AB FF FF FF FF");
    SecureProperty secure;
    secure.Load(Sample().ToByteArray());
    // Masking in memory must not reach the stored bytes: both kinds of record read and write the
    // same form.
    EXPECT_EQ(secure.ToByteArray(), Sample().ToByteArray());
    Property plain = secure.Convert<int32_t, int64_t, String>();
    EXPECT_EQ(plain.ToByteArray(), Sample().ToByteArray());
    EXPECT_EQ(plain.bins[1], std::nullopt);
}

TEST(Property, LoadsOntoATemplate) {
    Property inner;
    inner.ints = {0, 50};
    Property record;
    record.pros = {inner};
    record.ints = {0};               // one more is stored
    record.strs = {u"", u"default"}; // one less is
    Property copy = record;
    // A list that has elements keeps its size: 7 replaces the 0 while 50 stays, and the stored -1
    // is dropped. The empty lngs has no size to keep and takes what is stored.
    record.Load(Sample().ToByteArray());
    EXPECT_EQ(record.pros[0].ints[0], 7);
    EXPECT_EQ(record.pros[0].ints[1], 50);
    EXPECT_EQ(record.ints.size(), 1);
    EXPECT_EQ(record.strs[0], u"é");
    EXPECT_EQ(record.strs[1], u"default");
    EXPECT_EQ(record.lngs[0], 2);
    // The copy was made before loading, so its nested record must not have changed along with the
    // other.
    EXPECT_EQ(copy.pros[0].ints[0], 0);
    EXPECT_THROW(record.ints[1], IndexOutOfRangeException);
}

// Records that were made from one default must not share their numbers.
TEST(Property, CopiesHaveTheirOwnMaskedNumbers) {
    SecureProperty inner;
    inner.ints = {0};
    SecureProperty record;
    // The same record goes in twice, so a shared number would show both in its neighbour and in
    // the record that was copied.
    record.pros = {inner, inner};
    SecureProperty filled = record;
    filled.pros[0].ints[0] = 5;
    EXPECT_EQ(filled.pros[1].ints[0], 0);
    EXPECT_EQ(record.pros[0].ints[0], 0);
}

TEST(Property, DamageIsAnError) {
    Bytes whole = Sample().ToByteArray();
    for (size_t length = 0; length < whole.size(); length++) {
        EXPECT_THROW(Property().Load(std::span(whole).first(length)), IOException) << length;
    }
    // The last list takes 4 + 4 + (4 + 1) + 4 = 17 bytes. Load refuses data that ends here, but
    // Load_iOS_OLD accepts it although the count still says five.
    Bytes ended(whole.begin(), whole.end() - 17); // before the last list
    ByteArrayInputStream stream(ended);
    Property old;
    old.Load_iOS_OLD(stream);
    EXPECT_EQ(old.strs[0], u"é");

    // One list of type 3 with one element of length -1. Blocks can be missing, texts can't.
    EXPECT_THROW(Property().Load(FromHex("00 00 00 01 00 00 00 03 00 00 00 01 FF FF FF FF")),
                 NullReferenceException); // a missing text

    Property deep;
    // The bytes are well formed, just nested a hundred deep. Load has to stop at some depth with
    // an IOException.
    for (int i = 0; i < 100; i++) {
        Property outer;
        outer.pros = {deep};
        deep = outer;
    }
    EXPECT_THROW(Property().Load(deep.ToByteArray()), IOException);

    std::mt19937 random(1);
    for (int round = 0; round < 20000; round++) {
        Bytes damaged = whole;
        damaged[random() % damaged.size()] = uint8_t(random());
        damaged[random() % damaged.size()] = uint8_t(random());
        try {
            // Some changes still give a readable record, so success is fine too. What must not
            // come out is an exception that isn't an Exception.
            Property().Load(damaged);
        } catch (const Exception&) {
        }
    }
}

// Data can come back to one record again and again, which mustn't be copied each time.
TEST(Property, RepeatedListsDontHoldUpTheGame) {
    constexpr int32_t Times = 10000;
    Property large;
    large.bins = {Bytes(1'000'000)};
    ByteArrayOutputStream data;
    StreamUtil::WriteInt(data, 1 + Times);
    StreamUtil::WriteInt(data, Property::TYPE_PRO);
    StreamUtil::WriteInt(data, 1);
    StreamUtil::WriteBlock(data, std::span<const uint8_t>(large.ToByteArray()));
    for (int32_t i = 0; i < Times; i++) {
        // Again a list of nested records with one element, whose four bytes say that it has no
        // lists. It loads onto the record already there and must leave the large block alone.
        data.Write(FromHex("00 00 00 00 00 00 00 01 00 00 00 04 00 00 00 00"));
    }
    Property record;
    // Copying the block for each repetition would allocate 10000 * 1 MB = 10 GB. The limit is 20
    // MB, which includes the array that ToByteArray makes here.
    EXPECT_LT(AllocatedBy([&] { record.Load(data.ToByteArray()); }), 20 * large.bins[0]->size());
    EXPECT_EQ(record.pros[0].bins[0], large.bins[0]);
}

} // namespace
} // namespace pelta
