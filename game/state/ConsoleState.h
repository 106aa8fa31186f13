#pragma once

#include "game/state/MarketStage.h"
#include "game/state/Values.h"

namespace game {

// The consoles of the market, and the company's own one. Free rows are used again.
struct ConsoleState {
    static inline constinit int32_t HardMax = 0, HardIndex = 0;
    static inline constinit Ints<30> HardPoint{}, HardPointIndex{};
    static inline constinit Texts<30> HardName{};
    static inline constinit Ints<30> HardMaker{}, HardGraph{};
    static inline constinit Ints<30> HardEnabled{}; // MarketStage
    // The weeks of the launch, planned and real, and of the end; -1 for none.
    static inline constinit Ints<30> HardYoteiDay{}, HardDay{}, HardEndDay{};
    static inline constinit Ints<30> HardSyukka{};               // units sold, at most 500,000,000
    static inline constinit Ints<30> HardNinki{}, HardUpNinki{}; // popularity and its trend
    // Work and fee for a game, and what genre and content cost there, in per cent.
    static inline constinit Ints<30> HardSigoto{}, HardKaihatuhi{}, HardHiyouKeisu{};
    static inline constinit Ints<30> HardLicenseHave{}, HardLicenseNedan{};
    static inline constinit Ints<30> HardLiceSaiko{}, HardLiceHatubai{}, HardLiceShikin{};
    static inline constinit Ints<30> HardDevelop{}; // the company's projects for it
    static inline constinit Ints<30> HardList{};    // those that a screen lists
    static inline constinit int32_t HardListMax = 0;
    // How readily people buy games and consoles, from January on, in per cent.
    static constexpr Ints<12> KoubaiMonth{120, 110, 100, 90, 90, 80, 130, 110, 90, 80, 70, 120};

    static inline constinit int32_t MakerMax = 0;
    static inline constinit Texts<16> MakerName_{};

    // A console's presentation: its step, the curtain, the presenter's hand and line.
    static inline constinit int32_t HardHappyouMode = 0, HardHappyouOpen = 0, HardHappyouHand = 0;
    static inline constinit pelta::String HardHappyouMemo{};

    // The own console has a catalogue number of its own among the others.
    static constexpr int32_t MyHardPoint = 25;
    static inline constinit int32_t MyHardEnabled = 0; // MarketStage
    static inline constinit int32_t MyHardHanbai = 0;  // its sales slot
    static inline constinit int32_t MyHardNinki = 0, MyHardNinkiLong = 0, MyHardBonus = 0, MyHardLong = 0;
    static inline constinit int32_t MyHardKingaku = 0;   // revenue
    static inline constinit int32_t MyHardMaxSyukka = 0; // as many can be built

    // What the own console can be made of.
    static inline constinit int32_t CPUMax = 0, MediaMax = 0, KeitaiMax = 0;
    static inline constinit Texts<6> CPUName{}, MediaName{}, KeitaiName{};
    static inline constinit Ints<6> CPUHiyou{}, MediaHiyou{}, KeitaiHiyou{};
    static inline constinit Ints<6> CPUDevPoint{}, MediaDevPoint{}, KeitaiDevPoint{};
};

} // namespace game
