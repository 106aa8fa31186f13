/*
 * Renews the list of contracts each week. CallZyuchuList() clears old offers, counts what is left,
 * and fills free slots with jobs drawn at random from the catalogue. The order matters, since
 * NewOffers() goes by the count in ZyuchuMax. Offer() copies a job's terms into its slot, so
 * counting down there leaves the catalogue as it is.
 */
#include "game/sim/ContractOffers.h"

#include "game/sim/Chance.h"
#include "game/state/CompanyState.h"

namespace game {

void ContractOffers::CallZyuchuList() {
    Withdraw();
    ZyuchuMax = 0;
    Ints<64> taken{}; // jobs that can't be offered: they are already, or ask for a larger office
    for (int32_t slot = 0; slot < ZyuchuEnabled.size(); ++slot) {
        if (ZyuchuEnabled[slot] != JobOffer::None) {
            ++ZyuchuMax;
            ++taken[ZyuchuAnken[slot]];
        }
    }
    // From here on 0 means that a job may be offered. The array has 64 places, which AnkenMax must
    // not exceed.
    for (int32_t job = 0; job < AnkenMax; ++job) {
        taken[job] += AnkenOffice[job] > CompanyState::KaishaOffice;
    }

    for (int32_t left = NewOffers(); left > 0; --left) {
        Ints<64> candidates;
        int32_t count = 0;
        for (int32_t job = 0; job < AnkenMax; ++job) {
            if (taken[job] == 0) {
                candidates[count++] = job;
            }
        }
        if (count == 0) {
            return;
        }
        const int32_t job = candidates[Chance::Rndm(count)];
        for (int32_t slot = 0; slot < ZyuchuEnabled.size(); ++slot) {
            if (ZyuchuEnabled[slot] == JobOffer::None) {
                // Keeps the same job from being drawn twice in one week.
                ++taken[job];
                Offer(slot, job);
                break;
            }
        }
    }
}

void ContractOffers::Withdraw() {
    for (int32_t slot = 0; slot < ZyuchuEnabled.size(); ++slot) {
        if (ZyuchuEnabled[slot] == JobOffer::Open && ZyuchuNokoriDay[slot] >= 1) {
            --ZyuchuNokoriDay[slot];
            ZyuchuEnabled[slot] = JobOffer::None;
        }
    }
}

// Aims at a list of at most six: 1 left and 3 new make 4, 3 and 2 make 5, 5 and 1 make 6.
int32_t ContractOffers::NewOffers() {
    if (ZyuchuMax < 2) {
        return 3;
    }
    if (ZyuchuMax < 4) {
        return 1 + Chance::Rndm(2);
    }
    return ZyuchuMax < 6 ? Chance::Rndm(2) : 0;
}

void ContractOffers::Offer(int32_t slot, int32_t job) {
    ZyuchuEnabled[slot] = JobOffer::Open;
    ZyuchuAnken[slot] = job;
    ZyuchuHousyu[slot] = Reward(AnkenHousyu[job]);
    ZyuchuSimekiri[slot] = AnkenSimekiri[job];
    ZyuchuNokoriDay[slot] = AnkenNokoriDay[job];
    for (int32_t para = 0; para < 4; ++para) {
        ZyuchuPara[slot][para] = AnkenPara[job][para];
    }
}

int32_t ContractOffers::Reward(int32_t base) {
    // Drawn even if a better reward replaces it. For a base of 1000 the result is 2000 in 10% of
    // cases, 1600 in 18%, 1300 in about 14%, and otherwise 1000, 1100 or 1200.
    const int32_t usual = base + Chance::Rndm(3) * 100;
    if (Chance::Rndm(10) == 0) {
        return base * 200 / 100;
    }
    if (Chance::Rndm(5) == 0) {
        return base * 160 / 100;
    }
    return Chance::Rndm(5) == 0 ? base * 130 / 100 : usual;
}

} // namespace game
