#pragma once

#include <memory>

#include "framework/core/Text.h"

namespace pelta {
class Graphics;
class Image;
class ResourceManager;
class SoundBase;
} // namespace pelta

namespace game {

// The packaged pictures and sounds. The first screen loads them, in this order.
struct Resources {
    using Set = std::shared_ptr<pelta::ResourceManager>;

    static inline constinit Set resCom_{};  // what all of this maker's games have: pictures and animations
    static inline constinit Set resGame_{}; // the sheets that the game is drawn from, found by their names
    static inline constinit Set resSound_{};

    static constexpr int32_t IMG_SKY = 1; // in resCom_, behind all screens
    static constexpr int32_t BgmMax = 7;  // the first sounds are music

    static void LoadCom();
    static void LoadGame();
    static void LoadSound(); // only the list: a sound is decoded when it is first played

    // What a screen of its own brings, once in a run. Without its pictures it can be used all the same.
    static void LoadOnce(Set& set, pelta::StringView archive);
    static void DrawSeb(const Set& set, pelta::Graphics& g, int32_t seb, int32_t x, int32_t y, int32_t frame);

    // None, and a line in the log, without a picture of that file name.
    static std::shared_ptr<pelta::Image> GetImage(pelta::StringView file);
    static std::shared_ptr<pelta::SoundBase> GetSound(int32_t number); // none without such a sound
};

} // namespace game
