#pragma once

#include <array>
#include <atomic>
#include <map>
#include <memory>
#include <vector>

#include "framework/core/Point.h"
#include "framework/core/Types.h"

namespace pelta {

class Graphics;
class Image;
class JarInflater;
class Seb;
class SoundBase;

// What a set holds of one kind. As in a Table, a bad index is an error that can be caught: a set can hold
// less than its users know of.
template <class T> class ResourceList : public std::vector<std::shared_ptr<T>> {
    using List = std::vector<std::shared_ptr<T>>;

public:
    using List::List;
    std::shared_ptr<T>& operator[](size_t index) { return At<List>(*this, index); }
    const std::shared_ptr<T>& operator[](size_t index) const { return At<const List>(*this, index); }
};

// A numbered collection of pictures, animations and sounds. The list files of its archive say what is in it:
// each line names a file, may begin with its number and a tab, and may end with options, see ResourceEntry.h.
//
// Sets are held by shared_ptr (std::make_shared<ResourceManager>()): their pictures and animations refer back
// to them. Loading may run on any thread; what touches textures and sounds then runs on the UI thread, in
// slices short enough for a loading screen to go on.
class ResourceManager : public std::enable_shared_from_this<ResourceManager> {
public:
    // Kinds of list files. Only the first three are loaded.
    static constexpr int32_t RES_IMAGE = 0;
    static constexpr int32_t RES_SEB = 1;
    static constexpr int32_t RES_SOUND = 2;
    static constexpr int32_t RES_FIGURE = 3;
    static constexpr int32_t RES_ACT_TABLE = 4;
    static constexpr int32_t RES_TEXTURE = 5;
    static constexpr int32_t RES_GROUP = 6;
    static constexpr int32_t RES_MAX = 7;
    using ListNames = std::array<StringView, RES_MAX>;
    static constexpr ListNames LIST_FILE = {u"img.inf", u"seb.inf", u"snd.inf", u"fig.inf",
                                            u"act.inf", u"tex.inf", u"grp.inf"};

    // How long loading keeps the UI thread before the next frame, in milliseconds.
    static inline int32_t YieldTime = 150;

    // What the set holds, by index. A place is empty where no line names that index, as often at the end, or
    // where its file couldn't be read.
    ResourceList<Image> img;
    ResourceList<Seb> seb;
    ResourceList<SoundBase> sound;
    // Pictures that stand in for the set's own while they aren't disposed.
    std::map<int32_t, std::shared_ptr<Image>> CustomImages;

    explicit ResourceManager(const ListNames& listFiles = LIST_FILE);
    ~ResourceManager();
    ResourceManager(const ResourceManager&) = delete;
    ResourceManager& operator=(const ResourceManager&) = delete;

    // The sets that are loaded or being loaded, oldest first.
    static std::vector<std::shared_ptr<ResourceManager>> All();

    // Loads the set from an archive in memory, as Storage::Read gives those of the package that have no
    // tunes; an open one, which the caller keeps; the package, by the set's name, which may have an
    // extension; a record of a record store, whose pictures then load when they are first drawn; an archive
    // embedded in a module. A loaded set takes only the files that its lists expect from another archive
    // ("../name").
    void Load(Bytes archive);
    void Load(JarInflater& jar);
    void Load(StringView directory);
    void Load(int32_t rsId, int32_t rcId);
    void Load(StringView module, StringView name);
    // The two halves of loading: the lists, which tell the progress's total, and what they name. Without
    // any list, the set is empty, and an error in the log says so.
    void LoadReady(JarInflater& jar);
    void LoadStart(JarInflater& jar);
    // Gives a kind other lines than its list file has, between LoadReady and LoadStart.
    void SetLoadFileList(int32_t kind, const std::vector<String>& lines);

    // Frees everything; the set can then be loaded anew. Lists that are kept serve an archive without them.
    void Dispose(bool keepFileList = false);

    // The entries by index, file name and options, as the lists give them.
    const std::vector<String>& List(int32_t kind) const { return list_[kind]; }

    // The picture that animations draw for a texture id, or none.
    const std::shared_ptr<Image>& GetImage(int32_t texId) const;
    // Never none: without such an animation, one that is empty.
    const std::shared_ptr<Seb>& GetSeb(int32_t index) const;

    const String& GetFolderName() const { return folderName_; }
    void SetFolderName(StringView name);
    // Which kinds keep their file names as names: 1 pictures, 2 animations, 4 sounds.
    int32_t GetRecordNameBits() const { return recordNameBits_; }
    ResourceManager& SetRecordNameBits(int32_t bits);

    // The lines of all lists, and how many of them are done.
    int32_t GetProgTotal() const { return loadNum_; }
    int32_t GetProgNow() const { return loadCnt_; }
    int32_t GetProgLevel() const; // in percent

    // Load and release all textures, without waiting for them to be drawn or to expire.
    void UseAllImages();
    void UnuseAllImages();

    // The archive of a record, open until the end of the frame. On the UI thread.
    static std::shared_ptr<JarInflater> OpenJarCache(int32_t rsId, int32_t rcId);
    static void CloseJarCache();

    // Draw an animation by its index: without a frame its current one, which then counts as drawn; without a
    // layer all of them. The Render forms place each group of layers at its own depth, counted from `depth`.
    // Those with an anchor align what the frame covers, which without one begins at the point. Groups that
    // have no depth of their own lie at `depth`.
    void DrawSeb(Graphics& g, float x, float y, int32_t seb) const;
    void DrawSeb(Graphics& g, float x, float y, int32_t seb, int32_t frame, int32_t layer = -1) const;
    void DrawSebAnchor(Graphics& g, float x, float y, int32_t seb, int32_t anchor) const;
    void DrawSebAnchor(Graphics& g, float x, float y, int32_t seb, int32_t frame, int32_t anchor) const;
    void DrawSebAnchor(Graphics& g, float x, float y, int32_t seb, int32_t frame, int32_t layer,
                       int32_t anchor) const;
    void RenderSeb(Graphics& g, float x, float y, int32_t depth, int32_t seb) const;
    void RenderSeb(Graphics& g, float x, float y, int32_t depth, int32_t seb, int32_t frame,
                   int32_t layer = -1) const;
    void RenderSebAnchor(Graphics& g, float x, float y, int32_t depth, int32_t seb, int32_t anchor) const;
    void RenderSebAnchor(Graphics& g, float x, float y, int32_t depth, int32_t seb, int32_t frame,
                         int32_t anchor) const;
    void RenderSebAnchor(Graphics& g, float x, float y, int32_t depth, int32_t seb, int32_t frame,
                         int32_t layer, int32_t anchor) const;
    // Where an animation's origin lies when a frame is aligned at the point.
    PointF GetSebAnchorPosition(float x, float y, int32_t seb, int32_t frame, int32_t anchor) const;
    PointF GetSebAnchorPositionF(float x, float y, int32_t seb, int32_t frame, int32_t anchor) const {
        return GetSebAnchorPosition(x, y, seb, frame, anchor);
    }

private:
    class Loader;

    void Load(JarInflater& jar, int32_t rsId, int32_t rcId);
    void Register();
    void Unregister();
    void PackAtlases();

    Table<String, RES_MAX> listFile_;
    Table<std::vector<String>, RES_MAX> list_;
    Table<int32_t, RES_MAX> lines_; // that the lists were made of, whatever places they name
    String directory_;              // before the names of sounds
    String folderName_;
    int32_t rsId_ = -1; // the record that the archive came from, or -1
    int32_t rcId_ = -1;
    std::atomic<int32_t> loadNum_ = 0, loadCnt_ = 0; // a loading screen reads them meanwhile
    bool loaded_ = false;
    int32_t recordNameBits_ = 255;
};

} // namespace pelta
