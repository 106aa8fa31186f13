/*
 * Loads the textures of images from their sources when needed and gives them up again when they
 * are old or too many. LoadTexture decodes, enters the image in the registry's Loaded list, evicts
 * others and finally offers the picture to its atlas. Age is measured by checkCount_, which
 * MarkUsed stamps with the current Config::checkCount. UnuseExpirationImages goes by age alone,
 * Evict by the limits on number and pixels, and both end in Expire. CreateAsyncImage returns an
 * empty image at once and fills it later through Become.
 */
#include "framework/core/Config.h"
#include "framework/core/JSystem.h"
#include "framework/core/JThread.h"
#include "framework/core/Log.h"
#include "framework/core/UiThread.h"
#include "framework/resources/ImageAtlas.h"
#include "framework/resources/ImageAtlasManager.h"
#include "framework/resources/ImageRegistry.h"
#include "framework/resources/PieceMap.h"
#include "platform/engine/Texture.h"

namespace pelta {
namespace {

// Values below 1 switch the limit off. The last one is the default for images whose own
// validateFrames_ is -1.
int32_t sourceImageMaxCount = 0;
int32_t sourceImageMaxPixels = 0;
int32_t sourceImageValidateFrames = 0;

} // namespace

void Image::SetSourceImageMaxCount(int32_t max) {
    sourceImageMaxCount = max;
}
void Image::SetSourceImageMaxPixels(int32_t max) {
    sourceImageMaxPixels = max;
}
void Image::SetSourceImageValidateFrames(int32_t frames) {
    sourceImageValidateFrames = frames;
}

void Image::Use() {
    UiThread::Run([this] {
        if (!image_ && source_) {
            LoadTexture();
        }
    });
}

void Image::CheckUse() {
    auto isThere = [this] { return image_ || (atlasRegion_ && atlasRegion_->IsValid()); };
    // A failed load is remembered in isMissing_, so that repeated calls don't read the source
    // again each time. Use doesn't look at the flag, and a load that succeeds there clears it.
    if (isThere() || isMissing_ || !source_) {
        return;
    }
    try {
        Use();
        isMissing_ = !isThere();
    } catch (const std::exception& error) {
        Log::Info(u"imageCheckUse", error);
        isMissing_ = !dynamic_cast<const std::bad_alloc*>(&error); // there may be memory again
    }
}

void Image::LoadTexture() {
    std::optional<Bytes> data = source_.Read();
    if (!data) {
        Log::Info(Text(u"Image.use() 失敗 [", name_, u"] file=", source_.File));
        return;
    }
    if (!optimize_) {
        LoadPieceMap();
    }
    SetTexture(Decode(*data, format_, filter_));
    // -1 means not known yet. A type that is already set, such as one from an atlas hint, is kept.
    if (alphaType_ == -1) {
        alphaType_ = GetAlphaType(*data);
    }
    isMissing_ = false;
    // The image must be in the list before Evict runs, which counts it and spares the last entry.
    EnterLoadedImages();
    Evict();
    ImageAtlasManager& atlases = ImageAtlasManager::GetInstance();
    // This comes last because ImageToAtlas takes the pixels from the texture that was just set.
    if (imageAtlasId_ != -1 && atlases.IsEnabled()) {
        atlases.ImageToAtlas(imageAtlasId_, *this);
    }
}

// Without its map, or with a damaged one, the picture is drawn as it is stored.
void Image::LoadPieceMap() {
    try {
        if (std::optional<Bytes> map = source_.ReadPieceMap()) {
            optimize_ = std::make_shared<PieceMap>(*map);
        }
    } catch (const std::exception& error) {
        Log::Error(Text(u"loadOptimizeに失敗:", source_.File), error);
    }
}

void Image::Unuse() {
    UiThread::Run([this] {
        // An image with neither a source nor isCreateImage_ keeps its texture, as Use couldn't
        // load it again.
        if (image_ && (isCreateImage_ || source_)) {
            UnloadTexture();
        }
    });
}

void Image::UnloadTexture() {
    // A picture that found no room in its atlas tries again when it is loaded again.
    int32_t group = imageAtlasId_;
    ImageAtlasManager::GetInstance().RemoveAtlas(*this);
    imageAtlasId_ = group;
    ReleaseTexture();
}

std::shared_ptr<Image> Image::CreateAsyncImage(std::function<std::shared_ptr<Image>()> method) {
    auto placeholder = Image::Make();
    JThread([placeholder, method = std::move(method)] {
        JThread::Sleep(50);
        // asyncImageTime_ adds up the milliseconds such images cost the UI thread. After 4 and 7
        // the sum is 11, and the next thread waits here until it is below 10.
        while (asyncImageTime_ >= 10) {
            JThread::Sleep(10);
        }
        static std::mutex oneAtATime;
        std::lock_guard guard(oneAtATime);
        UiThread::Run([&] {
            int64_t start = JSystem::UptimeMillis();
            placeholder->Become(Deref(method()));
            asyncImageTime_ += JSystem::UptimeMillis() - start;
        });
    }).Start();
    return placeholder;
}

void Image::Become(Image& made) {
    // The placeholder may have been disposed of while the thread waited; what was made is then
    // left as it is.
    if (isDisposed_) {
        return;
    }
    // The exchange leaves the other image with an empty state, so only one of them holds the
    // texture and the region afterwards.
    static_cast<ImageState&>(*this) = std::exchange(static_cast<ImageState&>(made), ImageState());
    // The region still refers to the image that was made, which may soon be gone.
    if (atlasRegion_) {
        atlasRegion_->Image = weak_from_this();
    }
    if (image_) {
        // The list holds plain pointers, so the entry has to change from one image to the other
        // along with the texture.
        registry_->Loaded.Remove(made);
        registry_->Loaded.Add(*this);
    }
}

void Image::MarkUsed() {
    // The stamp is compared before it is renewed, so an image drawn several times within one count
    // adds its area once.
    if (Config::COUNT_ENABLE && checkCount_ != Config::checkCount) {
        Config::drawSourceImageArea += width_ * height_;
    }
    checkCount_ = Config::checkCount;
}

void Image::EnterLoadedImages() {
    MarkUsed();
    registry_->Loaded.Add(*this);
}

void Image::SetExpiration(bool yes, int32_t validateFrames) {
    // LoadTexture never enters such an image in the list, so it is done here. The flag makes
    // Expire dispose of it, since there is no source to load it from again.
    if (!source_ && !isCreateImage_) {
        isForceExpiration_ = true;
        if (yes && image_) {
            EnterLoadedImages();
        } else {
            registry_->Loaded.Remove(*this);
        }
    }
    lockExpiration_ = !yes;
    validateFrames_ = validateFrames;
}

void Image::Expire() {
    if (isCreateImage_ || isForceExpiration_) {
        Dispose();
    } else {
        Unuse();
    }
}

void Image::UnuseExpirationImages() {
    auto expired = ImageRegistry::Get()->Loaded.Collect([](const Image& image) {
        int32_t frames = image.validateFrames_ == -1 ? sourceImageValidateFrames : image.validateFrames_;
        // With 60 frames and a count of 200, an image stamped 140 stays and one stamped 139 goes.
        // 0 frames means that it never expires by age.
        return frames >= 1 && image.IsExpiration() && Config::checkCount - image.checkCount_ > frames;
    });
    // Collect has released the list's lock by now, so images can take themselves out of the list
    // while they expire.
    for (const std::shared_ptr<Image>& image : expired) {
        image->Expire();
    }
}

int32_t Image::LoadedPixels() {
    int32_t pixels = 0;
    for (const auto& image : ImageRegistry::Get()->Loaded.Collect([](const Image&) { return true; })) {
        pixels += image->width_ * image->height_;
    }
    return pixels;
}

void Image::Evict() {
    if (sourceImageMaxCount < 1 && sourceImageMaxPixels < 1) {
        return;
    }
    auto loaded = ImageRegistry::Get()->Loaded.Collect([](const Image&) { return true; });
    auto area = [](const std::shared_ptr<Image>& image) { return int64_t(image->width_) * image->height_; };
    // The picture that wasn't drawn for longest goes first; a large one, which takes long to load, a little
    // later.
    auto score = [&](const std::shared_ptr<Image>& image) {
        // Each count without use weighs 1000, each 100 pixels take 1 away. A picture of 512x512
        // loses 2621 and so ranks as if it had been used between two and three counts later.
        return int64_t(Config::checkCount - image->checkCount_) * 1000 - area(image) / 100;
    };
    int64_t pixels = 0;
    for (const auto& image : loaded) {
        pixels += area(image);
    }
    auto beyond = [](int64_t value, int32_t max) { return max >= 1 && value > max; };
    // One picture always stays, even if it alone exceeds the pixel limit.
    while (loaded.size() >= 2 &&
           (beyond(int64_t(loaded.size()), sourceImageMaxCount) || beyond(pixels, sourceImageMaxPixels))) {
        // The last picture stays: it was just loaded.
        auto victim = std::max_element(loaded.begin(), loaded.end() - 1,
                                       [&](const auto& a, const auto& b) { return score(a) < score(b); });
        // The sum and the local list shrink with each pass, so the loop ends without asking the
        // registry again.
        pixels -= area(*victim);
        (*victim)->Expire();
        loaded.erase(victim);
    }
}

} // namespace pelta
