#pragma once

#include "game/state/ExpoState.h"

namespace game {

// The visitors of the expo, who come, look at our booth and go on.
struct ExpoCrowd : ExpoState {
    static void StepExpo();

private:
    // What a person does (HumanDexMode). Places are in tenths of a pixel.
    static constexpr int32_t Chooses = 0, Walks = 1, Stands = 2;

    static int32_t CrowdSize();
    static void StepPerson(int32_t person);
    static void ChoosePlace(int32_t person);
    static void Wander(int32_t person);
    static void Stand(int32_t person);
    static void Walk(int32_t person);
    static void Arrive(int32_t person);
    static void GrowCrowd();
    static void SendOut();
    static bool HallEmpty();
    static void TellVisitors();
};

} // namespace game
