/*
 * Loads sets of pictures, animations and sounds from archives packed in memory, from records and
 * by name, and checks what stands at which number afterwards. A load reads the lists, gives each
 * line its place, then fills the places from the archive, leaving those empty whose file is
 * missing or damaged. Later tests go on with the same set to see what survives another load or
 * Dispose. The loading thread, the atlases and the log are shared with the rest of the framework,
 * so some tests put them back at their end.
 */
#include "framework/resources/ResourceManager.h"

#include <gtest/gtest.h>

#include "framework/app/FormManagerBase.h"
#include "framework/app/IApplication.h"
#include "framework/core/Exception.h"
#include "framework/core/JThread.h"
#include "framework/core/Log.h"
#include "framework/resources/Image.h"
#include "framework/resources/ImageAtlasManager.h"
#include "framework/resources/Seb.h"
#include "framework/resources/SoundBase.h"
#include "framework/resources/SoundPlayer.h"
#include "framework/storage/JarInflater.h"
#include "framework/storage/RecordStore.h"
#include "framework/storage/Storage.h"
#include "framework/text/LanguagePack.h"
#include "framework/text/LanguageState.h"
#include "package/tool/Archive.h"
#include "platform/engine/Folders.h"
#include "platform/engine/Headless.h"
#include "platform/engine/Texture.h"
#include "tests/shared/PackagedSound.h"
#include "tests/shared/SebFile.h"
#include "tests/shared/TemporaryHome.h"

namespace pelta {
namespace {

class ResourceManagerTest : public platform::HomeTest {
protected:
    static Bytes Picture(int width, int height) {
        return platform::Texture2D::Create(width, height, platform::TextureFormat::ARGB32)->EncodePng();
    }
    static Bytes Lines(std::string_view text) { return Bytes(text.begin(), text.end()); }
    static Bytes Animation(int frames) { return SebFile(frames, {{{0, {.TexId = 0, .W = 4, .H = 4}}}}).data; }

    // Members end in reverse order, so the set and its pictures go while the device is still open.
    platform::Headless device;
    std::shared_ptr<ResourceManager> set = std::make_shared<ResourceManager>();
};

TEST_F(ResourceManagerTest, EntriesStandAtTheirNumbers) {
    PackagedSound recording(0.1);
    std::string sound = ToUtf8(recording.File());
    // The first picture claims number 5 and the other lines take 0 to 4, the blank one included.
    // That leaves 1 to 4 empty: a blank line, a missing file, a broken one and one that lies
    // elsewhere. The unreadable a.opt must not cost a.png its place.
    set->Load(package::PackArchive({
        {"img.inf", Lines("5\ta.png,32x16\nb.png,bin\n\nmissing.png\nbroken.png\n../late.png")},
        {"seb.inf", Lines("walk.seb\nwalk.seb,u\nmissing.seb")},
        {"snd.inf", Lines(sound + ".mld\nold.mid")},
        {"a.png", Picture(8, 4)},
        {"a.opt", Lines("no map")},
        {"b.png", Picture(6, 6)},
        {"broken.png", Lines("no picture")},
        {"walk.seb", Animation(3)},
    }));
    ASSERT_EQ(set->img.size(), 6u);
    EXPECT_EQ(set->img[5]->GetWidth(), 8);
    // The size in the list sets only the standard size, while the width stays that of the file.
    EXPECT_EQ(set->img[5]->StandardWidth(), 32);
    EXPECT_EQ(set->img[0]->GetName(), u"b.png");
    EXPECT_FALSE(set->img[0]->GetImage());
    for (size_t empty : {1u, 2u, 3u, 4u}) {
        EXPECT_FALSE(set->img[empty]) << empty;
    }
    EXPECT_EQ(set->seb[0]->GetMaxFrame(), 3);
    EXPECT_TRUE(set->seb[1]->IsFlipHorizontal());
    EXPECT_EQ(set->sound[0]->GetState(), SoundBase::PAUSED);
    EXPECT_FALSE(set->sound[1]);
    // Entries that could not be loaded count as done too, or the progress would stop short of 100.
    EXPECT_EQ(set->GetProgLevel(), 100);

    // What the set doesn't hold can still be drawn: as nothing.
    EXPECT_EQ(set->GetSeb(2)->GetMaxFrame(), 0);
    EXPECT_EQ(set->GetSeb(-1)->GetMaxFrame(), 0);
    EXPECT_FALSE(set->GetImage(99));
    // A custom picture hides the set's own one at that number until it is disposed of.
    set->CustomImages[5] = Image::Make();
    EXPECT_EQ(set->GetImage(5), set->CustomImages[5]);
    set->CustomImages[5]->Dispose();
    EXPECT_EQ(set->GetImage(5), set->img[5]);
}

TEST_F(ResourceManagerTest, APictureWithoutItsPaletteKeepsItsColours) {
    // The palette is missing from the archive, for a picture with the bin option and for one
    // without it.
    set->Load(
        package::PackArchive({{"img.inf", Lines("a.png,b.pal\na.png,bin,b.pal")}, {"a.png", Picture(8, 4)}}));
    for (const auto& image : set->img) {
        ASSERT_TRUE(image);
        EXPECT_EQ(image->GetWidth(), 8);
    }
}

TEST_F(ResourceManagerTest, OtherLinesCanTakeThePlaceOfAList) {
    JarInflater jar(package::PackArchive({{"img.inf", Lines("a.png\nb.png\nc.png")},
                                          {"seb.inf", Lines("walk.seb")},
                                          {"b.png", Picture(6, 6)},
                                          {"walk.seb", Animation(3)}}));
    set->LoadReady(jar);
    // Only between LoadReady, which reads the lists, and LoadStart, which loads what they name,
    // can a list be exchanged. The new one has two lines, so with the one animation the total is 3
    // instead of 4.
    set->SetLoadFileList(ResourceManager::RES_IMAGE, {u" 1\tb.png ", u""});
    EXPECT_EQ(set->GetProgTotal(), 3);
    set->LoadStart(jar);
    ASSERT_EQ(set->img.size(), 2u);
    EXPECT_EQ(set->img[1]->GetWidth(), 6);
    EXPECT_EQ(set->GetProgLevel(), 100);
    EXPECT_EQ(set->GetSeb(0)->GetMaxFrame(), 3);
}

TEST_F(ResourceManagerTest, AnotherArchiveBringsWhatIsMissing) {
    set->Load(package::PackArchive({{"img.inf", Lines("a.png\n../x/late.png")}, {"a.png", Picture(8, 4)}}));
    auto first = set->img[0];
    EXPECT_FALSE(set->img[1]);
    // This archive has no lists, so the set goes by those it kept. Number 0 is filled and stays as
    // it is, although a.png is here again. The empty number 1 is found by its bare file name,
    // without the folder.
    set->Load(package::PackArchive({{"a.png", Picture(1, 1)}, {"late.png", Picture(3, 3)}}));
    auto late = set->img[1];
    ASSERT_TRUE(late);
    EXPECT_EQ(late->GetWidth(), 3);
    EXPECT_EQ(set->img[0], first);
    // An entry from elsewhere is replaced by each archive that has its file, and the picture it
    // held before is disposed of. Whoever kept a pointer to it is left with a disposed one.
    set->Load(package::PackArchive({{"late.png", Picture(5, 5)}}));
    EXPECT_EQ(set->img[1]->GetWidth(), 5);
    EXPECT_TRUE(late->IsDisposed());

    EXPECT_EQ(ResourceManager::All(), std::vector{set});
    set->Dispose();
    EXPECT_TRUE(first->IsDisposed());
    EXPECT_TRUE(ResourceManager::All().empty());
    EXPECT_TRUE(set->img.empty());
}

TEST_F(ResourceManagerTest, AMistakeInAListFailsTheLoad) {
    // One set is used for all of these, so each failure must also leave it fit for the next load.
    for (const char* list : {"x\ta.png", "70000\ta.png", "a.png,@300", "a.png,12xy"}) {
        EXPECT_THROW(set->Load(package::PackArchive({{"img.inf", Lines(list)}, {"a.png", Picture(1, 1)}})),
                     Exception)
            << list;
    }
    EXPECT_THROW(set->Load(Lines("no archive")), Exception);
    // The set can still be loaded.
    set->Load(package::PackArchive({{"img.inf", Lines("a.png")}, {"a.png", Picture(1, 1)}}));
    EXPECT_TRUE(set->img[0]);
}

TEST_F(ResourceManagerTest, ALanguagesListKeepsTheNumbersOfTheCommonOne) {
    LanguageState french;
    auto pack = std::make_shared<LanguagePack>();
    pack->Folders = {u"fr"};
    french.Pack = pack;
    LanguageTrial speaking(french);
    // The common list gives a, b, d and c the numbers 1, 2, 3 and 5. The language's list puts e at
    // 0 and f at 2, and its blank line leaves a at 1. Each picture's width tells which file was
    // taken, and 0 stands for the empty place 4.
    set->Load(package::PackArchive({
        {"img.inf", Lines("\na.png\nb.png\n5\tc.png\nd.png")},
        {"fr/img.inf", Lines("e.png\n\nf.png")},
        {"a.png", Picture(1, 1)},
        {"b.png", Picture(2, 1)},
        {"c.png", Picture(3, 1)},
        {"d.png", Picture(4, 1)},
        {"e.png", Picture(5, 1)},
        {"f.png", Picture(6, 1)},
    }));
    std::vector<int32_t> widths;
    for (const auto& image : set->img) {
        widths.push_back(image ? image->GetWidth() : 0);
    }
    EXPECT_EQ(widths, (std::vector<int32_t>{5, 1, 6, 4, 0, 3}));
}

TEST_F(ResourceManagerTest, PicturesOfARecordLoadWhenTheyAreDrawn) {
    // The process number keeps test runs that go on at the same time from using one file.
    std::string file = "set-" + std::to_string(getpid()) + ".dat";
    package::WriteFile(platform::PackageFolder() / file,
                       package::PackArchive({{"img.inf", Lines("a.png")}, {"a.png", Picture(8, 4)}}));
    int32_t record = RecordStore::CreateResource(ToUtf16(file));
    set->Load(1, record);
    auto image = set->img[0];
    ASSERT_TRUE(image);
    // So far only the place is filled. The pixels are read from the record when the picture is
    // used, so the file must stay until then.
    EXPECT_FALSE(image->GetImage());
    set->UseAllImages();
    EXPECT_TRUE(image->GetImage());
    EXPECT_EQ(image->GetWidth(), 8);
    set->UnuseAllImages();
    EXPECT_FALSE(image->GetImage());
    // The archive stays cached for such late loading, so the cache is closed before its file is
    // removed.
    ResourceManager::CloseJarCache();
    std::filesystem::remove(platform::PackageFolder() / file);
}

TEST_F(ResourceManagerTest, TheGamesSoundsLieInAFolder) {
    set->Load(u"sound.dat");
    constexpr size_t Sounds = 17;
    // The set may hold more sounds than these, but none of the first 17 may be missing.
    ASSERT_GE(set->sound.size(), Sounds);
    for (size_t i = 0; i < Sounds; i++) {
        ASSERT_TRUE(set->sound[i]) << i;
        EXPECT_EQ(set->sound[i]->GetState(), SoundBase::PAUSED) << i;
    }
}

TEST_F(ResourceManagerTest, ASetLoadsByItsNameAndAMissingOneIsNamed) {
    struct : LogListener {
        void OnRecvLog(const String& log) override { text += log; }
        String text;
    } log;
    // The listener is a local object, so it has to be taken off again before the test returns. Its
    // text keeps growing, which is why the checks for silence come first.
    Log::SetListener(&log);
    for (StringView name : {u"sound", u"peltalib"}) { // with tunes, and without
        set->Load(name);
        EXPECT_FALSE(set->sound.empty() && set->seb.empty());
        EXPECT_EQ(log.text, u"");
        set->Dispose();
    }
    // Given as bare bytes, the set doesn't know where it came from and can't find the tunes, which
    // must show in the log.
    set->Load(Storage::Read(Storage::MEDIA_RESOURCE, u"sound.dat").value()); // its tunes lie beside it
    EXPECT_NE(log.text, u"");
    set->Dispose();
    set->Load(u"nowhere.dat");
    Log::SetListener(nullptr);
    EXPECT_NE(log.text.find(u"nowhere"), String::npos);
    // After Dispose and a load that found nothing there is no sound 0, and asking for it is an
    // error.
    EXPECT_THROW(SoundPlayer::GetInstance().Play(set->sound[0]), IndexOutOfRangeException);
}

// A screen that loads a set on a thread of its own.
class LoadingScreen : public IApplication {
public:
    // The thread works on its own copies of the pointer and the archive, so it doesn't depend on
    // the caller's variables.
    LoadingScreen(std::shared_ptr<ResourceManager> set, Bytes archive)
        : loader_([=] {
              set->Load(archive);
              set->Dispose();
          }) {}

    int frames = 0;
    bool IsLoading() const { return loader_.IsRunning(); }

protected:
    void OnCreate() override {
        // The screen gets its form before the loader starts.
        forms_.Push(std::make_shared<FormBase>(0));
        loader_.Start();
    }
    void OnUpdate() override { frames++; }
    void OnDraw() override {}

private:
    // The thread is declared last and is therefore the first member to be destroyed.
    FormManagerBase forms_;
    JThread loader_;
};

TEST_F(ResourceManagerTest, TheScreenGoesOnWhileAnotherThreadLoads) {
    constexpr int Pictures = 50;
    std::string list;
    for (int i = 0; i < Pictures; i++) {
        list += "a.png\n";
    }
    Bytes archive = package::PackArchive({{"img.inf", Lines(list)}, {"a.png", Picture(8, 4)}});
    // With no time allowed between pauses, the loader has to make way for the screen after each
    // picture, which is what the count of frames at the end relies on.
    ResourceManager::YieldTime = 0;
    LoadingScreen* screen = nullptr;
    device.Open([&] {
        auto made = std::make_unique<LoadingScreen>(set, archive);
        // The device takes over the screen, so its address is kept here for the questions below.
        screen = made.get();
        return made;
    });
    int64_t late = 0; // pictures that came in the middle of a frame, because it took so long
    do {
        const auto begin = std::chrono::steady_clock::now();
        device.Frames();
        usleep(1000);
        // The division keeps whole tenths of a second: a round of 250 milliseconds adds 2, one of
        // 90 adds nothing.
        late += (std::chrono::steady_clock::now() - begin) / std::chrono::milliseconds(100);
    } while (screen->IsLoading());
    // On a quick machine the frames alone reach 50. Slow rounds make up for the frames they cost.
    EXPECT_GE(screen->frames + late, Pictures);
    EXPECT_TRUE(set->img.empty());
}

TEST_F(ResourceManagerTest, GroupsArePackedOnlyWhileThereAreAtlases) {
    ImageAtlasManager& atlases = ImageAtlasManager::GetInstance();
    const Bytes archive = package::PackArchive({{"img.inf", Lines("a.png,@")}, {"a.png", Picture(8, 4)}});
    // The order matters: without atlases no file may appear, and only the second round may write
    // one.
    for (const bool enabled : {false, true}) {
        atlases.SetEnable(enabled);
        set->Load(archive);
        EXPECT_EQ(set->img[0]->AtlasRegion() != nullptr, enabled);
        atlases.SavePng();
        EXPECT_EQ(Storage::Exists(Storage::MEDIA_DATAFOLDER, u"atlas/ImageAtlas0.png"), enabled);
        set->Dispose();
    }
    // Saving an empty atlas also removes the file that the last round left behind.
    atlases.SavePng(); // the atlas is empty now
    EXPECT_FALSE(Storage::Exists(Storage::MEDIA_DATAFOLDER, u"atlas/ImageAtlas0.png"));
    atlases.Dispose();
}

TEST_F(ResourceManagerTest, ListsCanOutliveWhatTheyName) {
    set->Load(package::PackArchive({{"img.inf", Lines("9\ta.png\n9\tb.png\nc.png")},
                                    {"b.png", Picture(2, 1)},
                                    {"c.png", Picture(3, 1)}}));
    // Both a.png and b.png claim 9 and the later line wins, while c.png takes 0. The highest
    // number makes ten places, although there are only three lines.
    EXPECT_EQ(set->img.size(), 10u);
    EXPECT_EQ(set->GetProgTotal(), 3) << "lines, not places";
    EXPECT_EQ(set->GetProgNow(), 3);
    // With true the set drops its pictures but keeps its lists, so the next archive can fill
    // number 9 without bringing a list. The plain Dispose further down forgets the lists too, and
    // the same archive then yields nothing.
    set->Dispose(true);
    EXPECT_TRUE(set->img.empty());
    set->Load(package::PackArchive({{"b.png", Picture(5, 1)}}));
    EXPECT_EQ(set->img.at(9)->GetWidth(), 5);
    EXPECT_EQ(set->GetProgLevel(), 100);
    set->Dispose();
    set->Load(package::PackArchive({{"b.png", Picture(5, 1)}}));
    EXPECT_TRUE(set->img.empty());
}

} // namespace
} // namespace pelta
