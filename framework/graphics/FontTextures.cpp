/*
 * Turns the picture that the device makes of a text into an image, and keeps such images for
 * reuse. Get searches its list by text and style and calls Make on a miss; Make fetches the bytes
 * from the plugin and hands them to Decode, which checks and unpacks them. A listed image can lose
 * its texture, so Get tests for that before it returns one.
 */
#include "framework/graphics/FontTextures.h"

#include "framework/bridge/PeltaPlugin.h"
#include "framework/core/EOFException.h"
#include "framework/core/EncodeUtil.h"
#include "framework/core/UiThread.h"
#include "framework/resources/Image.h"

namespace pelta {
namespace {

int32_t ReadSide(std::span<const uint8_t> data) {
    return EncodeUtil::ByteAryTo<int32_t>(data, true);
}

} // namespace

// int32 width | int32 height | width x height colours 0xAARRGGBB, from the top row; all big-endian
std::shared_ptr<Image> FontTextures::Decode(std::span<const uint8_t> data) {
    if (data.empty()) {
        return nullptr;
    }
    // Fewer than eight bytes leave both sides at 0, which the check below refuses. The sides are
    // 64 bits wide so that their product can't overflow later.
    int64_t width = data.size() < 8 ? 0 : ReadSide(data),
            height = data.size() < 8 ? 0 : ReadSide(data.subspan(4));
    // Divided, because the product of two damaged sizes can be anything.
    if (width <= 0 || height <= 0 || height > int64_t(data.size() - 8) / 4 / width) {
        throw EOFException(u"A text's picture is damaged.");
    }
    std::vector<platform::Color32> pixels;
    // The check above guarantees four bytes for each pixel: a picture of 2 x 3 needs 8 + 24 bytes,
    // and with 31 the division gives 2 rows, too few. Bytes beyond the last pixel are ignored.
    for (size_t at = 8; pixels.size() < size_t(width * height); at += 4) {
        pixels.push_back({data[at + 1], data[at + 2], data[at + 3], data[at]});
    }
    return UiThread::Run([&] {
        auto image = Image::CreateImage(int32_t(width), int32_t(height), Image::Format::ARGB32);
        image->SetPixels(0, 0, int32_t(width), int32_t(height), pixels);
        return image;
    });
}

std::shared_ptr<Image> FontTextures::Make(StringView text, const Style& style) {
    const std::optional<Bytes> data =
        style.OutlineWidth > 0 ? PeltaPlugin::MakeFontTextureBold(text, style.Color, style.Size,
                                                                  style.OutlineWidth, style.OutlineQuality)
                               : PeltaPlugin::MakeFontTexture(text, style.Color, style.Size);
    return data ? Decode(*data) : nullptr;
}

std::shared_ptr<Image> FontTextures::Get(StringView text, const Style& style) {
    struct Entry {
        String Text;
        FontTextures::Style Style;
        std::shared_ptr<pelta::Image> Image;
    };
    static std::vector<Entry> entries; // those used last come first
    auto found = std::find_if(entries.begin(), entries.end(),
                              [&](const Entry& e) { return e.Style == style && e.Text == text; });
    // An entry whose texture has gone counts as a miss; the clean-up below removes it, so the new
    // one doesn't become a duplicate.
    if (found != entries.end() && found->Image->GetImage()) {
        // Moves the entry to the front and keeps the order of the others: A, B, C becomes C, A, B.
        std::rotate(entries.begin(), found, found + 1);
        return entries[0].Image;
    }
    // A texture that hasn't been drawn for a while has gone.
    std::erase_if(entries, [](const Entry& e) { return !e.Image->GetImage(); });
    std::shared_ptr<Image> image = Make(text, style);
    // A failure isn't remembered, so the next call asks the device again.
    if (image) {
        constexpr int32_t KeptFrames = 40;
        image->SetExpiration(true, KeptFrames);
        entries.insert(entries.begin(), {String(text), style, image});
    }
    return image;
}

} // namespace pelta
