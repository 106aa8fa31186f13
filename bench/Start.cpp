// What the player waits for: from the start of the program to its title.
#include <unistd.h>

#include <ctime>
#include <filesystem>

#include "bench/support/Frames.h"
#include "game/app/Main.h"
#include "game/screen/TitleForm.h"
#include "game/view/FormManager.h"
#include "platform/engine/Headless.h"

namespace game {
namespace {

// Processor time of all threads, 0.7 s at most.
void Title(benchmark::State& state) {
    const auto home = std::filesystem::temp_directory_path() / ("start-" + std::to_string(getpid()));
    setenv("GAME_HOME", home.c_str(), 1); // a first start
    for (auto _ : state) {
        platform::Headless device;
        device.Open([] { return std::make_unique<Main>(); });
        while (!std::dynamic_pointer_cast<TitleForm>(FormManager::GetInstance().GetTopForm())) {
            device.Frames(1, 0.05);
            std::this_thread::sleep_for(std::chrono::milliseconds(30)); // as long as a frame is shown
        }
        device.Frames(1, 0.05);
        state.SetIterationTime(double(std::clock()) / CLOCKS_PER_SEC);
    }
    std::filesystem::remove_all(home);
}
BENCHMARK(Title)->UseManualTime()->Iterations(1)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace game
