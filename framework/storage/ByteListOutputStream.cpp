#include "framework/storage/ByteListOutputStream.h"

#include "framework/core/Types.h"

namespace pelta {

namespace {

Bytes Part(std::span<const uint8_t> bytes, int32_t index, int32_t length) {
    if (index < 0 || length < 0 || size_t(index) + size_t(length) > bytes.size()) {
        ThrowIndexOutOfRange(int64_t(index) + length, int64_t(bytes.size()));
    }
    bytes = bytes.subspan(size_t(index), size_t(length));
    return Bytes(bytes.begin(), bytes.end());
}

} // namespace

Bytes ByteListOutputStream::ToByteArray(int32_t index, int32_t length) const {
    return Part(Content(), index, length);
}

void BitArrayOutputStream::Write(int32_t bit) {
    buf_ |= uint8_t((bit & 1) << len_);
    if (++len_ == 8) {
        bytes_.push_back(std::exchange(buf_, 0));
        len_ = 0;
    }
}

Bytes BitArrayOutputStream::ToByteArray(int32_t index, int32_t length) {
    if (len_ > 0) {
        bytes_.push_back(std::exchange(buf_, 0));
        len_ = 0;
    }
    return Part(bytes_, index, length);
}

int32_t BitArrayInputStream::Read() {
    if (at_ / 8 >= int64_t(bytes_.size())) {
        return -1;
    }
    int32_t bit = bytes_[size_t(at_ / 8)] >> at_ % 8 & 1;
    at_++;
    return bit;
}

int64_t BitArrayInputStream::Skip(int64_t count) {
    int64_t skipped = std::clamp<int64_t>(count, 0, int64_t(bytes_.size()) * 8 - at_);
    at_ += skipped;
    return skipped;
}

} // namespace pelta
