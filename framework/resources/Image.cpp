/*
 * Holds a picture as an engine texture, as a source to load it from, or both, and lists it in a
 * shared registry. The constructors for files and bytes only note the source and a size, while
 * Load and CreateImage make the texture at once. ReleaseTexture drops just the texture; Dispose
 * also forgets the source and the size and takes the image off the lists. Making and disposing of
 * textures goes through UiThread::Run.
 */
#include "framework/resources/Image.h"

#include "framework/core/ClassName.h"
#include "framework/core/UiThread.h"
#include "framework/graphics/Graphics.h"
#include "framework/resources/ImageAtlas.h"
#include "framework/resources/ImageAtlasManager.h"
#include "framework/resources/ImageRegistry.h"
#include "framework/resources/PieceMap.h"
#include "framework/resources/ResourceManager.h"
#include "platform/engine/Texture.h"

namespace pelta {
namespace {

// The size that a picture from a file reports until SetTexture puts in the real one, as its
// constructor doesn't read the file.
constexpr int32_t UNKNOWN_SIZE = 240;

platform::TextureFilter PlatformFilter(ImageFilter filter) {
    // All but the default are cast, so both enums must number their filters alike.
    return filter == ImageFilter::Default ? platform::TextureFilter::Point : platform::TextureFilter(filter);
}

} // namespace

Image::Image() : registry_(ImageRegistry::Get()) {}

Image::Image(std::shared_ptr<platform::Texture> image) : Image() {
    SetTexture(std::move(image));
}

Image::Image(Bytes source, Format format, Filter filter) : Image() {
    // Measured before the bytes are moved into source_. Nothing is decoded yet, but the size is
    // already the real one.
    auto [width, height] = platform::MeasurePicture(source);
    width_ = width;
    height_ = height;
    source_.Data = std::move(source);
    format_ = format;
    filter_ = filter;
}

Image::Image(StringView file, StringView paletteFile, Format format, Filter filter)
    : Image(-1, -1, file, paletteFile, format, filter) {}

Image::Image(int32_t rsId, int32_t rcId, StringView file, StringView paletteFile, Format format,
             Filter filter)
    : Image() {
    width_ = UNKNOWN_SIZE;
    height_ = UNKNOWN_SIZE;
    source_.File = file;
    source_.PaletteFile = paletteFile;
    source_.RsId = rsId;
    source_.RcId = rcId;
    format_ = format;
    filter_ = filter;
}

Image::~Image() {
    registry_->Loaded.Remove(*this);
    registry_->All.Remove(*this);
    if (atlasRegion_) {
        // The lambda has its own copy of the region and doesn't touch this, because the image may
        // be gone by the time it runs.
        UiThread::Run([region = atlasRegion_] { ImageAtlas::Leave(region); }, false);
    }
}

// None of the constructors does this, so All() doesn't find an image before this has run.
void Image::Enter() {
    registry_->All.Add(*this);
}

std::shared_ptr<Image> Image::Load(std::span<const uint8_t> data, Format format, Filter filter) {
    auto image = Make(UiThread::Run([&] { return Decode(data, format, filter); }));
    // Judged from the encoded bytes. Unless this gives -1, GetAlphaType() never has to go through
    // the pixels.
    image->alphaType_ = GetAlphaType(data);
    return image;
}

std::shared_ptr<Image> Image::Load(StringView file, Format format, Filter filter) {
    std::optional<Bytes> data = ImageSource{.File = String(file)}.Read();
    if (!data) {
        throw FileNotFoundException(file);
    }
    return Load(*data, format, filter);
}

std::shared_ptr<Image> Image::CreateImage(int32_t width, int32_t height, Format format, Filter filter) {
    return UiThread::Run([&] {
        // The default here has no alpha channel, whereas Decode takes ARGB32 for it.
        auto kind =
            format == Format::Default ? platform::TextureFormat::RGB24 : platform::TextureFormat(format);
        auto texture = platform::Texture2D::Create(width, height, kind);
        texture->SetFilter(PlatformFilter(filter));
        auto image = Make(std::move(texture));
        image->isCreateImage_ = true;
        // Nothing here fills source_, so the pixels couldn't be loaded again once they were
        // released.
        image->lockExpiration_ = true;
        image->EnterLoadedImages();
        return image;
    });
}

std::shared_ptr<Image> Image::CreateImage(std::span<const int32_t> rgb, int32_t width, int32_t height,
                                          Format format, Filter filter) {
    std::vector<int32_t> opaque(rgb.begin(), rgb.end());
    for (int32_t& color : opaque) {
        // Colors given as plain RGB have 0 in the highest byte, which a format with alpha would
        // show as invisible: 0x00336699 becomes 0xFF336699.
        color |= int32_t(0xFF000000);
    }
    auto image = CreateImage(width, height, format, filter);
    image->SetARGBPixels(0, 0, width, height, opaque);
    return image;
}

std::shared_ptr<platform::Texture2D> Image::Decode(std::span<const uint8_t> data, Format format,
                                                   Filter filter) {
    auto decode = [&] {
        auto kind =
            format == Format::Default ? platform::TextureFormat::ARGB32 : platform::TextureFormat(format);
        auto texture = platform::Texture2D::Decode(data, kind);
        texture->SetFilter(PlatformFilter(filter));
        return texture;
    };
    // Only one more attempt is made; if memory is short again, the exception goes to the caller.
    try {
        return decode();
    } catch (const std::bad_alloc&) {
        return decode(); // once more: other threads may have given memory back meanwhile
    }
}

std::vector<std::shared_ptr<Image>> Image::All() {
    return ImageRegistry::Get()->All.Collect([](const Image&) { return true; });
}

// The texture must not be null, as its size is read at once and replaces the one noted before.
void Image::SetTexture(std::shared_ptr<platform::Texture> texture) {
    image_ = std::move(texture);
    width_ = image_->Width();
    height_ = image_->Height();
}

void Image::ReleaseTexture() {
    registry_->Loaded.Remove(*this);
    image_.reset();
}

void Image::Dispose() {
    UiThread::Run([this] {
        // The atlas comes first, while the image still has its texture, size and source.
        ImageAtlasManager::GetInstance().RemoveAtlas(*this);
        ReleaseTexture();
        registry_->All.Remove(*this);
        source_ = ImageSource();
        Tasks.reset();
        optimize_.reset();
        images_.reset();
        width_ = 0;
        height_ = 0;
        isDisposed_ = true;
    });
}

String Image::ToString() const {
    return Text(u'[', name_, u"] ", ClassName(*this));
}

String Image::GetFullName() const {
    std::shared_ptr<ResourceManager> set = Resource.lock();
    // Resource is a weak reference. If the set is gone or has no folder, the name stands alone;
    // otherwise "title" in the folder "menu" gives "menu/title".
    return set && !set->GetFolderName().empty() ? Text(set->GetFolderName(), u'/', name_) : name_;
}

void Image::SetStandardResolution(float width, float height) {
    standardWidth_ = width;
    standardHeight_ = height;
}

platform::Texture2D* Image::GetTexture2D() const {
    auto* texture = dynamic_cast<platform::Texture2D*>(image_.get());
    // An image without a texture isn't an error and gives null; only a texture of another kind
    // throws.
    if (image_ && !texture) {
        throw InvalidCastException(Text(u"The pixels of a render texture can't be used: ", name_));
    }
    return texture;
}

void Image::SetFilterMode(Filter filter) {
    UiThread::Run([&] {
        if (image_) {
            image_->SetFilter(PlatformFilter(filter));
        }
    });
}

std::shared_ptr<Graphics> Image::GetGraphics() {
    // Null without a texture. The image must be owned by a shared_ptr, or shared_from_this throws.
    return UiThread::Run(
        [this] { return image_ ? std::make_shared<Graphics>(shared_from_this()) : nullptr; });
}

int32_t Image::GetAlphaType() {
    // The image's own alpha is looked at before the stored type and never stored, so alphaType_
    // tells of the pixels alone and is still right when alpha_ returns to 255.
    if (alpha_ < 255) {
        return alpha_ == 0 ? ALPHATYPE_ALPHATEST : ALPHATYPE_TRANSPARENT;
    }
    if (alphaType_ != -1) {
        return alphaType_;
    }
    return UiThread::Run([this] {
        const auto* texture = dynamic_cast<platform::Texture2D*>(image_.get());
        // This answer isn't stored, so a later call looks again when there may be a texture.
        if (!texture) {
            return ALPHATYPE_OPAQUE;
        }
        std::array<bool, 3> has{}; // none, some, full
        for (const platform::Color32& pixel : texture->Pixels()) {
            // An alpha of 0 to 2 counts as none, 3 to 254 as some, 255 as full.
            has[pixel.a < 3 ? 0 : pixel.a < 255 ? 1 : 2] = true; // what can't be seen counts as none
        }
        auto [none, some, full] = has;
        // Pixels with alpha 0 and 255 give ALPHATEST, 128 and 255 OPATRANS, 0 and 128 TRANSPARENT,
        // and 255 alone OPAQUE.
        alphaType_ = some   ? (full ? ALPHATYPE_OPATRANS : ALPHATYPE_TRANSPARENT)
                     : none ? ALPHATYPE_ALPHATEST
                            : ALPHATYPE_OPAQUE;
        return alphaType_;
    });
}

void Image::LoadOptimize(std::span<const uint8_t> data, std::shared_ptr<const ImageList> images) {
    optimize_ = std::make_shared<PieceMap>(data);
    images_ = std::move(images);
}

std::shared_ptr<Image> Image::GetOptimizeImage(const Piece& piece) {
    if (piece.Ref == -1) {
        return shared_from_this();
    }
    // The list holds weak references: a picture that no longer exists gives null, just like an
    // index outside the list or a missing list.
    bool known = images_ && piece.Ref >= 0 && size_t(piece.Ref) < images_->size();
    return known ? (*images_)[size_t(piece.Ref)].lock() : nullptr;
}

Image::Result Image::SetImageAtlasId(int32_t id) {
    return UiThread::Run([&] {
        ImageAtlasManager& atlases = ImageAtlasManager::GetInstance();
        // Checked before anything is changed, so a failure here leaves the image where it was.
        if (!atlases.IsEnabled()) {
            return Result::Failure;
        }
        // Otherwise loading would first place the picture where it was meant to go before.
        imageAtlasId_ = -1;
        CheckUse();
        atlases.AtlasToImage(*this);
        // Noted before the placing, so the id stays even if ImageToAtlas doesn't succeed. With -1
        // the image just keeps out of the atlases.
        imageAtlasId_ = id;
        return id == -1 ? Result::Success : atlases.ImageToAtlas(id, *this);
    });
}

} // namespace pelta
