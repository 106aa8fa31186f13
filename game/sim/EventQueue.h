#pragma once

#include "game/state/EventState.h"

namespace game {

// What happens waits here until the office is free; then one event at a time is told, with its arguments in
// EventSuzi and EventSuzi2.
struct EventQueue : EventState {
    // Saves keep the numbers.
    enum Event {
        ProjectDone = 1,
        NewConsole = 2, // of the console row given; with a second argument the awards
        Applicants = 3,
        ContractDeadline = 4,
        PowerUp = 5,
        ItemSeller = 7,
        Expo = 8,
        ShopQueue = 9,
        MoveHint = 10,
        FirstWeek = 11,
        Alpha = 12,
        Beta = 13,
        Help = 14,
        MoreFans = 15,
        PowerFailure = 16,
        Milestone = 17,
        BugFound = 18,
        Coverage = 19,
        Salaries = 20,
        Article = 21,
        FanGenerations = 22,
        LevelUp = 23,
        Research = 24,
        HighParameter = 25,
        ConsoleLeaves = 26,
        EmergencyFunds = 27,
        FirstRelease = 28,
        GameEnds = 30,
        Incident = 31,
    };
    static void AddEvent(int32_t event, int32_t argument = 0, int32_t argument2 = 0);
    // Tells the first event, if the office is free, and moves the scene of somebody who works alone.
    static void DoEvent();
    // Whether a screen is open to which an event has led.
    static bool IsTelling() { return telling_; }

private:
    static void PlayNext();

    static inline constinit bool telling_ = false;
};

} // namespace game
