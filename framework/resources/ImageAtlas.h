#pragma once

#include <map>
#include <memory>
#include <span>
#include <vector>

#include "framework/resources/AtlasLayout.h"
#include "framework/resources/Image.h"

namespace pelta {

class ImageAtlas;

// The place of an image in an atlas. An image that found no room has one too, which isn't valid.
struct AtlasRegion {
    ImageAtlas* Atlas = nullptr; // none once the image has left
    std::weak_ptr<pelta::Image> Image;
    int32_t X = 0;
    int32_t Y = 0;
    int32_t Width = 0;
    int32_t Height = 0;
    bool Valid = false; // the pixels are there
    bool Hint = false;  // a hint text said where

    bool IsValid() const { return Valid; }
};

// One large texture that holds the pixels of many small images, so that they are drawn without a change of
// texture. UI thread only; ImageAtlasManager is the way to it from elsewhere.
//
// A hint text says beforehand where images go:
//
//     2                           number of columns that follow
//     0,33                        column, first free row below what is placed
//     1,33
//     1                           number of images
//     common/a.png,0,0,32,32,0    name with folder, x, y (-1, -1: not in the atlas), width, height, alpha
//     type
class ImageAtlas {
public:
    // An empty atlas, whose sides are rounded up to powers of two.
    ImageAtlas(int32_t id, int32_t width, int32_t height, Image::Format format, Image::Filter filter);
    // A finished atlas, out of which images are taken instead of being decoded.
    ImageAtlas(int32_t id, std::shared_ptr<Image> image, StringView hint,
               std::span<const String> excludeFiles);
    ~ImageAtlas();
    ImageAtlas(const ImageAtlas&) = delete;
    ImageAtlas& operator=(const ImageAtlas&) = delete;

    const std::shared_ptr<Image>& GetImage() const { return image_; }
    bool IsLoaded() const { return loaded_; }
    const std::vector<std::shared_ptr<AtlasRegion>>& Regions() const { return regions_; }

    // Gives the image a place and, if that is valid, takes its texture. It shows after the atlas's image is
    // applied. None for an image without a texture.
    std::shared_ptr<AtlasRegion> ImageToAtlas(Image& image);
    // The image leaves with a texture of its own.
    void AtlasToImage(Image& image);
    void AtlasToImages();
    // An image leaves without a texture.
    static void Leave(std::shared_ptr<AtlasRegion> region);
    // Packs everything anew, the largest first, unless nothing has changed. Without the memory for it, all
    // stays where it is.
    void Compaction();
    // The next images go below all that are there.
    void RaiseHeightMap() { layout_.Raise(); }

    String GetHint() const;
    // Empties the atlas and keeps room for the images of the text. Entries outside the atlas don't count, and
    // a text that can't be read gives none.
    void SetHint(StringView hint, std::span<const String> excludeFiles = {});
    // An image of a finished atlas, by its name and the size in its file, or none.
    std::shared_ptr<Image> LoadImageFromAtlas(StringView file, std::span<const uint8_t> data);

    struct Info {
        int64_t TotalPixels = 0;
        int64_t UsedPixels = 0;
        int64_t FragmentPixels = 0; // given back, between images
        int32_t TotalImages = 0;
        int32_t AtlasImages = 0; // of these, with a valid place
    };
    Info GetAtlasInfo() const;
    // The atlas as a picture, whole or without the unused edge.
    Bytes GetPng(bool trim) const;

private:
    struct HintEntry {
        Rect Place; // at -1, -1: not in the atlas
        int32_t AlphaType = Image::ALPHATYPE_OPAQUE;
    };
    using Hints = std::map<String, HintEntry>; // by name, width and height

    static String HintKey(StringView name, int32_t width, int32_t height) {
        return Text(name, u',', width, u',', height);
    }
    Hints ReadHint(StringView hint, std::span<const String> excludeFiles) const;
    void Repack();
    // A layout with room only where no hint wants an image.
    AtlasLayout EmptyLayout() const;
    // Gives the region a position, if there is room.
    bool Place(AtlasLayout& layout, AtlasRegion& region, StringView name) const;

    int32_t id_;
    std::shared_ptr<Image> image_;
    bool loaded_ = false;
    bool change_ = false; // since the last compaction
    std::vector<std::shared_ptr<AtlasRegion>> regions_;
    Hints hints_;
    AtlasLayout layout_;
};

} // namespace pelta
