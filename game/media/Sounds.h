#pragma once

#include <cstdint>
#include <memory>

namespace pelta {
class SoundBase;
}

namespace game {

// The game's sounds, by their numbers in the package.
struct Sounds {
    enum Kind : int32_t { Music, Effect };
    enum Tune : int32_t { OfficeTune = -1, TitleTune = 3, StageTune, ExpoTune, SoloWorkTune };
    // For news the music is silent.
    enum EffectNumber : int32_t {
        Good,
        GoodNews,
        BadNews,
        Tick,
        Dull,
        Back,
        Fail,
        Power,
        Training,
        Coins,
        LevelUp
    };
    // With a mode of 1, the music is silent for any effect.
    static void SoundPlay(int32_t kind, int32_t number, int32_t mode = 0);
    static void PlaySe(int32_t effect); // the music goes on, even for news

    // A fanfare silences the music for as long as it plays and some updates more.
    static void SetJingle(std::shared_ptr<pelta::SoundBase> sound, int32_t wait);
    static const std::shared_ptr<pelta::SoundBase>& GetJingle() { return jingle_; } // none: there is music
    static void UpdateJingle();

private:
    static inline std::shared_ptr<pelta::SoundBase> jingle_;
    static inline int32_t jingleWait_ = 0;
};

} // namespace game
