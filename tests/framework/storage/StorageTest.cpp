/*
 * Checks where named data may be read and written: folders, memory, preferences, packaged assets
 * and archives. A missing name gives nullopt or a size of -1, while a forbidden name or a damaged
 * archive gives an exception, and callers can rely on that difference. Config's static fields
 * decide which folder or key a name leads to, so several tests switch them between calls and the
 * order matters. The last test covers a loader that runs named steps and can be started again
 * after a failure.
 */
#include "framework/storage/Storage.h"

#include <gtest/gtest.h>

#include <fstream>

#include "framework/core/Config.h"
#include "framework/core/Exception.h"
#include "framework/resources/ResourceLoader.h"
#include "framework/storage/AssetReader.h"
#include "framework/storage/JarInflater.h"
#include "framework/storage/PlayerPrefs.h"
#include "package/tool/Archive.h"
#include "tests/shared/Hex.h"
#include "tests/shared/TemporaryHome.h"

namespace pelta {
namespace {

// Sets the editor flag before a test opens a storage; the home is the test's own.
class StorageTest : public platform::HomeTest {
protected:
    StorageTest() { Config::ENGINE_EDITOR = true; }
};

TEST_F(StorageTest, KeepsFilesInItsFolders) {
    Storage files = Storage::Open(Storage::MEDIA_DATAFOLDER).value();
    EXPECT_TRUE(files.GetFiles().empty());
    files.Write(u"a/b/c.gif", Bytes{1, 2});
    EXPECT_EQ(files.GetFiles(), std::vector<String>{u"a/b/c.png"}); // as all pictures are by now
    // The old name still leads to the picture, because reading and asking for the size change the
    // extension in the same way as writing did.
    EXPECT_EQ(files.Read(u"a/b/c.gif"), (Bytes{1, 2}));
    EXPECT_EQ(files.GetSize(u"a/b/c.gif"), 2);
    EXPECT_TRUE(files.Exists(u"a/b/"));
    EXPECT_EQ(files.Read(u"a/x"), std::nullopt);
    EXPECT_EQ(files.GetSize(u"a/x"), -1);
    // A name with a slash at its end means the folder with all that is in it. Deleting it a second
    // time, as below, is no error.
    files.Delete(u"a/");
    EXPECT_FALSE(files.Exists(u"a/b/"));
    files.Delete(u"a/");
}

// Names of news and banners come from the server.
TEST_F(StorageTest, NoNameLeadsOutOfItsFolder) {
    // Puts a file into the neighbouring folder, so that "../rs/0001" would really find something
    // if it got through.
    Storage::Write(Storage::MEDIA_RECORDSTORE, u"0001", Bytes{1});
    Storage files = Storage::Open(Storage::MEDIA_DATAFOLDER).value();
    files.Write(u"inside", Bytes{1});
    std::ofstream(home / "outside") << "x";
    for (const std::string& name :
         {std::string("../rs/0001"), std::string(".."), std::string("../"), std::string("a/../../rs/"),
          std::string("."), std::string("/"), std::string(), std::string("a\0b", 3)}) {
        String text = ToUtf16(name);
        // Each operation has to refuse the name by itself, deleting as well, since ".." or an
        // empty name would otherwise mean a whole folder.
        EXPECT_THROW(files.Read(text), ArgumentException) << name;
        EXPECT_THROW(files.Write(text, Bytes{2}), ArgumentException) << name;
        EXPECT_THROW(files.Delete(text), ArgumentException) << name;
    }
    // A full path is one below the folder.
    EXPECT_EQ(files.Read(ToUtf16((home / "outside").string())), std::nullopt);
    EXPECT_EQ(files.Read(u"C:/outside"), std::nullopt);
    EXPECT_EQ(Storage::Read(Storage::MEDIA_RECORDSTORE, u"0001"), Bytes{1});
    // Resources answer with nullopt here, where the data folder throws.
    EXPECT_EQ(Storage::Read(Storage::MEDIA_RESOURCE, u"../framework_storage_tests"), std::nullopt);
    files.Close();
    EXPECT_THROW(files.Read(u"inside"), InvalidOperationException);
}

TEST_F(StorageTest, KeepsTheFilesOfModulesApart) {
    Storage::Write(Storage::MEDIA_DATAFOLDER, u"a", Bytes{1});
    Config::ROOT_FOLDER = u"mod/";
    Storage::Write(Storage::MEDIA_DATAFOLDER, u"a", Bytes{2});
    // The module's name goes before the key, so the two values of "a" don't meet.
    PlayerPrefs::SetInt(u"a", 2);
    EXPECT_EQ(PlayerPrefs::GetKey(u"a"), u"mod_a");
    Config::ROOT_FOLDER = u"";
    PlayerPrefs::SetInt(u"a", 1);
    EXPECT_EQ(Storage::Read(Storage::MEDIA_DATAFOLDER, u"a"), Bytes{1});
    // The root folder is simply put in front: without one, "mod/a" is the file that the module
    // calls "a".
    EXPECT_EQ(Storage::Read(Storage::MEDIA_DATAFOLDER, u"mod/a"), Bytes{2});
    Config::ROOT_FOLDER = u"mod/";
    // Removes the module's own keys and no others: the value 1, stored without a root folder, is
    // still there below.
    PlayerPrefs::DeleteAll();
    EXPECT_FALSE(PlayerPrefs::HasKey(u"a"));
    Config::ROOT_FOLDER = u"";
    EXPECT_EQ(PlayerPrefs::GetInt(u"a"), 1);
    Config::MULTIPLE_PACKAGE = true;
    // With several packages a key without a root folder gets a prefix too. DeleteAll refuses to
    // work in that state.
    EXPECT_EQ(PlayerPrefs::GetKey(u"a"), u"root_a");
    EXPECT_THROW(PlayerPrefs::DeleteAll(), Exception);
}

TEST_F(StorageTest, KeepsFilesInMemoryWhereItIsAsked) {
    Config::USE_HEAP_STORAGE = false;
    // Memory that is switched off is an error, while an unknown medium such as 0 below is just
    // nullopt.
    EXPECT_THROW(Storage::Open(Storage::MEDIA_HEAP), IOException);
    Config::USE_HEAP_STORAGE = true;
    Storage heap = Storage::Open(Storage::MEDIA_HEAP).value();
    heap.Write(u"b", Bytes{1});
    heap.Write(u"a", Bytes{2});
    heap.Write(u"b", Bytes{3});
    // Files are listed in the order of their first writing. Writing "b" again changes its content
    // but not its place.
    EXPECT_EQ(heap.GetFiles(), (std::vector<String>{u"b", u"a"}));
    // The static call sees what was written through the object, so both use the same memory.
    EXPECT_EQ(Storage::Read(Storage::MEDIA_HEAP, u"b"), Bytes{3});
    heap.Delete(u"b");
    EXPECT_EQ(heap.GetSize(u"b"), -1);
    EXPECT_EQ(Storage::Open(0), std::nullopt);
}

TEST(AssetReader, LooksForTheScreenBeforeTheLanguage) {
    // The classes don't simply rise with the density: 1 is MDPI, but 1.15 is LDPI again.
    const std::pair<float, int32_t> classes[] = {{0.75f, AssetReader::DPI_LDPI},
                                                 {1, AssetReader::DPI_MDPI},
                                                 {1.15f, AssetReader::DPI_LDPI},
                                                 {1.5f, AssetReader::DPI_HDPI},
                                                 {2, AssetReader::DPI_XHDPI}};
    for (auto [density, expected] : classes) {
        EXPECT_EQ(AssetReader::GetDensityClass(density), expected) << density;
    }
    // The list goes from the most particular place to the plainest: screen and language together
    // first, then the language alone, then the bare name. The extension is already changed to png.
    std::vector<String> files = AssetReader::GetAccessFilesList(u"img/a.gif");
    ASSERT_EQ(files.size(), 10u);
    EXPECT_TRUE(files[0].starts_with(u"img/drawable-") && files[0].ends_with(u"/English.lproj/a.png"));
    EXPECT_EQ(files[8], u"img/English.lproj/a.png");
    EXPECT_EQ(files[9], u"img/a.png");
}

TEST(AssetReader, FindsFilesWhateverTheirExtension) {
    const std::optional<Bytes> archive = AssetReader::GetData(u"xls.dat");
    ASSERT_TRUE(archive);
    EXPECT_EQ(AssetReader::GetData(u"xls"), archive);
    EXPECT_EQ(AssetReader::GetData(u"xls.bytes"), archive);
    // The backslash and the leading dot are put right, and the extension is found without being
    // named.
    EXPECT_EQ(AssetReader::GetCustomResource(u".\\sound", u"back"), AssetReader::GetData(u"sound/back.ogg"));
    EXPECT_TRUE(AssetReader::Exist(u"icon"));
    EXPECT_FALSE(AssetReader::Exist(u"icon.opt")) << "a picture isn't the map of its pieces";
    // A missing extension is made up for, but not a missing part of the name.
    EXPECT_EQ(AssetReader::GetData(u"xl"), std::nullopt);
}

TEST(Storage, KnowsShortNames) {
    // At most eight characters, then at most three after the last dot. "a.b.abc" passes because an
    // earlier dot counts as part of the name.
    for (StringView name : {u"12345678.abc", u"a", u"a.", u"a.b.abc"}) {
        EXPECT_TRUE(Storage::FilenameCheck(name)) << ToUtf8(name);
    }
    for (StringView name : {u"123456789", u"a.abcd", u"", u".abc"}) {
        EXPECT_FALSE(Storage::FilenameCheck(name)) << ToUtf8(name);
    }
}

// Has a name in mixed case, the same name in a language folder, and a file without content.
Bytes Archive() {
    auto text = [](std::string_view content) { return Bytes(content.begin(), content.end()); };
    return package::PackArchive(
        {{"Text.TXT", text("plain")}, {"English.lproj/text.txt", text("english")}, {"empty", {}}});
}

TEST(JarInflater, FindsFilesWhateverTheirCase) {
    JarInflater archive(Archive());
    EXPECT_EQ(archive.GetData(u"empty"), Bytes());
    EXPECT_EQ(archive.GetSize(u"EMPTY"), 0);
    // "plain" and "english" differ in length, so this also shows that both calls choose the same
    // one of the two files.
    EXPECT_EQ(archive.GetData(u"text.txt").value().size(), archive.GetSize(u"tExt.txt"));
    EXPECT_FALSE(archive.Exist(u"other"));
    EXPECT_EQ(archive.GetData(u"other"), std::nullopt);
    EXPECT_EQ(archive.GetFiles().size(), 3u);
    archive.Close();
    // A closed archive behaves as if it were empty and doesn't throw.
    EXPECT_FALSE(archive.Exist(u"text.txt"));
}

// The content can lie in any order and have gaps, and a name can begin with a byte-order mark.
TEST(JarInflater, ReadsEachFileWhereItLies) {
    // The three positions 6, 1 and 12 count from the start of the content. Byte 0 is the gap EE,
    // "b" lies at 1, "aa" at 6 and the empty file at 12, each with its length in front.
    JarInflater archive(FromHex("00 00 00 07 00 00 00 10 00 00 00 03"
                                "00 00 00 08 EF BB BF 41 2E 74 78 74 00 00 00 01 62 00 00 00 02 C3 A9"
                                "00 00 00 06 00 00 00 01 00 00 00 0C"
                                "00 00 00 02 00 00 00 01 00 00 00 00"
                                "00 00 01"
                                "EE 00 00 00 01 62 00 00 00 02 61 61 00 00 00 00"));
    // Names come out in lower case and without the byte-order mark, but in the order of the
    // archive's list.
    EXPECT_EQ(archive.GetFiles(), (std::vector<String>{u"a.txt", u"b", u"é"}));
    EXPECT_EQ(archive.GetData(u"a.txt"), (Bytes{'a', 'a'}));
    EXPECT_EQ(archive.GetData(u"b"), Bytes{'b'});
    EXPECT_EQ(archive.GetData(u"é"), Bytes()); // marked as compressed, but there is nothing to expand
}

TEST(JarInflater, DamageIsAnError) {
    const Bytes whole = Archive();
    for (size_t length = 0; length < whole.size(); length++) {
        // The constructor itself has to notice that the end is missing, before any file is asked
        // for.
        EXPECT_THROW(JarInflater(Bytes(whole.begin(), whole.begin() + long(length))), IOException) << length;
    }
    for (size_t at = 4; at < whole.size(); at++) {
        // These are the edges of a signed byte. In the first byte of a length or a position, 80
        // and FF make the number negative and 7F makes it huge.
        for (uint8_t value : {0x00, 0x7F, 0x80, 0xFF}) {
            Bytes damaged = whole;
            damaged[at] = value;
            try {
                JarInflater archive(std::move(damaged));
                for (const String& file : archive.GetFiles()) {
                    // Damage inside a file's content may show only when that file is read, so
                    // opening the archive isn't enough.
                    archive.GetData(file);
                }
            } catch (const Exception&) {
            }
        }
    }
}

TEST(ResourceLoader, DoesAllItCanAndThenTellsWhatFailed) {
    ResourceLoader loader;
    std::string order;
    bool fail = true;
    // With no steps there is nothing to divide by, and the progress is 0.
    EXPECT_EQ(loader.Progress(), 0);
    loader.Add([&](const String&) { order += 'x'; }, u"replaced");
    loader.Add(
        [&](const String& name) {
            if (fail) {
                throw ArgumentException(name);
            }
            order += 'b';
        },
        u"failing");
    loader.Add([&](const String&) { order += 'c'; }, u"last");
    // The name is known, so this takes the place of the first step and runs before the others; 'x'
    // is never written.
    loader.Add([&](const String&) { order += 'a'; }, u"replaced");
    EXPECT_THROW(loader.StartLoading(), ArgumentException);
    // The step after the failing one has run too, so 2 of 3 are done: 66.7 percent, cut to 66.
    EXPECT_EQ(loader.Progress(), 66);
    fail = false;
    loader.StartLoading();
    // The second start runs just the step that failed. "a" and "c" are from the first start and
    // don't come twice.
    EXPECT_EQ(order, "acb");
    EXPECT_EQ(loader.Progress(), 100);
}

} // namespace
} // namespace pelta
