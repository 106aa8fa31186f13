#pragma once

#include "framework/core/Text.h"
#include "framework/core/Types.h"

namespace game {

// What the game's state is made of. The index of each table is checked.
template <size_t... N> using Ints = pelta::Table<int32_t, N...>;
template <size_t... N> using Texts = pelta::Table<pelta::String, N...>;

} // namespace game
