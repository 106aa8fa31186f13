/*
 * Packs small sets written into a temporary folder and reads the packed file back with a reader of
 * its own. SetUp writes one source of each kind, a test overwrites what it is about, and Pack and
 * Entries then show what became of it. Other tests expect a SourceError that names the place of a
 * mistake. The last one plays tunes directly, without any files.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <map>

#include "package/tool/Set.h"
#include "package/tool/Source.h"
#include "package/tool/Texts.h"
#include "package/tool/Tune.h"
#include "platform/engine/Texture.h"
#include "tests/shared/Mishaps.h"
#include "tests/shared/TemporaryFolder.h"

using namespace package;
namespace fs = std::filesystem;

namespace {

// Two pieces of 4 x 4 side by side. The zoom of 2 makes the packed picture 16 x 8, while the list
// goes on giving its size as 8 x 4.
const char* const Sheet = R"(<svg width="8" height="4" data-zoom="2">
  <svg id="left" x="0" y="0" width="4" height="4"><rect width="4" height="4"/></svg>
  <svg id="right" x="4" y="0" width="4" height="4"><rect width="1" height="1"/></svg>
</svg>)";

class PackTest : public testing::Test {
protected:
    void SetUp() override {
        folder_ = platform::MakeTemporaryFolder();
        Write("set.txt", "picture 2 sheet bin\nanimation 5 blink\ntune 0 note\nfile words.txt\n");
        Write("sheet.svg", Sheet);
        Write("blink.anim",
              "frames 4\nlayer\n  0 sheet.right 1 -2 flip-h\n  2 fill 0 0 3 3 #80ff0001\n  until 3\n");
        Write("note.tune", "tempo 120\nvoice sine 50 300\n  a4\n");
        Write("words.txt", "as it is");
    }
    void TearDown() override { fs::remove_all(folder_); }

    void Write(const std::string& name, const std::string& text) {
        WriteFile(folder_ / name, Bytes(text.begin(), text.end()));
    }
    // The set is named by its folder with a slash at the end, or by nothing for folder_ itself.
    // The result lands in the same place either way, and the pictures in "kept" outlast a call, so
    // that the next one can use them again.
    void Pack(const char* set = "") { PackSet(folder_ / set, folder_ / "out" / "set.dat", folder_ / "kept"); }

    // Walks through the file from front to back: 8 bytes that are skipped, the number of names,
    // the names, 9 bytes for each of them, and then the contents in the same order. Names and
    // contents are each preceded by their length.
    std::map<std::string, std::string> Entries() {
        Bytes file = ReadFile(folder_ / "out" / "set.dat");
        size_t at = 8;
        auto number = [&] {
            // Moves on first and then reads the four bytes just passed, the highest first: 0, 0,
            // 1, 2 give 258.
            at += 4;
            return size_t(file[at - 4] << 24 | file[at - 3] << 16 | file[at - 2] << 8 | file[at - 1]);
        };
        auto text = [&] {
            size_t length = number();
            at += length;
            return std::string(file.begin() + long(at - length), file.begin() + long(at));
        };
        std::vector<std::string> names(number());
        for (std::string& name : names) {
            name = text();
        }
        at += names.size() * 9; // offsets, sizes and flags: the entries follow each other
        std::map<std::string, std::string> entries;
        for (const std::string& name : names) {
            entries[name] = text();
        }
        return entries;
    }

    fs::path folder_;
};

std::vector<float> Play(const std::vector<std::string>& notes) {
    return PlayTune({{{"tempo", "240"}, "1"}, {{"voice", "square", "50", "300"}, "2"}, {notes, "3"}});
}

} // namespace

TEST_F(PackTest, PacksWhatTheSetLists) {
    Pack();
    auto entries = Entries();
    EXPECT_EQ(entries["img.txt"], "2\tsheet.png,bin,bi,8x4\n");
    EXPECT_EQ(entries["seb.txt"], "5\tblink.seb\n");
    EXPECT_EQ(entries["snd.txt"], "0\tnote.ogg\n");
    EXPECT_EQ(entries["words.txt"], "as it is");
    EXPECT_TRUE(fs::exists(folder_ / "out" / "set" / "note.ogg"));

    const std::string& png = entries["sheet.png"];
    auto size = platform::MeasurePicture({reinterpret_cast<const uint8_t*>(png.data()), png.size()});
    EXPECT_EQ(size.width, 16);
    EXPECT_EQ(size.height, 8);

    const uint8_t expected[] = {
        0xFF, 0, 1,    0,    4, 0, 3,                                              // one layer, 4 frames
        0,    0, 0,    2,    0, 1, 0xFF, 0xFE, 0, 0,    4,    0, 0, 0, 4, 0, 4, 1, // the piece
        0,    2, 0xFF, 0xFE, 0, 0, 0,    0,    0, 0x80, 0xFF, 0, 1, 0, 3, 0, 3,    // the rectangle
        0,    3, 0xFF, 0xFE, 0, 0, 0,    0,    0, 0x80, 0xFF, 0, 1, 0, 3, 0, 3};
    // Built from a range, since a string made from a plain pointer would end at the first zero
    // byte.
    EXPECT_EQ(entries["blink.seb"], std::string(std::begin(expected), std::end(expected)));
}

TEST_F(PackTest, PacksAPictureForEachLanguageThatHasItsOwn) {
    fs::create_directories(folder_ / "English.lproj");
    // Another zoom is allowed, as the size in the list stays 8 x 4. The width of 9 below
    // contradicts the list that all languages share, and is refused.
    Write("English.lproj/sheet.svg", R"(<svg width="8" height="4" data-zoom="1"/>)");
    Pack();
    auto entries = Entries();
    EXPECT_EQ(entries["img.txt"], "2\tsheet.png,bin,bi,8x4\n");
    const std::string& png = entries["English.lproj/sheet.png"];
    EXPECT_EQ(platform::MeasurePicture({reinterpret_cast<const uint8_t*>(png.data()), png.size()}).width, 8);

    Write("English.lproj/sheet.svg", R"(<svg width="9" height="4"/>)");
    EXPECT_THROW(Pack(), SourceError);
}

TEST_F(PackTest, RendersAgainWhatHasChangedOrUsesWhatHas) {
    Write("set.txt", "picture 0 house\npicture 1 sheet\n");
    Write("house.svg", R"(<svg width="2" height="2"><use href="roof.svg#roof"/></svg>)");
    Write("roof.svg", R"s(<svg width="2" height="2"><rect id="roof" fill="url(tiles.svg#tile)"/></svg>)s");
    Write("tiles.svg", R"(<svg width="2" height="2"/>)");
    Pack();
    // Marks the kept pictures, so that the next packing shows by the contents whether it used them
    // or rendered anew.
    for (const auto& png : fs::recursive_directory_iterator(folder_ / "kept")) {
        if (png.is_regular_file()) {
            WriteFile(png, Bytes{'k', 'e', 'p', 't'});
        }
    }
    Pack();
    EXPECT_EQ(Entries()["house.png"], "kept");
    EXPECT_EQ(Entries()["sheet.png"], "kept");
    // The house depends on the tiles only by way of the roof, so references have to be followed
    // through more than one file. Nothing but the time changes, and the 9 seconds put it after
    // that of the kept pictures just written.
    fs::last_write_time(folder_ / "tiles.svg", fs::file_time_type::clock::now() + std::chrono::seconds(9));
    Pack();
    EXPECT_NE(Entries()["house.png"], "kept");
    EXPECT_EQ(Entries()["sheet.png"], "kept");
}

TEST_F(PackTest, UsesWhatLiesInANeighboursFolder) {
    fs::create_directories(folder_ / "shop");
    Write("shop/set.txt", "picture 0 ../game/sheet\nanimation 1 ../game/blink\n");
    fs::create_directories(folder_ / "game");
    for (const char* name : {"sheet.svg", "blink.anim"}) {
        fs::rename(folder_ / name, folder_ / "game" / name);
    }
    Pack("shop/");
    auto entries = Entries();
    EXPECT_EQ(entries["img.inf"], "0\tsheet.png,bi,8x4\n");
    EXPECT_EQ(entries["seb.inf"], "1\tblink.seb\n");
    EXPECT_FALSE(entries["sheet.png"].empty());
    EXPECT_FALSE(entries["blink.seb"].empty());
}

TEST_F(PackTest, GivesASetWithoutAnythingItsLists) {
    Write("set.txt", "# nothing yet\n");
    Pack();
    auto entries = Entries();
    // Asks with contains, because the operator [] would add the missing entry that it is asked
    // for.
    EXPECT_TRUE(entries.contains("img.inf") && entries.contains("seb.inf"));
}

TEST_F(PackTest, SaysWhereAMistakeIs) {
    const struct {
        const char *file, *text, *message;
    } cases[] = {
        {"set.txt", "picture 2 sheet\npicture 2 sheet\n", "set.txt:2: the index 2 is taken"},
        {"set.txt", "picture 2 gone\n", "gone.svg: can't be read"},
        {"set.txt", "picture 2 ../../sheet\n", "set.txt:1: ../../sheet lies outside the package"},
        {"set.txt", "file /etc/hostname\n", "set.txt:1: /etc/hostname lies outside the package"},
        {"blink.anim", "frames 4\nlayer\n 0 sheet.middle 0 0\n", "blink.anim:3: no such piece: sheet.middle"},
        {"blink.anim", "frames 4\nlayer\n 4 sheet 0 0\n", "blink.anim:3: the frame must be"},
        {"sheet.svg", "<svg width='8'>", "sheet.svg: "},
        {"sheet.svg", R"(<svg width="4" height="4"><svg id="a" x="1" width="4" height="4"/></svg>)",
         "lies outside"},
        {"sheet.svg", R"(<svg width="4" height="4"><svg id="a" width="4" height="4"/></svg>)",
         "sheet.svg: the piece \"a\" shows nothing"},
        {"note.tune", "voice sine 50 300\n h4\n", "note.tune:2: a note is written"},
    };
    for (const auto& wrong : cases) {
        // Gives each case fresh sources, so that the mistake of the one before is gone. The last
        // folder is left to the usual TearDown.
        TearDown();
        SetUp();
        Write(wrong.file, wrong.text);
        std::string error = platform::ErrorOf<SourceError>([&] { Pack(); });
        EXPECT_NE(error.find(wrong.message), std::string::npos) << wrong.message << "\n" << error;
    }
}

TEST_F(PackTest, SaysWhichTextGetsNoTranslation) {
    const auto check = [this](const char* texts) {
        Write("words.txt", texts);
        CheckTexts(folder_ / "words.txt");
    };
    // A text may have an empty translation, and a space at the end makes it another text, so the
    // first and the third line don't count as the same.
    EXPECT_NO_THROW(check("人\t\nはい\tYes\n人 \tPeople\n"));
    const struct {
        const char *texts, *message;
    } cases[] = {
        {"はい\tYes\nいいえ No\n", "words.txt:2: there is no tab"},
        {"開発\tDevelop\n年\t\n開発\tMake\n", "words.txt:3: line 1 has the same Japanese text"},
    };
    for (const auto& wrong : cases) {
        const std::string error = platform::ErrorOf<SourceError>([&] { check(wrong.texts); });
        EXPECT_NE(error.find(wrong.message), std::string::npos) << error;
    }
}

TEST(TuneTest, RepeatsALineAndLastsAsLongAsItsNotes) {
    // The rest has to be repeated along with the note, not just the note.
    EXPECT_EQ(Play({"times", "3", "a4", "-:0.5"}), Play({"a4", "-:0.5", "a4", "-:0.5", "a4", "-:0.5"}));
    // Music loops without a gap only if rests at its end count.
    EXPECT_EQ(Play({"a4", "-:3"}).size(), size_t(TuneRate));
}
