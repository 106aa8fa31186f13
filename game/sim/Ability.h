#pragma once

#include "game/state/StaffState.h"

namespace game {

// Jobs, by their numbers in the catalogue.
struct Job {
    enum Number : int32_t { Programmer, Writer, Designer, Musician, Director, Producer, Engineer, Hacker };
};

// What somebody can do in a job.
struct Ability : StaffState {
    enum Kind : int32_t { Program, Scenario, Graphics, Sound };
    // An ability in a job, 1 to 999; with what a level would add, and a training.
    static int32_t ParaData(int32_t syain, int32_t para, int32_t jobType, int32_t plusLevel = 0,
                            int32_t plusEdu = 0);
    static int32_t ParaData(int32_t syain, int32_t para) {
        return ParaData(syain, para, SyainJobType[syain]);
    }
    // What somebody does for a game's fun, creativity, graphics or sound.
    static int32_t CallNouryoku(int32_t syain, int32_t para);

private:
    // What is added in the job that suits somebody.
    static int32_t MatchBonus(int32_t syain, int32_t para);
};

} // namespace game
