#pragma once

#include <map>
#include <memory>
#include <span>
#include <tuple>
#include <vector>

#include "framework/resources/Image.h"

namespace pelta {

class ImageAtlas;

// The place of an image in an atlas. An image that found no room has a place too, which isn't valid.
struct AtlasRegion {
    ImageAtlas* Atlas = nullptr;
    std::weak_ptr<pelta::Image> Image;
    int32_t X = 0;
    int32_t Y = 0;
    int32_t Width = 0;
    int32_t Height = 0;
    bool Valid = false; // the pixels are there
    bool Hint = false;  // a hint text said where

    bool IsValid() const { return Valid; }
    bool Overlaps(int32_t x, int32_t y, int32_t width, int32_t height) const {
        return X < x + width && x < X + Width && Y < y + height && y < Y + Height;
    }
};

// One large texture that holds the pixels of many small images, so that they are drawn without a change of texture.
// Images are packed below each other, beginning at the upper edge; the places of those that left are given to others
// of about their size. UI thread only; ImageAtlasManager is the way to it from elsewhere.
//
// A hint text says beforehand where images go:
//
//     2                           number of columns whose height follows
//     0,33                        column and first free row below what is placed
//     1,33
//     1                           number of images
//     common/a.png,0,0,32,32,0    name with folder, x, y (-1, -1: not in the atlas), width, height, alpha type
class ImageAtlas {
public:
    static constexpr int32_t MARGIN = 1; // left free around every image

    // Sides are rounded up to powers of two. Without a texture, Load brings it.
    ImageAtlas(int32_t id, int32_t width, int32_t height, Image::Format format, Image::Filter filter);
    ImageAtlas(int32_t id, std::shared_ptr<Image> image, StringView hint, std::span<const String> excludeFiles);
    ~ImageAtlas();
    ImageAtlas(const ImageAtlas&) = delete;
    ImageAtlas& operator=(const ImageAtlas&) = delete;

    const std::shared_ptr<Image>& GetImage() const { return image_; }
    // It came as a finished picture, from which images are taken instead of being decoded.
    bool IsLoaded() const { return loaded_; }
    const std::vector<std::shared_ptr<AtlasRegion>>& Regions() const { return regions_; }

    // Gives the image a place, valid if there was room, and takes its texture.
    const AtlasRegion& ImageToAtlas(Image& image);
    // The image leaves: with a texture of its own again, or without.
    void AtlasToImage(Image& image);
    void RemoveAtlas(Image& image);
    void AtlasToImages();
    // Packs everything anew, the largest first, unless nothing has changed.
    void Compaction();
    // The next images go below all that are there.
    void RaiseHeightMap();
    // Empties it; the images are left without texture.
    void Reset();
    // Shows what was placed. Placing an image does it, unless the manager holds it back for a whole group.
    void Apply();

    String GetHint() const;
    // Empties the atlas. Images in a damaged text, or outside the atlas, have no hint.
    void SetHint(StringView hint, std::span<const String> excludeFiles = {});
    // An image of a finished atlas by its name and the size of its file's picture, or none.
    std::shared_ptr<Image> LoadImageFromAtlas(StringView file, std::span<const uint8_t> data);

    struct Info {
        int32_t TotalPixels = 0;
        int32_t UsedPixels = 0;
        int32_t FragmentPixels = 0; // free, between images
        int32_t TotalImages = 0;
        int32_t AtlasImages = 0; // of these, with a valid place
    };
    Info GetAtlasInfo() const;
    // As a picture, whole or without the unused edge.
    Bytes GetPng(bool trim) const;

private:
    // The first free row of a column.
    struct HeightPoint {
        int32_t X, Y;
    };
    using Key = std::tuple<String, int32_t, int32_t>; // name, width, height
    struct Hint {
        std::shared_ptr<AtlasRegion> Place; // none: not in the atlas
        int32_t AlphaType = 0;
    };

    int32_t id_;
    std::shared_ptr<Image> image_;
    bool loaded_ = false;
    bool change_ = false; // since the last compaction
    bool reservedApply_ = false;
    std::vector<std::shared_ptr<AtlasRegion>> regions_;
    std::vector<std::shared_ptr<AtlasRegion>> spaces_;
    std::vector<HeightPoint> heightMap_; // the highest first
    std::vector<HeightPoint> hintHeightMap_;
    std::map<Key, Hint> hints_;
    // All that takes up room, by the cells of a grid, so that only neighbours need a look.
    std::vector<std::vector<std::shared_ptr<AtlasRegion>>> grid_;
};

} // namespace pelta
