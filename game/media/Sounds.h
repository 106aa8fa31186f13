#pragma once

#include <cstdint>
#include <memory>

namespace pelta {
class SoundBase;
}

namespace game {

// The game's sounds by number.
struct Sounds {
    // Kind 0 plays music, -1 for the office's own; kind 1 an effect. Effects 1 and 2 are jingles, for which
    // the music is silent.
    static void SoundPlay(int32_t kind, int32_t number);

    // A fanfare silences the music for as long as it plays and some updates more.
    static void SetJingle(std::shared_ptr<pelta::SoundBase> sound, int32_t wait);
    static void UpdateJingle();

private:
    static inline std::shared_ptr<pelta::SoundBase> jingle_;
    static inline int32_t jingleWait_ = 0;
};

} // namespace game
