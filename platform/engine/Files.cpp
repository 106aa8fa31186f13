#include "platform/engine/Files.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <string>

#include "platform/engine/Error.h"
#include "platform/engine/Folders.h"

namespace platform {
namespace fs = std::filesystem;
namespace {

[[noreturn]] void Refused(const fs::path& file, int error) {
    std::string what = file.string() + ": " + std::generic_category().message(error);
    if (error == EACCES || error == EPERM || error == EROFS) {
        throw AccessError(what);
    }
    if (error == ENOSPC || error == EDQUOT || error == EFBIG) {
        throw NoRoomError(what);
    }
    throw Error(what);
}

// Whether the name belongs to something else than was looked for: a link, a pipe, a file or a folder.
bool IsOther(int error) {
    return error == ELOOP || error == ENXIO || error == ENOTDIR || error == EISDIR;
}
bool IsMissing(int error) {
    constexpr int NoFolder = EBADF; // the folder to look in is missing
    return error == ENOENT || error == NoFolder || IsOther(error);
}

// Some archives leave what not even its owner may read. A second name may be that of somebody else's file,
// whose rights stay: it is as good as a link. Answers what keeps it closed; 0 once it can be opened.
int MakeReadable(int folder, const fs::path& name) {
    struct stat state;
    if (fstatat(folder, name.c_str(), &state, AT_SYMLINK_NOFOLLOW) != 0) {
        return EACCES; // nothing can be made there
    }
    const bool isFolder = S_ISDIR(state.st_mode);
    if (!isFolder && (!S_ISREG(state.st_mode) || state.st_nlink > 1)) {
        return ELOOP;
    }
    const mode_t rights = isFolder ? 0700 : 0600;
    return fchmodat(folder, name.c_str(), rights, AT_SYMLINK_NOFOLLOW) == 0 ? 0 : EACCES;
}

class Descriptor {
public:
    Descriptor() = default;
    Descriptor(int folder, const fs::path& name, int flags) {
        const auto open = [&] {
            value_ = openat(folder, name.c_str(), flags | O_CLOEXEC | O_NONBLOCK, 0600);
        };
        open();
        if (value_ < 0 && errno == EACCES && flags & O_NOFOLLOW) {
            errno = MakeReadable(folder, name);
            if (errno == 0) {
                open();
            }
        }
    }
    ~Descriptor() {
        if (value_ >= 0) {
            close(value_);
        }
    }
    Descriptor(Descriptor&& other) : value_(other.Release()) {}
    Descriptor& operator=(Descriptor&& other) {
        std::swap(value_, other.value_);
        return *this;
    }
    int operator*() const { return value_; }
    int Release() { return std::exchange(value_, -1); }

private:
    int value_ = -1;
};

// Here and below, `file` is the whole path of something in `folder`: errors name it.
void PutAside(const Descriptor& folder, const fs::path& file) {
    constexpr int Most = 100;
    const std::string name = file.filename();
    std::string aside = name + ".damaged";
    struct stat taken;
    for (int number = 2; fstatat(*folder, aside.c_str(), &taken, AT_SYMLINK_NOFOLLOW) == 0; number++) {
        if (number > Most) {
            throw Error(file.string() + " is damaged, and there are too many damaged files beside it.");
        }
        aside = name + ".damaged" + std::to_string(number);
    }
    if (errno != ENOENT) {
        Refused(file, errno); // the name may be taken
    }
    // Another thread may have been faster.
    if (renameat(*folder, name.c_str(), *folder, aside.c_str()) != 0 && errno != ENOENT) {
        Refused(file, errno);
    }
}

// A name can be taken again between two steps, by another thread or program. Where that never ends, as on a
// disk that answers wrongly, waiting would hold up the game for good.
template <class Step> auto Repeat(const fs::path& file, Step step) {
    constexpr int Most = 1000;
    for (int i = 0; i < Most; i++) {
        if (auto done = step()) {
            return std::move(*done);
        }
    }
    Refused(file, EBUSY);
}

struct stat StateOf(const Descriptor& opened, const fs::path& file) {
    struct stat state;
    if (fstat(*opened, &state) != 0) {
        Refused(file, errno);
    }
    return state;
}

enum class Missing { Stays, IsMade };

// Opens a folder of the folder. Where there is none, it stays closed or is made.
Descriptor Enter(const Descriptor& folder, const fs::path& inner, Missing missing) {
    return Repeat(inner, [&]() -> std::optional<Descriptor> {
        Descriptor opened(*folder, inner.filename(), O_DIRECTORY | O_NOFOLLOW);
        const int error = *opened < 0 ? errno : 0;
        if (error != 0 && !IsMissing(error)) {
            Refused(inner, error);
        }
        if (error == 0 || missing == Missing::Stays) {
            return opened;
        }
        if (IsOther(error)) {
            PutAside(folder, inner);
        }
        if (mkdirat(*folder, inner.filename().c_str(), 0700) != 0 && errno != EEXIST) {
            Refused(inner, errno);
        }
        return std::nullopt;
    });
}

// The folder that a file lies in, and the file's name there.
struct Place {
    Place(const fs::path& file, Missing missing) : name(file.filename()) {
        fs::path path = DeviceRoot();
        const fs::path below = file.parent_path().lexically_relative(path).lexically_normal();
        own = !below.empty() && *below.begin() != "..";
        if (!own) {
            path = fs::absolute(file).parent_path();
        }
        if (missing == Missing::IsMade) {
            std::error_code error;
            fs::create_directories(path, error);
            if (error) {
                // What exists there is a link that leads nowhere, as to a disk that is away.
                const bool leadsNowhere = error == std::errc::file_exists;
                Refused(path, leadsNowhere ? ENOENT : error.value());
            }
        }
        folder = Descriptor(AT_FDCWD, path, O_DIRECTORY);
        if (*folder < 0 && !IsMissing(errno)) {
            Refused(path, errno);
        }
        for (auto part = below.begin(); own && part != below.end() && *folder >= 0; ++part) {
            folder = Enter(folder, path /= *part, missing);
        }
    }

    // Leads there whatever the folders above are swapped for meanwhile.
    fs::path Opened() const { return "/proc/self/fd" / fs::path(std::to_string(*folder)) / name; }

    Descriptor folder; // closed where it is missing
    fs::path name;
    bool own; // below the device root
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

Descriptor OpenOrdinary(const Descriptor& folder, const fs::path& file) {
    return Repeat(file, [&]() -> std::optional<Descriptor> {
        Descriptor opened(*folder, file.filename(), O_RDWR | O_CREAT | O_NOFOLLOW);
        if (*opened < 0 && !IsOther(errno)) {
            Refused(file, errno);
        }
        if (*opened >= 0 && S_ISREG(StateOf(opened, file).st_mode)) {
            return opened;
        }
        PutAside(folder, file);
        return std::nullopt;
    });
}

// Opens the file for one writer at a time. Whoever had it before has renamed it: what is open then is the
// player's file, which mustn't be touched, and a new one is made. A second name may be that of somebody
// else's file, or of one that is locked for as long as the game runs.
Descriptor OpenLocked(const Descriptor& folder, const fs::path& file) {
    const fs::path name = file.filename();
    return Repeat(file, [&]() -> std::optional<Descriptor> {
        Descriptor out = OpenOrdinary(folder, file);
        const struct stat opened = StateOf(out, file);
        if (opened.st_nlink > 1) {
            if (unlinkat(*folder, name.c_str(), 0) != 0 && errno != ENOENT) {
                Refused(file, errno);
            }
            return std::nullopt;
        }
        if (flock(*out, LOCK_EX) != 0) {
            Refused(file, errno);
        }
        struct stat named;
        if (fstatat(*folder, name.c_str(), &named, AT_SYMLINK_NOFOLLOW) != 0 ||
            named.st_ino != opened.st_ino) {
            return std::nullopt;
        }
        if (ftruncate(*out, 0) != 0) {
            Refused(file, errno);
        }
        return out;
    });
}

// A file can't take the place of a folder, nor a folder that of a file or of a full one: what was there gives
// way. So does a file that nobody could read, because it has more than `most` bytes.
bool Rename(const Descriptor& from, const fs::path& name, const Descriptor& folder, const fs::path& file,
            uint64_t most) {
    struct stat old;
    if (fstatat(*folder, file.filename().c_str(), &old, AT_SYMLINK_NOFOLLOW) == 0 && S_ISREG(old.st_mode) &&
        uint64_t(old.st_size) > most) {
        PutAside(folder, file);
    }
    const auto rename = [&] { return renameat(*from, name.c_str(), *folder, file.filename().c_str()) == 0; };
    if (rename()) {
        return true;
    }
    if (!IsOther(errno) && errno != ENOTEMPTY && errno != EEXIST) {
        return false;
    }
    PutAside(folder, file);
    return rename();
}

// A new name is on the disk once its folder is.
void KeepNames(const Descriptor& folder) {
    fsync(*folder);
}

} // namespace

std::optional<std::vector<uint8_t>> ReadWholeFile(const fs::path& file, uint64_t most) {
    const Place place(file, Missing::Stays);
    Descriptor in(*place.folder, place.name, place.own ? O_NOFOLLOW : 0);
    if (*in < 0) {
        if (IsMissing(errno)) {
            return std::nullopt;
        }
        Refused(file, errno);
    }
    const struct stat state = StateOf(in, file);
    if (!S_ISREG(state.st_mode)) {
        return std::nullopt;
    }
    if (uint64_t(state.st_size) > most) {
        throw TooLargeError(file.string() + " is too large: " + std::to_string(state.st_size) + " bytes");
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

std::optional<uint64_t> FileSize(const fs::path& file) {
    const Place place(file, Missing::Stays);
    struct stat state {};
    if (fstatat(*place.folder, place.name.c_str(), &state, place.own ? AT_SYMLINK_NOFOLLOW : 0) != 0) {
        if (IsMissing(errno)) {
            return std::nullopt;
        }
        Refused(file, errno);
    }
    return S_ISREG(state.st_mode) ? std::optional(uint64_t(state.st_size)) : std::nullopt;
}

void ReplaceFile(const fs::path& file, std::span<const uint8_t> content, uint64_t most) {
    if (content.size() > most) {
        throw Error(file.string() + " can't hold " + std::to_string(content.size()) + " bytes");
    }
    const Place place(file, Missing::IsMade);
    // What a killed writer left behind is overwritten by the next one.
    const fs::path beside = "." + place.name.string() + ".new";
    Descriptor out = OpenLocked(place.folder, file.parent_path() / beside);
    if (!WriteAll(*out, content) || !IsStored(*out) ||
        !Rename(place.folder, beside, place.folder, file, most)) {
        int why = errno;
        unlinkat(*place.folder, beside.c_str(), 0);
        Refused(file, why);
    }
    KeepNames(place.folder);
}

void MoveFile(const fs::path& from, const fs::path& to, uint64_t most) {
    const Place source(from, Missing::Stays), place(to, Missing::IsMade);
    if (!Rename(source.folder, source.name, place.folder, to, most)) {
        Refused(to, errno);
    }
    KeepNames(place.folder);
}

void PutAside(const fs::path& file) {
    PutAside(Place(file, Missing::Stays).folder, file);
}

int OpenFile(const fs::path& file) {
    return OpenOrdinary(Place(file, Missing::IsMade).folder, file).Release();
}

bool FolderExists(const fs::path& folder) {
    return *Place(folder / "", Missing::Stays).folder >= 0;
}

void MakeFolder(const fs::path& folder) {
    Place(folder / "", Missing::IsMade);
}

std::vector<fs::path> FilesBelow(const fs::path& folder) {
    std::vector<fs::path> files;
    const Place place(folder / "", Missing::Stays);
    if (*place.folder < 0) {
        return files;
    }
    const fs::path opened = place.Opened();
    try {
        for (const fs::directory_entry& entry :
             fs::recursive_directory_iterator(opened, fs::directory_options::skip_permission_denied)) {
            if (entry.symlink_status().type() == fs::file_type::regular) {
                files.push_back(entry.path().lexically_relative(opened));
            }
        }
    } catch (const fs::filesystem_error& error) {
        Refused(folder, error.code().value());
    }
    return files;
}

void RemovePath(const fs::path& path) {
    const bool isFolder = !path.has_filename(); // it ends in a slash
    const Place place(isFolder ? path.parent_path() : path, Missing::Stays);
    if (*place.folder >= 0 && (!isFolder || FolderExists(path))) {
        std::error_code error;
        fs::remove_all(place.Opened(), error);
        if (error) {
            Refused(path, error.value());
        }
    }
}

} // namespace platform
