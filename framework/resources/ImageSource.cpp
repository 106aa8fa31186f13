#include "framework/resources/Image.h"
#include "framework/resources/ResourceManager.h"
#include "framework/storage/JarInflater.h"
#include "framework/storage/Storage.h"

namespace pelta {
namespace {

struct ColorTable {
    size_t Offset = 0;
    size_t Colors = 0;
};

// Finds the colour table of a GIF: the common one after its header, or that of its first picture. A table
// that the data ends in doesn't count.
ColorTable FindColorTable(std::span<const uint8_t> gif) {
    auto byte = [&](size_t at) { return at < gif.size() ? gif[at] : 0; };
    auto table = [&](uint8_t flags, size_t offset) {
        size_t colors = size_t(2) << (flags & 7);
        bool fits = (flags & 0x80) != 0 && offset + colors * 3 <= gif.size();
        return fits ? ColorTable{offset, colors} : ColorTable();
    };
    constexpr size_t HEADER = 13;
    constexpr uint8_t EXTENSION = 0x21, PICTURE = 0x2C;
    if (byte(10) & 0x80) {
        return table(byte(10), HEADER);
    }
    size_t at = HEADER;
    while (byte(at) == EXTENSION) {
        // An extension's blocks have their length before them, and one of length 0 ends it.
        for (at += 2; byte(at) != 0; at += byte(at) + 1) {
        }
        at++;
    }
    return byte(at) == PICTURE ? table(byte(at + 9), at + 10) : ColorTable();
}

} // namespace

StringView Image::GetFileFormat(std::span<const uint8_t> data) {
    auto begins = [&](std::string_view mark) {
        return data.size() >= mark.size() && std::equal(mark.begin(), mark.end(), data.begin(),
                                                        [](char a, uint8_t b) { return uint8_t(a) == b; });
    };
    return begins("GIF") ? u"gif" : begins("\x89PNG\r\n\x1A\n") ? u"png" : begins("\xFF\xD8") ? u"jpg" : u"";
}

int32_t Image::GetAlphaType(std::span<const uint8_t> data) {
    StringView format = GetFileFormat(data);
    return format == u"gif" ? ALPHATYPE_ALPHATEST : format == u"jpg" ? ALPHATYPE_OPAQUE : -1;
}

void Image::OverwritePaletteData(Bytes& image, std::span<const uint8_t> palette) {
    OverwritePaletteData(image, palette, 0, 0, int32_t(palette.size() / 3));
}

void Image::OverwritePaletteData(Bytes& image, std::span<const uint8_t> palette, int32_t imageOffset,
                                 int32_t paletteOffset, int32_t colors) {
    const ColorTable table = GetFileFormat(image) == u"gif" ? FindColorTable(image) : ColorTable();
    const ptrdiff_t from = paletteOffset, to = imageOffset;
    const ptrdiff_t count =
        std::min({ptrdiff_t(colors), ptrdiff_t(palette.size() / 3) - from, ptrdiff_t(table.Colors) - to});
    if (from >= 0 && to >= 0 && count > 0) {
        std::copy_n(palette.begin() + from * 3, count * 3, image.begin() + ptrdiff_t(table.Offset) + to * 3);
    }
}

String Image::GetOptionFile(StringView file) {
    StringView name = file.substr(0, file.find(u','));
    return Text(name.substr(0, name.rfind(u'.')), u".opt");
}

std::optional<Bytes> ImageSource::ReadFile(StringView name) const {
    if (RsId == -1) {
        return Storage::Read(Storage::MEDIA_RESOURCE, name);
    }
    std::shared_ptr<JarInflater> jar = ResourceManager::OpenJarCache(RsId, RcId);
    return jar->Exist(name) ? jar->GetData(name) : std::nullopt;
}

std::optional<Bytes> ImageSource::Read() const {
    if (!Data.empty()) {
        return Data;
    }
    std::optional<Bytes> picture = ReadFile(File);
    if (picture && !PaletteFile.empty()) {
        Image::OverwritePaletteData(*picture, ReadFile(PaletteFile).value_or(Bytes()));
    }
    return picture;
}

std::optional<Bytes> ImageSource::ReadPieceMap() const {
    return File.empty() ? std::nullopt : ReadFile(Image::GetOptionFile(File));
}

} // namespace pelta
