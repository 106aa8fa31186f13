#include <benchmark/benchmark.h>

#include <cstdlib>

// The start of every benchmark that brings none of its own: nothing appears on the screen.
int main(int count, char** words) {
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    benchmark::Initialize(&count, words);
    benchmark::RunSpecifiedBenchmarks();
}
