#include "framework/app/SaveRecorder.h"

#include "framework/online/PeltaBase.h"
#include "tests/shared/Screens.h"

namespace pelta {
namespace {

class SaveRecorderTest : public ScreensTest {
protected:
    // A game whose record has three blocks of one number each. It writes down what it is asked for.
    struct Game : SaveRecorder {
        explicit Game(std::string& log) : SaveRecorder(true), Log(log) { Record.bins = {{}, {}, {}}; }
        ~Game() override { CancelAutoSave(); }

        void Lock() override {
            Locking = true;
            SaveRecorder::Lock();
            Locking = false;
        }
        void OnSaveGame(bool automatic) override {
            Log += automatic ? " auto" : " save";
            if (std::exchange(Fails, false)) {
                throw IOException(u"the disk is full");
            }
            auto pack = [this](int32_t id) {
                Packed += std::to_string(id);
                if (OnPack) {
                    OnPack(id);
                }
                return Bytes{World[size_t(id)]};
            };
            SaveGame(automatic, &Record,
                     {.Pack = pack,
                      .PostSave =
                          [this](const Bytes& record) {
                              Property saved;
                              saved.Load(record);
                              Saved = saved.bins;
                          }},
                     true);
        }
        void OnSaveSystem() override { Log += " system"; }
        void PreSaveGame() override { Note(" pre"); }
        void PostSaveGame() override { Note(" post"); }
        // Automatic saves run on a thread, and the screens write into the same text.
        void Note(const char* what) {
            IApplication::RunOnUiThread([&] { Log += what; });
        }

        std::string& Log;
        Property Record;
        std::array<uint8_t, 3> World = {1, 2, 3};
        std::string Packed;
        std::function<void(int32_t id)> OnPack;
        PropertyList<std::optional<Bytes>> Saved;
        bool Fails = false, Locking = false;
    };
    using Blocks = PropertyList<std::optional<Bytes>>;

    SaveRecorderTest() {
        Push("a")->OnUpdate = [this] { return game.World[1]++, true; };
    }

    // Until the automatic save has told how it went.
    std::string Toast() {
        const size_t before = platform::Headless::Shown().size();
        while (platform::Headless::Shown().size() == before) {
            device.Frames(1, 0.001);
        }
        return platform::Headless::Shown().back();
    }

    Game game{log};
};

TEST_F(SaveRecorderTest, SavesNowOrWhenTheStepEnds) {
    struct Client : PeltaBase {
        explicit Client(std::string& log) : Log(log) { instance_ = this; }
        void OnSaveGameBegin() override { Log += " begin"; }
        void OnSaveGameEnd() override { Log += " end"; }
        std::string& Log;
    };
    Frames();
    log.clear();
    {
        const Client client(log);
        game.SaveGame(false, true);
    }
    game.SaveSystem();
    EXPECT_EQ(log, " begin pre save post end system");
    EXPECT_EQ(game.Saved, (Blocks{Bytes{1}, Bytes{3}, Bytes{3}}));
    EXPECT_EQ(game.Record.bins[0], std::nullopt); // it is as it was

    // Each kind is saved once, by hand first; one that fails keeps nothing from the other.
    game.SaveGame(true, false);
    game.SaveGame(false, false);
    game.SaveGame(false, false);
    game.Fails = true;
    log.clear();
    forms.Execute();
    EXPECT_EQ(log.substr(0, log.find(" post")), "update a, pre save pre auto");
    game.CancelAutoSave();

    game.Fails = true;
    EXPECT_THROW(game.SaveGame(false, true), IOException);
    std::thread([&] { game.Lock(), game.Unlock(); }).join(); // it was let go
}

// The middle block is another one after each step, and a step comes into every pack.
TEST_F(SaveRecorderTest, HoldsTheStepsForWhatKeepsChanging) {
    Frames();
    game.OnPack = [&](int32_t id) {
        while (id == 0 && !IApplication::RunOnUiThread([&] { return game.Locking; })) {
        }
    };
    game.SaveGame(true, true);
    const std::string toast = Toast();
    EXPECT_EQ(game.Packed, "012012102");
    EXPECT_TRUE(toast.starts_with("try : 2\npack : ")) << toast;
    EXPECT_NE(toast.find(" ms\nmiss : 1"), std::string::npos) << toast;
    EXPECT_EQ(game.Saved[0], Bytes{1});
}

TEST_F(SaveRecorderTest, GivesUpWhatCantBePackedOrHasGone) {
    Frames();
    game.OnPack = [](int32_t id) { id == 2 ? throw InvalidOperationException(u"block") : void(); };
    game.SaveGame(true, true);
    EXPECT_NE(Toast().find("serialize failure (full syncro)"), std::string::npos);
    EXPECT_EQ(game.Packed.size(), 3u * 6) << "twice, and in four more tries";
    game.OnPack = nullptr;
    // The title comes before a step has ended.
    game.SaveGame(true, true);
    forms.ChangeCurrentForm(Make("title"));
    EXPECT_NE(Toast().find("serialize failure (changed form)"), std::string::npos);
    EXPECT_EQ(game.Saved.size(), 0);
}

// A menu lies over the game, so the automatic save waits. The one by hand doesn't.
TEST_F(SaveRecorderTest, OneByHandEndsAnAutomaticOne) {
    Frames();
    game.SaveGame(true, true);
    EXPECT_TRUE(game.IsAutoSaving());
    Push("menu");
    Frames(5);
    EXPECT_FALSE(game.IsAutoSaving());
    EXPECT_EQ(game.Saved.size(), 0);
    game.SaveGame(false, true);
    EXPECT_EQ(game.Saved.size(), 3);
}

} // namespace
} // namespace pelta
