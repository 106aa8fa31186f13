/*
 * Keeps one copy of the counters that a project's start changes, and writes it back on request.
 */
#include "game/sim/ProjectUndo.h"

#include <optional>
#include <tuple>

#include "game/state/ConsoleState.h"
#include "game/state/GenreState.h"
#include "game/state/ProjectState.h"
#include "game/state/StaffState.h"

namespace game {

namespace {

// Saving and restoring share this list of references, so a field added here is covered by both.
auto Counted() {
    return std::tie(GenreState::ZyanruLevel, GenreState::ZyanruHaveHoukou, GenreState::NaiyoLevel,
                    GenreState::NaiyoHaveHoukou, ConsoleState::HardDevelop, StaffState::ZisyaYoyakuHonou,
                    ProjectState::KikakuDevSyain);
}

// Turns the references into values; otherwise the copy would change along with the counters.
template <class... Fields> std::tuple<Fields...> Copy(const std::tuple<Fields&...>& fields) {
    return fields;
}

std::optional<decltype(Copy(Counted()))> before;

} // namespace

void ProjectUndo::Remember() {
    before = Copy(Counted());
}

void ProjectUndo::PutBack() {
    if (before) {
        Counted() = *before;
        before.reset();
    }
}

} // namespace game
