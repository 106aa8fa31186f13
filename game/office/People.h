#pragma once

#include "game/office/Activity.h"
#include "game/office/Angles.h"
#include "game/office/Words.h"
#include "game/state/CompanyState.h"
#include "game/state/EventState.h"
#include "game/state/OfficeState.h"
#include "game/state/PeopleState.h"
#include "game/state/ProjectState.h"
#include "game/state/StaffState.h"

namespace game {

// People come, walk, sit down, work, talk, rest and go home. What a person does stands in a file of its own.
struct People : PeopleState, OfficeState, StaffState, CompanyState, ProjectState, EventState, Angles, Words {
    // Points of the office beside its seats, 0 to 8. Visitors who aren't there are outside.
    static constexpr int32_t Counter = 10, Entrance = 100, Outside = 101;

    // Somebody becomes HumanIndex, a person in the office. False: there is no room.
    static bool BringIn(int32_t syain, Staffer::Kind kind = Staffer::Regular);
    static void TakeOut(int32_t syain);
    static void NextPoint(int32_t human); // on the way to the goal
    static void PutAt(int32_t human, int32_t point);
    // A word over somebody's head, for so many steps. A polite one waits for its own person's last word, and
    // for others where no more than `most` may speak at once.
    enum Manners : int32_t { Polite, CutsIn };
    static void CallFuki(int32_t human, int32_t word, int32_t time = 40, int32_t most = 0,
                         int32_t manners = CutsIn);
    static void StepPeople();

private:
    // People.cpp: the order of a person's step.
    static void StepHuman(int32_t human);
    static void StepActivity(int32_t human);
    static bool AtSeat(int32_t point) { return point >= 0 && point <= 8; }
    static int32_t OwnDesk(int32_t human) { return SyainMyDesk[ZisyaSyain[HumanZisya[human]]]; }
    static int32_t Sitter(int32_t seat) { return ObjecPoint[ChairMainObjec[seat]]; } // -1 for nobody

    // Joining.cpp: and leaving the company.
    static bool TakeSeat(int32_t syain);

    // Walking.cpp
    static void Go(int32_t human, int32_t goal, int32_t errand);
    static void GreetAtDoor(int32_t human, int32_t point);
    static void GoToDesk(int32_t human) { Go(human, OwnDesk(human), Errand::ToDesk); }
    static void Leave(int32_t human) { Go(human, Entrance, Errand::Out); }
    static void AimAt(int32_t human, int32_t point);
    static void Walk(int32_t human);
    static void StepForward(int32_t human);
    static void PutOnPoint(int32_t human);  // that the person aims at
    static int32_t Distance(int32_t human); // to the next point
    static bool Arrived(int32_t human) { return Distance(human) <= HumanWidthDistan; }
    static bool SeatTaken(int32_t human); // the one where the way ends
    static int32_t Side(int32_t human);
    static void ShowWalking(int32_t human, bool stands);
    static void ShowPlace(int32_t human);

    // Sitting.cpp
    static void KeepToOwnDesk(int32_t human);
    static void Sit(int32_t human);
    static int32_t Facing(int32_t seat);
    static void KeepChairs();
    static void MoveChair(int32_t human);
    static void ShowSitting(int32_t human, bool works);
    static int32_t TypingPicture(int32_t human, bool works);

    // Resting.cpp
    static void GoOutToRest(int32_t human);
    static void Rest(int32_t human);
    static void Tire(int32_t human);
    static void SitIdle(int32_t human);
    static void TakeBreak(int32_t human);

    // Working.cpp
    static bool Work(int32_t human); // whether anything was done
    static void WorkTowardsPoint(int32_t human);

    // Throwing.cpp: the points that work is made of.
    static void Throw(int32_t human, int32_t kind, int32_t value);
    static void ThrowPoint(int32_t human);
    static int32_t ChooseKind(); // -1: nothing is missing
    static void ChooseSize(int32_t human, int32_t roll, int32_t skill);
    static void MakePowerful(int32_t human);
    static void MakeBug(int32_t human);
    static void MakeResearch(int32_t human);
    static void FlyPoint(int32_t human);
    static void GrowPoint(int32_t human);
    static void EndPoint(int32_t human);
    static bool PowerInAir(int32_t human) {
        return HumanBallTime[human] > 0 && HumanBallMode[human] == PointSize::Powerful;
    }

    // Talking.cpp
    static void GoAndTalk(int32_t human);
    static void CountRequests();
    static void BeginTalk(int32_t human);
    static void MissMeeting(int32_t human);
    static void StepTalk(int32_t human);
    static int32_t Insight(int32_t human, int32_t listener);
    static void Listen(int32_t human);

    // Counter.cpp
    static bool GoAndAsk(int32_t human);
    static void StandAtCounter(int32_t human);
    static void WaitForPresident(int32_t human);

    // Visiting.cpp
    static void ChooseInterview(int32_t human);
};

} // namespace game
