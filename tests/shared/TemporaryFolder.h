#pragma once

#include <cerrno>
#include <cstdlib>
#include <filesystem>
#include <string>
#include <system_error>

namespace platform {

// A new, empty folder. Tests of other users and containers may keep theirs beside it.
inline std::filesystem::path MakeTemporaryFolder() {
    std::string folder = std::filesystem::temp_directory_path() / "game-test-XXXXXX";
    if (!mkdtemp(folder.data())) {
        throw std::system_error(errno, std::generic_category(), folder);
    }
    return folder;
}

} // namespace platform
