#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <span>
#include <vector>

namespace platform {

// The file's bytes; none when there is no such file. Throws Error when it can't be read.
std::optional<std::vector<uint8_t>> ReadWholeFile(const std::filesystem::path& file);

// Replaces the file whole: written beside it, synced and renamed, so that a kill or a power cut at any moment
// leaves the old content or the new one. Missing folders are made; the file is readable by its owner alone.
// Throws Error when the disk refuses, and the old file stands then.
void ReplaceFile(const std::filesystem::path& file, std::span<const uint8_t> content);

// Puts the file in the place of another one of its folder, at once. That needs no room on the disk.
void MoveFile(const std::filesystem::path& from, const std::filesystem::path& to);

} // namespace platform
