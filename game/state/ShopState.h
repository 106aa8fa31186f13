#pragma once

#include "game/state/Values.h"

namespace game {

// What can be bought for a game: advertising, items, and the way it is developed.
struct ShopState {
    static inline constinit int32_t SendenMax = 0, SendenIndex = 0;
    static inline constinit Texts<16> SendenName{};
    static inline constinit Ints<16> SendenPoint{}, SendenOffice{}, SendenHiyou{}, SendenBonusUpPer{};
    static inline constinit Ints<16> SendenKikakuTimeiUp{}, SendenKikakuTimeiMax{};
    // Fans won, by the advertisement's catalogue number, not its row, and by cell of GameZinko.
    static inline constinit Ints<16, 5, 2> SendenZinkoPlus{}, SendenZinkoMax{};

    static inline constinit int32_t ItemMax = 0, ItemIndex = 0;
    static inline constinit Ints<16> ItemPoint{}, ItemPointIndex{};
    static inline constinit Texts<16> ItemName{}, ItemMemo{};
    static inline constinit Ints<16> ItemHave{};
    static inline constinit Ints<16> ItemDevMode{}; // 1: used while a game is made
    static inline constinit Ints<16> ItemHeruka{};  // 1: used up, and bought again
    static inline constinit Ints<16> ItemHiyou{}, ItemData{};
    static inline constinit int32_t ItemKounyuMax = 0;     // purchases that this visit allows
    static inline constinit int32_t ItemRaikyakuRndGo = 0; // 1: the seller comes in the next tick

    static inline constinit int32_t HousinMax = 0;
    static inline constinit Texts<6> HousinNameOLD{}, HousinMemo{};
    static inline constinit Ints<6> HousinHiyou{}; // additional cost in per cent
};

} // namespace game
