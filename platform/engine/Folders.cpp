/*
 * Works out where the program keeps its files and whether a name stays below a folder. Unless
 * GAME_HOME is set, NameProgram has to run before DeviceRoot, which builds the root from the two
 * names held here. The other device paths start from DeviceRoot, and it reads the environment anew
 * at each call. The names are plain globals without a lock.
 */
#include "platform/engine/Folders.h"

#include <pwd.h>
#include <unistd.h>

#include <cstdlib>
#include <system_error>
#include <vector>

#include "platform/engine/Error.h"

namespace platform {
namespace fs = std::filesystem;
namespace {

std::string folderName, packageName;

fs::path Variable(const char* name) {
    const char* value = std::getenv(name);
    return value ? fs::path(value) : fs::path();
}

// The user's home as the system knows it. No other folder is the player's alone.
fs::path HomeOfUser() {
    passwd entry, *found = nullptr;
    std::vector<char> texts(1 << 16);
    // A user without an entry gives 0 and a null `found`, so both are checked. pw_dir points into
    // `texts`; the returned path is a copy that outlives it.
    if (getpwuid_r(getuid(), &entry, texts.data(), texts.size(), &found) != 0 || !found ||
        !fs::path(found->pw_dir).is_absolute()) {
        throw Error("The game doesn't know where to keep its saves. Set HOME to your home folder.");
    }
    return found->pw_dir;
}

fs::path UserDataFolder() {
    // The convention has a relative folder ignored.
    if (fs::path data = Variable("XDG_DATA_HOME"); data.is_absolute()) {
        return data;
    }
    fs::path home = Variable("HOME");
    return (home.is_absolute() ? home : HomeOfUser()) / ".local/share";
}

fs::path Made(const fs::path& folder) {
    std::error_code error;
    // True only when the folder is new, so one that already exists keeps its permissions. Parents
    // made on the way get the default ones, and the path is returned even if nothing could be
    // made.
    if (fs::create_directories(folder, error)) {
        fs::permissions(folder, fs::perms::owner_all, error);
    }
    return folder;
}

} // namespace

void NameProgram(std::string_view folder, std::string_view package) {
    // Both names are checked before either is stored, so a throw leaves the earlier pair. Empty
    // ones pass here and are refused by DeviceRoot.
    for (std::string_view name : {folder, package}) {
        if (!name.empty() && !PathInside({}, name)) {
            throw Error("A folder or package can't be named \"" + std::string(name) + "\".");
        }
    }
    folderName = folder;
    packageName = package;
}

const std::string& PackageName() {
    return packageName;
}

fs::path DeviceRoot() {
    const fs::path chosen = Variable("GAME_HOME");
    if (chosen.empty()) {
        // A package that is named later would lead players away from their saves.
        if (folderName.empty() || packageName.empty()) {
            throw Error("This program names no folder for what it keeps. Give platform::Run a folder and a "
                        "package in its options, or set GAME_HOME.");
        }
        return Made(UserDataFolder() / folderName);
    }
    std::error_code error; // the folder that the game was started in may be gone
    const fs::path root = fs::absolute(chosen, error);
    return error ? throw Error("GAME_HOME: " + chosen.string() + ": " + error.message()) : Made(root);
}

fs::path DevicePath(std::string_view path) {
    return DeviceRoot() / fs::path(path);
}

fs::path PersistentDataPath() {
    return Made(DeviceRoot() / "data");
}

fs::path PicturesFolder() {
    return DeviceRoot() / "pictures";
}

std::optional<fs::path> PathInside(const fs::path& folder, std::string_view name) {
    // Normalizing first settles inner dots: "a/../b" becomes "b" and passes, "a/../../b" becomes
    // "../b" and is refused.
    const fs::path below = fs::path(name).lexically_normal();
    const bool inside = name.find('\0') == name.npos && !below.empty() && below != "." &&
                        below.is_relative() && *below.begin() != "..";
    return inside ? std::optional(folder / below) : std::nullopt;
}

const fs::path& PackageFolder() {
    static const fs::path folder = fs::read_symlink("/proc/self/exe").parent_path() / "Data";
    return folder;
}

} // namespace platform
