/*
 * Sets up the state of an office by hand and lets tests move its people on tick by tick. The
 * constructor furnishes nine seats, moves in, and then hires one person for each seat that the
 * office has. The state is static and shared, so a second Office overwrites the first.
 */
#pragma once

#include "game/office/Layout.h"
#include "game/office/People.h"
#include "game/sim/Chance.h"
#include "game/sim/Development.h"
#include "game/state/GameState.h"

namespace game {

// A furnished office with somebody at every desk, and a tick of it without the rest of the game.
struct Office : People, GameState {
    explicit Office(int32_t grade) {
        Chance::Rnd.SetSeed(1);
        KikakuEventTime[9] = -1;
        ZisyaSyain.Fill(-1);
        DeskSyain.Fill(-1);
        JobTypeParaPer[0].Fill(100);
        for (int32_t seat = 0; seat < 9; ++seat) {
            for (auto* rows : {&ChairMainObjec, &ChairSubObjec, &DeskObjec, &PCObjec}) {
                (*rows)[seat] = Layout::AddObjec(OBJ_TYPE_CHAIR, 0, 0, 0, 0, 0, 0, 0);
                ObjecPoint[(*rows)[seat]] = -1;
            }
        }
        KaishaOffice = grade;
        Layout::CallHikkosi(grade);
        // KaishaZisyaMax is read only after KaishaOffice is set and the move is made.
        for (int32_t seat = 0; seat < KaishaZisyaMax; ++seat) {
            Hire(seat);
        }
    }

    // Row 0 is the president.
    static void Hire(int32_t syain) {
        SyainPoint[syain] = syain;
        SyainTaikyu[syain] = 80;
        SyainSpeed[syain] = 30;
        // Row 0 gets 10 throughout, row 1 gets 30, row 2 gets 50.
        SyainPara[syain].Fill(10 + 20 * syain);
        BringIn(syain);
        // ZisyaIndex is read after BringIn, and both directions, person to desk and desk to
        // person, must agree.
        SyainMyDesk[syain] = ZisyaIndex;
        DeskSyain[ZisyaIndex] = syain;
    }

    // The person of a visitor, who isn't in the office yet.
    static int32_t AddVisitor(int32_t place, int32_t syain) {
        BringIn(syain, Staffer::Visitor);
        SyainMyDesk[syain] = Counter;
        VisitorHuman[place] = HumanIndex;
        HumanVisitor[HumanIndex] = place;
        HumanNowPoint[HumanIndex] = Outside;
        HumanGoalPoint[HumanIndex] = Counter;
        return HumanIndex;
    }

    static void Tick() {
        Development::StepDevelopment();
        StepPeople();
    }

    static void Ticks(int32_t count) {
        for (; count > 0; --count) {
            Tick();
        }
    }

    static bool Sits(int32_t human) {
        // Points 0 to 8 are the nine seats; negative ones such as Outside don't count.
        return HumanEnabled[human] == 1 && HumanStop[human] == 1 && HumanNowPoint[human] >= 0 &&
               HumanNowPoint[human] <= 8;
    }
    static bool SitsAtOwnDesk(int32_t human) {
        return Sits(human) && HumanNowPoint[human] == SyainMyDesk[HumanSyain[human]];
    }
};

} // namespace game
