#pragma once

#include "framework/app/SurfaceBase.h"
#include "framework/core/JRandom.h"
#include "framework/core/JSystem.h"
#include "framework/core/Text.h"

namespace pelta {
class Image;
class JarInflater;
} // namespace pelta

namespace game {

// The strip at the bottom of the screen that is kept for ads. Until one has loaded, it shows the game's own
// banners, in turn for the first ten seconds at least. With ads off there is no such strip.
class GameBanner : public pelta::SurfaceBase {
public:
    void Draw(pelta::Graphics& g) override;
    void OnTouchEvent(const pelta::TouchEvent& event) override;
    bool IsGameSurface() const override { return false; }

private:
    static constexpr int32_t FRIEND = 0, AD_OFF = 1; // banners; all others open the maker's site

    bool Visible() const;
    bool StartAd() const;
    void Load();
    void Load(const pelta::JarInflater& jar);
    void Unload();

    const int64_t showBeginTime_ = pelta::JSystem::UptimeMillis();
    std::shared_ptr<pelta::Image> image_;
    int32_t current_ = -1;                    // the banner that shows; -1: none
    std::optional<int64_t> currentBeginTime_; // none: nothing was loaded yet
    pelta::JRandom random_;
    pelta::String friendBanner_; // what friends are invited with
};

} // namespace game
