#pragma once

#include "game/state/Values.h"

namespace game {

// What has become of an offer (ContractState::ZyuchuEnabled). Saves keep the numbers.
struct JobOffer {
    enum State : int32_t { None, Open, Taken };
};

// Work for others: the jobs there are, and those that are offered now.
struct ContractState {
    static inline constinit int32_t AnkenMax = 0;
    static inline constinit Ints<64> AnkenPoint{}, AnkenPointIndex{};
    static inline constinit Texts<64> AnkenName{}, AnkenMemo{};
    static inline constinit Ints<64> AnkenHousyu{}, AnkenSimekiri{}, AnkenNokoriDay{}, AnkenNextDay{};
    static inline constinit Ints<64> AnkenGetData{}, AnkenFace{}, AnkenBody{};
    static inline constinit Ints<64, 4> AnkenPara{};
    static inline constinit Ints<64> AnkenOffice{};
    static inline constinit Ints<64> AnkenKaisu{}; // only saved

    static inline constinit int32_t ZyuchuMax = 0, ZyuchuIndex = 0;
    static inline constinit Ints<32> ZyuchuEnabled{};
    static inline constinit Ints<32> ZyuchuAnken{}, ZyuchuHousyu{};
    static inline constinit Ints<32> ZyuchuSimekiri{};  // weeks to do it in
    static inline constinit Ints<32> ZyuchuNokoriDay{}; // weeks that the offer stays
    static inline constinit Ints<32> ZyuchuSimeNobi{};  // only saved
    static inline constinit Ints<32, 5> ZyuchuPara{};   // what it has to reach
};

} // namespace game
