/*
 * Builds one archive from the lines of a folder's "set.txt". A first pass over the lines collects
 * the pictures and their translations, which are then rendered together; a second pass adds
 * animations, tunes and plain files. Along the way each kind gathers the text of its own list, and
 * these lists join the entries just before the archive is written. The order matters: rendered
 * pictures are matched to entries by position, and animations look up pieces in the pictures
 * already read.
 */
#include "package/tool/Set.h"

#include <set>

#include "package/tool/Animation.h"
#include "package/tool/Archive.h"
#include "package/tool/Sheet.h"
#include "package/tool/Tune.h"

namespace package {
namespace {

struct Picture {
    std::string name;
    int index;
    Sheet sheet;
};

class SetPacker {
public:
    // The folder becomes an absolute path without a slash at its end, so that parent_path() is the
    // package and not the folder again: "." in /work/shop turns into /work/shop/./, then
    // /work/shop/, then /work/shop.
    SetPacker(const std::filesystem::path& folder, std::filesystem::path archive,
              std::filesystem::path sheets)
        : folder_((std::filesystem::absolute(folder) / "").lexically_normal().parent_path()),
          archive_(std::move(archive)), sheets_(std::move(sheets)) {}

    void Pack() {
        std::vector<Line> lines = ReadLines(folder_ / "set.txt");
        // Animations name pieces of pictures that may be listed after them.
        for (const Line& line : lines) {
            if (line.words[0] == "picture") {
                AddPicture(line);
            }
        }
        std::vector<Bytes> rendered = RenderSheets(drawings_, sheets_);
        // So far entries and drawings have been added in pairs, so both have the same index. An
        // entry of another kind added before this loop would receive a picture's bytes.
        for (size_t i = 0; i < rendered.size(); i++) {
            entries_[i].content = std::move(rendered[i]);
        }
        for (const Line& line : lines) {
            const std::string& kind = line.words[0];
            if (kind == "animation") {
                AddAnimation(line);
            } else if (kind == "tune") {
                AddTune(line);
            } else if (kind == "file") {
                // A plain file is named with its extension, which therefore stays in the entry's
                // name.
                Source source = Locate(line, line.Word(1, "the file"), "");
                entries_.push_back({source.name, ReadFile(source.file)});
            } else if (kind != "picture") {
                line.Fail("picture, animation, tune or file, not " + kind);
            }
        }
        // A set with tunes is opened as the folder that they lie in, where lists are texts.
        std::string extension = soundList_.empty() ? ".inf" : ".txt";
        // Taken before the loop, which adds entries itself. Tunes add no entry, so a set of tunes
        // alone is bare too and gets all the lists, the empty ones included.
        bool bare = entries_.empty();
        for (auto& [name, list] :
             {std::pair("img", pictureList_), {"seb", animationList_}, {"snd", soundList_}}) {
            if (!list.empty() || bare) {
                entries_.push_back({name + extension, Bytes(list.begin(), list.end())});
            }
        }
        WriteFile(archive_, PackArchive(entries_));
    }

private:
    struct Source {
        std::filesystem::path file;
        std::string name; // without the extension, as the archive and animations know it
    };

    // What a line names lies in this folder, or in another one of the package: "../game/shop".
    Source Locate(const Line& line, const std::string& name, const char* extension) const {
        std::filesystem::path file = (folder_ / (name + extension)).lexically_normal();
        // The check goes by the path's text. From /work/shop, "../game/a" is "game/a" within /work
        // and passes; "../../a" begins with ".." there and is refused.
        if (*file.lexically_relative(folder_.parent_path()).begin() == "..") {
            line.Fail(name + " lies outside the package");
        }
        // A name in this folder keeps its subfolder, as in "icons/a"; one from elsewhere is cut to
        // its last part, so "../game/shop" is known as "shop".
        bool own = *file.lexically_relative(folder_).begin() != "..";
        return {file, own ? name : std::filesystem::path(name).filename().string()};
    }

    // KIND INDEX FILE [OPTION ...]; the list line carries the index, so nothing shifts when a line is added.
    int Index(const Line& line, std::set<int>& taken) {
        // Each kind passes its own set, so a picture and a tune may both have the index 0.
        int index = line.Number(1, "the index", 0);
        if (!taken.insert(index).second) {
            line.Fail("the index " + std::to_string(index) + " is taken");
        }
        return index;
    }

    // Words after the third are options and follow the file with commas: "picture 4 shop a b"
    // gives "4", a tab and "shop.png,a,b".
    static std::string ListLine(int index, const std::string& file, const Line& line) {
        std::string out = std::to_string(index) + "\t" + file;
        for (size_t i = 3; i < line.words.size(); i++) {
            out += "," + line.words[i];
        }
        return out;
    }

    void AddPicture(const Line& line) {
        int index = Index(line, pictureIndexes_);
        auto [svg, name] = Locate(line, line.Word(2, "the picture's name"), ".svg");
        // "shop" and "../game/shop" get the same name, under which their entries and pieces could
        // not be told apart.
        for (const Picture& other : pictures_) {
            if (other.name == name) {
                line.Fail("another picture is called " + name);
            }
        }
        Sheet sheet = ReadSheet(svg);
        AddDrawing(name + ".png", svg, sheet);
        AddTranslations(line, svg, name, sheet);
        pictureList_ += ListLine(index, name + ".png", line) + ",bi," + std::to_string(sheet.width) + "x" +
                        std::to_string(sheet.height) + "\n";
        // The sheet is moved away here, so its size and its translations must be dealt with
        // before.
        pictures_.push_back({name, index, std::move(sheet)});
    }

    // The same picture for another language lies in that language's folder. The list gives one size for all.
    void AddTranslations(const Line& line, const std::filesystem::path& common, const std::string& name,
                         const Sheet& original) {
        // The search starts where the picture itself lies, which may be another folder of the
        // package. A match becomes an entry such as "fr.lproj/shop.png".
        for (const auto& entry : std::filesystem::directory_iterator(common.parent_path())) {
            std::filesystem::path svg = entry.path() / common.filename();
            if (entry.path().extension() != ".lproj" || !std::filesystem::exists(svg)) {
                continue;
            }
            std::string language = entry.path().filename().string();
            Sheet sheet = ReadSheet(svg);
            if (sheet.width != original.width || sheet.height != original.height) {
                line.Fail(language + "/" + name + ".svg has another size");
            }
            AddDrawing(language + "/" + name + ".png", svg, sheet);
        }
    }

    // The picture itself follows when all are rendered.
    void AddDrawing(const std::string& entry, const std::filesystem::path& svg, const Sheet& sheet) {
        // Both lists must grow together here, as Pack fills the empty content by position. The
        // drawing's name is relative to the package, so sets that use the same drawing and the
        // same folder of sheets share one rendered file.
        entries_.push_back({entry, {}});
        drawings_.push_back({svg, svg.lexically_relative(folder_.parent_path()), sheet});
    }

    void AddAnimation(const Line& line) {
        int index = Index(line, animationIndexes_);
        auto [file, name] = Locate(line, line.Word(2, "the animation's name"), ".anim");
        auto find = [this](const Line& at, const std::string& piece) { return Find(at, piece); };
        entries_.push_back({name + ".seb", PackAnimation(ReadLines(file), find)});
        animationList_ += ListLine(index, name + ".seb", line) + "\n";
    }

    void AddTune(const Line& line) {
        int index = Index(line, soundIndexes_);
        auto [file, name] = Locate(line, line.Word(2, "the tune's name"), ".tune");
        // A tune goes to disk at once, not into the archive: for out/shop.dat it is written into
        // out/shop.
        WriteOgg(archive_.parent_path() / archive_.stem() / (name + ".ogg"), PlayTune(ReadLines(file)));
        soundList_ += ListLine(index, name + ".ogg", line) + "\n";
    }

    // The name is split at its first dot: "shop.door" is the piece "door" of the picture "shop",
    // and "shop" alone is the whole picture. The result carries the index from the set's line, not
    // the position in pictures_. Fail must not return here, as there is nothing to give back.
    PlacedPiece Find(const Line& line, const std::string& name) const {
        size_t dot = name.find('.');
        for (const Picture& picture : pictures_) {
            if (picture.name != name.substr(0, dot)) {
                continue;
            }
            if (dot == name.npos) {
                return {picture.index, {0, 0, picture.sheet.width, picture.sheet.height}};
            }
            auto piece = picture.sheet.pieces.find(name.substr(dot + 1));
            if (piece != picture.sheet.pieces.end()) {
                return {picture.index, piece->second};
            }
        }
        line.Fail("no such piece: " + name);
    }

    std::filesystem::path folder_, archive_, sheets_;
    std::vector<Drawing> drawings_; // of the first entries, in their order
    std::vector<Entry> entries_;
    std::vector<Picture> pictures_;
    std::set<int> pictureIndexes_, animationIndexes_, soundIndexes_;
    std::string pictureList_, animationList_, soundList_;
};

} // namespace

void PackSet(const std::filesystem::path& folder, const std::filesystem::path& archive,
             const std::filesystem::path& sheets) {
    SetPacker(folder, archive, sheets).Pack();
}

} // namespace package
