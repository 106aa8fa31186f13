#pragma once

#include <memory>
#include <optional>
#include <span>
#include <unordered_map>
#include <vector>

#include "framework/core/Text.h"

namespace pelta {

class InputStream;

// A ".dat" archive and the files in it, or a folder of packaged files, which go before those of its archive.
// Names are found whatever their case, in the form that suits the screen and the language
// (AssetReader::GetAccessFilesList).
class JarInflater {
public:
    // A damaged archive is an IOException.
    explicit JarInflater(Bytes data);
    explicit JarInflater(StringView directory);
    // An archive that is part of a module, or else a packaged one.
    JarInflater(StringView module, StringView name);
    // A copy would look for its files in the other's bytes.
    JarInflater(JarInflater&&) = default;
    JarInflater& operator=(JarInflater&&) = default;

    // In a folder only loose files count here.
    bool Exist(StringView name) const;
    int64_t GetSize(StringView name) const; // -1: no such file
    std::optional<Bytes> GetData(StringView name) const;
    std::unique_ptr<InputStream> GetInputStream(StringView name) const;
    std::vector<String> GetFiles() const; // in lower case; none of a folder
    const String& GetDirectory() const { return directory_; }
    void Close();

    // Whether files come with their texts in the player's language.
    bool UseLanguagePack = true;

private:
    static constexpr uint8_t FLAG_DEFLATE = 1;

    struct FileInfo {
        String Name;
        int32_t Offset, Size;
        uint8_t Flag;
    };

    void Load(Bytes data);
    const FileInfo* Search(StringView name) const;
    Bytes Content(const FileInfo& file) const;
    // Loose files of the folder and of the folder that goes before an embedded archive.
    std::optional<Bytes> LooseFile(StringView name) const;
    std::optional<Bytes> CustomFile(const FileInfo& file) const;
    String ConvertExtension(StringView file) const;

    std::unordered_map<String, FileInfo> files_;
    Bytes archive_;
    std::span<const uint8_t> data_; // the part of the archive that holds the files' content
    String directory_, customFolder_;
};

} // namespace pelta
