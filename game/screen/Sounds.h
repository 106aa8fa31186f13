#pragma once

#include <cstdint>

namespace game {

// The game's sounds by number.
struct Sounds {
    // Kind 0 plays music, -1 for the office's own; kind 1 an effect. Effects 1 and 2 are jingles, for which
    // the music is silent.
    static void SoundPlay(int32_t kind, int32_t number);
};

} // namespace game
