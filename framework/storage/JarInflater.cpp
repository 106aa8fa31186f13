#include "framework/storage/JarInflater.h"

#include "framework/core/Config.h"
#include "framework/core/EOFException.h"
#include "framework/core/EncodeUtil.h"
#include "framework/core/InputStream.h"
#include "framework/core/JString.h"
#include "framework/core/Log.h"
#include "framework/core/PlayerLanguage.h"
#include "framework/core/StringUtil.h"
#include "framework/storage/AssetReader.h"
#include "framework/storage/Storage.h"
#include "platform/engine/Resources.h"

namespace pelta {
namespace {

// Takes piece after piece from the front of an archive.
class Reader {
public:
    explicit Reader(std::span<const uint8_t> rest) : rest_(rest) {}

    std::span<const uint8_t> Take(int64_t length) {
        if (length < 0 || length > int64_t(rest_.size())) {
            throw EOFException();
        }
        std::span<const uint8_t> piece = rest_.first(size_t(length));
        rest_ = rest_.subspan(size_t(length));
        return piece;
    }
    int32_t Int() { return EncodeUtil::ByteAryTo<int32_t>(Take(4), true); }

private:
    std::span<const uint8_t> rest_;
};

std::optional<Bytes> PackagedFile(StringView file) {
    std::optional<Bytes> data = AssetReader::GetData(file);
    return data ? std::move(data) : AssetReader::GetData(Text(file, u".bytes"));
}

// "PeltaLibrary.resource.peltalib.bytes" holds the archive "peltalib".
bool IsResourceName(StringView resource, StringView module, StringView name) {
    StringView end = u".bytes";
    if (resource.ends_with(end)) {
        resource.remove_suffix(end.size());
    }
    return resource.starts_with(Text(module, u'.')) && resource.ends_with(Text(u'.', name));
}

} // namespace

JarInflater::JarInflater(Bytes data) {
    Load(std::move(data));
}

JarInflater::JarInflater(StringView directory) : directory_(directory) {
    if (!directory_.ends_with(u'/')) {
        directory_ += u'/';
    }
    String archive = Text(StringView(directory_).substr(0, directory_.size() - 1), u".dat");
    for (const String& file : {archive, directory_ + archive}) {
        if (std::optional<Bytes> data = PackagedFile(ConvertExtension(file))) {
            Load(std::move(*data));
            return;
        }
    }
}

JarInflater::JarInflater(StringView module, StringView name) {
    for (const std::string& resource : platform::Resources::EmbeddedNames()) {
        if (IsResourceName(ToUtf16(resource), module, name)) {
            customFolder_ = Text(u"lib/", name.substr(0, name.rfind(u'.')));
            Load(platform::Resources::Embedded(resource).value());
            return;
        }
    }
    std::optional<Bytes> data = Storage::Read(Storage::MEDIA_RESOURCE, name);
    if (!data) {
        throw Exception(Text(u"No resource assmbly. \"", name, u'"'));
    }
    Load(std::move(*data));
}

// int32 of no meaning, int32 size of the content, int32 count; then for all files their names (int32 length,
// UTF-8), their offsets (int32), their sizes (int32) and their flags (a byte); then the content, in which
// each file begins with its length in 32 bits.
void JarInflater::Load(Bytes data) {
    Reader reader(data);
    reader.Int();
    int32_t size = reader.Int(), count = reader.Int();
    if (count < 0) {
        throw IOException(u"Jarファイルが破損しています");
    }
    std::vector<FileInfo> files;
    for (int32_t i = 0; i < count; i++) {
        std::span<const uint8_t> name = reader.Take(reader.Int());
        files.push_back({JString::New(name), 0, 0, 0});
    }
    for (FileInfo& file : files) {
        file.Offset = reader.Int();
    }
    for (FileInfo& file : files) {
        file.Size = reader.Int();
    }
    for (FileInfo& file : files) {
        file.Flag = reader.Take(1)[0];
    }
    data_ = reader.Take(size);
    archive_ = std::move(data);
    files_.reserve(files.size());
    for (FileInfo& file : files) {
        String key = StringEx::ToLowerCase(file.Name);
        files_.insert_or_assign(std::move(key), std::move(file));
    }
}

String JarInflater::ConvertExtension(StringView file) const {
    String name = Config::ConvertExtension(file);
    if (!directory_.empty() && name.size() >= 4) {
        String extension = StringEx::ToLowerCase(StringView(name).substr(name.size() - 4));
        if (extension == u".inf" || extension == u".ini") {
            name.replace(name.size() - 4, 4, u".txt");
        }
    }
    return name;
}

const JarInflater::FileInfo* JarInflater::Search(StringView name) const {
    if (files_.empty()) {
        return nullptr;
    }
    // Opened as a folder, an archive can still have its lists under their own names.
    const String asked(StringUtil::Trim(name));
    for (const String& form : {ConvertExtension(asked), Config::ConvertExtension(asked)}) {
        for (const String& candidate : AssetReader::GetAccessFilesList(StringEx::ToLowerCase(form))) {
            if (auto file = files_.find(StringEx::ToLowerCase(candidate)); file != files_.end()) {
                return &file->second;
            }
        }
    }
    return nullptr;
}

std::optional<Bytes> JarInflater::LooseFile(StringView name) const {
    return directory_.empty() ? std::nullopt : PackagedFile(directory_ + ConvertExtension(name));
}

std::optional<Bytes> JarInflater::CustomFile(const FileInfo& file) const {
    return customFolder_.empty() ? std::nullopt : AssetReader::GetCustomResource(customFolder_, file.Name);
}

Bytes JarInflater::Content(const FileInfo& file) const {
    if (file.Offset < 0 || size_t(file.Offset) > data_.size()) {
        throw EOFException();
    }
    Reader reader(data_.subspan(size_t(file.Offset)));
    std::span<const uint8_t> content = reader.Take(reader.Int());
    if ((file.Flag & FLAG_DEFLATE) && file.Size > 0) {
        throw Exception(u"JarInflater.getInputStream() 圧縮には対応していません");
    }
    return Bytes(content.begin(), content.end());
}

bool JarInflater::Exist(StringView name) const {
    if (directory_.empty()) {
        return Search(name) != nullptr;
    }
    String file = directory_ + ConvertExtension(name);
    return AssetReader::Exist(file) || AssetReader::Exist(file + u".bytes");
}

int64_t JarInflater::GetSize(StringView name) const {
    if (std::optional<Bytes> loose = LooseFile(name)) {
        return int64_t(loose->size());
    }
    const FileInfo* file = Search(name);
    if (!file) {
        return -1;
    }
    std::optional<Bytes> custom = CustomFile(*file);
    return custom ? int64_t(custom->size()) : file->Size;
}

std::optional<Bytes> JarInflater::GetData(StringView name) const {
    if (std::optional<Bytes> loose = LooseFile(name)) {
        return loose;
    }
    const FileInfo* file = Search(name);
    if (!file) {
        Log::Print(Text(u"JarInflater.getData: [", name, u"]が見つかりません"));
        return std::nullopt;
    }
    if (std::optional<Bytes> custom = CustomFile(*file)) {
        return custom;
    }
    Bytes content = Content(*file);
    return UseLanguagePack ? PlayerLanguage::ConvertLanguagePack(name, std::move(content))
                           : std::move(content);
}

std::unique_ptr<InputStream> JarInflater::GetInputStream(StringView name) const {
    std::optional<Bytes> data = GetData(name);
    return data ? std::make_unique<ByteArrayInputStream>(std::move(*data)) : nullptr;
}

std::vector<String> JarInflater::GetFiles() const {
    std::vector<String> names;
    if (directory_.empty()) {
        for (const auto& [name, file] : files_) {
            names.push_back(name);
        }
        std::sort(names.begin(), names.end());
    }
    return names;
}

void JarInflater::Close() {
    files_.clear();
    data_ = {};
    archive_.clear();
    directory_.clear();
}

} // namespace pelta
