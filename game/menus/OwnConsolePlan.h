#pragma once

#include "game/menus/PagedList.h"
#include "game/state/CompanyState.h"
#include "game/state/ConsoleState.h"
#include "game/state/ProjectState.h"
#include "game/state/ScreenNumber.h"

namespace game {

// The plan of a console of the company's own: its processor, medium and form. The best parts take several
// hardware engineers.
struct OwnConsolePlan : PagedList, CompanyState, ConsoleState, ProjectState {
    static void Draw(pelta::Graphics& g);
    static void Key();

    // The lists of parts.
    static void DrawHead(pelta::Graphics& g);
    static void DrawPart(pelta::Graphics& g, int32_t part, int32_t y);
    static void ChoosePart(int32_t part);
    static void BackFromParts();

    // The rows of all that shows a console's parts.
    struct Part {
        pelta::StringView Caption;
        const Texts<6>& Names;
        const Ints<6>& Prices;
        int32_t Count;
        int32_t& Chosen;
        int32_t Best, Engineers; // that are needed for the best one, -1 for none such

        const pelta::String& Name() const { return Names[Chosen]; }
    };
    static constexpr int32_t Parts = 3;
    static Part Get(int32_t row);

private:
    static constexpr int32_t Number = ScreenNumber::OwnConsolePlan;
    static int32_t Price();
    static void ListParts(int32_t row);
    static void Start();
};

} // namespace game
