// What the player's data costs. Targets: a record written and read back at most 1.2 times the plain way
// beside it, an archive opened in 5 ms, 100 KB compressed and expanded in 10 ms each, a masked number read in
// 25 ns.
#include <benchmark/benchmark.h>
#include <zlib.h>

#include <filesystem>
#include <random>

#include "framework/core/Config.h"
#include "framework/core/Masked.h"
#include "framework/storage/Compressor.h"
#include "framework/storage/JarInflater.h"
#include "framework/storage/RecordStore.h"
#include "package/tool/Archive.h"
#include "platform/engine/Files.h"

namespace pelta {
namespace {

// Mostly small numbers and zeros, as a game's tables are.
Bytes SaveBlock(size_t size) {
    // The fixed seed gives the same bytes for the same size, so benchmarks that are compared work
    // on equal data.
    std::mt19937 random(1);
    Bytes data(size);
    for (uint8_t& byte : data) {
        // Two bytes in three are zero. The remainder is taken before the shift, which is thus 0 to
        // 31: a shift of 30 leaves 0 to 3, while one of 24 or less still fills the whole byte.
        byte = uint8_t(random() % 3 ? 0 : random() >> random() % 32);
    }
    return data;
}

// The folder and the settings are made once, at the first call; later calls only return the path.
const std::filesystem::path& Home() {
    static const std::filesystem::path home = [] {
        std::filesystem::path made = std::filesystem::temp_directory_path() / "bench-storage";
        std::filesystem::create_directories(made);
        setenv("GAME_HOME", made.c_str(), 1);
        Config::ENGINE_EDITOR = true;
        return made;
    }();
    return home;
}

void RecordWrittenAndRead(benchmark::State& state) {
    // Called for its effects alone: GAME_HOME and the editor setting must stand before Setup runs.
    Home();
    RecordStore::Setup();
    Bytes save = SaveBlock(39600);
    for (auto _ : state) {
        RecordStore::WriteRecord(0, 1, save);
        benchmark::DoNotOptimize(RecordStore::ReadRecord(0, 1));
    }
}
// Real time takes in the waiting for the disk, which processor time would leave out. Single runs
// vary, so only the aggregates of nine are reported.
BENCHMARK(RecordWrittenAndRead)->UseRealTime()->Repetitions(9)->ReportAggregatesOnly();

// The plain way that records are compared with: the same 39,600 bytes, with a checksum before
// writing and another after reading.
void PlainFileWithCrc32(benchmark::State& state) {
    std::filesystem::path file = Home() / "plain";
    Bytes save = SaveBlock(39600);
    for (auto _ : state) {
        benchmark::DoNotOptimize(crc32(0, save.data(), unsigned(save.size())));
        platform::ReplaceFile(file, save);
        Bytes read = *platform::ReadWholeFile(file);
        benchmark::DoNotOptimize(crc32(0, read.data(), unsigned(read.size())));
    }
}
BENCHMARK(PlainFileWithCrc32)->UseRealTime()->Repetitions(9)->ReportAggregatesOnly();

void ArchiveOpened(benchmark::State& state) {
    std::vector<package::Entry> entries;
    for (int i = 0; i < 2000; i++) {
        entries.push_back({"folder/picture" + std::to_string(i) + ".png", Bytes(10000)});
    }
    const Bytes packed = package::PackArchive(entries);
    for (auto _ : state) {
        state.PauseTiming();
        // The archive takes the bytes over by move, so each round needs a fresh copy, made while
        // the clock stands.
        Bytes data = packed;
        state.ResumeTiming();
        JarInflater archive(std::move(data));
        benchmark::DoNotOptimize(archive);
        state.PauseTiming();
        archive.Close();
        state.ResumeTiming();
    }
}
BENCHMARK(ArchiveOpened)->Unit(benchmark::kMillisecond);

void Compressed(benchmark::State& state) {
    Bytes data = SaveBlock(100000);
    for (auto _ : state) {
        benchmark::DoNotOptimize(Compressor::Compress(data));
    }
}
BENCHMARK(Compressed)->Unit(benchmark::kMillisecond);

void Expanded(benchmark::State& state) {
    // Compressed once ahead of the loop, from the same block that the benchmark above compresses.
    Bytes data = Compressor::Compress(SaveBlock(100000));
    for (auto _ : state) {
        benchmark::DoNotOptimize(Compressor::Expand(data));
    }
}
BENCHMARK(Expanded)->Unit(benchmark::kMillisecond);

void SecureIntRead(benchmark::State& state) {
    SecureInt number = 5;
    for (auto _ : state) {
        // Handing the result over keeps the compiler from dropping a read that nothing else uses.
        benchmark::DoNotOptimize(number.Get());
    }
}
BENCHMARK(SecureIntRead);

} // namespace
} // namespace pelta
