#pragma once

#include <benchmark/benchmark.h>
#include <time.h>

#include <algorithm>
#include <array>
#include <atomic>

// Times that `new` was called, on any thread.
extern std::atomic<size_t> allocations;

// Processor time that this thread has used, in seconds.
inline double ThreadSeconds() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
}

// The median processor time of 40 frames, after three to warm up.
template <class F> void MeasureFrames(benchmark::State& state, F frame) {
    for (auto _ : state) {
        std::array<double, 40> times;
        for (int i = 0; i < 3; i++) {
            frame();
        }
        for (double& time : times) {
            double begin = ThreadSeconds();
            frame();
            time = ThreadSeconds() - begin;
        }
        std::nth_element(times.begin(), times.begin() + 20, times.end());
        state.SetIterationTime(times[20]);
    }
}

#define FRAME_BENCHMARK(name) BENCHMARK(name)->UseManualTime()->Iterations(1)->Unit(benchmark::kMicrosecond)
