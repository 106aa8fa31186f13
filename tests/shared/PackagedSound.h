/*
 * Writes a silent WAV file into the package folder and removes it when the object goes. The
 * process number and the length make up the name, so programs that run side by side don't collide,
 * but two objects of one length in one process would share a file.
 */
#pragma once

#include <sndfile.h>
#include <unistd.h>

#include <filesystem>

#include "framework/core/Text.h"
#include "platform/engine/Folders.h"

namespace pelta {

// A silent recording in the application package, for as long as the object lives.
class PackagedSound {
public:
    explicit PackagedSound(double seconds)
        : name_("sound-" + std::to_string(getpid()) + "-" + std::to_string(int(seconds * 1000))) {
        constexpr int Rate = 8000;
        SF_INFO info{0, Rate, 1, SF_FORMAT_WAV | SF_FORMAT_PCM_U8, 0, 0};
        std::filesystem::create_directories(platform::PackageFolder());
        // The samples start as zeros, which is the silence; 0.5 seconds make 4,000 of them.
        std::vector<short> samples(size_t(seconds * Rate));
        SNDFILE* file = sf_open(Path().c_str(), SFM_WRITE, &info);
        sf_write_short(file, samples.data(), sf_count_t(samples.size()));
        sf_close(file);
    }
    ~PackagedSound() { std::filesystem::remove(Path()); }
    PackagedSound(const PackagedSound&) = delete;
    PackagedSound& operator=(const PackagedSound&) = delete;

    String File() const { return ToUtf16(name_); }

private:
    std::filesystem::path Path() const { return platform::PackageFolder() / (name_ + ".wav"); }
    std::string name_;
};

} // namespace pelta
