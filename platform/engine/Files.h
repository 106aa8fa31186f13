#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <span>
#include <vector>

namespace platform {

// Files and folders by their paths. Players pass their data folders on, and one may have been made to do
// harm: below the device root, no link is followed and nothing is waited for. What is neither an ordinary
// file nor a folder is as good as missing there, and gives way to what is written in its place.
//
// All operations throw Error when the disk refuses.

// The bytes that files of each kind can have: far more than they do, and not so many that reading a forged
// one fills the memory.
constexpr uint64_t LargestFile = 64 << 20;
constexpr uint64_t LargestDownload = 16 << 20; // pictures, lists and language packs
constexpr uint64_t LargestRecord = 1 << 20;    // a game's records and settings, which take 1 to 24 KB

// The file's bytes; none when there is no such file. One with more bytes than `most` is a TooLargeError.
std::optional<std::vector<uint8_t>> ReadWholeFile(const std::filesystem::path& file,
                                                  uint64_t most = LargestFile);

// None when there is no such file.
std::optional<uint64_t> FileSize(const std::filesystem::path& file);
inline bool FileExists(const std::filesystem::path& file) {
    return FileSize(file).has_value();
}

// Replaces the file whole: written beside it, synced and renamed, so that a kill or a power cut at any moment
// leaves the old content or the new one. Missing folders are made; the file is readable by its owner alone.
// When the disk refuses, the old file stands. With more than `most` bytes it couldn't be read again, and is
// refused; an old file of that size was never read, and is put aside.
void ReplaceFile(const std::filesystem::path& file, std::span<const uint8_t> content,
                 uint64_t most = LargestFile);

// Puts the file or folder in the place of another one, at once. That needs no room on the disk. A folder that
// isn't empty, and a file of more than `most` bytes, are put aside for it.
void MoveFile(const std::filesystem::path& from, const std::filesystem::path& to,
              uint64_t most = LargestFile);

// Keeps what is of no use in its place for those who want to look at it: "name.damaged". Nothing that was put
// aside is ever replaced; once there are a hundred, it is an error.
void PutAside(const std::filesystem::path& file);

// An open file to be read and written, made where there is none. The caller closes it.
int OpenFile(const std::filesystem::path& file);

bool FolderExists(const std::filesystem::path& folder);
void MakeFolder(const std::filesystem::path& folder);
// All files in the folder and those below it, by their paths from there.
std::vector<std::filesystem::path> FilesBelow(const std::filesystem::path& folder);
// A folder goes with all that is in it.
void RemovePath(const std::filesystem::path& path);

} // namespace platform
