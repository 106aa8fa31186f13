/*
 * Packs the pixels of many small images into one large texture and gives them back on request.
 * ImageToAtlas copies an image's pixels to the spot that Place finds, from a hint or from layout_,
 * and then drops the image's own texture; AtlasToImage does the reverse. Image and atlas share one
 * AtlasRegion, so a change to it is seen from both sides, and regions_, layout_ and the pixels
 * have to change together. change_ remembers that Compaction has something to do.
 */
#include "framework/resources/ImageAtlas.h"

#include <bit>

#include "framework/core/Log.h"
#include "platform/engine/Texture.h"

namespace pelta {
namespace {

using Pixels = std::vector<platform::Color32>;

constexpr platform::Color32 TRANSPARENT = {0, 0, 0, 0};

std::shared_ptr<platform::Texture2D> MakeTexture(int32_t width, int32_t height,
                                                 platform::TextureFormat format, const Pixels& pixels) {
    auto texture = platform::Texture2D::Create(width, height, format);
    texture->SetPixels(0, 0, width, height, pixels);
    texture->Apply();
    return texture;
}

// The sides are widened before they are multiplied, so a large atlas can't overflow 32 bits.
Pixels Blank(int32_t width, int32_t height) {
    return Pixels(size_t(width) * size_t(height), TRANSPARENT);
}

// 33 becomes 64 and 64 stays; zero and negative sides become 1.
int32_t RoundUp(int32_t side) {
    return int32_t(std::bit_ceil(uint32_t(std::max(side, 1))));
}

} // namespace

ImageAtlas::ImageAtlas(int32_t id, int32_t width, int32_t height, Image::Format format, Image::Filter filter)
    : id_(id), layout_(RoundUp(width), RoundUp(height)) {
    width = RoundUp(width);
    height = RoundUp(height);
    // Default is -1, which is no platform format, so it can't be cast like the others.
    auto kind =
        format == Image::Format::Default ? platform::TextureFormat::ARGB32 : platform::TextureFormat(format);
    image_ = Image::Make(MakeTexture(width, height, kind, Blank(width, height)));
    image_->SetFilterMode(filter);
    image_->SetName(Text(u"ImageAtlas", id));
}

// layout_ may read image_ here because image_ is declared before it and so is already set.
ImageAtlas::ImageAtlas(int32_t id, std::shared_ptr<Image> image, StringView hint,
                       std::span<const String> excludeFiles)
    : id_(id), image_(std::move(image)), loaded_(true), layout_(image_->GetWidth(), image_->GetHeight()) {
    image_->SetName(Text(u"ImageAtlas", id));
    SetHint(hint, excludeFiles);
}

// Regions are shared and can outlive the atlas, so each loses its pointer to it.
ImageAtlas::~ImageAtlas() {
    for (const auto& region : regions_) {
        region->Atlas = nullptr;
        region->Valid = false;
        if (std::shared_ptr<Image> image = region->Image.lock()) {
            image->atlasRegion_.reset();
        }
    }
}

AtlasLayout ImageAtlas::EmptyLayout() const {
    AtlasLayout layout(image_->GetWidth(), image_->GetHeight());
    for (const auto& [key, hint] : hints_) {
        if (hint.Place.X != -1) {
            layout.Block(hint.Place);
        }
    }
    return layout;
}

// The key includes the size: an image with a hinted name but another size is placed like one
// without a hint. A hint at -1 refuses the image even when there is room. Valid is left to the
// caller, who still has to copy the pixels.
bool ImageAtlas::Place(AtlasLayout& layout, AtlasRegion& region, StringView name) const {
    auto hint = hints_.find(HintKey(name, region.Width, region.Height));
    region.Hint = hint != hints_.end();
    std::optional<Rect> place = region.Hint ? hint->second.Place : layout.Place(region.Width, region.Height);
    if (!place || place->X == -1) {
        return false;
    }
    region.X = place->X;
    region.Y = place->Y;
    return true;
}

std::shared_ptr<AtlasRegion> ImageAtlas::ImageToAtlas(Image& image) {
    if (image.atlasRegion_ && image.atlasRegion_->Atlas == this) {
        return image.atlasRegion_;
    }
    if (!image.image_) {
        return nullptr;
    }
    auto region = std::make_shared<AtlasRegion>();
    region->Atlas = this;
    region->Image = image.weak_from_this();
    region->Width = image.GetWidth();
    region->Height = image.GetHeight();
    // Read before the region is attached and the texture released, while the image still has its
    // own pixels.
    Pixels pixels = image.GetNativePixels(0, 0, region->Width, region->Height);
    image.GetAlphaType(); // can't be found out any more once the texture has gone
    regions_.push_back(region);
    image.atlasRegion_ = region;
    // Set even when no place was found, so that the next Compaction tries this image again.
    change_ = true;
    if (Place(layout_, *region, image.GetFullName())) {
        image_->SetNativePixels(region->X, region->Y, region->Width, region->Height, pixels);
        region->Valid = true;
        image.ReleaseTexture();
    }
    return region;
}

// An image whose region isn't valid still has its own texture and only leaves. Otherwise the
// pixels are copied out first, because Leave may blank them.
void ImageAtlas::AtlasToImage(Image& image) {
    std::shared_ptr<AtlasRegion> region = image.atlasRegion_;
    if (!region || region->Atlas != this) {
        return;
    }
    if (region->IsValid()) {
        Pixels pixels = image.GetNativePixels(0, 0, region->Width, region->Height);
        image.SetTexture(MakeTexture(region->Width, region->Height, platform::TextureFormat::ARGB32, pixels));
        image.EnterLoadedImages();
    }
    Leave(region);
}

void ImageAtlas::AtlasToImages() {
    while (!regions_.empty()) {
        if (std::shared_ptr<Image> image = regions_.back()->Image.lock()) {
            AtlasToImage(*image);
        } else {
            Leave(regions_.back());
        }
    }
}

// Taken by value, since callers pass an element of regions_ that is erased below. Clearing Atlas
// first makes a second call do nothing.
void ImageAtlas::Leave(std::shared_ptr<AtlasRegion> region) {
    ImageAtlas* atlas = std::exchange(region->Atlas, nullptr);
    if (!atlas) {
        return;
    }
    // A place from a hint text stays kept for its image.
    if (region->Valid && !region->Hint) {
        atlas->layout_.GiveBack(Rect(region->X, region->Y, region->Width, region->Height));
        atlas->image_->SetNativePixels(region->X, region->Y, region->Width, region->Height,
                                       Blank(region->Width, region->Height));
        atlas->change_ = true;
    }
    region->Valid = false;
    if (std::shared_ptr<Image> image = region->Image.lock()) {
        image->atlasRegion_.reset();
        image->imageAtlasId_ = -1;
    }
    std::erase(atlas->regions_, region);
}

// change_ is cleared only at the end of Repack, so after a lack of memory the next call tries
// again.
void ImageAtlas::Compaction() {
    try {
        if (change_) {
            Repack();
        }
    } catch (const std::bad_alloc&) {
        Log::Info(u"ImageAtlas.Compaction : OutOfMemory");
    }
}

// All is prepared beside the atlas and then put in place, so that a failure leaves every picture where it
// was.
void ImageAtlas::Repack() {
    struct Move {
        std::shared_ptr<AtlasRegion> region;
        std::shared_ptr<Image> image;
        AtlasRegion to;
        std::shared_ptr<platform::Texture2D> texture; // for an image that has no room any more
    };
    std::vector<Move> moves;
    // Goes through a copy, because Leave erases from regions_.
    for (const auto& region : std::vector(regions_)) {
        if (std::shared_ptr<Image> image = region->Image.lock()) {
            moves.push_back({region, std::move(image), *region, nullptr});
            moves.back().to.Valid = false;
        } else {
            // The image ended on another thread. Left for later, it would clear a place that has another
            // image by then.
            Leave(region);
        }
    }
    // Height counts a hundredfold: 32 x 32 gives 3232 and comes before 64 wide by 31 high with
    // 3164, but after 200 wide by 31 high with 3300.
    std::stable_sort(moves.begin(), moves.end(), [](const Move& a, const Move& b) {
        return a.to.Height * 100 + a.to.Width > b.to.Height * 100 + b.to.Width;
    });

    AtlasLayout layout = EmptyLayout();
    // Images that already have a place are skipped, so the second pass, after Raise, is only for
    // those that the first turned away.
    auto placeAll = [&] {
        for (Move& move : moves) {
            move.to.Valid = move.to.Valid || Place(layout, move.to, move.image->GetFullName());
        }
    };
    placeAll();
    layout.Raise();
    placeAll();

    int32_t width = image_->GetWidth(), height = image_->GetHeight();
    auto texture = MakeTexture(width, height, image_->GetImage()->Format(), Blank(width, height));
    texture->SetFilter(image_->GetImage()->Filter());
    for (Move& move : moves) {
        const AtlasRegion& to = move.to;
        // The shared regions still hold the old places here, so this reads from the old atlas or
        // from the image's own texture.
        Pixels pixels = move.image->GetNativePixels(0, 0, to.Width, to.Height);
        if (to.Valid) {
            // Y counts from the top, but the texture's rows from the bottom: at height 256, an
            // image at Y 10 that is 32 high starts at row 214.
            texture->SetPixels(to.X, height - to.Y - to.Height, to.Width, to.Height, pixels);
        } else if (move.region->Valid) {
            // Only images that lose their place need this; those that had none still have their
            // textures.
            move.texture = MakeTexture(to.Width, to.Height, platform::TextureFormat::ARGB32, pixels);
        }
    }

    texture->Apply();

    image_->SetTexture(std::move(texture));
    layout_ = std::move(layout);
    // The region is overwritten rather than replaced, so that everyone who holds it sees the new
    // place.
    for (Move& move : moves) {
        *move.region = move.to;
        if (move.to.Valid) {
            move.image->ReleaseTexture();
        } else if (move.texture) {
            move.image->SetTexture(std::move(move.texture));
            move.image->EnterLoadedImages();
        }
    }
    change_ = false;
}

// TotalImages also counts images that found no room; AtlasImages and UsedPixels leave them out.
ImageAtlas::Info ImageAtlas::GetAtlasInfo() const {
    Info info;
    info.TotalPixels = int64_t(image_->GetWidth()) * image_->GetHeight();
    info.TotalImages = int32_t(regions_.size());
    for (const auto& region : regions_) {
        info.AtlasImages += region->Valid ? 1 : 0;
        info.UsedPixels += region->Valid ? int64_t(region->Width) * region->Height : 0;
    }
    for (const Rect& space : layout_.Spaces()) {
        info.FragmentPixels += int64_t(space.Width) * space.Height;
    }
    return info;
}

} // namespace pelta
