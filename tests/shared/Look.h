#pragma once

#include <filesystem>
#include <fstream>
#include <string>

#include "platform/engine/Headless.h"
#include "platform/engine/Texture.h"

namespace platform {

// Saves the picture as "<name>.png" in the folder that GAME_PICTURES names, for people who want to look.
inline void Look(const Headless& device, const std::string& name) {
    if (const char* folder = std::getenv("GAME_PICTURES")) {
        std::filesystem::create_directories(folder);
        const std::vector<uint8_t> png = device.Picture()->EncodePng();
        std::ofstream(std::filesystem::path(folder) / (name + ".png"), std::ios::binary)
            .write(reinterpret_cast<const char*>(png.data()), std::streamsize(png.size()));
    }
}

} // namespace platform
