#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <span>

#include "framework/core/Text.h"

namespace pelta {

// A stream of bytes as the platform has it: memory or a file. The framework's own streams do their work on
// one.
class SystemStream {
public:
    enum class Origin { Begin, Current, End };

    virtual ~SystemStream() = default;
    virtual int32_t Read(std::span<uint8_t> buffer) = 0; // 0 at the end
    virtual void Write(std::span<const uint8_t> bytes) = 0;
    virtual void Flush() {}
    virtual void Close() {}
    virtual bool CanRead() const = 0;
    virtual bool CanWrite() const = 0;
    virtual bool CanSeek() const { return true; }
    virtual int64_t Length() const = 0;
    virtual void SetLength(int64_t length) = 0;
    virtual int64_t Position() const = 0;
    virtual void SetPosition(int64_t position) = 0;

    int32_t ReadByte(); // -1 at the end
    void WriteByte(uint8_t byte) { Write({&byte, 1}); }
    int64_t Seek(int64_t offset, Origin origin);
};

// A view on bytes that somebody else keeps, bytes of its own, or a buffer that grows as it is written.
class MemoryStream final : public SystemStream {
public:
    explicit MemoryStream(std::span<const uint8_t> view) : view_(view), writable_(false) {}
    explicit MemoryStream(Bytes&& content) : buffer_(std::move(content)), view_(buffer_), writable_(false) {}
    explicit MemoryStream(size_t capacity = 0) : writable_(true) { buffer_.reserve(capacity); }

    int32_t Read(std::span<uint8_t> buffer) override;
    void Write(std::span<const uint8_t> bytes) override;
    bool CanRead() const override { return true; }
    bool CanWrite() const override { return writable_; }
    int64_t Length() const override { return int64_t(Content().size()); }
    void SetLength(int64_t length) override;
    int64_t Position() const override { return position_; }
    void SetPosition(int64_t position) override;
    std::span<const uint8_t> Content() const { return writable_ ? std::span<const uint8_t>(buffer_) : view_; }

private:
    Bytes buffer_;
    std::span<const uint8_t> view_;
    bool writable_;
    int64_t position_ = 0;
};

class FileStream final : public SystemStream {
public:
    enum class Mode { Read, Write };
    FileStream(const std::filesystem::path& file, Mode mode);
    ~FileStream() override;

    int32_t Read(std::span<uint8_t> buffer) override;
    void Write(std::span<const uint8_t> bytes) override;
    void Flush() override;
    void Close() override;
    bool CanRead() const override { return file_ && mode_ == Mode::Read; }
    bool CanWrite() const override { return file_ && mode_ == Mode::Write; }
    int64_t Length() const override;
    void SetLength(int64_t length) override;
    int64_t Position() const override;
    void SetPosition(int64_t position) override;

private:
    std::FILE* file_;
    Mode mode_;
};

} // namespace pelta
