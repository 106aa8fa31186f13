// Files that the application reaches through the phone's system.
#include "platform/engine/Files.h"

#include "platform/device/Classes.h"
#include "platform/engine/Folders.h"

namespace platform {
namespace {

// A path that PathInside turns down counts as a file that isn't there.
bool Exists(const std::string& path) {
    const auto file = PathInside(DeviceRoot(), path);
    return file && FileExists(*file);
}

// Null answers both a path that is turned down and a file without readable content; content that
// was read but is empty isn't null.
JavaValue ReadFile(const std::string& path) {
    const auto file = PathInside(DeviceRoot(), path);
    auto content = file ? ReadWholeFile(*file) : std::nullopt;
    return content ? JavaValue(std::move(*content)) : JavaValue();
}

bool SaveToSd(const std::string& name, const std::vector<uint8_t>& data) {
    auto file = PathInside(PicturesFolder(), name);
    if (!file) {
        return false;
    }
    // Only Error turns into false here; any other exception goes on to the caller.
    try {
        ReplaceFile(*file, data);
    } catch (const Error&) {
        // The caller learns it from the answer.
        return false;
    }
    return true;
}

} // namespace

JavaMethods FileMethods() {
    return {Java("fileExists", Exists), Java("readFile", ReadFile), Java("saveToSd", SaveToSd)};
}

} // namespace platform
