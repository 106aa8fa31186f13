#include "platform/engine/Files.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <string>

#include "platform/engine/Error.h"

namespace platform {
namespace {

[[noreturn]] void Refused(const std::filesystem::path& file, int error) {
    std::string what = file.string() + ": " + std::generic_category().message(error);
    if (error == EACCES || error == EPERM || error == EROFS) {
        throw AccessError(what);
    }
    if (error == ENOSPC || error == EDQUOT || error == EFBIG) {
        throw NoRoomError(what);
    }
    throw Error(what);
}

class Descriptor {
public:
    Descriptor(const std::filesystem::path& file, int flags, mode_t mode = 0)
        : value_(open(file.c_str(), flags | O_CLOEXEC, mode)) {}
    ~Descriptor() {
        if (value_ >= 0) {
            close(value_);
        }
    }
    Descriptor(Descriptor&& other) : value_(std::exchange(other.value_, -1)) {}
    int operator*() const { return value_; }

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

// Some disks only say on closing that there is no room. Closing a copy asks them without giving up the lock.
bool IsStored(int descriptor) {
    return fsync(descriptor) == 0 && close(dup(descriptor)) == 0;
}

// Opens the file for one writer at a time. Whoever had it before has renamed it: what is open then is the
// player's file, which mustn't be touched, and a new one is made.
Descriptor OpenLocked(const std::filesystem::path& file) {
    while (true) {
        Descriptor out(file, O_WRONLY | O_CREAT, 0600);
        struct stat opened, named;
        if (*out < 0 || flock(*out, LOCK_EX) != 0 || fstat(*out, &opened) != 0) {
            Refused(file, errno);
        }
        if (stat(file.c_str(), &named) != 0 || named.st_ino != opened.st_ino) {
            continue;
        }
        if (ftruncate(*out, 0) != 0) {
            Refused(file, errno);
        }
        return out;
    }
}

// A new name is on the disk once its folder is.
void KeepName(const std::filesystem::path& file) {
    Descriptor folder(file.parent_path(), O_RDONLY | O_DIRECTORY);
    if (*folder >= 0) {
        fsync(*folder);
    }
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
    struct stat state {};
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
    std::error_code error;
    std::filesystem::create_directories(file.parent_path(), error);
    if (error) {
        Refused(file.parent_path(), error.value());
    }
    // What a killed writer left behind is overwritten by the next one.
    std::filesystem::path beside = file.parent_path() / ("." + file.filename().string() + ".new");
    Descriptor out = OpenLocked(beside);
    if (!WriteAll(*out, content) || !IsStored(*out) || rename(beside.c_str(), file.c_str()) != 0) {
        int why = errno;
        unlink(beside.c_str());
        Refused(file, why);
    }
    KeepName(file);
}

void MoveFile(const std::filesystem::path& from, const std::filesystem::path& to) {
    if (rename(from.c_str(), to.c_str()) != 0) {
        Refused(to, errno);
    }
    KeepName(to);
}

} // namespace platform
