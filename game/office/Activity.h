#pragma once

#include <cstdint>

namespace game {

// What somebody in the office is doing (PeopleState::HumanMode).
struct Activity {
    static constexpr int32_t None = 0;      // walks, stands or works
    static constexpr int32_t Stretches = 1; // at the desk, as the next
    static constexpr int32_t LooksAround = 2;
    static constexpr int32_t Talks = 3;
    static constexpr int32_t Listens = 4;    // to a colleague or a visitor
    static constexpr int32_t MovesChair = 5; // to sit down or to get up
    static constexpr int32_t Asks = 6;       // the president, at the counter
    static constexpr int32_t Chooses = 8;    // a visitor: whom to interview next
    static constexpr int32_t Interviews = 9;
    static constexpr int32_t Sells = 10; // items, at the counter
};

// What somebody has got up for (PeopleState::HumanMeetMode).
struct Errand {
    static constexpr int32_t None = 0, ToDesk = 1, Out = 2, Talk = 3, Ask = 5, Interview = 7, Sell = 8;
};

// HumanState: whoever has just come says something when sitting down.
struct Posture {
    static constexpr int32_t HasJustCome = 0, IsUp = 1, Sits = 2;
};

// The point that somebody throws into the project: its size (PeopleState::HumanBallMode), and what it is
// beside the values of a game (HumanBallIndex).
struct PointSize {
    static constexpr int32_t Small = 0, Medium = 1, Powerful = 2;
};
struct PointKind {
    static constexpr int32_t Bug = 4, RemovedBug = 5, Research = 6;
};

} // namespace game
