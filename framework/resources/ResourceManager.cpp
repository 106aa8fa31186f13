#include "framework/resources/ResourceManager.h"

#include "framework/resources/Image.h"
#include "framework/resources/Seb.h"
#include "framework/resources/Slices.h"
#include "framework/resources/SoundBase.h"
#include "framework/storage/JarInflater.h"
#include "framework/storage/RecordStore.h"

namespace pelta {
namespace {

constexpr int32_t BulkTime = 200; // as YieldTime, for what is quickly done with each entry

struct JarCache {
    int32_t rsId;
    int32_t rcId;
    std::shared_ptr<JarInflater> jar;
};
std::vector<JarCache> jarCache;

// Calls an operation on everything that a list holds.
template <class T> void ForAll(const std::vector<std::shared_ptr<T>>& list, void (T::*operation)()) {
    RunInSlices(int32_t(list.size()), BulkTime, [&](int32_t i) {
        if (const auto& element = list[size_t(i)]) {
            (element.get()->*operation)();
        }
    });
}

template <class T>
const std::shared_ptr<T>& ElementOr(const std::vector<std::shared_ptr<T>>& list, int32_t index,
                                    const std::shared_ptr<T>& none) {
    // The order matters: the range is checked before the element is read. An empty place counts as
    // missing too.
    bool there = index >= 0 && index < int32_t(list.size()) && list[size_t(index)];
    return there ? list[size_t(index)] : none;
}

} // namespace

ResourceManager::ResourceManager(const ListNames& listFiles) {
    for (int32_t kind = 0; kind < RES_MAX; kind++) {
        StringView name = listFiles[size_t(kind)];
        // "img" becomes "img.inf". An empty name stays empty, and LoadReady then skips that kind.
        bool complete = name.empty() || name.find(u'.') != name.npos;
        listFile_[kind] = complete ? String(name) : Text(name, u".inf");
    }
}

ResourceManager::~ResourceManager() = default;

void ResourceManager::Dispose(bool keepFileList) {
    // Before the lists are cleared, so that resources which others still hold are freed as well.
    ForAll(sound, &SoundBase::Dispose);
    ForAll(seb, &Seb::Dispose);
    ForAll(img, &Image::Dispose);
    Unregister();
    img.clear();
    seb.clear();
    sound.clear();
    if (!keepFileList) {
        list_.Fill({});
        lines_.Fill(0);
    }
    // Only let go, not disposed: they aren't the set's own.
    CustomImages.clear();
    loaded_ = false;
    loadNum_ = 0;
    loadCnt_ = 0;
}

void ResourceManager::SetFolderName(StringView name) {
    size_t end = name.rfind(u'.');
    // "title.zip" and "title/" both give "title". With neither a dot nor a slash, npos keeps the
    // whole name.
    folderName_ = name.substr(0, end != name.npos ? end : name.rfind(u'/'));
}

ResourceManager& ResourceManager::SetRecordNameBits(int32_t bits) {
    recordNameBits_ = bits;
    return *this;
}

int32_t ResourceManager::GetProgLevel() const {
    return loadNum_ == 0 ? 0 : loadCnt_ * 100 / loadNum_;
}

const std::shared_ptr<Image>& SebImages::Get(int32_t texId) const {
    static const std::shared_ptr<Image> none;
    if (custom_) {
        auto custom = custom_->find(texId);
        // A replacement that has been disposed is passed over, and the set's own picture shows
        // again.
        if (custom != custom_->end() && custom->second && !custom->second->IsDisposed()) {
            return custom->second;
        }
    }
    return ElementOr(images_, texId, none);
}

const std::shared_ptr<Image>& ResourceManager::GetImage(int32_t texId) const {
    return SebImages(img, CustomImages).Get(texId);
}

const std::shared_ptr<Seb>& ResourceManager::GetSeb(int32_t index) const {
    // One object serves every missing index of all sets, so a change made to it shows in all those
    // places.
    static const std::shared_ptr<Seb> empty = std::make_shared<Seb>();
    return ElementOr(seb, index, empty);
}

void ResourceManager::UseAllImages() {
    ForAll(img, &Image::Use);
}
void ResourceManager::UnuseAllImages() {
    ForAll(img, &Image::Unuse);
}

std::shared_ptr<JarInflater> ResourceManager::OpenJarCache(int32_t rsId, int32_t rcId) {
    for (const JarCache& cached : jarCache) {
        if (cached.rsId == rsId && cached.rcId == rcId) {
            return cached.jar;
        }
    }
    auto jar = std::make_shared<JarInflater>(RecordStore::ReadRecord(rsId, rcId));
    jarCache.push_back({rsId, rcId, jar});
    // The caller shares the archive, so it stays open for him even after CloseJarCache.
    return jar;
}

void ResourceManager::CloseJarCache() {
    jarCache.clear();
}

} // namespace pelta
