#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace platform {

// Files of the application package, below its "Data" folder. A name that leads out of it is as good as
// missing.
class Resources {
public:
    static std::optional<std::vector<uint8_t>> Load(std::string_view path);
    static bool Exists(std::string_view path);
    // The files of the path's folder that have its name with any extension or none, in their order.
    static std::vector<std::string> Named(std::string_view path);
    // The file or an Error that names it: for what the program can't do without.
    static std::vector<uint8_t> Need(std::string_view path);

    // A stream that is part of a module: "PeltaLibrary.resource.langpack.bytes".
    static std::optional<std::vector<uint8_t>> Embedded(std::string_view name);
    static std::vector<std::string> EmbeddedNames();
};

// Opens a web page in the user's browser; the address is one argument and never passes a shell. Only http and
// https. Answers whether a browser was started.
bool OpenUrl(std::string_view url);
// Shows the folder in the user's file browser.
bool OpenFolder(const std::filesystem::path& folder);

} // namespace platform
