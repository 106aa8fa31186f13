// What an open window costs while nothing happens in it.
#include "bench/support/Frames.h"
#include "game/app/Main.h"
#include "platform/engine/Headless.h"

namespace game {
namespace {

// One dialog at 20 steps a second: 1 ms is 2 % of the UI thread's core.
void IdleDialog(benchmark::State& state) {
    platform::Headless device;
    device.Open([] { return std::make_unique<Main>(); });
    MeasureFrames(state, [&] { device.Frames(1, 1.0 / 20); });
}
FRAME_BENCHMARK(IdleDialog);

} // namespace
} // namespace game
