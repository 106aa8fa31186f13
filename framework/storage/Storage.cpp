/*
 * Turns a medium and a name into a file in a folder, a packaged asset or an entry of a list in
 * memory, and handles it as a whole. Checked refuses a closed storage or an empty name and
 * converts the extension; where the medium has a folder, PathOf then keeps the result inside it.
 * Accessing turns the platform's errors into the framework's exceptions. The list in memory is
 * shared by all Storage objects, and a recorded or repeated run leaves the folders as they are.
 */
#include "framework/storage/Storage.h"

#include "framework/core/ActionReplay.h"
#include "framework/core/Config.h"
#include "framework/core/Device.h"
#include "framework/core/Log.h"
#include "framework/core/PeltaException.h"
#include "framework/core/StringUtil.h"
#include "framework/storage/AssetReader.h"
#include "platform/engine/Error.h"
#include "platform/engine/Files.h"
#include "platform/engine/Folders.h"

namespace pelta {
namespace fs = std::filesystem;
namespace {

// The files in memory, in the order of their first writing.
std::vector<std::pair<String, Bytes>> heap;

// Needs the name as Checked answers it, with its extension converted. Adding or erasing an entry
// can make the iterator invalid.
auto FindInHeap(StringView name) {
    return std::find_if(heap.begin(), heap.end(), [&](const auto& file) { return file.first == name; });
}

// Keeps the platform's error as the cause of the new one. Handlers are tried from the top, so
// platform::Error has to stay last, or it would take any of the others that derive from it. Other
// exceptions, such as PathOf's, pass unchanged.
template <class F> std::invoke_result_t<F> Accessing(F access) {
    try {
        return access();
    } catch (const platform::AccessError& error) {
        throw NotPermitException(NotPermitException::PermissionType::Storage, ToUtf16(error.what()),
                                 std::current_exception());
    } catch (const platform::NoRoomError& error) {
        throw NoRoomException(ToUtf16(error.what()), std::current_exception());
    } catch (const platform::TooLargeError& error) {
        throw IllegalFileException(ToUtf16(error.what()), std::current_exception());
    } catch (const platform::Error& error) {
        throw IOException(ToUtf16(error.what()), std::current_exception());
    }
}

uint64_t Largest(int32_t media) {
    return media == Storage::MEDIA_RECORDSTORE ? platform::LargestRecord : platform::LargestDownload;
}

// Where a writer keeps the new content until it is whole.
bool IsUnfinished(const fs::path& file) {
    // Only the last part of the path counts: "a/.b" is unfinished, ".a/b" isn't.
    return file.filename().string().starts_with('.');
}

// A run that is recorded or repeated stores nothing, so it may delete nothing either: what it means to
// replace would be lost.
bool KeepsFiles() {
    return ActionReplay::Mode() != ActionReplay::Modes::None;
}

} // namespace

// A number outside 1 to 4 gives none, while memory that is switched off in Config throws. Media
// without a folder ignore the module's name, so modules share the list in memory.
std::optional<Storage> Storage::Open(int32_t media, StringView assemblyName) {
    if (media < MEDIA_DATAFOLDER || media > MEDIA_RECORDSTORE) {
        return std::nullopt;
    }
    if (media == MEDIA_HEAP && !Config::USE_HEAP_STORAGE) {
        throw IOException(u"media not found");
    }
    const std::optional<String> folder = GetFolder(media);
    return folder ? Storage(*folder, media, assemblyName) : Storage(media);
}

Storage::Storage(StringView folder, int32_t media, StringView assemblyName)
    : media_(media), folder_(platform::DevicePath(ToUtf8(folder))) {
    // Without its slashes the module's name is a single folder: "a/b" becomes "ab". If ROOT_FOLDER
    // is empty too, the files lie directly in the medium's folder.
    String module =
        StringUtil::Replace(assemblyName.empty() ? StringView(Config::ROOT_FOLDER) : assemblyName, u"/", u"");
    if (!module.empty()) {
        folder_ = platform::PathInside(folder_, ToUtf8(module)).value();
    }
}

bool Storage::FilenameCheck(StringView filename) {
    const size_t point = filename.rfind(u'.');
    // Without a point, rfind answers npos, the largest size_t, and the minimum is the whole
    // length. "save.dat" has 4 and 3 and passes; ".dat" fails for its empty name, "save.json" for
    // its extension of 4.
    const size_t name = std::min(point, filename.size());
    const size_t extension = point == filename.npos ? 0 : filename.size() - point - 1;
    return name >= 1 && name <= FILENAME_LENGTH && extension <= FILEEXT_LENGTH;
}

Storage Storage::Need(int32_t media) {
    std::optional<Storage> storage = Open(media);
    return storage ? std::move(*storage) : throw NullReferenceException(Text(u"no medium ", media));
}

// A phone keeps the files of each of its users apart.
std::optional<String> Storage::GetFolder(int32_t media) {
    if (media != MEDIA_DATAFOLDER && media != MEDIA_RECORDSTORE) {
        return std::nullopt;
    }
    String base = ToUtf16(platform::PersistentDataPath().string());
    if (Config::APPLI_TYPE == Config::APPLITYPE_ANDROID) {
        // User 10 gets data/user/10/ and user 0 gets data/data/, each followed by the package
        // name; this replaces the persistent data path.
        const int64_t user = Config::MULTI_USER_ENABLE ? Device::GetSerialNumberForUser() : 0; // 0: the owner
        base = Text(user != 0 ? Text(u"data/user/", user) : String(u"data/data"), u'/',
                    Device::GetPackageName());
    }
    return Text(base, base.ends_with(u'/') ? u"" : u"/", media == MEDIA_RECORDSTORE ? u"rs" : u"files");
}

String Storage::Checked(StringView filename) const {
    if (media_ == MEDIA_CLOSED) {
        throw InvalidOperationException(u"The storage is closed.");
    }
    if (filename.empty()) {
        throw ArgumentException(u"A file needs a name.");
    }
    return Config::ConvertExtension(filename);
}

fs::path Storage::PathOf(StringView filename) const {
    String name = Checked(filename);
    // Leading slashes are dropped, so "/a/b" means "a/b" in the folder. For slashes alone
    // find_first_not_of answers npos, and the minimum keeps substr from throwing.
    std::optional<fs::path> path = platform::PathInside(
        folder_, ToUtf8(StringView(name).substr(std::min(name.find_first_not_of(u'/'), name.size()))));
    return path ? *path : throw ArgumentException(Text(u"A name that leads out of its folder: ", name));
}

std::optional<Bytes> Storage::Read(StringView filename) const {
    if (HasFolder()) {
        return Accessing([&] { return platform::ReadWholeFile(PathOf(filename), Largest(media_)); });
    }
    String name = Checked(filename);
    if (media_ == MEDIA_RESOURCE) {
        return AssetReader::GetData(name);
    }
    auto file = FindInHeap(name);
    // The caller gets a copy, which later writes don't change.
    return file == heap.end() ? std::nullopt : std::optional(file->second);
}

void Storage::Write(StringView filename, std::span<const uint8_t> data) const {
    if (HasFolder()) {
        // The path is worked out before the mode is asked, so a name that is refused fails in a
        // recorded or repeated run too.
        fs::path path = PathOf(filename);
        if (KeepsFiles()) {
            return;
        }
        Accessing([&] {
            if (filename.ends_with(u'/')) {
                platform::MakeFolder(path);
            } else {
                platform::ReplaceFile(path, data, Largest(media_));
            }
        });
        return;
    }
    String name = Checked(filename);
    // For packaged media the data is dropped without an error once the name is checked. In memory,
    // a name that exists keeps its place in the list.
    if (media_ == MEDIA_HEAP) {
        auto file = FindInHeap(name);
        (file == heap.end() ? heap.emplace_back(name, Bytes()) : *file)
            .second.assign(data.begin(), data.end());
    }
}

void Storage::Move(StringView from, StringView to) const {
    if (HasFolder() && !KeepsFiles()) {
        Accessing([&] { platform::MoveFile(PathOf(from), PathOf(to), Largest(media_)); });
    }
}

bool Storage::Exists(StringView filename) const {
    if (HasFolder()) {
        fs::path path = PathOf(filename);
        return Accessing([&] {
            return filename.ends_with(u'/') ? platform::FolderExists(path) : platform::FileExists(path);
        });
    }
    String name = Checked(filename);
    return media_ == MEDIA_RESOURCE ? AssetReader::Exist(name) : FindInHeap(name) != heap.end();
}

void Storage::Delete(StringView filename) const {
    if (HasFolder()) {
        fs::path path = PathOf(filename);
        if (KeepsFiles()) {
            return;
        }
        Accessing([&] {
            // RemovePath is reached only for a file that is there or a name marked as a folder, so
            // deleting a missing file is no error.
            if (filename.ends_with(u'/') || platform::FileExists(path)) {
                platform::RemovePath(path);
            }
        });
        return;
    }
    String name = Checked(filename);
    if (media_ == MEDIA_HEAP) {
        std::erase_if(heap, [&](const auto& file) { return file.first == name; });
    }
}

int64_t Storage::GetSize(StringView filename) const {
    if (HasFolder()) {
        fs::path path = PathOf(filename);
        return Accessing([&] {
            const std::optional<uint64_t> size = platform::FileSize(path);
            return size ? int64_t(*size) : -1;
        });
    }
    // Without a folder the size takes a full read; empty content has the size 0.
    std::optional<Bytes> data = Read(filename);
    return data ? int64_t(data->size()) : -1;
}

std::vector<String> Storage::GetFiles() const {
    std::vector<String> files;
    if (media_ == MEDIA_HEAP) {
        for (const auto& file : heap) {
            files.push_back(file.first);
        }
    } else if (HasFolder()) {
        Accessing([&] {
            for (const fs::path& file : platform::FilesBelow(folder_)) {
                if (!IsUnfinished(file)) {
                    files.push_back(ToUtf16(file.string()));
                }
            }
        });
        std::sort(files.begin(), files.end());
    } else {
        // Called for its check alone: a closed storage throws here, while packaged media answer an
        // empty list.
        Checked(u"*");
    }
    return files;
}

} // namespace pelta
