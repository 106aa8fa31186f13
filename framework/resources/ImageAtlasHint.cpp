/*
 * Writes an atlas's arrangement as text and reads it back, so that images can later be taken out
 * of a finished atlas picture instead of being decoded. GetHint lists the column heights and then
 * a row for each named region; ReadHint turns such rows into a map keyed by name and size. SetHint
 * stores that map in hints_, where LoadImageFromAtlas looks images up. GetPng encodes the picture
 * that the rows' coordinates refer to.
 */
#include "framework/core/JNumber.h"
#include "framework/core/Log.h"
#include "framework/core/StringUtil.h"
#include "framework/resources/ImageAtlas.h"
#include "platform/engine/Texture.h"

namespace pelta {

String ImageAtlas::GetHint() const {
    const std::vector<int32_t>& heights = layout_.Heights();
    std::vector<String> lines{NumberText(int64_t(heights.size()))};
    for (size_t x = 0; x < heights.size(); x++) {
        lines.push_back(Text(x, u',', heights[x]));
    }
    // Unnamed regions are skipped below, so the number of rows is known only after the loop and is
    // inserted here. With 2 columns, count is 3 and the number lands at index 3, after the
    // heights.
    size_t count = lines.size();
    for (const auto& region : regions_) {
        std::shared_ptr<Image> image = region->Image.lock();
        if (!image || image->GetName().empty()) {
            Log::Info(u"GetHint : 名前が設定されてないイメージがあります");
            continue;
        }
        // A region without a place is written with -1, which LoadImageFromAtlas later treats as
        // not found.
        int32_t x = region->Valid ? region->X : -1, y = region->Valid ? region->Y : -1;
        lines.push_back(Text(image->GetFullName(), u',', x, u',', y, u',', region->Width, u',',
                             region->Height, u',', image->GetAlphaType()));
    }
    lines.insert(lines.begin() + ptrdiff_t(count), NumberText(int64_t(lines.size() - count)));
    return StringUtil::Join(u"\n", lines);
}

void ImageAtlas::SetHint(StringView hint, std::span<const String> excludeFiles) {
    AtlasToImages();
    hints_.clear();
    try {
        // If reading throws, the assignment doesn't happen and hints_ stays empty: a damaged text
        // gives no hints rather than some.
        hints_ = ReadHint(hint, excludeFiles);
    } catch (const std::exception& error) {
        Log::Info(error);
    }
    layout_ = EmptyLayout();
    change_ = false;
}

ImageAtlas::Hints ImageAtlas::ReadHint(StringView hint, std::span<const String> excludeFiles) const {
    // An excluded name without a dot also covers the PNG: "a" excludes "a" and "a.png", while
    // "a.jpg" excludes only itself.
    auto isExcluded = [&](const String& name) {
        return std::any_of(excludeFiles.begin(), excludeFiles.end(), [&](const String& file) {
            return name == file || (file.find(u'.') == String::npos && name == file + u".png");
        });
    };
    // X and Y are known not to be negative before they are subtracted. Adding them to the size
    // instead could overflow with large numbers from the text.
    auto fits = [this](const Rect& place) {
        return place.X >= 0 && place.Y >= 0 && place.Width > 0 && place.Height > 0 &&
               place.Width <= image_->GetWidth() - place.X && place.Height <= image_->GetHeight() - place.Y;
    };
    std::vector<String> lines = StringUtil::Split(hint, u"\n");
    // The columns' heights follow from the images below them.
    int32_t line = JInteger::ParseInt(At(lines, 0)) + 1;
    int32_t count = JInteger::ParseInt(At(lines, line));
    Hints hints;
    for (int32_t i = 0; i < count; i++) {
        std::vector<String> fields = StringUtil::Split(At(lines, ++line), u",");
        auto number = [&](int32_t field) { return JInteger::ParseInt(At(fields, field)); };
        HintEntry entry{Rect(number(1), number(2), number(3), number(4))};
        if (fields.size() > 5) {
            entry.AlphaType = number(5);
        }
        if (!isExcluded(fields[0]) && (entry.Place.X == -1 || fits(entry.Place))) {
            hints[HintKey(fields[0], entry.Place.Width, entry.Place.Height)] = entry;
        }
    }
    return hints;
}

std::shared_ptr<Image> ImageAtlas::LoadImageFromAtlas(StringView file, std::span<const uint8_t> data) {
    if (!loaded_) {
        return nullptr;
    }
    // The size is part of the key, so a file whose size no longer matches the hint isn't found and
    // gets no wrong piece.
    auto [width, height] = platform::MeasurePicture(data);
    auto hint = hints_.find(HintKey(file, width, height));
    if (hint == hints_.end() || hint->second.Place.X == -1) {
        return nullptr;
    }
    const Rect& place = hint->second.Place;
    auto image = Image::Make();
    image->name_ = file;
    image->width_ = width;
    image->height_ = height;
    image->alphaType_ = hint->second.AlphaType;
    image->imageAtlasId_ = id_;
    // The image and regions_ share ownership of the region, which refers back to the image only
    // weakly, so the two don't keep each other alive.
    image->atlasRegion_ =
        std::make_shared<AtlasRegion>(AtlasRegion{this, image, place.X, place.Y, width, height, true, true});
    regions_.push_back(image->atlasRegion_);
    return image;
}

Bytes ImageAtlas::GetPng(bool trim) const {
    int32_t width = 0, height = 0;
    for (const auto& region : regions_) {
        if (region->Valid) {
            width = std::max(width, region->X + region->Width);
            height = std::max(height, region->Y + region->Height);
        }
    }
    // Width and height reach to the furthest valid region: 100x50 at 0,0 and 20x80 at 100,0 give
    // 120x80. Without a valid region the whole picture is written.
    if (!trim || width == 0) {
        return Deref(image_->GetTexture2D()).EncodePng();
    }
    auto used = platform::Texture2D::Create(width, height, platform::TextureFormat::ARGB32);
    used->SetPixels(0, 0, width, height, image_->GetNativePixels(0, 0, width, height));
    return used->EncodePng();
}

} // namespace pelta
