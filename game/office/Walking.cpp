/*
 * Moves people through the office from point to point and chooses the picture that shows them. Go
 * sets a goal, NextPoint looks up the next point on the way to it, and Walk steps towards that
 * point and asks NextPoint again once it is reached. HumanPX and HumanPY hold the place aimed at,
 * HumanX and HumanY the place reached so far. ShowWalking and ShowPlace turn this state into
 * entries of the Objec arrays.
 */
#include <span>

#include "game/office/People.h"
#include "game/office/Ways.h"
#include "game/sim/Chance.h"
#include "game/state/KeyState.h"

using namespace pelta;

namespace game {

namespace {

// The next point of the way through an office; whoever is at a point without a signpost stays there.
int32_t FollowSignpost(int32_t office, int32_t point, int32_t goal) {
    // The number of the office is the index, so the order here must match KaishaOffice.
    static constexpr std::span<const Signpost> ways[] = {SMALL_WAYS, MEDIUM_WAYS, LARGE_WAYS};
    for (const Signpost& signpost : At(ways, office)) {
        if (signpost.Point == point) {
            const auto column = std::find(Signpost::GOALS.begin(), Signpost::GOALS.end(), goal);
            // A goal that isn't in GOALS has no column, and whoever seeks it stays at the point
            // too.
            return column == Signpost::GOALS.end() ? point : signpost.Next[column - Signpost::GOALS.begin()];
        }
    }
    return point;
}

} // namespace

// HumanNowPoint stays as it is, so NextPoint has to run before the new goal has an effect. With
// HumanWalkLong at zero, the next StepForward faces its point at once instead of turning towards
// it.
void People::Go(int32_t human, int32_t goal, int32_t errand) {
    HumanGoalPoint[human] = goal;
    HumanMeetMode[human] = errand;
    HumanWalkLong[human] = HumanTime[human] = HumanStop[human] = 0;
}

void People::NextPoint(int32_t human) {
    const int32_t point = HumanNowPoint[human], goal = HumanGoalPoint[human];
    if (point == goal) {
        if (Arrived(human)) {
            // Errands other than these two stay set after the arrival.
            if (HumanMeetMode[human] == Errand::ToDesk || HumanMeetMode[human] == Errand::Out) {
                HumanMeetMode[human] = Errand::None;
            }
            HumanStop[human] = 1;
            if (HumanSyurui[human] == Staffer::Visitor && goal == Entrance) {
                HumanNowPoint[human] = Outside;
            }
        }
    } else {
        HumanNowPoint[human] = FollowSignpost(KaishaOffice, point, goal);
    }
    AimAt(human, HumanNowPoint[human]);
    // This is the point before the move above, so people greet as they set out from it, not while
    // they stand at their goal.
    if (HumanSyurui[human] == Staffer::Regular && point != goal) {
        GreetAtDoor(human, point);
    }
}

// Whoever passes the door says so, unless somebody else is talking.
void People::GreetAtDoor(int32_t human, int32_t point) {
    static constexpr Ints<3> comingIn{66, Entrance, Entrance}, goingOut{50, 50, 52};
    const bool comes = HumanGoalPoint[human] != Entrance;
    if (point != (comes ? comingIn : goingOut)[KaishaOffice]) {
        return;
    }
    CallFuki(human, comes ? int32_t(Word::GoodMorning) : Word::Goodbye + Chance::Rndm(4), 40, 1, Polite);
}

void People::AimAt(int32_t human, int32_t point) {
    HumanPX[human] = TargetX[point];
    HumanPY[human] = TargetY[point];
}

void People::PutAt(int32_t human, int32_t point) {
    AimAt(human, point);
    PutOnPoint(human);
}

void People::PutOnPoint(int32_t human) {
    HumanX[human] = HumanPX[human];
    HumanY[human] = HumanPY[human];
}

int32_t People::Distance(int32_t human) {
    return Distan(HumanX[human], HumanY[human], HumanPX[human], HumanPY[human]);
}

// HumanNowPoint is the point being walked to, so this can hold before the seat is reached.
bool People::SeatTaken(int32_t human) {
    const int32_t goal = HumanGoalPoint[human];
    return HumanNowPoint[human] == goal && AtSeat(goal) && Sitter(goal) >= 0;
}

void People::Walk(int32_t human) {
    if (HumanState[human] == Posture::Sits) {
        if (HumanSitChair[human] >= 0 && HumanMode[human] == Activity::None) {
            HumanMode[human] = Activity::MovesChair;
        }
        HumanState[human] = Posture::IsUp;
    }
    bool stands = false;
    if (Arrived(human)) {
        // Drops what is left of the distance, so that the next stretch starts exactly on the
        // point.
        PutOnPoint(human);
    } else if (Distance(human) <= HumanWidthNearDistan && SeatTaken(human)) {
        stands = true;
        BeginTalk(human);
    } else {
        StepForward(human);
    }
    // The step above may have ended on the point; then the next one is aimed at without losing a
    // turn.
    if (Arrived(human)) {
        NextPoint(human);
    }
    HumanBallTime[human] = 0; // a point that was in the air is lost
    ShowWalking(human, stands);
}

// People turn a third of the way in each step, so that they walk round corners in a curve.
void People::StepForward(int32_t human) {
    int32_t& degree = HumanDegree[human];
    const int32_t way = Atan2(HumanX[human], HumanY[human], HumanPX[human], HumanPY[human]);
    if (++HumanWalkLong[human] == 1) {
        degree = way;
    }
    // The turn is 0 to 359. From 260 to -80 it is 20, so degree grows by 6; from 100 to 10 it is
    // 270, so degree falls by 30, or by HumanRange if that is less.
    const int32_t turn = (way - (degree + 360) % 360 + 360) % 360;
    degree += turn < 180 ? std::min(turn / 3, HumanRange) : -std::min((360 - turn) / 3, HumanRange);
    if (degree < -90) {
        degree += 360;
    } else if (degree > 269) {
        degree -= 360;
    }
    // The circle has 240 steps of one and a half degrees: -90 gives step 0, and 269 gives 239.
    const int32_t step = (degree * 2 + 900) / 3 % 240;
    HumanX[human] += sintbl[step] * 15 / 100;
    HumanY[human] += costbl[step] * 15 / 100;
}

// Which of the four sides of the picture somebody faces: 0 up right, 1 down right, 2 down left, 3 up left.
int32_t People::Side(int32_t human) {
    return (495 - HumanDegree[human]) % 360 / 90;
}

void People::ShowWalking(int32_t human, bool stands) {
    const int32_t row = HumanObjec[human], side = Side(human);
    // Counts from 0 to 15, so each of the four entries read from WalkAnime lasts four calls.
    HumanAnime[human] = stands || HumanAnime[human] >= 15 ? 0 : HumanAnime[human] + 1;
    const int32_t step = WalkAnime[HumanAnime[human] / 4];
    ObjecWX[row] = 16;
    ObjecWY[row] = 32;
    ObjecSY[row] = 30;
    ObjecCX[row] = step * 16;
    ObjecCY[row] = side * 32;
    ObjecAnime[row] = side * 4 + (stands ? KeyState::KeyAnimeT / 8 % 2 : step);
}

// The mean of the last three places, so that nobody jerks; who has come from far away is there at once.
void People::ShowPlace(int32_t human) {
    // The floor is seen at a slant: 800 and 400 give x = 40 - 20 - 8 = 12 and y = 20 + 10 - 30 =
    // 0.
    const int32_t x = HumanX[human] / 20 - HumanY[human] / 20 - 8;
    const int32_t y = HumanX[human] / 40 + HumanY[human] / 40 - 30;
    auto& lastX = HumanAverageX[human];
    auto& lastY = HumanAverageY[human];
    if (std::abs(x - lastX[2]) > 50 || std::abs(y - lastY[2]) > 50) {
        lastX.Fill(x);
        lastY.Fill(y);
    } else {
        lastX = {lastX[1], lastX[2], x};
        lastY = {lastY[1], lastY[2], y};
    }
    ObjecX[HumanObjec[human]] = (lastX[0] + lastX[1] + lastX[2]) / 3;
    ObjecY[HumanObjec[human]] = (lastY[0] + lastY[1] + lastY[2]) / 3;
}

} // namespace game
