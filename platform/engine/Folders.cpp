#include "platform/engine/Folders.h"

#include <algorithm>
#include <cstdlib>
#include <system_error>

namespace platform {
namespace fs = std::filesystem;
namespace {

fs::path Variable(const char* name) {
    const char* value = std::getenv(name);
    return value ? fs::path(value) : fs::path();
}

fs::path UserDataFolder() {
    // The convention has a relative folder ignored.
    if (fs::path data = Variable("XDG_DATA_HOME"); data.is_absolute()) {
        return data;
    }
    fs::path home = Variable("HOME");
    return (home.is_absolute() ? home : fs::temp_directory_path()) / ".local/share";
}

fs::path Made(const fs::path& folder) {
    std::error_code error;
    if (fs::create_directories(folder, error)) {
        fs::permissions(folder, fs::perms::owner_all, error);
    }
    return folder;
}

} // namespace

fs::path DeviceRoot() {
    fs::path chosen = Variable("GAME_HOME");
    return Made(chosen.empty() ? UserDataFolder() / "game-company" : fs::absolute(chosen));
}

fs::path DevicePath(std::string_view path) {
    return DeviceRoot() / fs::path(path);
}

fs::path PersistentDataPath() {
    return Made(DeviceRoot() / "data");
}

std::optional<fs::path> PathInside(const fs::path& folder, std::string_view name) {
    std::error_code error;
    bool plain = !name.empty() && name != "." && name != ".." &&
                 name.find_first_of(std::string_view("/\0", 2)) == name.npos;
    if (fs::path path = folder / name; plain && !fs::is_symlink(path, error)) {
        return path; // the common case, without a look at every folder on the way
    }
    fs::path root = fs::weakly_canonical(folder, error), path = fs::weakly_canonical(root / name, error);
    bool inside = !error && name.find('\0') == name.npos && path != root &&
                  std::mismatch(root.begin(), root.end(), path.begin(), path.end()).first == root.end();
    return inside ? std::optional(path) : std::nullopt;
}

const fs::path& PackageFolder() {
    static const fs::path folder = fs::read_symlink("/proc/self/exe").parent_path() / "Data";
    return folder;
}

} // namespace platform
