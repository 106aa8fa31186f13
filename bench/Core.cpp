// What is asked in every frame or in every request: the time, a sample that isn't taken, a text's encoding;
// and a way over a large map.
#include <benchmark/benchmark.h>

#include "framework/core/ClockTime.h"
#include "framework/core/Config.h"
#include "framework/core/JRandom.h"
#include "framework/core/PassFinder.h"
#include "framework/core/StringUtil.h"
#include "framework/graphics/Profiler.h"

namespace {

using namespace pelta;

void TrustedTime(benchmark::State& state) {
    Config::APPLI_TYPE = Config::APPLITYPE_STEAM;
    ClockTime::SetTime(1'000'000'000'000, 10);
    for (auto _ : state) {
        benchmark::DoNotOptimize(ClockTime::GetTime());
    }
    ClockTime::Destroy();
}
BENCHMARK(TrustedTime);

void SampleWhileOff(benchmark::State& state) {
    for (auto _ : state) {
        Profiler::Sample sample(u"draw");
        benchmark::ClobberMemory();
    }
}
BENCHMARK(SampleWhileOff);

void ReadText(benchmark::State& state) {
    const Bytes name = StringEx::GetBytes(u"ゲーム会社へようこそ", state.range(0) ? u"Shift_JIS" : u"UTF-8");
    for (auto _ : state) {
        benchmark::DoNotOptimize(StringUtil::GetString(name));
    }
}
BENCHMARK(ReadText)->ArgName("sjis")->Arg(0)->Arg(1);

// 200 x 200 cells, open or with walls and ground of different cost.
void FindWay(benchmark::State& state) {
    JRandom random(1);
    std::vector<std::vector<int32_t>> map(200, std::vector<int32_t>(200, 1));
    for (auto& row : map) {
        for (int32_t& cell : row) {
            cell = state.range(0) ? random.NextInt(5) - 1 : 1;
        }
    }
    map[0][0] = map[199][199] = 1;
    PassFinder finder;
    finder.Init(map);
    size_t length = 0;
    for (auto _ : state) {
        length = finder.Search({0, 0}, {{199, 199}}, -1).size();
    }
    state.counters["cells"] = double(length);
}
BENCHMARK(FindWay)->ArgName("rough")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

} // namespace
