#pragma once

#include "game/state/Values.h"

namespace game {

// The player's company: its money, its name and what it has become.
struct CompanyState {
    static constexpr int32_t ShikinMax = 999'999'999, KaishaDataMax = 999;

    static inline constinit int32_t Shikin = 5000; // funds in units of 10,000 yen; may be a debt
    // The ledger: of each category its income and expense, this year, this month and this week.
    static inline constinit Ints<7, 2, 3> SyusiList{};
    static inline constinit Ints<3> SyukkaList{};     // copies shipped this year, month and week
    static inline constinit int64_t KaishaUriage = 0; // copies sold since the company began

    static inline constinit pelta::String KaishaName{};
    static inline constinit int32_t KaishaVisited = 0;    // 1: another player's, see Saves::Visit
    static inline constinit int32_t KaishaOffice = 0;     // 0 small, 1 medium, 2 large
    static inline constinit int32_t KaishaZisyaMax = 0;   // seats
    static inline constinit int32_t KaishaProjectMax = 0; // projects started, and so the next one's number
    static inline constinit int32_t KaishaNinki = 0;      // popularity, 0 to 100
    // How good the furniture is.
    static inline constinit int32_t KaishaPC = 0, KaishaDesk = 0, KaishaChair = 0;
    static inline constinit int32_t KaishaData = 0;    // research data
    static inline constinit int32_t KaishaHardMax = 0; // own consoles brought out
    static inline constinit int32_t KaishaHatubai = 0; // only saved
    static inline constinit int32_t KaishaDendou = 0;  // games in the hall of fame
    static inline pelta::String KaishaBestGameName = u"発売ｹﾞｰﾑなし";
    static inline constinit int32_t KaishaBestGameHonsu = 0;

    // The eight directions that a game's character can take: what the company has gathered in each, and how
    // the player has spread the points for the next game.
    static inline Texts<8> HoukouName{u"可愛さ", u"親しみ", u"手軽さ", u"世界観",
                                      u"ﾘｱﾙさ",  u"ﾏﾆｱｯｸ",  u"斬新さ", u"作り込み"};
    static inline constinit Ints<8> KaishaHoukouData{};
    static inline constinit Ints<8> HoukouPoint{};
    static inline constinit int32_t HoukouPointMax = 12; // points to spread
    static inline constinit int32_t HoukouPointNow = 0;  // those that are left
};

} // namespace game
