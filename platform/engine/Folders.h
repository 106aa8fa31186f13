#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace platform {

// The names of the program's folder and package, as Run finds them in its options. Throws Error for one that
// leads elsewhere.
void NameProgram(std::string_view folder, std::string_view package);
const std::string& PackageName();

// The folder that stands for the phone's file system: the program's own in the user's data folder, by the
// desktop's convention, or where the variable GAME_HOME points. Made when first asked for, readable by its
// owner alone. Throws Error where the program has no names, or the user no home folder.
std::filesystem::path DeviceRoot();

// Where a path of the device lies on this machine. A relative one starts at the device root, wherever the
// program was started from; an absolute one stays.
std::filesystem::path DevicePath(std::string_view path);

// The application's own folder on the device, for what it keeps.
std::filesystem::path PersistentDataPath();

// The device's shared pictures, which the player's other programs look into.
std::filesystem::path PicturesFolder();

// The application package's "Data" folder, beside the program.
const std::filesystem::path& PackageFolder();

// Where a name lies below the folder; none when it is empty or leads out of it. Links are the matter of
// whoever opens it (Files.h).
std::optional<std::filesystem::path> PathInside(const std::filesystem::path& folder, std::string_view name);

} // namespace platform
