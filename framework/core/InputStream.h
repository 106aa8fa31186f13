#pragma once

#include <memory>
#include <span>
#include <vector>

#include "framework/core/SystemStream.h"

namespace pelta {

// A stream that bytes are read from. One that has none below it needs only a Read() of its own. The end is
// no error here: reading answers -1, skipping fewer bytes.
class InputStream {
public:
    InputStream() = default;
    explicit InputStream(std::shared_ptr<SystemStream> wrapped) : Wrapped(std::move(wrapped)) {}
    InputStream(InputStream&&) = default; // moved only: a copy would move the original on
    virtual ~InputStream() = default;

    virtual int32_t Read();
    // Answers how many bytes were read, or -1 when there was none, also for an empty buffer.
    virtual int32_t Read(std::span<uint8_t> buffer);
    virtual int64_t Skip(int64_t count);
    // What is left, as far as the stream can tell; 0 where it can't.
    virtual int32_t Available();
    virtual void Mark();
    virtual bool MarkSupported() const;
    virtual void Reset();
    virtual void Close();

    // A platform stream that reads from this one, which must outlive it.
    std::shared_ptr<SystemStream> GetWrappedStream();
    bool CanSeek() const { return Wrapped && Wrapped->CanSeek(); }
    int64_t Position() const;
    void SetPosition(int64_t position);

    // The data version of the innermost block that is being read.
    int32_t Version() const { return version_; }
    void SetVersion(int32_t version) { version_ = version; }
    void PushVersion(int32_t version) {
        versions_.push_back(version);
        version_ = version;
    }
    void PopVersion();

protected:
    std::shared_ptr<SystemStream> Wrapped;

private:
    int64_t mark_ = 0;
    int32_t version_ = 0;
    std::vector<int32_t> versions_;
};

// Bytes that the caller keeps, or that were moved into the stream.
class ByteArrayInputStream : public InputStream {
public:
    explicit ByteArrayInputStream(Bytes&& data)
        : InputStream(std::make_shared<MemoryStream>(std::move(data))) {}
    explicit ByteArrayInputStream(std::span<const uint8_t> data)
        : InputStream(std::make_shared<MemoryStream>(data)) {}
    int32_t Available() override {
        return int32_t(std::max<int64_t>(0, Wrapped->Length() - Wrapped->Position()));
    }
};

} // namespace pelta
