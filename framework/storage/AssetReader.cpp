#include "framework/storage/AssetReader.h"

#include "framework/core/Config.h"
#include "framework/core/DisplayMetrics.h"
#include "framework/core/InputStream.h"
#include "framework/core/PlayerLanguage.h"
#include "framework/core/StringUtil.h"
#include "framework/core/Types.h"
#include "framework/storage/Encrypter.h"
#include "platform/engine/Resources.h"

namespace pelta {
namespace {

constexpr std::array<StringView, 4> DPI_FOLDERS{u"drawable-ldpi/", u"drawable-mdpi/", u"drawable-hdpi/",
                                                u"drawable-xhdpi/"};

std::string PackagePath(StringView file) {
    return ToUtf8(Config::ROOT_FOLDER + Config::ConvertExtension(StringUtil::Trim(file)));
}

// A picture or a sound doesn't stand in for another file of its name, such as the missing map of its pieces.
bool NeedsItsExtension(std::string_view path) {
    constexpr std::string_view Extensions[] = {".png", ".jpg", ".gif", ".ogg", ".wav"};
    return std::ranges::any_of(Extensions, [&](std::string_view end) { return path.ends_with(end); });
}

// The packaged file of that name. Where there is none, the extension doesn't matter: "xls.bytes" and "xls"
// are "xls.dat".
std::optional<std::string> Find(StringView file) {
    const std::string path = PackagePath(file);
    if (platform::Resources::Exists(path)) {
        return path;
    }
    const bool extension = path.find('.', path.rfind('/') + 1) != path.npos;
    for (const std::string& other : platform::Resources::Named(path)) {
        if (!extension || !NeedsItsExtension(other)) {
            return other;
        }
    }
    return std::nullopt;
}

std::optional<Bytes> Load(StringView file) {
    const std::optional<std::string> path = Find(file);
    return path ? platform::Resources::Load(*path) : std::nullopt;
}

// Archives at the top of the package are scrambled; what lies in its folders isn't.
bool IsScrambled(StringView file) {
    bool archive = file.ends_with(u".dat") || file.ends_with(u".bytes");
    return archive && file.find(u'/') == file.npos && !(Config::DEBUG && file == u"save.bytes");
}

std::vector<String> LanguageFolders() {
    std::vector<String> folders = PlayerLanguage::GetResourceFolders();
    for (String& folder : folders) {
        folder += u'/';
    }
    folders.emplace_back();
    return folders;
}

} // namespace

int32_t AssetReader::GetDensityClass(float density) {
    int32_t dpi = ToInt(density * 160 + 0.5f);
    if (dpi >= 250) {
        return DPI_XHDPI;
    }
    return dpi >= 190 ? DPI_HDPI : dpi >= 140 && dpi < 180 ? DPI_MDPI : DPI_LDPI;
}

std::vector<String> AssetReader::GetAccessFilesList(StringView file) {
    const int32_t dpi = GetDensityClass(DisplayMetrics::Density());
    String name = Config::ConvertExtension(file);
    size_t folderLength = name.rfind(u'/') + 1; // 0 where there is none
    StringView folder = StringView(name).substr(0, folderLength),
               last = StringView(name).substr(folderLength);

    std::vector<StringView> densities;
    for (int32_t i = dpi; i <= DPI_XHDPI; i++) {
        densities.push_back(DPI_FOLDERS[size_t(i)]);
    }
    for (int32_t i = dpi - 1; i >= DPI_LDPI; i--) {
        densities.push_back(DPI_FOLDERS[size_t(i)]);
    }
    densities.emplace_back();

    std::vector<String> files;
    const std::vector<String> languages = LanguageFolders();
    for (StringView density : densities) {
        for (const String& language : languages) {
            files.push_back(Text(folder, density, language, last));
        }
    }
    return files;
}

std::optional<Bytes> AssetReader::GetData(StringView file) {
    for (const String& candidate : GetAccessFilesList(file)) {
        if (std::optional<Bytes> data = Load(candidate)) {
            if (encrypt_ && IsScrambled(file)) {
                Encrypter::Decode(*data);
            }
            return data;
        }
    }
    return std::nullopt;
}

std::unique_ptr<InputStream> AssetReader::GetInputStream(StringView file) {
    std::optional<Bytes> data = GetData(file);
    return data ? std::make_unique<ByteArrayInputStream>(std::move(*data)) : nullptr;
}

bool AssetReader::Exist(StringView file) {
    return Find(file).has_value();
}

std::optional<Bytes> AssetReader::GetCustomResource(StringView customFolder, StringView file) {
    for (const String& candidate : GetAccessFilesList(file)) {
        const String path = StringUtil::Replace(Text(customFolder, u'/', candidate), u"\\", u"/");
        if (std::optional<Bytes> data = Load(path)) {
            return data;
        }
    }
    return std::nullopt;
}

} // namespace pelta
