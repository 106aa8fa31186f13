// What a call over the bridge costs, and a save: beside the same bytes written and synced without it.
#include <benchmark/benchmark.h>
#include <fcntl.h>
#include <unistd.h>

#include <cstdlib>

#include "framework/bridge/PeltaPlugin.h"
#include "platform/engine/Folders.h"

namespace {

// PutPreference and SyncAlone both write these 40,960 bytes, so that their times can be compared.
const pelta::Bytes Save(40 * 1024, 'x');

void BridgeCall(benchmark::State& state) {
    for (auto _ : state) {
        benchmark::DoNotOptimize(pelta::PeltaPlugin::IsFepPanelFinish());
    }
}
BENCHMARK(BridgeCall);

void PutPreference(benchmark::State& state) {
    for (auto _ : state) {
        pelta::PeltaPlugin::PutPreference(u"bench", Save);
    }
}
BENCHMARK(PutPreference)->Unit(benchmark::kMicrosecond);

// The file is emptied and written anew in each round, with both syncs inside the measured time.
void SyncAlone(benchmark::State& state) {
    std::filesystem::path file = platform::DeviceRoot() / "alone", folder = platform::DeviceRoot();
    for (auto _ : state) {
        int out = open(file.c_str(), O_WRONLY | O_CREAT | O_TRUNC, 0600);
        ssize_t written = write(out, Save.data(), Save.size());
        benchmark::DoNotOptimize(written);
        fsync(out);
        close(out);
        // Syncing a file need not store its name in the folder, so the folder is opened and synced
        // too.
        int in = open(folder.c_str(), O_RDONLY | O_DIRECTORY);
        fsync(in);
        close(in);
    }
}
BENCHMARK(SyncAlone)->Unit(benchmark::kMicrosecond);

} // namespace

int main(int count, char** words) {
    // This comes before any benchmark runs, since they work in the device's folders; the 1
    // replaces a value that is already set.
    setenv("GAME_HOME", (std::filesystem::temp_directory_path() / "bridge-bench").c_str(), 1);
    benchmark::Initialize(&count, words);
    benchmark::RunSpecifiedBenchmarks();
    std::filesystem::remove_all(platform::DeviceRoot());
}
