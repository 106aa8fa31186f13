/*
 * Writes and reads blocks that begin with their version. OpenRead refuses a version above Latest,
 * and its stream keeps the accepted one on the open_ stack until it is destroyed. Pop takes the
 * topmost version, so nested streams must end in the reverse order of their opening.
 */
#include "framework/storage/VersionCode.h"

#include "framework/core/StreamUtil.h"
#include "framework/storage/JarInflater.h"

namespace pelta {

VersionCode& VersionCode::Push(int32_t version) {
    open_.push_back(version);
    return *this;
}

void VersionCode::Pop() {
    if (!open_.empty()) {
        open_.pop_back();
    }
}

// While a block is being read, this writes that block's version and not Latest.
ByteArrayOutputStream VersionCode::OpenWrite() const {
    ByteArrayOutputStream stream;
    StreamUtil::WriteInt(stream, Version());
    return stream;
}

VersionCode::InputBlock::InputBlock(VersionCode& code, Bytes&& data, int32_t version)
    : ByteArrayInputStream(std::move(data)), code_(code) {
    // OpenRead has read the version from a stream of its own; this one still stands at the start
    // and must pass those 4 bytes.
    Skip(sizeof version);
    code_.Push(version);
}

std::unique_ptr<VersionCode::InputBlock> VersionCode::OpenRead(Bytes data) {
    ByteArrayInputStream head(data);
    int32_t version = StreamUtil::ReadInt(head);
    if (version > Latest) {
        throw Exception(Text(u"書き込まれているバージョンが新しすぎるため読み込めません。アップデートが必要で"
                             u"す。データバージョン[",
                             version, u"] > アプリバージョン[", Latest, u"]"));
    }
    return std::unique_ptr<InputBlock>(new InputBlock(*this, std::move(data), version));
}

std::unique_ptr<VersionCode::InputBlock> VersionCode::OpenRead(const JarInflater& jar, StringView file) {
    std::optional<Bytes> data = jar.Exist(file) ? jar.GetData(file) : std::nullopt;
    return data ? OpenRead(std::move(*data)) : nullptr;
}

} // namespace pelta
