/*
 * Tests what the engine stores and plays: files that are replaced as a whole, preferences that
 * survive processes, damage and refusals, names that stay inside the package, and sound with and
 * without an output. The tests share a temporary home, to which GAME_HOME points, and a packaged
 * folder. Some steps run in a child process that reports through its exit status, so that the
 * parent sees only what has reached the disk.
 */
#include <SDL2/SDL.h>
#include <sys/stat.h>
#include <sys/wait.h>

#include "platform/engine/Clock.h"
#include "platform/engine/Display.h"
#include "platform/engine/Error.h"
#include "platform/engine/Files.h"
#include "platform/engine/Folders.h"
#include "platform/engine/Panel.h"
#include "platform/engine/Preferences.h"
#include "platform/engine/Resources.h"
#include "platform/engine/Sound.h"
#include "tests/shared/Allocated.h"
#include "tests/shared/Mishaps.h"
#include "tests/shared/PackagedFolder.h"
#include "tests/shared/TemporaryHome.h"

namespace platform {
namespace {

class DeviceTest : public HomeTest {
protected:
    PackagedFolder package;
};

TEST_F(DeviceTest, AKillLeavesTheOldFileOrTheNewOne) {
    std::filesystem::path file = home / "save";
    const std::vector<uint8_t> a(40000, 'a'), b(30000, 'b');
    ReplaceFile(file, a);
    std::optional<std::vector<uint8_t>> now;
    // Each round starts from a again, as the check puts it back. The two contents differ in length
    // as well as in letters, so a mixture of them can't pass for either. What the last round found
    // stays in now, and that has to be b.
    KillEverywhere([&] { ReplaceFile(file, b); },
                   [&] {
                       now = ReadWholeFile(file);
                       ASSERT_TRUE(now == a || now == b);
                       ReplaceFile(file, a);
                   });
    EXPECT_EQ(now, b);
}

TEST_F(DeviceTest, AFullDiskIsAnErrorAndTheOldFileStands) {
    std::filesystem::path file = home / "save";
    ReplaceFile(file, std::vector<uint8_t>(100, 1));
    {
        FullDisk full;
        EXPECT_THROW(ReplaceFile(file, std::vector<uint8_t>(5000, 2)), Error);
    }
    EXPECT_EQ(ReadWholeFile(file), std::vector<uint8_t>(100, 1));
    // The one entry left is save itself: the failed write leaves nothing beside it.
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(home), {}), 1);
}

// The player is told what to allow, so it mustn't look like any other error.
TEST_F(DeviceTest, AFolderThatMayNotBeWrittenIsARefusal) {
    std::filesystem::permissions(home, std::filesystem::perms(0555));
    auto write = [this] {
        // The mode 0555 doesn't stop root, so the write has to be tried with ordinary rights. This
        // runs in the child of EXPECT_EXIT, and status 0 stands for the AccessError, 1 for a write
        // that went through.
        const OrdinaryRights player;
        try {
            ReplaceFile(home / "saves" / "0000", {});
        } catch (const AccessError&) {
            _exit(0);
        }
        _exit(1);
    };
    EXPECT_EXIT(write(), testing::ExitedWithCode(0), "");
}

TEST_F(DeviceTest, PreferencesOutliveTheProcessAndBelongToTheUser) {
    // The child has a copy of the memory, so the parent can learn these values only from the file.
    pid_t child = fork();
    if (child == 0) {
        Preferences::SetInt("volume", -3);
        Preferences::SetFloat("speed", 1.5f);
        Preferences::SetString("name", "会社\n\"あ\"");
        Preferences::SetInt("volume", -3); // no change, but the others are still to be stored
        Preferences::Save();
        // This comes after the last Save, and _exit runs no exit handlers, so the parent must
        // still read -3.
        Preferences::SetInt("volume", 7);
        _exit(0);
    }
    waitpid(child, nullptr, 0);
    EXPECT_EQ(Preferences::GetInt("volume"), -3);
    EXPECT_EQ(Preferences::GetFloat("speed"), 1.5f);
    EXPECT_EQ(Preferences::GetString("name"), "会社\n\"あ\"");
    // The key holds a string, so reading it as a number gives the default.
    EXPECT_EQ(Preferences::GetInt("name", 9), 9);
    Preferences::DeleteKey("name");
    EXPECT_FALSE(Preferences::HasKey("name"));
    struct stat state {};
    stat((home / "preferences.json").c_str(), &state);
    EXPECT_EQ(state.st_mode & 0777, 0600u);
}

TEST_F(DeviceTest, DamagedPreferencesAreKeptAsideAndTheGameStarts) {
    const std::filesystem::path file = home / "preferences.json", aside = home / "preferences.json.damaged";
    // The value of b alone has LargestRecord characters, so the whole exceeds that size although
    // its JSON is well formed.
    std::string large = R"({"a": 3, "b": ")" + std::string(LargestRecord, 'x') + "\"}";
    for (const std::string& text : {std::string(R"({"a": 3)"), std::string(R"([{"a": 3}])"), std::string("3"),
                                    std::string(), std::move(large)}) {
        const std::vector<uint8_t> damaged(text.begin(), text.end());
        ReplaceFile(file, damaged);
        // Reading damaged preferences gives the default and leaves the file as it is. Only Save
        // moves the old bytes to preferences.json.damaged and writes a new file in their place.
        const auto start = [&] {
            if (Preferences::GetInt("a", 5) != 5 || ReadWholeFile(file) != damaged) {
                _exit(1); // it isn't touched before there is something to store
            }
            Preferences::SetInt("a", 6);
            Preferences::Save();
            _exit(0);
        };
        EXPECT_EXIT(start(), testing::ExitedWithCode(0), "") << text.substr(0, 20);
        EXPECT_EQ(ReadWholeFile(aside), damaged) << text.substr(0, 20);
        // Without this, the copy of one case could stand in for one that the next case fails to
        // make.
        std::filesystem::remove(aside);
    }
    EXPECT_EQ(Preferences::GetInt("a"), 6);
}

TEST_F(DeviceTest, PreferencesThatCantBeReadForAMomentAreKept) {
    std::filesystem::path file = home / "preferences.json";
    setenv("GAME_HOME", (home / std::string(300, 'x')).c_str(), 1); // which no disk takes
    // A failure to read isn't the same as having no file: it has to throw, and it mustn't be
    // remembered as an empty set. Otherwise the Save below would store b alone and lose a.
    EXPECT_THROW(Preferences::GetInt("a"), Error);
    EXPECT_THROW(Preferences::SetInt("b", 4), Error);
    setenv("GAME_HOME", home.c_str(), 1);
    ReplaceFile(file, std::vector<uint8_t>{'{', '"', 'a', '"', ':', '3', '}'});
    Preferences::SetInt("b", 4);
    Preferences::Save();
    EXPECT_EQ(Preferences::Keys(), (std::vector<std::string>{"a", "b"}));
    EXPECT_EQ(Preferences::GetInt("a"), 3);
}

// As where the game was once started as root. The next start may have them again.
TEST_F(DeviceTest, AStartGoesOnWithoutPreferencesThatCantBeRead) {
    const std::vector<uint8_t> stored{'{', '"', 'a', '"', ':', '3', '}'};
    ReplaceFile(home / "preferences.json", stored);
    setenv("GAME_HOME", (home / std::string(300, 'x')).c_str(), 1);
    // Load takes the failure without throwing, and a then has its default although the file says
    // 3. Save has to refuse after that, or a set that never saw the stored values would replace
    // them.
    Preferences::Load();
    setenv("GAME_HOME", home.c_str(), 1);
    EXPECT_EQ(Preferences::GetInt("a", 5), 5);
    Preferences::SetInt("a", 4);
    EXPECT_THROW(Preferences::Save(), AccessError);
    EXPECT_EQ(ReadWholeFile(home / "preferences.json"), stored);
}

TEST_F(DeviceTest, PreferencesTakeNoMoreThanSettings) {
    // The brackets take 20 bytes less than LargestRecord, and the text around them needs 12, so
    // the record just fits.
    constexpr size_t Deep = LargestRecord / 2 - 10;
    std::string text = "{\"a\":3,\"b\":" + std::string(Deep, '[') + std::string(Deep, ']') + "}";
    ReplaceFile(home / "preferences.json", std::vector<uint8_t>(text.begin(), text.end()));
    // Building a value for each bracket would soon exceed five bytes per byte of text. The nested
    // b isn't kept as a setting, and the next Save drops it.
    EXPECT_LT(pelta::AllocatedBy([] { EXPECT_EQ(Preferences::GetInt("a"), 3); }), 5 * text.size());
    Preferences::SetInt("c", 4);
    Preferences::Save();
    EXPECT_EQ(Preferences::Keys(), (std::vector<std::string>{"a", "c"}));
}

TEST_F(DeviceTest, PathsStartAtTheDeviceWhereverTheProgramDoes) {
    std::filesystem::current_path("/");
    EXPECT_EQ(DevicePath("rs/0"), home / "rs/0");
    EXPECT_TRUE(PersistentDataPath().string().starts_with(home.string()));
}

TEST_F(DeviceTest, PackagedNamesCantLeaveThePackage) {
    ReplaceFile(package.Path() / "inside.txt", std::vector<uint8_t>{1});
    // Going up is allowed as long as the name ends inside the package. The names below lead out of
    // it or name no file.
    EXPECT_TRUE(Resources::Load("x/../" + package.Name("inside.txt")));
    for (const char* name :
         {"../platform_engine_tests", "/etc/passwd", "", ".", "a/../../platform_engine_tests"}) {
        EXPECT_FALSE(Resources::Load(name)) << name;
    }
    EXPECT_NE(ErrorOf<Error>([] { Resources::Need("absent.dat"); }).find("absent.dat"), std::string::npos);
    EXPECT_FALSE(OpenUrl("file:///etc/passwd"));
    EXPECT_FALSE(OpenUrl("--help"));
}

// A second of silence as a WAV file, one channel of 8 bits.
std::vector<uint8_t> Silence(uint32_t rate, uint32_t length) {
    std::vector<uint8_t> out;
    auto put = [&](uint32_t value, int bytes) {
        for (int i = 0; i < bytes; i++) {
            // The lowest byte goes first, as RIFF wants it: 800 is 0x320 and becomes 20 03 00 00.
            out.push_back(uint8_t(value >> 8 * i));
        }
    };
    auto mark = [&](const char* text) { out.insert(out.end(), text, text + 4); };
    // The 36 counts the header behind the size field: 4 bytes for WAVE, 24 for the format chunk
    // and 8 for the head of the data.
    mark("RIFF"), put(36 + length, 4), mark("WAVE"), mark("fmt "), put(16, 4), put(1, 2), put(1, 2),
        put(rate, 4), put(rate, 4), put(1, 2), put(8, 2), mark("data"), put(length, 4);
    // Samples of 8 bits are unsigned, so silence is 128 and not 0.
    out.resize(out.size() + length, 128);
    return out;
}

TEST_F(DeviceTest, SoundsTakeTheirTimeWithoutADevice) {
    ReplaceFile(package.Path() / "short.wav", Silence(8000, 800));
    ReplaceFile(package.Path() / "broken.wav", std::vector<uint8_t>(100, 7));
    EXPECT_EQ(AudioClip::Load(package.Name("none")), nullptr);
    EXPECT_THROW(AudioClip::Load(package.Name("broken")), Error);
    ReplaceFile(package.Path() / "empty.wav", {});
    EXPECT_THROW(AudioClip::Load(package.Name("empty")), Error);
    auto clip = AudioClip::Load(package.Name("short"));
    ASSERT_TRUE(clip);
    EXPECT_NEAR(clip->Length(), 0.1, 0.001);
    AudioSource once, again;
    once.SetClip(clip);
    again.SetClip(clip);
    again.SetLoop(true);
    // Pausing first keeps the short clip from running out before it is looked at. A source that
    // was started during the pause counts as playing.
    PauseSound(true);
    once.Play();
    again.Play();
    EXPECT_TRUE(once.IsPlaying());
    PauseSound(false);
    while (once.IsPlaying()) {
        usleep(1000);
    }
    EXPECT_TRUE(again.IsPlaying());
    again.Stop();
    EXPECT_FALSE(again.IsPlaying());
}

SDL_Event FocusEvent(bool focused) {
    SDL_Event event{};
    event.type = SDL_WINDOWEVENT;
    event.window.event = focused ? SDL_WINDOWEVENT_FOCUS_GAINED : SDL_WINDOWEVENT_FOCUS_LOST;
    return event;
}

// Nothing of the application runs below a dialog, which looks for something to draw four times a second.
TEST_F(DeviceTest, ADialogIsSilentWhileAnotherWindowIsInFront) {
    // The count of drawings is the timetable. The sound of 0.1 s starts at the second one, with
    // the focus gone, and at the fifth, about 0.75 s later, it would be over had it not been held.
    // Once the focus is back it may run out, which ends the panel.
    struct Away : Panel {
        void Draw() override {
            if (++drawn == 1) {
                SDL_Event lost = FocusEvent(false);
                SDL_PushEvent(&lost);
            } else if (drawn == 2) {
                sound.Play();
            } else if (drawn == 5) {
                EXPECT_TRUE(sound.IsPlaying());
                SDL_Event back = FocusEvent(true);
                SDL_PushEvent(&back);
            }
            done_ = drawn > 5 && !sound.IsPlaying();
        }
        void Take(const SDL_Event& event) override {}
        void Answer() override {}
        AudioSource sound;
        int drawn = 0;
    } panel;
    ReplaceFile(package.Path() / "short.wav", Silence(8000, 800));
    panel.sound.SetClip(AudioClip::Load(package.Name("short")));
    Display::Open("test", 320, 240, false);
    Panels::Block(panel);
    std::vector<int> heard; // by the application, afterwards
    for (SDL_Event event; SDL_PollEvent(&event);) {
        if (event.type == SDL_WINDOWEVENT) {
            heard.push_back(event.window.event);
        }
    }
    // Block reacts to the focus events, but the application has to get them as well. Opening the
    // window may have queued others before them, so only the last two are compared.
    ASSERT_GE(heard.size(), 2u);
    EXPECT_EQ(heard[heard.size() - 2], SDL_WINDOWEVENT_FOCUS_LOST);
    EXPECT_EQ(heard.back(), SDL_WINDOWEVENT_FOCUS_GAINED);
    Display::Close();
}

// A device that writes what would be heard.
void WriteSoundTo(const std::filesystem::path& file, const std::filesystem::path& home) {
    const std::string settings = "[wave]\nfile = " + file.string() + "\n";
    ReplaceFile(home / "alsoft.conf", std::vector<uint8_t>(settings.begin(), settings.end()));
    // OpenAL Soft reads these variables when it starts up, so they have to be set before anything
    // opens a device. Its wave driver writes into a file in place of a sound card.
    setenv("ALSOFT_CONF", (home / "alsoft.conf").c_str(), 1);
    setenv("ALSOFT_DRIVERS", "wave", 1);
}

TEST_F(DeviceTest, MusicIsHeardOnceThereIsADevice) {
    // The folder later doesn't exist yet, so the device can't create its file until the second
    // round of the loop makes the folder.
    const auto heard = home / "later" / "heard.wav";
    WriteSoundTo(heard, home);
    // 500,000 samples at 1000 a second last 500 s, so the position 100 is far from the end, where
    // the loop would start over.
    ReplaceFile(package.Path() / "long.wav", Silence(1000, 1000 * 500));
    AudioSource music;
    music.SetClip(AudioClip::Load(package.Name("long")));
    music.SetLoop(true);
    music.Play();
    music.SetTime(100);
    Clock::Hold(0);
    for (const bool there : {false, true}) {
        if (there) {
            std::filesystem::create_directory(heard.parent_path());
        }
        Clock::Advance(1);
        AudioSource::KeepDevice();
        EXPECT_EQ(std::filesystem::exists(heard), there);
        EXPECT_TRUE(music.IsPlaying());
        EXPECT_GE(music.Time(), 100);
    }
    // Waits until the position moves. There is no other way out, so a source that stands still
    // would hang the test here.
    for (const double before = music.Time(); music.Time() <= before;) {
        usleep(1000);
    }
    Clock::Release();
}

// That device goes when the disk is full.
TEST_F(DeviceTest, MusicGoesOnOnceALostDeviceIsBack) {
    WriteSoundTo(home / "heard.wav", home);
    ReplaceFile(package.Path() / "long.wav", Silence(1000, 1000 * 500));
    const auto clip = AudioClip::Load(package.Name("long"));
    std::filesystem::remove(package.Path() / "long.wav"); // it isn't asked for again
    const auto look = [] {
        Clock::Advance(1);
        AudioSource::KeepDevice();
    };
    AudioSource music, once;
    music.SetClip(clip);
    music.SetLoop(true);
    once.SetClip(clip);
    music.Play();
    once.Play();
    music.SetTime(100);
    Clock::Hold(0);
    look();
    {
        FullDisk full;
        // The clip has 500 s to play, so once stops because its device is lost, not because it has
        // reached the end. The looping source counts as playing throughout and keeps its position.
        while (once.IsPlaying()) {
            usleep(1000);
        }
    }
    EXPECT_TRUE(music.IsPlaying());
    look();
    EXPECT_TRUE(music.IsPlaying());
    EXPECT_FALSE(once.IsPlaying());
    EXPECT_GE(music.Time(), 100);
    for (const double before = music.Time(); music.Time() <= before;) {
        usleep(1000);
    }
    // A source that the loss has stopped doesn't resume by itself. It gets its clip again and is
    // started anew.
    once.SetClip(clip); // on the new device
    once.Play();
    EXPECT_TRUE(once.IsPlaying());
    Clock::Release();
}

} // namespace
} // namespace platform
