/*
 * Keeps the atlases in a vector indexed by id, with null for ids that have none, and does the work
 * on them through UiThread::Run. Images enter singly or as a sorted group that spills over into
 * the following ids. Placing an image and uploading the atlas pictures are separate steps, and
 * lockApply_ holds back the second while many images are placed. SavePng writes pictures and hint
 * texts of the kind that LoadImageAtlas takes, after which LoadImageFromAtlas can search them.
 */
#include "framework/resources/ImageAtlasManager.h"

#include <set>

#include "framework/core/Finally.h"
#include "framework/core/JString.h"
#include "framework/core/Log.h"
#include "framework/core/StringUtil.h"
#include "framework/core/UiThread.h"
#include "framework/resources/ImageAtlas.h"
#include "framework/storage/Storage.h"
#include "platform/engine/Texture.h"

namespace pelta {
namespace {

constexpr int32_t DEFAULT_SIZE = 512;

// The images that found no room.
std::vector<std::shared_ptr<Image>> PlaceAll(int32_t id, const std::vector<std::shared_ptr<Image>>& images) {
    std::vector<std::shared_ptr<Image>> over;
    for (const auto& image : images) {
        // Only images without room are collected, in their old order. One that ends with Failure
        // is dropped here and isn't tried in another atlas.
        if (image->SetImageAtlasId(id) == Image::Result::Over) {
            over.push_back(image);
        }
    }
    return over;
}

} // namespace

ImageAtlasManager::~ImageAtlasManager() = default;

ImageAtlasManager& ImageAtlasManager::GetInstance() {
    static ImageAtlasManager instance;
    return instance;
}

ImageAtlas* ImageAtlasManager::GetAtlas(int32_t id) const {
    // Null stands both for an id out of range and for a gap in the vector.
    return id >= 0 && id < GetAtlasCount() ? imageAtlas_[size_t(id)].get() : nullptr;
}

void ImageAtlasManager::SetAtlas(int32_t id, std::unique_ptr<ImageAtlas> atlas) {
    if (id < 0) {
        throw ArgumentOutOfRangeException(Text(u"No atlas can have the id ", id));
    }
    // The vector only grows: id 5 in an empty one makes 6 entries, the first five null. Ids of
    // other atlases never shift.
    imageAtlas_.resize(std::max(imageAtlas_.size(), size_t(id) + 1));
    // The old atlas must let its images go before it is destroyed, because their regions point to
    // it with a plain pointer.
    if (ImageAtlas* old = GetAtlas(id)) {
        old->AtlasToImages();
    }
    imageAtlas_[size_t(id)] = std::move(atlas);
}

template <class F> void ImageAtlasManager::ForAtlases(int32_t id, F call) {
    UiThread::Run([&] {
        // The call may empty the slot it was made for, as Dispose does: the vector keeps its
        // length and null slots are skipped.
        for (int32_t i = 0; i < GetAtlasCount(); i++) {
            if (ImageAtlas* atlas = id == -1 || id == i ? GetAtlas(i) : nullptr) {
                call(i, *atlas);
            }
        }
    });
}

void ImageAtlasManager::CreateImageAtlas(int32_t id, int32_t width, int32_t height, Image::Format format,
                                         Image::Filter filter) {
    if (enable_) {
        UiThread::Run([&] { SetAtlas(id, std::make_unique<ImageAtlas>(id, width, height, format, filter)); });
    }
}

void ImageAtlasManager::CheckAtlas(int32_t id, int32_t size) {
    UiThread::Run([&] {
        const ImageAtlas* atlas = GetAtlas(id);
        // A wrong size replaces the atlas, which sends its images out. With size 512, one of
        // 1024x512 is replaced as well, since both sides must match; with size 0 it stays. While
        // enable_ is off nothing is made, so there may still be no atlas afterwards.
        if (!atlas || (size >= 1 &&
                       (atlas->GetImage()->GetWidth() != size || atlas->GetImage()->GetHeight() != size))) {
            int32_t side = size < 1 ? DEFAULT_SIZE : size;
            CreateImageAtlas(id, side, side);
        }
    });
}

void ImageAtlasManager::Apply() {
    ForAtlases(-1, [](int32_t, ImageAtlas& atlas) { atlas.GetImage()->Apply(); });
}

void ImageAtlasManager::SetLockApply(bool lock) {
    lockApply_ = lock;
    // Images placed during the lock may be in several atlases, so unlocking uploads them all.
    if (!lock) {
        Apply();
    }
}

Image::Result ImageAtlasManager::ImageToAtlas(int32_t id, Image& image) {
    return UiThread::Run([&] {
        // Without a texture of its own the image has no pixels to hand over.
        if (!enable_ || !image.GetImage()) {
            return Image::Result::Failure;
        }
        try {
            CheckAtlas(id, 0);
            std::shared_ptr<AtlasRegion> region = Deref(GetAtlas(id)).ImageToAtlas(image);
            if (region->IsValid() && !lockApply_) {
                Apply();
            }
            // A region without a place still counts as success if its Hint is set. Only one with
            // neither is reported as Over, which makes PlaceAll pass the image on.
            return region->IsValid() || region->Hint ? Image::Result::Success : Image::Result::Over;
        } catch (const std::exception& error) {
            Log::Info(error);
            return Image::Result::Failure;
        }
    });
}

void ImageAtlasManager::ImageToAtlas(int32_t id, int32_t max, int32_t size,
                                     std::span<const std::shared_ptr<Image>> images, StringView hint) {
    if (!enable_) {
        return;
    }
    UiThread::Run([&] {
        std::vector<std::shared_ptr<Image>> left;
        std::copy_if(images.begin(), images.end(), std::back_inserter(left),
                     [](const auto& image) { return image != nullptr; });
        // Height counts a hundredfold, so taller images mostly go first: 64 wide and 50 high gives
        // 5064. Great width can outweigh a little height, as 200 wide and 49 high gives 5100.
        // Equal images keep their given order.
        std::stable_sort(left.begin(), left.end(), [](const auto& a, const auto& b) {
            return a->GetHeight() * 100 + a->GetWidth() > b->GetHeight() * 100 + b->GetWidth();
        });
        SetLockApply(true);
        // The lock ends with this scope, also when something below throws, and the uploads for the
        // whole group happen then.
        Finally apply([this] { SetLockApply(false); });
        for (int32_t i = 0; i < max && !left.empty(); i++) {
            CheckAtlas(id + i, size);
            ImageAtlas& atlas = Deref(GetAtlas(id + i));
            // The hint text describes a single atlas, so only the first gets it, and before any
            // image of the group is placed, because SetHint clears the layout.
            if (i == 0 && !hint.empty()) {
                atlas.SetHint(hint);
            }
            left = PlaceAll(id + i, left);
            // What found no room gets a second try in the same atlas after RaiseHeightMap, before
            // the next id is used.
            if (!left.empty()) {
                atlas.RaiseHeightMap();
                left = PlaceAll(id + i, left);
            }
        }
    });
}

void ImageAtlasManager::AtlasToImage(Image& image) {
    UiThread::Run([&] {
        if (image.AtlasRegion()) {
            image.AtlasRegion()->Atlas->AtlasToImage(image);
        }
    });
}

void ImageAtlasManager::RemoveAtlas(Image& image) {
    UiThread::Run([&] {
        if (image.AtlasRegion()) {
            ImageAtlas::Leave(image.AtlasRegion());
        }
    });
}

void ImageAtlasManager::Compaction(int32_t id) {
    if (enable_) {
        ForAtlases(id, [](int32_t, ImageAtlas& atlas) { atlas.Compaction(); });
    }
}

void ImageAtlasManager::LoadImageAtlas(int32_t id, std::shared_ptr<Image> image, StringView hint,
                                       std::span<const String> excludeFiles) {
    if (enable_) {
        UiThread::Run(
            [&] { SetAtlas(id, std::make_unique<ImageAtlas>(id, std::move(image), hint, excludeFiles)); });
    }
}

std::shared_ptr<Image> ImageAtlasManager::LoadImageFromAtlas(StringView file, std::span<const uint8_t> data) {
    std::shared_ptr<Image> found;
    ForAtlases(-1, [&](int32_t, ImageAtlas& atlas) {
        // ForAtlases can't be stopped early, so later atlases are passed over once one has
        // answered. The lowest id wins.
        if (!found) {
            found = atlas.LoadImageFromAtlas(file, data);
        }
    });
    return found;
}

void ImageAtlasManager::Dispose(int32_t id) {
    ForAtlases(id, [&](int32_t i, ImageAtlas&) { SetAtlas(i, nullptr); });
}

void ImageAtlasManager::SavePng(int32_t id) {
    auto write = [](const String& file, std::span<const uint8_t> data) {
        Storage::Write(Storage::MEDIA_DATAFOLDER, file, data);
    };
    // This happens once, before the loop, and also when only one atlas is to be written.
    Storage::Delete(Storage::MEDIA_DATAFOLDER, u"atlas/");
    ForAtlases(id, [&](int32_t, const ImageAtlas& atlas) {
        if (id == -1 && atlas.Regions().empty()) {
            return;
        }
        String over, twice;
        std::set<String> known;
        for (const auto& region : atlas.Regions()) {
            std::shared_ptr<Image> image = region->Image.lock();
            if (!image || image->GetName().empty()) {
                continue;
            }
            String name = image->GetFullName();
            if (!region->IsValid()) {
                over += name + u'\n';
            }
            // Name and size together make a duplicate, just as they form the key of a hint: the
            // same name in two sizes isn't reported.
            String entry = Text(name, u" (", region->Width, u'x', region->Height, u")\n");
            // The set notices the second sighting; the search in the text keeps a third from being
            // listed again.
            if (!known.insert(entry).second && twice.find(entry) == String::npos) {
                twice += entry;
            }
        }
        String file = u"atlas/" + atlas.GetImage()->GetName();
        // The first picture is cut to the used area, the one for checking shows the atlas in full.
        write(file + u".png", atlas.GetPng(true));
        write(file + u"_check.png", atlas.GetPng(false));
        write(file + u".txt", StringEx::GetBytes(atlas.GetHint()));
        if (!over.empty()) {
            write(file + u"_over.txt", StringEx::GetBytes(over));
        }
        if (!twice.empty()) {
            write(file + u"_重複.txt", StringEx::GetBytes(twice));
        }
    });
}

} // namespace pelta
