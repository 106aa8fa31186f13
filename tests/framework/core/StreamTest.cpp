/*
 * Checks the byte layout of the data streams and the reading rules that the other streams share:
 * what is returned at the end, how a mark works and what a subclass has to supply. Written bytes
 * are compared with a fixed list and then read back in the same order, since the data carries no
 * type information.
 */
#include <gtest/gtest.h>

#include "framework/core/DataInputStream.h"
#include "framework/core/DataOutputStream.h"
#include "framework/core/EOFException.h"
#include "tests/shared/TemporaryHome.h"

namespace pelta {
namespace {

TEST(DataStreams, KeepTheirBytes) {
    ByteArrayOutputStream bytes;
    DataOutputStream out(bytes);
    out.WriteUTF(u"é");
    // The low 16 bits are kept: 70000 is 0x11170, so 0x1170 is written and 4464 is read back. In
    // the same way 200 comes back as the signed byte -56.
    out.WriteShort(70000);
    out.WriteByte(200);
    out.WriteFloat(1);
    out.WriteDouble(1);
    out.WriteInt(0x01020304);
    out.WriteLong(-2);
    out.WriteBoolean(true);
    // The length in front counts UTF-8 bytes: this one character takes four, though it is two
    // UTF-16 units.
    out.WriteUTF(u"🎮");
    out.Close();
    const Bytes expected{0,    2,    0xC3, 0xA9, 0x11, 0x70, 0xC8, 0x3F, 0x80, 0,    0,    0x3F, 0xF0,
                         0,    0,    0,    0,    0,    0,    1,    2,    3,    4,    0xFF, 0xFF, 0xFF,
                         0xFF, 0xFF, 0xFF, 0xFF, 0xFE, 1,    0,    4,    0xF0, 0x9F, 0x8E, 0xAE};
    EXPECT_EQ(bytes.ToByteArray(), expected);

    ByteArrayInputStream source(expected);
    DataInputStream in(source);
    EXPECT_EQ(in.ReadUTF(), u"é");
    EXPECT_EQ(in.ReadShort(), 4464);
    EXPECT_EQ(in.ReadByte(), -56);
    EXPECT_EQ(in.ReadFloat(), 1);
    EXPECT_EQ(in.ReadDouble(), 1);
    // Reads the bytes 1, 2, 3, 4 from the lowest up, so the number comes back reversed.
    EXPECT_EQ(in.ReadIntLE(), 0x04030201);
    EXPECT_EQ(in.ReadLong(), -2);
    EXPECT_TRUE(in.ReadBoolean());
    EXPECT_EQ(in.ReadUTF(), u"🎮");
    EXPECT_THROW(in.ReadByte(), EOFException);
}

TEST(DataStreams, ATextThatTheDataEndsInIsAnError) {
    ByteArrayInputStream source(Bytes{0, 5, 'a', 'b'});
    DataInputStream in(source);
    EXPECT_THROW(in.ReadUTF(), EOFException);
    ByteArrayOutputStream bytes;
    DataOutputStream out(bytes);
    // The length field has two bytes and ends at 65535. The text is refused before its length is
    // written, so no half record is left behind.
    EXPECT_THROW(out.WriteUTF(String(70000, u'a')), ArgumentException);
    EXPECT_EQ(bytes.Size(), 0);
}

TEST(InputStream, GoesBackToItsMark) {
    const Bytes data{1, 2, 3, 4, 5};
    ByteArrayInputStream stream(data);
    EXPECT_EQ(stream.Read(), 1);
    stream.Mark();
    // Skip answers with what it really passed over, here the four bytes that were left.
    EXPECT_EQ(stream.Skip(9), 4);
    EXPECT_EQ(stream.Available(), 0);
    EXPECT_EQ(stream.Read(), -1);
    stream.Reset();
    // The mark was set after the first byte, so reading goes on with 2.
    EXPECT_EQ(stream.Read(), 2);
    std::array<uint8_t, 8> buffer;
    EXPECT_EQ(stream.Read(buffer), 3);
    EXPECT_EQ(stream.Read(buffer), -1);
}

TEST(Streams, OfOnesOwnNeedSingleBytesAlone) {
    // Overriding one Read hides its overloads in the base class, and the using line brings them
    // back. The block read is then built on the single-byte one.
    struct Counting : InputStream {
        using InputStream::Read;
        int32_t Read() override { return next < 3 ? next++ : -1; }
        int32_t next = 0;
    } in;
    // Filled with 9 to show that the place behind the last byte read is left alone.
    Bytes four(4, 9);
    EXPECT_EQ(in.Read(four), 3);
    EXPECT_EQ(four, (Bytes{0, 1, 2, 9}));
    EXPECT_EQ(in.Read(four), -1);
    struct Adding : OutputStream {
        using OutputStream::Write;
        void Write(int32_t byte) override { sum += byte; }
        int32_t sum = 0;
    } out;
    out.Write(std::span<const uint8_t>(four));
    // 0 + 1 + 2 + 9, so the 9 that the read left alone counts too.
    EXPECT_EQ(out.sum, 12);
    EXPECT_THROW(OutputStream().Write(1), NotSupportedException);
}

TEST(InputStream, KnowsTheVersionOfWhatItReads) {
    ByteArrayInputStream stream(Bytes{});
    // Taking from an empty stack must do no harm. Afterwards 5 is taken off again and 3 is the
    // current version.
    stream.PopVersion();
    stream.PushVersion(3);
    stream.PushVersion(5);
    stream.PopVersion();
    EXPECT_EQ(stream.Version(), 3);
}

using FileStreamTest = platform::HomeTest;

TEST_F(FileStreamTest, KeepsWhatWasWritten) {
    const std::filesystem::path file = home / "stream";
    {
        // The block ends the writer's life before the same file is opened for reading.
        OutputStream out(std::make_shared<FileStream>(file, FileStream::Mode::Write));
        out.Write(Bytes{1, 2, 3});
        out.Close();
    }
    InputStream in(std::make_shared<FileStream>(file, FileStream::Mode::Read));
    EXPECT_EQ(in.Skip(1), 1);
    EXPECT_EQ(in.Read(), 2);
    EXPECT_EQ(in.Read(), 3);
    EXPECT_EQ(in.Read(), -1);
}

} // namespace
} // namespace pelta
