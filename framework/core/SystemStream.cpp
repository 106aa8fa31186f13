/*
 * Implements the byte streams: one over memory, one over a C file handle, with ReadByte and Seek
 * built on the virtual calls they share. Reading and writing start at the current position and
 * move it on. The memory stream keeps that position itself and lets it stand past the end, while
 * the file stream leaves it to the handle. Failed reads, writes and moves of a file become an
 * IOException with the system's error text, and so does use after Close.
 */
#include "framework/core/SystemStream.h"

#include <unistd.h>

#include <cerrno>
#include <cstdio>
#include <cstring>

#include "framework/core/Exception.h"

namespace pelta {

int32_t SystemStream::ReadByte() {
    uint8_t byte;
    return Read({&byte, 1}) == 1 ? byte : -1;
}

int64_t SystemStream::Seek(int64_t offset, Origin origin) {
    SetPosition(offset + (origin == Origin::Begin ? 0 : origin == Origin::Current ? Position() : Length()));
    return Position();
}

int32_t MemoryStream::Read(std::span<uint8_t> buffer) {
    // With 10 bytes of content and position 8, a request for 4 copies 2 and moves to 10. A
    // position past the end is cut to the size for the copy, so the count is 0 and the position
    // stays.
    std::span<const uint8_t> content = Content();
    size_t from = std::min(size_t(position_), content.size()),
           count = std::min(buffer.size(), content.size() - from);
    std::copy_n(content.begin() + ptrdiff_t(from), count, buffer.begin());
    position_ += int64_t(count);
    return int32_t(count);
}

void MemoryStream::Write(std::span<const uint8_t> bytes) {
    if (!writable_) {
        throw NotSupportedException(u"a read-only stream");
    }
    // Writing may begin past the end: 2 bytes at position 5 of a 3-byte buffer make it 7 long, and
    // the bytes between are 0.
    size_t end = size_t(position_) + bytes.size();
    if (end > buffer_.size()) {
        buffer_.resize(end);
    }
    std::copy(bytes.begin(), bytes.end(), buffer_.begin() + position_);
    position_ = int64_t(end);
}

void MemoryStream::SetLength(int64_t length) {
    if (!writable_ || length < 0) {
        throw NotSupportedException(u"SetLength");
    }
    buffer_.resize(size_t(length));
    position_ = std::min(position_, length);
}

void MemoryStream::SetPosition(int64_t position) {
    if (position < 0) {
        throw ArgumentOutOfRangeException(u"position");
    }
    position_ = position;
}

namespace {

[[noreturn]] void Fail() {
    throw IOException(ToUtf16(std::strerror(errno)));
}

std::FILE* Open(std::FILE* file) {
    if (!file) {
        throw IOException(u"The file is closed.");
    }
    return file;
}

} // namespace

FileStream::FileStream(const std::filesystem::path& file, Mode mode)
    : file_(std::fopen(file.c_str(), mode == Mode::Read ? "rbe" : "wbe")), mode_(mode) {
    if (!file_) {
        throw FileNotFoundException(ToUtf16(file.string() + ": " + std::strerror(errno)));
    }
}

FileStream::~FileStream() {
    if (file_) {
        std::fclose(file_);
    }
}

int32_t FileStream::Read(std::span<uint8_t> buffer) {
    size_t count = std::fread(buffer.data(), 1, buffer.size(), Open(file_));
    // A short count means the end of the file or an error, and only ferror tells them apart.
    if (count < buffer.size() && std::ferror(file_)) {
        Fail();
    }
    return int32_t(count);
}

void FileStream::Write(std::span<const uint8_t> bytes) {
    if (std::fwrite(bytes.data(), 1, bytes.size(), Open(file_)) != bytes.size()) {
        Fail();
    }
}

void FileStream::Flush() {
    if (std::fflush(Open(file_)) != 0) {
        Fail();
    }
}

void FileStream::Close() {
    // The handle is cleared before the result is looked at, so a failed close isn't repeated by
    // the destructor, and a second Close does nothing.
    if (file_ && std::fclose(std::exchange(file_, nullptr)) != 0) {
        Fail();
    }
}

int64_t FileStream::Length() const {
    // Comes first because it throws for a closed file, before the null handle reaches fseek. The
    // position is put back after the end has been measured.
    int64_t position = Position();
    std::fseek(file_, 0, SEEK_END);
    int64_t length = std::ftell(file_);
    std::fseek(file_, long(position), SEEK_SET);
    return length;
}

void FileStream::SetLength(int64_t length) {
    // Bytes still in the buffer must reach the file before it is cut, or they would be written
    // later and could lengthen it again.
    Flush();
    if (ftruncate(fileno(file_), length) != 0) {
        Fail();
    }
}

int64_t FileStream::Position() const {
    return std::ftell(Open(file_));
}

void FileStream::SetPosition(int64_t position) {
    if (std::fseek(Open(file_), long(position), SEEK_SET) != 0) {
        Fail();
    }
}

} // namespace pelta
