#include "game/sim/OwnConsoleLaunch.h"

#include <numeric>

#include "game/sim/ProjectEnd.h"
#include "game/sim/Talk.h"
#include "game/state/ClockState.h"
#include "game/state/CursorState.h"
#include "game/state/FanState.h"
#include "game/state/FlowState.h"
#include "game/state/GameState.h"
#include "game/state/GenreState.h"
#include "game/state/InfoState.h"
#include "game/state/ScreenNumber.h"
#include "game/state/StaffState.h"

namespace game {

using namespace pelta;

void OwnConsoleLaunch::Launch() {
    const int32_t slot = FreeSlot();
    MyHardHanbai = slot;
    HanbaiGame[slot] = OwnConsole;
    HanbaiTime[slot] = HanbaiBonus[slot] = 0; // what a game has left there ends
    HanbaiLong[slot] = HanbaiMaxLong[slot] = HanbaiNinkiLong[slot] = 0;
    HanbaiWeekly[slot].Fill(0);
    HanbaiChart[slot].Fill(0);
    HanbaiEvent[slot].Fill(0);

    MyHardMaxSyukka = MostUnits();
    MyHardEnabled = MarketStage::Announced;
    MyHardNinkiLong = 100;
    MyHardBonus = MyHardMaxSyukka / 15'000;
    MyHardNinki = MyHardLong = MyHardBonus + 200;
    MyHardKingaku = 0;
    ++KaishaHardMax;
    EnterMarket();

    ProjectEnd::Close();
    CursorState::StatusX = 1;
    FlowState::ModeForm = ScreenNumber::OwnConsoleDone;
}

// The console before this one makes room, and if that isn't enough, the game that has sold for the longest
// time does: a finished console can't wait.
int32_t OwnConsoleLaunch::FreeSlot() {
    std::ranges::replace(HanbaiGame, OwnConsole, -1);
    if (std::ranges::find(HanbaiGame, -1) == HanbaiGame.end()) {
        EndOldestSale();
    }
    return int32_t(std::ranges::find(HanbaiGame, -1) - HanbaiGame.begin());
}

void OwnConsoleLaunch::EndOldestSale() {
    int32_t& oldest =
        *std::ranges::min_element(HanbaiGame, {}, [](int32_t game) { return GameState::GameDay[game]; });
    Talk::AddMessage(Talk::Say(u"<0>の販売終了", GameState::GameTitle[oldest]));
    InfoState::InfoIndex = 0; // the bar may show it
    GameState::GameEnabled[oldest] = MarketStage::Gone;
    GameState::GameHanbai[oldest] = -1;
    oldest = -1;
}

int32_t OwnConsoleLaunch::MostUnits() {
    static constexpr Ints<4> byCPU{0, 1'500'000, 4'000'000, 5'000'000};
    static constexpr Ints<5> byMedia{0, 1'000'000, 2'000'000, 4'000'000, 5'000'000};
    // Of all levels that there could be, those that the company has.
    const auto known = [](const auto& enabled, const auto& level, int32_t count) {
        int32_t sum = 0;
        for (int32_t row = 0; row < count; ++row) {
            sum += enabled[row] > 1 ? level[row] : 0;
        }
        return count == 0 ? 0 : sum * 30'000 / (count * 50) * 100;
    };
    int32_t levels = 0;
    for (int32_t seat = 1; seat <= 8; ++seat) {
        if (const int32_t syain = StaffState::ZisyaSyain[seat]; syain >= 0) {
            levels += std::accumulate(StaffState::SyainJobLevel[syain].begin(),
                                      StaffState::SyainJobLevel[syain].end(), 0);
        }
    }
    const int64_t units = 2'000'000 + byCPU[KikakuCPU] + byMedia[KikakuMedia] + FanState::KaishaFanMax * 700 +
                          known(GenreState::ZyanruEnabled, GenreState::ZyanruLevel, GenreState::ZyanruMax) +
                          known(GenreState::NaiyoEnabled, GenreState::NaiyoLevel, GenreState::NaiyoMax) +
                          levels * 30'000 / 320 * 100;

    // People buy a handheld of somebody who has made many consoles, most of all in December.
    int64_t percent = 100;
    if (KikakuKeitai == 1 && KaishaHardMax <= 2) {
        percent = 60;
    } else if (KikakuKeitai == 1 && KaishaHardMax >= 7) {
        percent = 80 + (ClockState::Month() == 12 ? 4 : 2) * KaishaHardMax;
    }
    return int32_t(std::min<int64_t>(units * percent / 100, INT32_MAX));
}

void OwnConsoleLaunch::EnterMarket() {
    const int32_t console = HardPointIndex[MyHardPoint];
    const bool best = KikakuCPU == 3 && KikakuMedia == 4;
    HardIndex = console;
    HardEnabled[console] = MarketStage::OnSale;
    HardName[console] = Text(Talk::Say(u"自社ハード"), KaishaHardMax);
    HardGraph[console] = best && KikakuKeitai == 0 ? 28 : best && KikakuKeitai == 1 ? 27 : KikakuKeitai + 25;
    HardLicenseHave[console] = 1;
    HardDay[console] = ClockState::TimeDay;
    KeepSelling(console);
    HardSyukka[console] = 0;
}

// Games for the console before this one go on as if its row were still its own.
void OwnConsoleLaunch::KeepSelling(int32_t console) {
    for (int32_t slot = 0; slot < HanbaiGame.size(); ++slot) {
        const int32_t game = HanbaiGame[slot];
        int32_t& units = HanbaiEvent[slot][Sale::OldConsole];
        if (game >= 0 && game != OwnConsole && GameState::GameHard[game] == console && units == 0) {
            units = std::max(HardSyukka[console], 1);
        }
    }
}

} // namespace game
