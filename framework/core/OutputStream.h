#pragma once

#include <memory>
#include <span>

#include "framework/core/SystemStream.h"

namespace pelta {

// A stream that bytes are written to. One that has none below it needs only a Write(int32_t) of its own.
class OutputStream {
public:
    OutputStream() = default;
    explicit OutputStream(std::shared_ptr<SystemStream> wrapped) : Wrapped(std::move(wrapped)) {}
    OutputStream(OutputStream&&) = default; // moved only: a copy would write into the original
    virtual ~OutputStream() = default;

    virtual void Write(int32_t byte); // the low 8 bits
    virtual void Write(std::span<const uint8_t> bytes);
    virtual void Flush();
    virtual void Close();

    // A platform stream that writes to this one, which must outlive it.
    std::shared_ptr<SystemStream> GetWrappedStream();

protected:
    std::shared_ptr<SystemStream> Wrapped;
};

// Collects what is written. Closing changes nothing: a stream over it can be closed before the bytes are
// taken.
class ByteArrayOutputStream : public OutputStream {
public:
    explicit ByteArrayOutputStream(size_t capacity = 0)
        : OutputStream(std::make_shared<MemoryStream>(capacity)) {}

    int64_t Size() const { return int64_t(Content().size()); }
    std::span<const uint8_t> Content() const { return static_cast<const MemoryStream&>(*Wrapped).Content(); }
    Bytes ToByteArray() const { return Bytes(Content().begin(), Content().end()); }
    virtual void Reset() { Wrapped = std::make_shared<MemoryStream>(); }
    void Close() override {}
    String ToString() const;
};

} // namespace pelta
