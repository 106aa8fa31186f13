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

// The file's bytes; none when there is no such file, or none that anything here could have written.
std::optional<std::vector<uint8_t>> ReadWholeFile(const std::filesystem::path& file);

// The size of a file that can be read whole.
std::optional<uint64_t> FileSize(const std::filesystem::path& file);
inline bool FileExists(const std::filesystem::path& file) {
    return FileSize(file).has_value();
}

// Replaces the file whole: written beside it, synced and renamed, so that a kill or a power cut at any moment
// leaves the old content or the new one. Missing folders are made; the file is readable by its owner alone.
// When the disk refuses, the old file stands.
void ReplaceFile(const std::filesystem::path& file, std::span<const uint8_t> content);

// Puts the file or folder in the place of another one, at once. That needs no room on the disk.
void MoveFile(const std::filesystem::path& from, const std::filesystem::path& to);

// Keeps what is of no use in its place for those who want to look at it: "name.damaged".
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
