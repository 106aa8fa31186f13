#pragma once

#include <filesystem>

namespace package {

// Packs a folder that holds a "set.txt" into an archive; its tunes become OGG files in the folder beside the
// archive that bears its name. Rendered pictures are kept in the folder "sheets" for the next time.
void PackSet(const std::filesystem::path& folder, const std::filesystem::path& archive,
             const std::filesystem::path& sheets);

} // namespace package
