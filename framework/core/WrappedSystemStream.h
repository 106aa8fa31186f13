#pragma once

#include "framework/core/InputStream.h"
#include "framework/core/OutputStream.h"

namespace pelta {

// Presents a framework stream as one of the platform's. The position counts what passed through it.
class WrappedSystemStream final : public SystemStream {
public:
    explicit WrappedSystemStream(pelta::InputStream& stream) : ist_(&stream) {}
    explicit WrappedSystemStream(pelta::OutputStream& stream) : ost_(&stream) {}

    pelta::InputStream* InputStream() const { return ist_; }
    pelta::OutputStream* OutputStream() const { return ost_; }

    int32_t Read(std::span<uint8_t> buffer) override;
    void Write(std::span<const uint8_t> bytes) override;
    void Flush() override;
    void Close() override;
    bool CanRead() const override { return ist_ != nullptr; }
    bool CanWrite() const override { return ost_ != nullptr; }
    int64_t Length() const override;
    void SetLength(int64_t length) override;
    int64_t Position() const override;
    // Only back to the mark, or anywhere where the stream below can seek.
    void SetPosition(int64_t position) override;
    void OnMark();

private:
    pelta::InputStream* ist_ = nullptr;
    pelta::OutputStream* ost_ = nullptr;
    int64_t position_ = 0;
    int64_t markedPosition_ = 0;
};

} // namespace pelta
