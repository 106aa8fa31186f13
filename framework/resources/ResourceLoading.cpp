/*
 * Turns an archive into the pictures, animations and sounds of a set. The Load forms open the
 * archive and run LoadReady, which reads the lists into places and counts their lines, then
 * LoadStart, which sizes the collections and has a Loader fill them kind by kind in slices. Piece
 * maps and atlases follow when all the pictures are there. The flag loaded_ is set last and steers
 * both halves: a further archive keeps the lists and adds only the "../" entries.
 */
#include <map>
#include <mutex>

#include "framework/core/Config.h"
#include "framework/core/InputStream.h"
#include "framework/core/Log.h"
#include "framework/core/StringUtil.h"
#include "framework/core/UiThread.h"
#include "framework/resources/Image.h"
#include "framework/resources/ImageAtlasManager.h"
#include "framework/resources/ResourceEntry.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/Seb.h"
#include "framework/resources/Slices.h"
#include "framework/resources/SoundOGG.h"
#include "framework/storage/JarInflater.h"
#include "framework/storage/RecordStore.h"
#include "framework/text/Language.h"

namespace pelta {
namespace {

// Guards the list of sets below. That holds weak references, so being listed keeps no set alive.
std::mutex allLock;
std::vector<std::weak_ptr<ResourceManager>> all;

struct EntryList {
    std::vector<String> Entries; // by index
    int32_t Lines;
};

// A player's language can have a list of its own, and what that leaves out comes from the common one.
EntryList ReadList(JarInflater& jar, StringView name) {
    auto read = [&] {
        const std::vector<String> lines = StringUtil::LoadStringArray(Deref(jar.GetInputStream(name)));
        return EntryList{PlaceEntries(lines), int32_t(lines.size())};
    };
    EntryList list = read();
    if (Language::GetLanguagePackFolders().empty()) {
        return list;
    }
    try {
        // Acts through its lifetime: while it exists, the same read() gets the common list instead
        // of the language's own.
        Language::PlainResources common;
        std::vector<String> others = read().Entries;
        list.Entries.resize(std::max(list.Entries.size(), others.size()));
        for (size_t i = 0; i < others.size(); i++) {
            // Only gaps are filled, and each counts as a line. With 5 own places, the fourth of
            // them empty, and 7 common ones that are all filled, places 3, 5 and 6 are taken over
            // and Lines grows by 3.
            if (list.Entries[i].empty() && !others[i].empty()) {
                list.Entries[i] = std::move(others[i]);
                list.Lines++;
            }
        }
    } catch (const std::exception& error) {
        // A language may have a list with no common counterpart. read() throws before the list is
        // touched, so its own entries are returned as they were.
        Log::Info(error);
    }
    return list;
}

// Gives a place to a new resource. The one that it held can't be reached any more.
template <class T> void Replace(std::shared_ptr<T>& place, std::shared_ptr<T> resource) {
    // After the swap, `resource` is the old one. It is disposed even if somebody else still holds
    // it.
    std::swap(place, resource);
    if (resource) {
        resource->Dispose();
    }
}

} // namespace

std::vector<std::shared_ptr<ResourceManager>> ResourceManager::All() {
    std::lock_guard guard(allLock);
    std::vector<std::shared_ptr<ResourceManager>> sets;
    for (const auto& weak : all) {
        if (auto set = weak.lock()) {
            sets.push_back(std::move(set));
        }
    }
    return sets;
}

void ResourceManager::Unregister() {
    std::lock_guard guard(allLock);
    // Sets that have died are dropped here as well, since the destructor doesn't unregister.
    std::erase_if(all, [this](const auto& weak) { return weak.expired() || weak.lock().get() == this; });
}

void ResourceManager::Register() {
    // Avoids a second entry and moves a set that is loaded again to the end. It has to come before
    // the guard: Unregister takes the same lock, which isn't recursive.
    Unregister();
    std::lock_guard guard(allLock);
    all.push_back(weak_from_this());
}

// Creates what a set's lists name, from one archive.
class ResourceManager::Loader {
public:
    Loader(ResourceManager& set, JarInflater& jar) : set_(set), jar_(jar) {}

    void Load(int32_t kind, int32_t index) {
        const String& text = set_.list_[kind][size_t(index)];
        // In the first pass loaded_ is false, so "../a.png" is left out; in a later one it is
        // true, and "a.png" is left out instead. A place that no line names has an empty text and
        // is passed over.
        ResourceEntry entry(text);
        // Files of another archive come later, and then only these.
        if (entry.file.empty() || entry.elsewhere != set_.loaded_) {
            return;
        }
        if (kind == RES_IMAGE) {
            ImageOptions options(entry, Language::English());
            Try(u"loadImage", entry.file,
                [&] { Replace(set_.img[size_t(index)], MakeImage(entry.file, options)); });
        } else if (kind == RES_SEB) {
            SebOptions options(entry);
            Try(u"loadSeb", entry.file,
                [&] { Replace(set_.seb[size_t(index)], MakeSeb(entry.file, options)); });
        } else {
            Try(u"loadSound", text, [&] { Replace(set_.sound[size_t(index)], MakeSound(text)); });
        }
    }

    // How a picture that is stored in pieces is put together stands in a file beside it.
    void LoadPieceMaps() {
        // One copy of the picture list is shared by all the maps, as pieces may lie in other
        // pictures of the set. That is why this runs after every picture has had its turn.
        auto images = std::make_shared<const Image::ImageList>(set_.img.begin(), set_.img.end());
        for (size_t i = 0; i < set_.img.size(); i++) {
            const auto& image = set_.img[i];
            String file = Image::GetOptionFile(ResourceEntry(set_.list_[RES_IMAGE][i]).file);
            if (image && jar_.GetSize(file) != -1) {
                Try(u"loadOptimize", file, [&] { image->LoadOptimize(Read(file), images); });
            }
        }
    }

private:
    // One file that is missing or damaged leaves its place empty; the others are loaded all the same.
    template <class F> static void Try(StringView what, StringView file, F make) {
        // The new resource is made before Replace is entered, so after a failure the place still
        // has what it had before, which in a first pass is nothing.
        try {
            make();
        } catch (const std::exception& error) {
            Log::Error(Text(what, u"に失敗:", file), error);
        }
    }

    Bytes Read(StringView file) {
        std::optional<Bytes> data = jar_.GetData(file);
        if (!data) {
            throw FileNotFoundException(file);
        }
        return std::move(*data);
    }

    std::shared_ptr<Image> MakeImage(const String& file, const ImageOptions& options) {
        std::shared_ptr<Image> image = OpenImage(file, options);
        // A weak reference: the set owns the picture, and a strong one back would keep both alive
        // for good.
        image->Resource = set_.weak_from_this();
        image->SetStandardResolution(float(options.width), float(options.height));
        image->SetAtlasGroup(options.atlas);
        image->SetRenderQueue(options.renderQueue);
        if (set_.recordNameBits_ & 1) {
            image->SetName(file);
        }
        return image;
    }

    std::shared_ptr<Image> OpenImage(const String& file, const ImageOptions& options) {
        // Pictures of a record come first, whatever their options: they get the record's numbers
        // and the file name, and nothing is read here.
        if (set_.rsId_ != -1) {
            return Image::Make(set_.rsId_, set_.rcId_, file, options.palette, options.format, options.filter);
        }
        if (options.res) {
            return Image::Make(Text(jar_.GetDirectory(), file), options.palette, options.format,
                               options.filter);
        }
        Bytes data = Read(file);
        // The lookup gets the file's bytes as stored, so it has to come before the palette is
        // written into them. With "bin" it is left out.
        if (auto image = options.bin ? nullptr : FindInAtlas(file, data)) {
            return image;
        }
        if (!options.palette.empty()) {
            // Without its palette, the picture keeps its own colours.
            Image::OverwritePaletteData(data, jar_.GetData(options.palette).value_or(Bytes()));
        }
        if (options.bin) {
            return Image::Make(std::move(data), options.format, options.filter);
        }
        return Image::Load(data, options.format, options.filter);
    }

    // A finished atlas may hold the picture already.
    std::shared_ptr<Image> FindInAtlas(const String& file, const Bytes& data) {
        ImageAtlasManager& atlases = ImageAtlasManager::GetInstance();
        // The name with its folder goes first, as sets can have files of the same name:
        // "title/a.png", then "a.png".
        auto image = set_.folderName_.empty()
                         ? nullptr
                         : atlases.LoadImageFromAtlas(Text(set_.folderName_, u'/', file), data);
        return image ? image : atlases.LoadImageFromAtlas(file, data);
    }

    // A file that several lines name is read once.
    std::shared_ptr<Seb> MakeSeb(const String& file, const SebOptions& options) {
        // With the lines "walk.seb" and "walk.seb, u" the file is read once; the second animation
        // is a copy that shares the data but has its own mirroring. If Read throws, the map keeps
        // an empty pointer, and the next line with this name tries again.
        std::shared_ptr<Seb>& first = animations_[file];
        auto seb = first ? std::make_shared<Seb>(*first) : std::make_shared<Seb>(Read(file));
        if (!first) {
            first = seb;
        }
        seb->Resource = set_.weak_from_this();
        seb->Reverse(options.u, options.v);
        if (set_.recordNameBits_ & 2) {
            seb->SetName(file);
        }
        return seb;
    }

    std::shared_ptr<SoundBase> MakeSound(StringView entry) {
        String file = Config::ConvertExtension(StringEx::ToLowerCase(entry));
        if (!file.ends_with(u"ogg")) {
            return nullptr; // nothing here plays other formats
        }
        // Sounds are opened by their path and not taken from the archive, so directory_ must be
        // set by LoadReady before.
        auto sound = SoundOGG::Load(set_.directory_ + file);
        if (set_.recordNameBits_ & 4) {
            sound->SetName(file);
        }
        return sound;
    }

    ResourceManager& set_;
    JarInflater& jar_;
    std::map<String, std::shared_ptr<Seb>> animations_;
};

void ResourceManager::Load(Bytes archive) {
    JarInflater jar(std::move(archive));
    Load(jar);
}

void ResourceManager::Load(StringView directory) {
    // Cuts an extension off: "title.zip" becomes "title". Without a dot, rfind gives npos and the
    // whole name stays.
    JarInflater jar(directory.substr(0, directory.rfind(u'.')));
    Load(jar);
}

void ResourceManager::Load(int32_t rsId, int32_t rcId) {
    JarInflater jar(RecordStore::ReadRecord(rsId, rcId));
    Load(jar, rsId, rcId);
}

void ResourceManager::Load(StringView module, StringView name) {
    JarInflater jar(module, name);
    Load(jar);
}

void ResourceManager::Load(JarInflater& jar) {
    Load(jar, -1, -1);
}

void ResourceManager::Load(JarInflater& jar, int32_t rsId, int32_t rcId) {
    // Set anew by each load, so that pictures of a further archive aren't looked for in the record
    // of the first.
    rsId_ = rsId;
    rcId_ = rcId;
    LoadReady(jar);
    LoadStart(jar);
}

void ResourceManager::LoadReady(JarInflater& jar) {
    // A further archive adds to what is there: the lists, the resources and the total stay.
    if (loaded_) {
        return;
    }
    // A total of 0 with lists present is what Dispose(true) leaves, and those lists are kept for
    // this archive.
    Dispose(loadNum_ == 0); // otherwise a load has failed, and its lists don't count
    if (const String& directory = jar.GetDirectory(); !directory.empty()) {
        directory_ = Config::ROOT_FOLDER + directory;
        if (folderName_.empty()) {
            SetFolderName(directory);
        }
    }
    bool isThere = false;
    for (int32_t kind = 0; kind < RES_MAX; kind++) {
        if (!listFile_[kind].empty() && jar.GetSize(listFile_[kind]) != -1) {
            auto [entries, lines] = ReadList(jar, listFile_[kind]);
            list_[kind] = std::move(entries);
            lines_[kind] = lines;
            isThere = true;
        }
        // Stands outside the condition so that lists kept from before count too. They also prevent
        // the error below.
        loadNum_ += lines_[kind];
    }
    if (!isThere && loadNum_ == 0) {
        Log::Error(jar.GetDirectory().empty()
                       ? String(u"An archive holds no resource set. One with tunes is loaded by its name.")
                       : Text(u"There is no resource set in ", jar.GetDirectory()));
    }
}

void ResourceManager::SetLoadFileList(int32_t kind, const std::vector<String>& lines) {
    list_[kind] = PlaceEntries(lines);
    // Takes the old lines out of the total and puts the new ones in: 4 lines in place of 10 lower
    // it by 6.
    loadNum_ += int32_t(lines.size()) - std::exchange(lines_[kind], int32_t(lines.size()));
}

void ResourceManager::LoadStart(JarInflater& jar) {
    Register();
    // In a later pass the lists are the same, so the sizes don't change and what was loaded stays
    // in place.
    img.resize(list_[RES_IMAGE].size());
    seb.resize(list_[RES_SEB].size());
    sound.resize(list_[RES_SOUND].size());
    Loader loader(*this, jar);
    for (int32_t kind : {RES_IMAGE, RES_SEB, RES_SOUND}) {
        const int32_t places = int32_t(list_[kind].size()), before = loadCnt_;
        RunInSlices(places, YieldTime, [&](int32_t index) {
            loader.Load(kind, index);
            if (!loaded_) {
                // Spreads the lines over the places, since gaps make these differ: with 40 lines
                // in 100 places, index 49 adds 40 * 50 / 100 = 20, and the last index adds exactly
                // 40. The product is taken in 64 bits because it can exceed 32. Later passes don't
                // count, their lines have been counted already.
                loadCnt_ = before + int32_t(int64_t(lines_[kind]) * (index + 1) / places);
            }
        });
    }
    loader.LoadPieceMaps();
    PackAtlases();
    // Only now, because Loader::Load tells the passes apart by it. If something above throws, it
    // stays false, and the next LoadReady disposes what there is and starts over.
    loaded_ = true;
}

void ResourceManager::PackAtlases() {
    std::map<int32_t, std::vector<std::shared_ptr<Image>>> groups;
    for (const auto& image : img) {
        // Leaves out pictures without a group (-1) and those that lie in an atlas already, be it a
        // finished one or one packed for an earlier archive.
        if (image && image->ImageAtlasId() != -1 && !image->AtlasRegion()) {
            groups[image->ImageAtlasId()].push_back(image);
        }
    }
    UiThread::Run([&] {
        for (const auto& [group, images] : groups) {
            ImageAtlasManager::GetInstance().ImageToAtlas(group, 1, -1, images);
        }
    });
}

} // namespace pelta
