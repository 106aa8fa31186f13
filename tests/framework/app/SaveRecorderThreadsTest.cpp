// A game that is saved on a thread while it goes on.
#include "framework/app/FormManagerBase.h"
#include "framework/app/SaveRecorder.h"
#include "tests/shared/Workers.h"

namespace pelta {
namespace {

class SaveRecorderThreads : public WorkersTest {
protected:
    // A screen whose fields change together in each step: a save in which they differ is from no moment of
    // the game.
    struct Screen : FormBase {
        explicit Screen(std::array<int32_t, 4>& world) : FormBase(1), World(world) {}
        bool Update() override {
            std::ranges::for_each(World, [](int32_t& field) { field++; });
            return true;
        }
        std::array<int32_t, 4>& World;
    };

    // The number in the record and its four blocks all come from counters that move together, so a
    // save taken at one moment has five equal values.
    struct Game : SaveRecorder {
        Game() : SaveRecorder(true) {
            Record.bins = PropertyList<std::optional<Bytes>>(std::vector<std::optional<Bytes>>(4));
        }
        // The save uses fields of this struct, which are gone before the base's destructor runs,
        // so it has to be stopped here.
        ~Game() override { CancelAutoSave(); }

        void OnSaveGame(bool automatic) override {
            auto save = [this](const Bytes& record) {
                Property saved;
                saved.Load(record);
                std::lock_guard guard(Guard);
                Saves.push_back(saved.ints[0]);
                for (const std::optional<Bytes>& block : saved.bins) {
                    // A block holds the low byte alone, so the number is cut the same way: 300 is
                    // compared as 44.
                    Consistent &= block == Bytes{uint8_t(saved.ints[0])};
                }
            };
            SaveGame(automatic, &Record,
                     {.Pack =
                          [this](int32_t id) {
                              IApplication::RunOnUiThread([] {}); // steps come between, again and again
                              return Bytes{uint8_t(World[size_t(id)])};
                          },
                      .PrePack = [this] { Record.ints = {World[0]}; },
                      .PostSave = save});
        }
        void OnSaveSystem() override {}

        int32_t LastSave() {
            std::lock_guard guard(Guard);
            // The counters are above zero once the fixture has made its first step, so -1 keeps a
            // waiting loop going until there is a save.
            return Saves.empty() ? -1 : Saves.back();
        }

        std::array<int32_t, 4> World = {};
        SecureProperty Record;
        std::mutex Guard;
        std::vector<int32_t> Saves;
        bool Consistent = true;
    };

    void Step() {
        forms.Execute();
        IApplication::GetCurrentApp()->Idle(0.001);
    }

    SaveRecorderThreads() {
        IApplication::GetCurrentApp()->Focus(true);
        forms.Push(std::make_shared<Screen>(game.World));
        Step();
    }

    // Declared before the game, so that the game is destroyed first and cancels its save while the
    // forms still exist.
    FormManagerBase forms;
    Game game;
};

TEST_F(SaveRecorderThreads, SaveOneMomentOfTheGame) {
    for (int i = 0; i < 100; i++) {
        const int32_t before = game.World[0];
        game.SaveGame(true, true);
        // An older save has a lower number and doesn't end the wait. The counter goes on rising
        // meanwhile, so the save may well be of a later step.
        while (game.LastSave() < before) {
            Step();
        }
    }
    EXPECT_TRUE(game.Consistent);
}

// Also when the save before is just ending.
TEST_F(SaveRecorderThreads, LoseNoRequest) {
    for (int i = 0; i < 300; i++) {
        game.SaveGame(true, false); // when the next step ends
        // Zero to six steps lie between two requests, so they meet the save before at different
        // points. With i = 7 the next request follows at once.
        for (int steps = i % 7; steps > 0; steps--) {
            Step();
        }
    }
    forms.Execute();
    const int32_t last = game.World[0];
    // Nothing but a new save raises this number, so a lost last request shows as a test that
    // doesn't end.
    while (game.LastSave() < last) {
        Step();
    }
    EXPECT_TRUE(game.Consistent);
}

} // namespace
} // namespace pelta
