#pragma once

#include "game/state/Values.h"

namespace game {

// A letter about the newest game, by somebody who has played it.
struct FanLetter {
    pelta::String Sender, Text;
    int32_t FansLimit = 0; // where there are more fans already, it wins none

    // The newest game that people can have played: one that was shipped this week isn't in the shops yet.
    static int32_t NewestGame();
    // Writes a letter, and notes what it changes among the fans.
    static FanLetter Write();

private:
    int32_t game_ = 0, best_ = 0; // the newest one, and the one that sells best
    int32_t pairing_ = 0;         // of its genre and content
    pelta::StringView genre_, content_;
    int32_t generation_ = 0, sex_ = 0; // of the writer
    int32_t fans_ = 0;                 // that the letter wins in that group
    bool spreads_ = false;             // the writer's friends hear of it

    pelta::StringView Best() const, Worst() const; // of its parameters
    void ChooseWriter();
    void Greet();
    void TellPurchase();
    void Judge();
    void Praise();
    void Complain();
    void RegretPairing();
    void DefendPairing();
    void End(int32_t limit, int32_t fans, bool spreads);
    void ChangeFans() const;
    template <class... Names> void Add(pelta::StringView text, const Names&... names);
};

} // namespace game
