/*
 * Reads the game's files from the package folder and its modules folder, and hands addresses and
 * folders to the desktop to open. Requested paths go through PathInside, and where that gives
 * none, reading gives none too. Need turns a file that isn't there into an Error, where Load just
 * gives none. The listing methods give sorted names, or an empty list where the folder can't be
 * opened.
 */
#include "platform/engine/Resources.h"

#include <spawn.h>
#include <sys/wait.h>

#include <algorithm>

#include "platform/engine/Error.h"
#include "platform/engine/Files.h"
#include "platform/engine/Folders.h"

extern char** environ;

namespace platform {
namespace {

std::optional<std::vector<uint8_t>> Read(const std::optional<std::filesystem::path>& file) {
    return file ? ReadWholeFile(*file) : std::nullopt;
}

} // namespace

std::optional<std::vector<uint8_t>> Resources::Load(std::string_view path) {
    return Read(PathInside(PackageFolder(), path));
}

bool Resources::Exists(std::string_view path) {
    auto file = PathInside(PackageFolder(), path);
    return file && FileExists(*file);
}

// Compares names without their last extension: pictures/title finds pictures/title.png and
// pictures/title.txt, and so does pictures/title.jpg. Folders are passed over.
std::vector<std::string> Resources::Named(std::string_view path) {
    std::vector<std::string> files;
    const auto file = PathInside(PackageFolder(), path);
    std::error_code error;
    for (const auto& entry :
         std::filesystem::directory_iterator(file ? file->parent_path() : PackageFolder(), error)) {
        if (file && entry.path().stem() == file->stem() && !entry.is_directory(error)) {
            files.push_back(entry.path().lexically_relative(PackageFolder()).string());
        }
    }
    std::sort(files.begin(), files.end());
    return files;
}

std::vector<uint8_t> Resources::Need(std::string_view path) {
    auto bytes = Load(path);
    if (!bytes) {
        throw Error("A file of the game is missing: " + (PackageFolder() / path).string() +
                    ". Build it anew with ./play.");
    }
    return std::move(*bytes);
}

std::optional<std::vector<uint8_t>> Resources::Embedded(std::string_view name) {
    return Read(PathInside(PackageFolder() / "modules", name));
}

std::vector<std::string> Resources::EmbeddedNames() {
    std::vector<std::string> names;
    std::error_code error;
    for (const auto& entry : std::filesystem::directory_iterator(PackageFolder() / "modules", error)) {
        names.push_back(entry.path().filename().string());
    }
    std::sort(names.begin(), names.end());
    return names;
}

namespace {

// True says that the opener was started, not that it showed anything. The address is one argument
// of its own, with no shell to split or expand it.
bool OpenOnDesktop(std::string address) {
    std::string command = "xdg-open";
    char* arguments[] = {command.data(), address.data(), nullptr};
    pid_t child;
    if (posix_spawnp(&child, command.c_str(), nullptr, nullptr, arguments, environ) != 0) {
        return false;
    }
    // The opener hands the address on and ends; waiting for it would hold up the frame.
    std::thread([child] { waitpid(child, nullptr, 0); }).detach();
    return true;
}

} // namespace

bool OpenUrl(std::string_view url) {
    return (url.starts_with("http://") || url.starts_with("https://")) && OpenOnDesktop(std::string(url));
}

bool OpenFolder(const std::filesystem::path& folder) {
    // An absolute path starts with a slash, so a folder named like an option isn't taken for one.
    return std::filesystem::is_directory(folder) && OpenOnDesktop(std::filesystem::absolute(folder).string());
}

} // namespace platform
