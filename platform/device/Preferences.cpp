// The phone's store of values by key, which holds the game's saves. Each value is a file of its own, replaced
// whole.
#include "platform/device/Classes.h"
#include "platform/device/TextList.h"
#include "platform/engine/Files.h"
#include "platform/engine/Folders.h"

namespace platform {
namespace {

constexpr std::string_view Extension = ".value";

// Letters, digits, "-" and "_" stand for themselves in a file's name, every other byte is "%" and two digits:
// so no key leads anywhere, and each has its own file.
std::string FileName(const std::string& key) {
    constexpr char Digits[] = "0123456789ABCDEF";
    std::string name;
    for (char c : key) {
        if ((c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '-' ||
            c == '_') {
            name += c;
        } else {
            name += {'%', Digits[uint8_t(c) >> 4], Digits[uint8_t(c) & 15]};
        }
    }
    return name.append(Extension);
}

std::string KeyOf(std::string_view fileName) {
    std::string key;
    std::string_view name = fileName.substr(0, fileName.size() - Extension.size());
    for (size_t i = 0; i < name.size(); i++) {
        if (name[i] == '%') {
            key += char(std::strtol(std::string(name.substr(i + 1, 2)).c_str(), nullptr, 16));
            i += 2;
        } else {
            key += name[i];
        }
    }
    return key;
}

std::filesystem::path Folder() {
    return DeviceRoot() / "values";
}
std::filesystem::path FileOf(const std::string& key) {
    return Folder() / FileName(key);
}

void Put(const std::string& key, const std::vector<uint8_t>& data) {
    ReplaceFile(FileOf(key), data, LargestRecord);
}
bool Exist(const std::string& key) {
    return FileExists(FileOf(key));
}
void Remove(const std::string& key) {
    RemovePath(FileOf(key));
}

JavaValue Get(const std::string& key) {
    auto data = ReadWholeFile(FileOf(key), LargestRecord);
    return data ? JavaValue(std::move(*data)) : JavaValue();
}

std::string Keys() {
    std::vector<std::optional<std::string>> keys;
    for (const std::filesystem::path& file : FilesBelow(Folder())) {
        // What a kill left half written has another extension.
        if (std::string name = file; name.ends_with(Extension)) {
            keys.push_back(KeyOf(name));
        }
    }
    std::sort(keys.begin(), keys.end());
    return WriteTextList(keys);
}

} // namespace

JavaMethods PreferenceMethods() {
    return {Java("putPreference", Put), Java("existPreference", Exist), Java("getPreference", Get),
            Java("removePreference", Remove), Java("getPreferenceKeys", Keys)};
}

} // namespace platform
