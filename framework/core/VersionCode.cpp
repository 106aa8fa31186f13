/*
 * Writes a version number at the head of a block of data; on reading, notes it in open_ and hands
 * out the rest as a stream.
 */
#include "framework/core/VersionCode.h"

#include "framework/core/StreamUtil.h"

namespace pelta {

ByteArrayOutputStream VersionCode::OpenWrite() const {
    ByteArrayOutputStream stream;
    StreamUtil::WriteInt(stream, Version());
    return stream;
}

VersionCode::InputBlock::InputBlock(VersionCode& code, Bytes&& data, int32_t version)
    : ByteArrayInputStream(std::move(data)), code_(code) {
    // OpenRead has read the version through a stream of its own; here the same 4 bytes are passed
    // over.
    Skip(sizeof version);
    code_.open_.push_back(version);
}

std::unique_ptr<VersionCode::InputBlock> VersionCode::OpenRead(Bytes data) {
    ByteArrayInputStream head(data);
    int32_t version = StreamUtil::ReadInt(head);
    // Refused before a block is made, so open_ stays as it was.
    if (version > Latest) {
        throw Exception(Text(u"書き込まれているバージョンが新しすぎるため読み込めません。アップデートが必要で"
                             u"す。データバージョン[",
                             version, u"] > アプリバージョン[", Latest, u"]"));
    }
    return std::unique_ptr<InputBlock>(new InputBlock(*this, std::move(data), version));
}

} // namespace pelta
