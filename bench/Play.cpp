// What the rules cost, without a screen. Targets: the catalogue built in 20 ms, twenty years played in 5 s, a
// save in 2 ms beside the disk's work, and no tick that allocates unless something happens in it.
#include "bench/support/Frames.h"
#include "framework/resources/ResourceManager.h"
#include "game/catalogue/NewGame.h"
#include "game/media/Resources.h"
#include "game/sim/Chance.h"
#include "game/state/ClockState.h"
#include "game/state/FlowState.h"
#include "game/state/TalkState.h"
#include "platform/engine/Headless.h"
#include "tests/shared/Player.h"

namespace game {
namespace {

void Catalogue(benchmark::State& state) {
    platform::Headless device;
    MeasureFrames(state, [] { NewGame::NewGamePara(); });
}
FRAME_BENCHMARK(Catalogue);

// A save stands at the end of each week, and is counted apart.
void TwentyYears(benchmark::State& state) {
    constexpr int32_t Weeks = 20 * 48;
    for (auto _ : state) {
        platform::Headless device;
        Resources::resGame_ = std::make_shared<pelta::ResourceManager>(); // no pictures
        Chance::Rnd.SetSeed(1);
        NewGame::NewGamePara();
        FlowState::GameInstall = FlowState::GameStart = 1;
        Player player(Player::Able);
        double seconds = 0, saving = 0;
        int32_t quiet = 0, costly = 0; // ticks in which nothing is told, and those of them that allocate
        for (const int32_t end = ClockState::TimeDay + Weeks; ClockState::TimeDay < end;) {
            const int32_t hour = ClockState::TimeHour;
            const auto messages = TalkState::MessageTime;
            const size_t before = allocations;
            const double begin = ThreadSeconds();
            player.Frame();
            const bool saves = hour + 1 >= ClockState::TimeDayWidth && ClockState::TimeHour == 0;
            (saves ? saving : seconds) += ThreadSeconds() - begin;
            const bool tells = !std::ranges::equal(TalkState::MessageTime, messages, std::less_equal{});
            if (!saves && !tells && ClockState::TimeHour == hour + 1 && Player::IsQuiet()) {
                ++quiet;
                costly += allocations != before;
            }
        }
        state.SetIterationTime(seconds);
        state.counters["save_ms"] = saving * 1000 / Weeks;
        state.counters["ticks"] = quiet;
        state.counters["allocating"] = costly;
    }
}
BENCHMARK(TwentyYears)->UseManualTime()->Iterations(1)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace game
