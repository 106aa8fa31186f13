/*
 * Passes the calls of the framework's streams on to a SystemStream, and those of a SystemStream
 * back to a framework stream. InputStream and OutputStream work on Wrapped; WrappedSystemStream
 * adapts the other way, on ist_ or ost_, and counts the bytes in position_. Where an InputStream
 * wraps such an adapter, skipping, marking and the question of what is left go past it to the
 * stream behind.
 */
#include "framework/core/Exception.h"
#include "framework/core/WrappedSystemStream.h"

namespace pelta {
namespace {

// The framework stream behind an adapter; none when the platform's own stream is wrapped.
InputStream* InputBehind(const std::shared_ptr<SystemStream>& wrapped) {
    // The cast gives null for an empty pointer too, so callers needn't test Wrapped first.
    auto* adapter = dynamic_cast<WrappedSystemStream*>(wrapped.get());
    return adapter ? adapter->InputStream() : nullptr;
}

// What a stream does its work on.
template <class P> auto& Below(const P& stream) {
    if (!stream) {
        throw NotSupportedException(u"The stream has nothing to work on.");
    }
    return *stream;
}

} // namespace

int32_t InputStream::Read() {
    return Below(Wrapped).ReadByte();
}

int32_t InputStream::Read(std::span<uint8_t> buffer) {
    int32_t count = 0;
    if (Wrapped) {
        count = Wrapped->Read(buffer);
    } else {
        // The size is tested before a byte is read; the other way round, a full buffer would cost
        // one more byte, which would be lost.
        for (int32_t byte; size_t(count) < buffer.size() && (byte = Read()) >= 0; count++) {
            buffer[size_t(count)] = uint8_t(byte);
        }
    }
    // No bytes become -1, the sign for the end; the adapter's Read turns it back into 0.
    return count > 0 ? count : -1;
}

int64_t InputStream::Skip(int64_t count) {
    if (InputStream* behind = InputBehind(Wrapped)) {
        return behind->Skip(count);
    }
    // Bytes are read and dropped, so the answer is exact where the data ends early: 10 wanted with
    // 4 left gives 4.
    int64_t skipped = 0;
    while (skipped < count && Read() >= 0) {
        skipped++;
    }
    return skipped;
}

int32_t InputStream::Available() {
    InputStream* behind = InputBehind(Wrapped);
    return behind ? behind->Available() : 0;
}

void InputStream::Mark() {
    if (InputStream* behind = InputBehind(Wrapped)) {
        behind->Mark();
    } else if (Wrapped) {
        // Reset returns here through SetPosition, which is why MarkSupported asks CanSeek in this
        // case.
        mark_ = Wrapped->Position();
    }
}

bool InputStream::MarkSupported() const {
    InputStream* behind = InputBehind(Wrapped);
    return behind ? behind->MarkSupported() : CanSeek();
}

void InputStream::Reset() {
    if (!Wrapped) {
        throw IOException(u"The stream can't go back.");
    }
    if (InputStream* behind = InputBehind(Wrapped)) {
        behind->Reset();
    } else {
        Wrapped->SetPosition(mark_);
    }
}

void InputStream::Close() {
    if (Wrapped) {
        Wrapped->Close();
    }
}

std::shared_ptr<SystemStream> InputStream::GetWrappedStream() {
    return std::make_shared<WrappedSystemStream>(*this);
}

int64_t InputStream::Position() const {
    return Below(Wrapped).Position();
}

void InputStream::SetPosition(int64_t position) {
    Below(Wrapped).SetPosition(position);
}

void InputStream::PopVersion() {
    if (!versions_.empty()) {
        versions_.pop_back();
        // version_ repeats the top of versions_: with 3 and then 5 on it, the first call brings
        // back 3, the second 0.
        version_ = versions_.empty() ? 0 : versions_.back();
    }
}

void OutputStream::Write(int32_t byte) {
    // The lowest eight bits are kept, so -1 is written as 255.
    Below(Wrapped).WriteByte(uint8_t(byte));
}

void OutputStream::Write(std::span<const uint8_t> bytes) {
    if (Wrapped) {
        return Wrapped->Write(bytes);
    }
    for (uint8_t byte : bytes) {
        Write(byte);
    }
}

void OutputStream::Flush() {
    if (Wrapped) {
        Wrapped->Flush();
    }
}

void OutputStream::Close() {
    if (Wrapped) {
        Wrapped->Close();
    }
}

std::shared_ptr<SystemStream> OutputStream::GetWrappedStream() {
    return std::make_shared<WrappedSystemStream>(*this);
}

String ByteArrayOutputStream::ToString() const {
    return ToUtf16({reinterpret_cast<const char*>(Content().data()), Content().size()});
}

int32_t WrappedSystemStream::Read(std::span<uint8_t> buffer) {
    // The -1 of the end must not be added, or position_ would move back.
    int32_t count = std::max(0, Below(ist_).Read(buffer));
    position_ += count;
    return count;
}

void WrappedSystemStream::Write(std::span<const uint8_t> bytes) {
    Below(ost_).Write(bytes);
    position_ += int64_t(bytes.size());
}

void WrappedSystemStream::Flush() {
    if (ost_) {
        ost_->Flush();
    }
}

void WrappedSystemStream::Close() {
    if (ist_) {
        ist_->Close();
    }
    if (ost_) {
        ost_->Close();
    }
}

int64_t WrappedSystemStream::Length() const {
    throw NotSupportedException(u"Length");
}
void WrappedSystemStream::SetLength(int64_t) {
    throw NotSupportedException(u"SetLength");
}

int64_t WrappedSystemStream::Position() const {
    return ist_ && ist_->CanSeek() ? ist_->Position() : position_;
}

void WrappedSystemStream::SetPosition(int64_t position) {
    if (position == position_) {
        return;
    }
    // The mark comes first because Reset may also serve streams that can't seek. With the mark at
    // 100 and the position at 150, 100 is reached by Reset, while 120 needs CanSeek.
    if (ist_ && position == markedPosition_) {
        ist_->Reset();
    } else if (ist_ && ist_->CanSeek()) {
        ist_->SetPosition(position);
    } else {
        throw NotSupportedException(u"SetPosition");
    }
    // Set last, so that a failed move leaves the old count.
    position_ = position;
}

void WrappedSystemStream::OnMark() {
    // Both marks have to name the same place, as SetPosition takes Reset for a return to
    // markedPosition_.
    markedPosition_ = position_;
    if (ist_) {
        ist_->Mark();
    }
}

} // namespace pelta
