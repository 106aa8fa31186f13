/*
 * Writes the lineup's list, its time and its pictures into the package's source folder, and does
 * nothing where Folder finds none. CopyList replaces the list only if its bytes differ, but writes
 * the time on each call. CopyImage downloads only a picture that isn't there yet.
 */
#include "framework/online/LineupSources.h"

#include "framework/core/Config.h"
#include "framework/core/Log.h"
#include "platform/engine/Files.h"
#include "platform/engine/Folders.h"

namespace pelta {
namespace {

namespace fs = std::filesystem;

// The folder of the package's sources, seen from "build/debug/bin/Data"; none elsewhere.
std::optional<fs::path> Folder() {
    if (!Config::ENGINE_EDITOR) {
        return std::nullopt;
    }
    // canonical throws for a path that doesn't exist, so the check has to come first.
    const fs::path folder = platform::PackageFolder() / "../../../../package/lineup";
    return fs::exists(folder) ? std::optional(fs::canonical(folder)) : std::nullopt;
}

void Copy(const fs::path& file, std::span<const uint8_t> data) {
    platform::ReplaceFile(file, data);
    Log::Info(u"[COPY] " + ToUtf16(file.string()));
}

} // namespace

void LineupSources::CopyList(std::span<const uint8_t> list, std::span<const uint8_t> time) {
    const std::optional<fs::path> folder = Folder();
    if (!folder) {
        return;
    }
    const fs::path file = *folder / "list.bin";
    // The sizes are compared first, so a list of another length is replaced without being read. A
    // file that can't be read counts as empty.
    if (platform::FileSize(file) != list.size() ||
        !std::ranges::equal(platform::ReadWholeFile(file).value_or(Bytes()), list)) {
        Copy(file, list);
    }
    Copy(*folder / "update.txt", time);
}

void LineupSources::CopyImage(StringView name, const Download& download) {
    const std::optional<fs::path> folder = Folder();
    if (!folder || fs::exists(*folder / ToUtf8(name))) {
        return;
    }
    if (const std::optional<Bytes> image = download(name)) {
        Copy(*folder / ToUtf8(name), *image);
    } else {
        Log::Info(Text(u"ラインナップの画像【", name, u"】が開発サーバーに上がっていません。"));
    }
}

} // namespace pelta
