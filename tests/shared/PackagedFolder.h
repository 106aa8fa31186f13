#pragma once

#include <unistd.h>

#include <filesystem>
#include <string>
#include <string_view>

#include "platform/engine/Folders.h"

namespace platform {

// A folder in the application package for this test alone, gone afterwards. The package itself belongs to all
// test programs, and they run side by side.
class PackagedFolder {
public:
    PackagedFolder() {
        std::filesystem::remove_all(Path()); // a killed test that had this number may have left its own
        std::filesystem::create_directories(Path());
    }
    ~PackagedFolder() { std::filesystem::remove_all(Path()); }
    PackagedFolder(const PackagedFolder&) = delete;
    PackagedFolder& operator=(const PackagedFolder&) = delete;

    // What the application calls a file in it.
    std::string Name(std::string_view file) const { return name_ + "/" + std::string(file); }
    std::filesystem::path Path() const { return PackageFolder() / name_; }

private:
    std::string name_ = "test-" + std::to_string(getpid());
};

} // namespace platform
