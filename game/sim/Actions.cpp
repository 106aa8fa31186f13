/*
 * Passes an action's number on to the part of the simulation that carries it out. The argument
 * counts for hiring alone, and a number without a case does nothing.
 */
#include "game/sim/Actions.h"

#include "game/sim/DevelopmentStart.h"
#include "game/sim/Hiring.h"
#include "game/sim/Lists.h"
#include "game/sim/PowerUpChance.h"
#include "game/sim/Release.h"

namespace game {

void Actions::CommonCode(int32_t action, int32_t argument) {
    switch (action) {
    case Hire:
        return Hiring::Hire(argument);
    case ListGames:
        return Lists::Games();
    case ListConsoles:
        return Lists::Consoles();
    case ChoosePlanner:
        return Hiring::OfferWork(1, 3, 5);
    case ChooseDesigner:
        return Hiring::OfferWork(2, 4, 6);
    case ChooseMusician:
        return Hiring::OfferWork(3, 5, 7);
    case ReleaseGame:
        return Release::ReleaseProject();
    case PowerUpChance:
        // The enumerator of the same name doesn't get in the way: before "::" C++ looks for types
        // and namespaces only, so this finds the type.
        return PowerUpChance::CallSuccessPer();
    case StartGame:
        return DevelopmentStart::StartGame();
    case StartOwnConsole:
        return DevelopmentStart::StartOwnConsole();
    case FinishOwnConsole:
        return DevelopmentStart::FinishOwnConsole();
    default:
        return;
    }
}

} // namespace game
