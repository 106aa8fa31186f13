#pragma once

#include <memory>
#include <vector>

#include "framework/core/InputStream.h"
#include "framework/core/OutputStream.h"

namespace pelta {

class JarInflater;

// The version of a stored format. Every block begins with the version that it was written in, and whoever
// reads it asks here which layout it has. Blocks of a newer application are refused.
class VersionCode {
public:
    explicit VersionCode(int32_t latest) : Latest(latest) {}

    int32_t Latest; // what this application writes
    // The version of the innermost block that is being read.
    int32_t Version() const { return open_.empty() ? Latest : open_.back(); }
    operator int32_t() const { return Version(); }
    // Begin and end a block of that version, for whoever reads it without OpenRead.
    VersionCode& Push(int32_t version);
    void Pop();

    // A block that begins with the version; its content follows.
    ByteArrayOutputStream OpenWrite() const;

    // A block; its version is the current one for as long as the stream lives.
    class InputBlock : public ByteArrayInputStream {
    public:
        ~InputBlock() override { code_.Pop(); }
        InputBlock(const InputBlock&) = delete;

    private:
        friend class VersionCode;
        InputBlock(VersionCode& code, Bytes&& data, int32_t version);
        VersionCode& code_;
    };
    std::unique_ptr<InputBlock> OpenRead(Bytes data);
    // A file of an archive; none when it isn't there.
    std::unique_ptr<InputBlock> OpenRead(const JarInflater& jar, StringView file);

private:
    std::vector<int32_t> open_;
};

} // namespace pelta
