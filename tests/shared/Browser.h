#pragma once

#include <unistd.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <string>

namespace platform {

// Stands in for the user's browser, in a folder of the test.
class Browser {
public:
    explicit Browser(const std::filesystem::path& folder) : opened_(folder / "opened") {
        std::filesystem::path opener = folder / "xdg-open";
        std::ofstream(opener) << "#!/bin/sh\nprintf '%s' \"$1\" > " << opened_ << ".part && mv " << opened_
                              << ".part " << opened_ << "\n";
        std::filesystem::permissions(opener, std::filesystem::perms::owner_all);
        setenv("PATH", (folder.string() + ":" + getenv("PATH")).c_str(), 1);
    }

    // The address that was opened since the last call, or nothing after a minute.
    std::string Opened() const {
        for (int tries = 0; !std::filesystem::exists(opened_) && tries < 6000; tries++) {
            usleep(10000);
        }
        std::string address;
        std::getline(std::ifstream(opened_), address);
        std::filesystem::remove(opened_);
        return address;
    }

private:
    std::filesystem::path opened_;
};

} // namespace platform
