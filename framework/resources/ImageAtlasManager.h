#pragma once

#include <memory>
#include <span>
#include <vector>

#include "framework/resources/Image.h"

namespace pelta {

class ImageAtlas;

// The atlases by their ids: the groups that images share a texture with. Any thread can call; the work is
// done on the UI thread.
class ImageAtlasManager {
public:
    static ImageAtlasManager& GetInstance();
    ~ImageAtlasManager();

    // An empty atlas; the images of an older one with the id get their own textures back.
    void CreateImageAtlas(int32_t id, int32_t width, int32_t height,
                          Image::Format format = Image::Format::Default,
                          Image::Filter filter = Image::Filter::Default);
    // Makes sure that there is an atlas of this size; below 1, of any size, and 512 where it has to be made.
    void CheckAtlas(int32_t id, int32_t size);
    int32_t GetAtlasCount() const { return int32_t(imageAtlas_.size()); }
    ImageAtlas* GetAtlas(int32_t id) const;

    Image::Result ImageToAtlas(int32_t id, Image& image);
    // Packs a group, the largest first. What has no room goes into the atlases after it, up to `max` in all,
    // and stays on its own when they are full.
    void ImageToAtlas(int32_t id, int32_t max, int32_t size, std::span<const std::shared_ptr<Image>> images,
                      StringView hint = {});
    // The image leaves its atlas: with a texture of its own, or without.
    void AtlasToImage(Image& image);
    void RemoveAtlas(Image& image);
    void Compaction(int32_t id = -1); // -1: all

    // Takes a finished picture with its hint text. Images are then taken out of it instead of being decoded.
    void LoadImageAtlas(int32_t id, std::shared_ptr<Image> image, StringView hint,
                        std::span<const String> excludeFiles = {});
    // None: no atlas has it.
    std::shared_ptr<Image> LoadImageFromAtlas(StringView file, std::span<const uint8_t> data);

    // While off, images keep their own textures.
    bool IsEnabled() const { return enable_; }
    void SetEnable(bool enable) { enable_ = enable; }
    // While locked, what is placed doesn't show yet: many images then need only one upload.
    bool LockApply() const { return lockApply_; }
    void SetLockApply(bool lock);

    void Dispose(int32_t id = -1); // -1: all

    // Writes the atlases that hold images, or the one with the id, with their hint texts and what isn't as it
    // should be, into the folder "atlas" of the application's files.
    void SavePng(int32_t id = -1);

private:
    void SetAtlas(int32_t id, std::unique_ptr<ImageAtlas> atlas);
    // Makes the call for one atlas or for all.
    template <class F> void ForAtlases(int32_t id, F call);
    void Apply();

    std::vector<std::unique_ptr<ImageAtlas>> imageAtlas_;
    bool enable_ = true;
    bool lockApply_ = false;
};

} // namespace pelta
