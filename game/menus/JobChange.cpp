/*
 * Moves the person in SyainIndex to another job and previews how four abilities would change. Open
 * fills JobList with the jobs on offer and resets the scroll position. Draw and Key then work from
 * that list, and Choose turns the chosen row back into a job number. The list isn't refreshed
 * while the screen is up, so Open has to run first for the person shown.
 */
#include "game/menus/JobChange.h"

#include <algorithm>

#include "framework/graphics/Graphics.h"
#include "framework/text/Language.h"
#include "game/menus/StaffChoice.h"
#include "game/menus/StaffPaint.h"
#include "game/sim/Ability.h"
#include "game/sim/Talk.h"
#include "game/state/ScreenNumber.h"

namespace game {

using namespace pelta;
using Look = StaffPaint;

void JobChange::Open() {
    JobListMax = 0;
    for (int32_t job = 0; job < JobTypeMax; ++job) {
        // The present job is left out, so the list can end up empty. The drawing and Choose
        // compare with JobListMax before they read an entry.
        if (job != SyainJobType[SyainIndex] && IsOpen(job)) {
            JobList[JobListMax++] = job;
        }
    }
    FormY = StatusY = 0;
    ModeForm = ScreenNumber::JobChange;
}

// The higher jobs ask for mastery in others.
bool JobChange::IsOpen(int32_t job) {
    const auto masters = [](std::initializer_list<int32_t> jobs) {
        return std::ranges::all_of(jobs, [](int32_t each) { return SyainJobLevel[SyainIndex][each] == 5; });
    };
    // The numbers in braces are jobs that must stand at level 5. A job with 6 points opens once
    // jobs 4 and 5 are both there. Up to 3 points nothing is asked, and above 7 a job stays
    // closed.
    switch (JobTypePoint[job]) {
    case 4:
        return masters({0, 1});
    case 5:
        return masters({2, 3});
    case 6:
        return masters({4, 5});
    case 7:
        return masters({4, 5, 6});
    default:
        return JobTypePoint[job] <= 3;
    }
}

void JobChange::Draw(Graphics& g) {
    const int32_t job = SyainJobType[SyainIndex];
    Look::DrawWindow(g, 220, 170, 11, Language::LT(u"<0>さん 転職", SyainName[SyainIndex]));
    Look::Line(g, Ink::Text, Talk::Say(u"<0> Lv.<1>から", JobTypeName[job], SyainJobLevel[SyainIndex][job]),
               120, 82, Paint::CentredAt);
    DrawAbilities(g);
    DrawJobs(g);
    Look::DrawPerson(g, SyainIndex, Look::Standing(), 202, 180);
    Look::DrawBalloon(g, 167, 203, Word::Excited);
}

void JobChange::DrawAbilities(Graphics& g) {
    Look::DrawBox(g, 132, 101, 222, 178);
    Look::Line(g, Ink::Label, u"能力変化", 178, 100, Paint::CentredAt);
    for (int32_t ability = 0; ability < 4; ++ability) {
        const int32_t y = 108 + 16 * ability;
        const int32_t now = Ability::ParaData(SyainIndex, ability);
        Look::DrawAbility(g, ability, 142, y);
        Look::Line(g, Ink::Text, Text(now), 183, y + 14, Paint::EndsAt);
        if (Chosen() < JobListMax) {
            const int32_t then = Ability::ParaData(SyainIndex, ability, JobList[Chosen()]);
            Look::DrawString(g, Text(then), 215, y + 14, Paint::EndsAt);
            // Source columns of the arrow: 40 now and 46 then takes 147, a fall takes 156, no
            // change 165.
            const int32_t trend = then > now ? 147 : then < now ? 156 : 165;
            Look::DrawImage(g, Pictures::imgMain, 186, y + 3, trend, 0, 9, 11);
        }
    }
}

void JobChange::DrawJobs(Graphics& g) {
    // The colour lies beyond the positive range of int32_t, hence the cast.
    constexpr int32_t Top = 109, First = int32_t(0xFFFF3737);
    Look::Line(g, Ink::Label, u"転職職業", 27, 100);
    Look::DrawLevelHead(g, 95, 89);
    Look::DrawBox(g, 17, 101, 123, 211);
    DrawBar(g, 123, 102, JobListMax);
    const int32_t cursor = Top + RowHeight * StatusY;
    Look::Fill(g, Ink::Highlight, 27, cursor, 90, 14);
    for (int32_t row = 0; row < Shown; ++row) {
        const int32_t y = Top + RowHeight * row;
        AddRow(g, row, JobListMax, y, 90);
        if (FormY + row >= JobListMax) {
            continue;
        }
        const int32_t job = JobList[FormY + row], level = SyainJobLevel[SyainIndex][job];
        Look::Box(g, Look::Row, JobTypeName[job], 27, y + 1, 66, 12);
        // Level 0 is a job not yet taken up, since Choose lifts it to at least 1.
        if (level >= 1) {
            Look::DrawLevel(g, level, 96, y + 2);
        } else {
            Look::Line(g, First, u"初", 101, y + 13, Paint::CentredAt);
        }
    }
    Look::DrawHand(g, (Language::Japanese() ? 109 : 112) + KeyAnimeT / 3 % 2, cursor + 2);
}

void JobChange::Key() {
    switch (KeyFlag) {
    case GameKey::Up:
        return Move(-1, JobListMax);
    case GameKey::Down:
        return Move(1, JobListMax);
    case GameKey::Back: // the textbook stays
        FormY = StatusY = 0;
        ModeForm = StaffChoice::Number;
        return;
    case GameKey::Select:
        return Choose();
    }
}

void JobChange::Choose() {
    if (Chosen() >= JobListMax) {
        return;
    }
    const int32_t job = JobList[Chosen()];
    // The comparison counts as 1 or 0, so an item is used up only if its ItemHeruka is 1: of 3, 2
    // remain.
    ItemHave[ItemIndex] -= ItemHeruka[ItemIndex] == 1;
    SyainJobType[SyainIndex] = job;
    int32_t& level = SyainJobLevel[SyainIndex][job];
    // A new job starts at level 1, an earlier one keeps its level. LevelUp::Choose reads the row
    // at level - 1 and relies on this.
    level = std::max(level, 1);
    Talk::Answer(
        SyainIndex,
        Language::LT(u"ありがとうございました!!|今後は<0>として頑張っていきます!!", JobTypeName[job]), 0);
}

} // namespace game
