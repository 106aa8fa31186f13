#include "framework/storage/RecordStore.h"

#include <sys/resource.h>
#include <sys/wait.h>

#include <random>
#include <thread>

#include "framework/app/Config.h"
#include "framework/bridge/PeltaPlugin.h"
#include "framework/core/Exception.h"
#include "framework/core/PeltaException.h"
#include "framework/storage/Encrypter.h"
#include "tests/platform/engine/TemporaryHome.h"

namespace pelta {
namespace {

namespace fs = std::filesystem;

class RecordStoreTest : public platform::HomeTest {
protected:
    RecordStoreTest() {
        Config::ENGINE_EDITOR = true;
        RecordStore::Setup();
    }
    fs::path Folder() const {
        for (const fs::directory_entry& entry : fs::recursive_directory_iterator(home)) {
            if (entry.path().filename() == "rs") {
                return entry.path();
            }
        }
        return home;
    }
};

// As large as a game's save; its first byte tells which one it is.
Bytes Save(uint8_t generation) { return Bytes(39600, generation); }
bool IsWhole(const Bytes& save) { return save.size() == 39600 && save == Save(save[0]); }

// Players switch their phones off while the game saves.
TEST_F(RecordStoreTest, HoldsAWholeSaveWheneverTheGameIsKilled) {
    RecordStore store(0);
    store.WriteRecord(1, Save(0));
    std::mt19937 random(1);
    int torn = 0;
    for (int kill = 0; kill < 200; kill++) {
        pid_t game = fork();
        if (game == 0) {
            for (uint8_t generation = 0;; generation++) {
                store.WriteRecord(1, Save(generation));
            }
        }
        usleep(random() % 4000);
        ::kill(game, SIGKILL);
        waitpid(game, nullptr, 0);
        torn += !IsWhole(store.ReadRecord(1));
    }
    EXPECT_EQ(torn, 0);
    EXPECT_EQ(store.GetNumRecords(), 2);
}

// The automatic save runs beside the player's own.
TEST_F(RecordStoreTest, HoldsAWholeSaveWhileOthersWriteIt) {
    RecordStore store(0);
    store.WriteRecord(1, Save(0));
    std::atomic<bool> done = false;
    std::atomic<int> failed = 0, torn = 0;
    std::vector<std::thread> writers;
    for (uint8_t writer = 1; writer <= 3; writer++) {
        writers.emplace_back([&, writer] {
            while (!done) {
                try {
                    store.WriteRecord(1, Save(writer));
                } catch (const std::exception&) {
                    failed++;
                }
            }
        });
    }
    for (int read = 0; read < 3000; read++) {
        try {
            torn += !IsWhole(store.ReadRecord(1));
        } catch (const std::exception&) {
            torn++;
        }
    }
    done = true;
    for (std::thread& writer : writers) {
        writer.join();
    }
    EXPECT_EQ(torn, 0);
    EXPECT_EQ(failed, 0);
}

} // namespace
} // namespace pelta
