#pragma once

#include "game/state/Values.h"

namespace game {

// What has happened before, by cell of EventState::EventCall; most are 0 until it has. Reports on fans (15,
// 16 and 30 to 34) have the cells of their numbers. Saves keep all of them. New names go behind Inspiration.
struct Past {
    enum Cell : int32_t {
        FirstWeekSeen,    // of the last release
        Radio,            // weeks since the advertisement, up to the fourth
        WorkSinceFailure, // ticks
        PowerFailure,     // ticks since the lights went out, 0 while they are on
        FirstMilestone,   // of eight: copies that a game has reached
        MoveHint = 14,    // months until the secretary speaks of a move again
        EmergencyFunds = 17,
        Trainings,    // how many
        LastRelease,  // the week of the last release
        Reminders,    // of how long ago the last release is
        FirstRelease, // 1 it is to be celebrated, 2 it has been
        GameEnd,
        AwardShows,      // how many
        ReleaseLetter,   // weeks since the last letter about a new game
        Inspiration,     // points to come that bring more research data
        FirstStory = 70, // of five: 1 the company has earned it, 2 the magazine may tell it
    };
};

// What the secretary explains once, by cell of EventState::HelpTalk: 0 not yet, 1 now due or told, 2 told.
struct Advice {
    enum Subject : int32_t {
        Welcome,
        Items,
        Expo,
        OldGames = 4, // are forgotten
        BugRemoval,
        Levels,
        Salaries, // the state pays them in the first year: 1 it has, 2 a warning is due, 3 given
        Generations,
        ResearchData,
        EndOfConsole,
        Points,
        Proposal,
        Licenses,
        Advertising,
        Funds,
        Applicants,
    };
};

// What the magazine writes, and from FirstLetter on what fans write, by cell of EventState::NewsTalk: 0 not
// yet, 1 due or told, 2 told.
struct News {
    enum Number : int32_t {
        FourConsoles,
        JobsMastered,
        MillionConsoles,
        MillionCopies,
        TwoMillionCopies,
        Newcomers,
        MediumOffice,
        LargeOffice,
        FindingContents,
        Award,
        GrandPrize,
        FirstStory, // of five, about who looks for work
        OwnConsole = 18,
        Technologies,
        FirstLetter = 40,
        BrainTrainingLetter,
        RacingLetter,
        ShootingLetter,
        CollectionLetter,
        NewestGameLetter,
        DisappointedLetter, // from those who have queued for a game that was given up
        ExpoLetter = 60,
        CelebrityLetter, // about whom the expo's visitors have seen
    };
};

// What happens next: events in their order, and what has happened before.
struct EventState {
    static inline constinit Ints<32> EventMode{}, EventTemp{}, EventTemp2{}; // number (0 free) and arguments
    static inline constinit int32_t EventMax = 0;                            // those that wait
    static inline constinit int32_t EventSuzi = 0, EventSuzi2 = 0; // arguments of the one that plays
    static inline constinit Ints<200> EventCall{};
    static inline constinit pelta::Table<int16_t, 30> HelpTalk{};
    static inline constinit pelta::Table<int16_t, 80> NewsTalk{};

    // The event's window: what comes after it, what it costs, and how it looks.
    static inline constinit int32_t EventModoriForm = 0, EventActionMode = 0;
    static inline constinit int32_t EventNextShikin = 0, EventNextShikinMode = 0;
    static inline constinit int32_t EventGraphic = 0, EventHyouzyou = 0, EventStringCenter = 0;
    static inline constinit Ints<4> EventGraphAnime{};
    static inline constinit int32_t EventTextTime = 0, EventJumpY = 0, EventJumpPower = 0;
    static inline constinit int32_t EventYesNo = -1; // -1: it asks nothing
    static inline constinit pelta::String NewsTitle{};
};

} // namespace game
