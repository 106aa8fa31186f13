#pragma once

#include <filesystem>
#include <optional>
#include <span>
#include <vector>

#include "framework/core/Text.h"

namespace pelta {

// The one door to files: whole files by name, in one of several places. A name can't lead out of its place,
// and can't be empty. Where the device refuses access, NotPermitException tells the player which permission
// to give.
class Storage {
public:
    static constexpr int32_t MEDIA_DATAFOLDER = 1;  // the application's files
    static constexpr int32_t MEDIA_HEAP = 2;        // memory, for as long as the program runs
    static constexpr int32_t MEDIA_RESOURCE = 3;    // what is packaged with the application; never written
    static constexpr int32_t MEDIA_RECORDSTORE = 4; // the player's records

    static constexpr int32_t FILENAME_LENGTH = 8, FILEEXT_LENGTH = 3;

    // None for another medium. A hosted module has folders of its own, by its name.
    static std::optional<Storage> Open(int32_t media, StringView assemblyName = {});
    // The application's files or the records in another folder of the device.
    Storage(StringView folder, int32_t media, StringView assemblyName = {});
    // Where a medium's folder lies on the device; none for those without one.
    static std::optional<String> GetFolder(int32_t media);

    // A file that is missing has no bytes and the size -1. One that is too large for its medium is an
    // IllegalFileException; what is written in its place puts it aside.
    std::optional<Bytes> Read(StringView filename) const;
    void Write(StringView filename, std::span<const uint8_t> data) const;
    // Puts the file in the place of another one; not in memory.
    void Move(StringView from, StringView to) const;
    // A name that ends in "/" means a folder with all that is in it.
    bool Exists(StringView filename) const;
    void Delete(StringView filename) const;
    int64_t GetSize(StringView filename) const;
    // Paths from the medium's folder, in their order.
    std::vector<String> GetFiles() const;
    void Close() { media_ = MEDIA_CLOSED; }

    static std::optional<Bytes> Read(int32_t media, StringView filename) {
        return Need(media).Read(filename);
    }
    static void Write(int32_t media, StringView filename, std::span<const uint8_t> data) {
        Need(media).Write(filename, data);
    }
    static bool Exists(int32_t media, StringView filename) { return Need(media).Exists(filename); }
    static void Delete(int32_t media, StringView filename) { Need(media).Delete(filename); }
    // Whether a name is short enough for every phone: FILENAME_LENGTH units, and FILEEXT_LENGTH after the
    // last point.
    static bool FilenameCheck(StringView filename);

private:
    static constexpr int32_t MEDIA_CLOSED = -1;

    explicit Storage(int32_t media) : media_(media) {}
    static Storage Need(int32_t media);
    bool HasFolder() const { return media_ == MEDIA_DATAFOLDER || media_ == MEDIA_RECORDSTORE; }
    String Checked(StringView filename) const;
    std::filesystem::path PathOf(StringView filename) const;

    int32_t media_;
    std::filesystem::path folder_;
};

} // namespace pelta
