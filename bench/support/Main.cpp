#include <benchmark/benchmark.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>

// The start of every benchmark that brings none of its own: nothing appears on the screen, and nothing of the
// player's own is touched.
int main(int count, char** words) {
    const auto home = std::filesystem::temp_directory_path() / ("bench-" + std::to_string(getpid()));
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    setenv("GAME_HOME", home.c_str(), 1);
    benchmark::Initialize(&count, words);
    benchmark::RunSpecifiedBenchmarks();
    std::filesystem::remove_all(home);
}
