/*
 * Checks the byte forms that StreamUtil gives to numbers, texts, objects and arrays, and how it
 * reads them back, including older forms and damaged data. Small helpers turn bytes into hex text
 * and back, so a case is one line to compare. The later tests cover state that outlives a single
 * call: the version of a stream and the list of final steps that deserializing leaves for the end.
 * Bit streams and the byte list come last.
 */
#include "framework/core/StreamUtil.h"

#include <gtest/gtest.h>

#include "framework/core/EOFException.h"
#include "framework/core/Point.h"
#include "framework/core/Vector3D.h"
#include "framework/storage/ByteListOutputStream.h"
#include "tests/shared/Hex.h"

namespace pelta {
namespace {

template <class F> std::string Written(F write) {
    ByteArrayOutputStream stream;
    write(stream);
    return ToHex(stream.ToByteArray());
}
template <class T> std::string Object(const T& value) {
    return Written([&](OutputStream& os) { StreamUtil::WriteObject(os, value); });
}
// width is the number of bytes that the count in front takes.
template <class T> std::string Array(const std::optional<std::vector<T>>& list, int32_t width) {
    return Written([&](OutputStream& os) { StreamUtil::WriteArray(os, list, width); });
}
// T follows from a plain function, but it can't be deduced from a lambda, so such calls have to
// name it.
template <class T = Bytes> T Read(const std::string& hex, T (*read)(InputStream&)) {
    Bytes data = FromHex(hex);
    ByteArrayInputStream stream(data);
    return read(stream);
}

enum class Color { Red = 7 };
// Supplies its own Serialize and Deserialize. The byte that tells whether a record is there comes
// from StreamUtil, so 9 becomes 01 00 09.
struct Record {
    int16_t Value = 0;
    void Serialize(OutputStream& os) const { StreamUtil::WriteShort(os, Value); }
    void Deserialize(InputStream& stream) { Value = StreamUtil::ReadShort(stream); }
};

using MaybeRow = std::optional<std::vector<int32_t>>;

TEST(StreamUtil, WritesEachValueInItsForm) {
    using Rows = std::vector<std::vector<int32_t>>;
    using Texts = std::vector<std::optional<String>>;
    // Three marks for a missing value have to stay apart. Texts use a length of -1, WriteArray
    // uses a count of -1 in its own width, as FF FF for two bytes, and objects use a leading 0.
    // Inner rows take the same width as the outer count. FixedFloat is written in hundredths, so
    // 1.5 becomes 150, or 0x96, in eight bytes. WriteFields leaves out the leading byte that
    // WriteObject puts before a Point.
    const std::pair<std::string, std::string> Cases[] = {
        {Object(int32_t(-1)), "FF FF FF FF"},
        {Object(int16_t(-2)), "FF FE"},
        {Object(int64_t(1)), "00 00 00 00 00 00 00 01"},
        {Object(1.0f), "3F 80 00 00"},
        {Object(true), "01"},
        {Object(String(u"é")), "00 00 00 02 C3 A9"},
        {Object(std::optional<String>()), "FF FF FF FF"},
        {Object(SecureShort(5)), "00 05"},
        {Object(XString(u"a")), "00 00 00 01 61"},
        {Object(Color::Red), "00 00 00 07"},
        {Object(FixedFloat(1.5f)), "00 00 00 00 00 00 00 96"},
        {Object(Point(1, 2, 3)), "01 00 00 00 01 00 00 00 02 00 00 00 03"},
        {Object(std::shared_ptr<Record>()), "00"},
        {Object(std::make_shared<Record>(Record{9})), "01 00 09"},
        {Object(std::vector<int8_t>{4}), "01 00 00 00 01 04"},
        {Array<int16_t>({{1, 2, 3}}, 1), "03 00 01 00 02 00 03"},
        {Array<int32_t>(std::nullopt, 2), "FF FF"},
        {Array<std::vector<int32_t>>(Rows{{7}, {}}, 4), "00 00 00 02 00 00 00 01 00 00 00 07 00 00 00 00"},
        {Array<std::optional<String>>(Texts{std::nullopt}, 8), "00 00 00 00 00 00 00 01 FF FF FF FF"},
        {Array<MaybeRow>(std::vector<MaybeRow>{{{7}}, {}}, 2), "00 02 00 01 00 00 00 07 FF FF"},
        {Object(MaybeRow()), "00"},
        {Object(std::optional<XString>()), "FF FF FF FF"},
        {Object(std::optional<Record>(Record{9})), "01 00 09"},
        {Written([](OutputStream& os) { StreamUtil::WriteString(os, u"a"); }), "00 00 00 01 61"},
        {Written([](OutputStream& os) {
             // The leading byte works the other way round here: 0 means that the array is there
             // and 1 that it is missing. The count of 2 follows, then the length of each row
             // before its numbers.
             StreamUtil::WriteDoubleIntArray(os, Rows{{7}, {}});
         }),
         "00 00 00 00 02 00 00 00 01 00 00 00 07 00 00 00 00"},
        {Written([](OutputStream& os) { StreamUtil::WriteDoubleIntArray(os, std::nullopt); }), "01"},
        {Written([](OutputStream& os) { StreamUtil::WriteVersion(os, 3); }), "56 45 52 00 00 00 03"},
        {Written([](OutputStream& os) { Point(1, 2, 3, true).WriteFields(os); }),
         "00 00 00 01 00 00 00 02 00 00 00 03"},
    };
    for (const auto& [written, expected] : Cases) {
        EXPECT_EQ(written, expected);
    }
    // A one-byte count stops at 126, although a signed byte could hold 127.
    EXPECT_THROW(Array<int8_t>(std::vector<int8_t>(127), 1), ArgumentException);
    EXPECT_EQ(Array<int8_t>(std::vector<int8_t>(126), 1).substr(0, 2), "7E");
}

TEST(StreamUtil, ReadsWhatItWrote) {
    // A byte that isn't 0 doesn't have to mean true.
    EXPECT_EQ(Read("02", StreamUtil::ReadBoolean), false);
    EXPECT_EQ(Read("FE FF", StreamUtil::ReadLE<int16_t>), -2);
    // The old form holds ten-thousandths in an integer: 0x3039 is 12345, which gives 1.2345.
    EXPECT_FLOAT_EQ(Read("00 00 30 39", StreamUtil::ReadFloat_iOS_OLD), 1.2345f);
    EXPECT_EQ(Read("00 00 27 10 00 00 4E 20 FF FF FF FF", StreamUtil::ReadVector3D_iOS_OLD),
              Vector3D(1, 2, -0.0001f));
    // A length of -1 is a missing text, and a length of 0 is an empty one.
    EXPECT_EQ(Read("FF FF FF FF", StreamUtil::ReadString), std::nullopt);
    EXPECT_EQ(Read("00 00 00 00", StreamUtil::ReadString), u"");
    EXPECT_EQ(Read("00 00 00 02 88 EA", StreamUtil::ReadString), u"一"); // Shift_JIS
    // The data breaks off inside a three-byte character. The test asks that some text comes back,
    // not which one.
    EXPECT_EQ(Read("00 00 00 06 41 EF BF BD E4 B8", StreamUtil::ReadString).has_value(), true);
    EXPECT_EQ(Read("00 00 00 06 E4 B8 80 EF BF BD", StreamUtil::ReadString),
              u"一\uFFFD"); // a name cut inside an emoji
    EXPECT_EQ(Read("01 00 00 00 01 00 00 00 02 00 00 00 03", StreamUtil::ReadObject<Point>), Point(1, 2, 3));
    EXPECT_EQ(Read("00 00 00 07", StreamUtil::ReadObject<Color>), Color::Red);
}

TEST(StreamUtil, TellsWhatIsMissingFromWhatIsEmpty) {
    EXPECT_EQ(Read<MaybeRow>("00", StreamUtil::ReadObject<MaybeRow>), std::nullopt);
    // The leading 1 says that the row is there, and the count of 0 that it is empty. Both facts
    // have to survive.
    EXPECT_EQ(Read<MaybeRow>("01 00 00 00 00", StreamUtil::ReadObject<MaybeRow>), std::vector<int32_t>());
    EXPECT_FALSE(Read<std::optional<XString>>("FF FF FF FF", StreamUtil::ReadObject<std::optional<XString>>));
    auto rows = [](InputStream& stream) { return StreamUtil::ReadArray<MaybeRow>(stream, 1).value(); };
    // The count of 2 is followed by FF for a missing row, then by a row of one number. The
    // one-byte width holds for the rows too.
    EXPECT_EQ(Read<std::vector<MaybeRow>>("02 FF 01 00 00 00 07", rows),
              (std::vector<MaybeRow>{std::nullopt, {{7}}}));
    ByteArrayInputStream none(Bytes{1});
    EXPECT_EQ(StreamUtil::Read(none, -1), std::nullopt);
    EXPECT_EQ(StreamUtil::Read(none, 0), Bytes());
    EXPECT_THROW(StreamUtil::Read(none, -5), IOException);
    // A bool picks another overload than a number: false reads what is left, while 0 above gave
    // nothing. The byte is still there because the earlier calls took none.
    EXPECT_EQ(StreamUtil::Read(none, false), Bytes{1});
}

TEST(StreamUtil, FillsWhatIsThere) {
    std::vector<int8_t> list{7, 8};
    ByteArrayInputStream stream(Bytes{3, 1, 2, 3, 1, 9, 0xFF, 1, 0, 5, 0});
    // Three numbers are announced for two places: 1 and 2 are stored, and the 3 is read and
    // dropped so that the next count is found where it belongs.
    EXPECT_TRUE(StreamUtil::ReadArray(stream, list, 1));
    EXPECT_EQ(list, (std::vector<int8_t>{1, 2}));
    EXPECT_TRUE(StreamUtil::ReadArray(stream, list, 1));
    // A shorter array overwrites the front and leaves the rest, so the 2 stays. The FF after it
    // means missing and gives false.
    EXPECT_EQ(list, (std::vector<int8_t>{9, 2}));
    EXPECT_FALSE(StreamUtil::ReadArray(stream, list, 1));
    Record record;
    EXPECT_TRUE(StreamUtil::ReadObject(stream, record));
    EXPECT_FALSE(StreamUtil::ReadObject(stream, record));
    // The end of the data gives true and a 0 byte gives false. Neither touches the record, which
    // keeps its 5.
    EXPECT_TRUE(StreamUtil::ReadObject(stream, record)) << "the data has ended";
    EXPECT_EQ(record.Value, 5);
}

TEST(StreamUtil, DamagedLengthsEndInAnError) {
    auto array = [](InputStream& stream) { return StreamUtil::ReadArray<std::vector<int32_t>>(stream); };
    // No data at all counts as a missing array, while a count that breaks off, as in the last case
    // below, is an error.
    EXPECT_EQ(Read<std::optional<std::vector<std::vector<int32_t>>>>("", array), std::nullopt);
    // In turn: a count far beyond the data, a negative count other than -1, two rows announced
    // with one there, a negative row length, and a count cut short.
    for (const char* data :
         {"7F FF FF FF", "FF FF FF FE", "00 00 00 02 00 00 00 00", "00 00 00 01 FF FF FF 00", "00"}) {
        EXPECT_THROW(Read<std::optional<std::vector<std::vector<int32_t>>>>(data, array), IOException)
            << data;
    }
    EXPECT_THROW(Read("7F FF FF FF 00", StreamUtil::ReadBlock), EOFException);
    EXPECT_THROW(Read("FF FF FF FE 00", StreamUtil::ReadBlock), IOException);
    try {
        Read("00 00", StreamUtil::ReadInt);
        // Without this the test would pass when ReadInt returns normally.
        FAIL();
    } catch (const EOFException& error) {
        EXPECT_EQ(error.Message(), u"request[4] read[2]");
    }
}

TEST(StreamUtil, TellsTheVersionOfTheDataThatFollows) {
    auto versionAndNext = [](const std::string& hex) {
        Bytes data = FromHex(hex);
        ByteArrayInputStream stream(data);
        std::pair<int32_t, int32_t> result;
        {
            // The returned object holds the version for the length of the block, so it needs a
            // name. Once it is gone the stream is back at 0.
            auto version = StreamUtil::ReadVersion(stream);
            result = {stream.Version(), stream.Read()};
        }
        EXPECT_EQ(stream.Version(), 0);
        return result;
    };
    EXPECT_EQ(versionAndNext("56 45 52 00 00 00 03 2A"), std::pair(3, 0x2A));
    // A number out of range, or data too short for one, isn't taken as a version. The stream then
    // stands at its first byte again, so 0x56 is read next.
    EXPECT_EQ(versionAndNext("56 45 52 00 00 03 E9 2A"), std::pair(0, 0x56)); // 1001
    EXPECT_EQ(versionAndNext("56 45 52 FF FF FF FF 2A"), std::pair(0, 0x56));
    EXPECT_EQ(versionAndNext("56 45 52"), std::pair(0, 0x56));
}

TEST(StreamUtil, FinishesThePassEvenAfterAnError) {
    std::string order;
    // The steps run after add has returned, so name is copied. order is held by reference and has
    // to outlive them.
    auto add = [&](char name) { StreamUtil::AddFinalDeserialize([&order, name] { order += name; }); };
    add('a');
    // Opens an inner list. 'a' stays in the outer one and isn't run by the Pop below.
    StreamUtil::PushFinalDeserialize();
    StreamUtil::AddFinalDeserialize([&] {
        order += 'b';
        add('c');
    });
    StreamUtil::AddFinalDeserialize([] { throw ArgumentException(u"gone"); });
    add('d');
    // Pop runs 'b' and stops at the throw, so 'd' and the 'c' added on the way are dropped. The
    // inner list is closed all the same, and the first Execute reaches 'a'. The second finds
    // nothing, which leaves "ba".
    EXPECT_THROW(StreamUtil::PopFinalDeserialize(), ArgumentException);
    StreamUtil::ExecuteFinalDeserialize();
    StreamUtil::ExecuteFinalDeserialize();
    EXPECT_EQ(order, "ba");
}

TEST(BitStreams, HoldTheLowestBitFirst) {
    BitArrayOutputStream out;
    for (int32_t bit : {1, 0, 1}) {
        out.Write(bit);
    }
    // The copy has its own unfinished byte: 1, 0, 1, 1 from the lowest bit up is 0x0D, while out
    // stays at 0x05.
    BitArrayOutputStream copy = out;
    copy.Write(1);
    EXPECT_EQ(ToHex(copy.ToByteArray()), "0D");
    EXPECT_EQ(ToHex(out.ToByteArray()), "05");
    out.Write(1);
    // Reset has to drop the bits of an unfinished byte too, or the 0 written next would land
    // behind them.
    out.Reset();
    out.Write(0);
    EXPECT_EQ(ToHex(out.ToByteArray()), "00");

    const Bytes data = {5};
    BitArrayInputStream in(data);
    EXPECT_EQ(in.Read(), 1);
    // One of the eight bits has been read, so seven can be skipped.
    EXPECT_EQ(in.Skip(10), 7);
    EXPECT_EQ(in.Read(), -1);

    ByteListOutputStream list;
    list.Write(std::span<const uint8_t>(Bytes(300, 7)));
    EXPECT_EQ(list.ToByteArray(250, 50), Bytes(50, 7));
    // The arguments are a start and a length: 250 + 50 reaches the end exactly, and 51 goes one
    // past it.
    EXPECT_THROW(list.ToByteArray(250, 51), IndexOutOfRangeException);
    list.Close();
    EXPECT_EQ(list.Size(), 0);
    // A closed list has given up its bytes and takes no more.
    EXPECT_ANY_THROW(list.Write(1));
}

} // namespace
} // namespace pelta
