#pragma once

#include "game/menus/PagedList.h"
#include "game/state/GenreState.h"
#include "game/state/ProjectState.h"

namespace game {

// What a game is to be about: its genre or its content, each with the company's know-how in it and with how
// well the two went together before.
struct GenreChoice : PagedList, GenreState, ProjectState {
    static void OpenGenres();
    static void OpenContents();

    static void DrawHead(pelta::Graphics& g);
    static void DrawEntry(pelta::Graphics& g, int32_t entry, int32_t y);
    static void Choose(int32_t entry);
    static void Back();

    static void DrawGenreIcon(pelta::Graphics& g, int32_t x, int32_t y);
    static void DrawContentIcon(pelta::Graphics& g, int32_t x, int32_t y);
    // "New" for a subject without know-how.
    static void DrawKnowHow(pelta::Graphics& g, int32_t level, int32_t x, int32_t y);

private:
    struct Subject;
    static bool IsGenre() { return FormPageNow == Genres; }
    static Subject Get(int32_t entry);
    static void DrawPairing(pelta::Graphics& g);
};

} // namespace game
