#include "platform/engine/Files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <atomic>
#include <cerrno>
#include <string>

#include "platform/engine/Error.h"

namespace platform {
namespace {

[[noreturn]] void Refused(const std::filesystem::path& file, int error) {
    throw Error(file.string() + ": " + std::generic_category().message(error));
}

class Descriptor {
public:
    Descriptor(const std::filesystem::path& file, int flags, mode_t mode = 0) : value_(open(file.c_str(), flags | O_CLOEXEC, mode)) {}
    ~Descriptor() {
        if (value_ >= 0) {
            close(value_);
        }
    }
    Descriptor(const Descriptor&) = delete;
    int operator*() const { return value_; }
    // Some disks only say on closing that there is no room.
    bool Close() { return close(std::exchange(value_, -1)) == 0; }

private:
    int value_;
};

bool WriteAll(int descriptor, std::span<const uint8_t> content) {
    while (!content.empty()) {
        ssize_t written = write(descriptor, content.data(), content.size());
        if (written < 0 && errno != EINTR) {
            return false;
        }
        content = content.subspan(size_t(std::max<ssize_t>(written, 0)));
    }
    return true;
}

} // namespace

std::optional<std::vector<uint8_t>> ReadWholeFile(const std::filesystem::path& file) {
    Descriptor in(file, O_RDONLY);
    if (*in < 0) {
        if (errno == ENOENT || errno == ENOTDIR) {
            return std::nullopt;
        }
        Refused(file, errno);
    }
    struct stat state{};
    if (fstat(*in, &state) != 0 || S_ISDIR(state.st_mode)) {
        Refused(file, EISDIR);
    }
    std::vector<uint8_t> out(size_t(state.st_size));
    size_t length = 0;
    while (length < out.size()) {
        ssize_t count = read(*in, out.data() + length, out.size() - length);
        if (count < 0 && errno != EINTR) {
            Refused(file, errno);
        }
        if (count == 0) {
            break;
        }
        length += size_t(std::max<ssize_t>(count, 0));
    }
    out.resize(length);
    return out;
}

void ReplaceFile(const std::filesystem::path& file, std::span<const uint8_t> content) {
    static std::atomic<unsigned> number = 0;
    std::error_code error;
    std::filesystem::create_directories(file.parent_path(), error);
    std::filesystem::path beside = file;
    beside += ".new" + std::to_string(getpid()) + "-" + std::to_string(number++);
    Descriptor out(beside, O_WRONLY | O_CREAT | O_TRUNC, 0600);
    if (*out < 0) {
        Refused(file, errno);
    }
    if (!WriteAll(*out, content) || fsync(*out) != 0 || !out.Close() || rename(beside.c_str(), file.c_str()) != 0) {
        int why = errno;
        unlink(beside.c_str());
        Refused(file, why);
    }
    // The new name is on the disk once its folder is.
    Descriptor folder(file.parent_path(), O_RDONLY | O_DIRECTORY);
    if (*folder >= 0) {
        fsync(*folder);
    }
}

} // namespace platform
