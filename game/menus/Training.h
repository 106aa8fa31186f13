#pragma once

#include "game/menus/StaffChoice.h"
#include "game/state/CompanyState.h"
#include "game/state/GenreState.h"
#include "game/state/GrowthState.h"
#include "game/state/ScreenNumber.h"

namespace game {

// Somebody is sent to a training: the choice of whom, the list of trainings, and how it went.
struct Training : TrainingPage, StaffChoice, CompanyState, GenreState, GrowthState {
    static void Offer(pelta::Graphics& g, int32_t syain);
    static void Choose();
    static void Master(); // developers give anybody high abilities

    static void Draw(pelta::Graphics& g);
    static void Key();
    static void Step();

private:
    static constexpr int32_t Number = ScreenNumber::Training, Rows = 6;

    static int32_t Entry() { return StatusY + Rows * FormX; }
    static int32_t Pages() { return (ListMax - 1) / Rows + 1; }
    static void DrawCourses(pelta::Graphics& g);
    static void DrawEffects(pelta::Graphics& g, int32_t course);
    static void DrawCourse(pelta::Graphics& g, int32_t course, int32_t y);
    static void DrawStaminaOf(pelta::Graphics& g);

    static void CoursesKey();
    static void BackToCards();
    static void ChooseCourse();
    static void Train();
    static void FindContent();
    static bool IsSuper();
    static int32_t GainOf(int32_t ability, bool jackpot);

    // The frames from which on things show.
    static constexpr int32_t Changes = 65, NewValues = 77, Summary = 87, Reaction = 99, Done = 109;
    static bool HasRisen();
    static void DrawResult(pelta::Graphics& g);
    static void DrawAbilities(pelta::Graphics& g);
    static void DrawSummary(pelta::Graphics& g);
    static int32_t Feeling(); // a word, -1 for none yet
    static void DrawTrainee(pelta::Graphics& g);
    static void EndTraining();
};

} // namespace game
