#pragma once

#include "framework/app/IApplication.h"

namespace pelta {
class SoundBase;
}

namespace game {

// The game's application object.
class Main : public pelta::IApplication {
public:
    pelta::FormManagerBase* GetFormManager() override;

    // A fanfare silences the music for as long as it plays and some updates more.
    static void SetJingle(std::shared_ptr<pelta::SoundBase> sound, int32_t wait);

    // Tells the player that something went wrong, and takes all screens away.
    static void ShowError(const std::exception& error, pelta::StringView text = u"エラーが発生しました。");

protected:
    void OnAwake() override;
    void OnCreate() override;
    void OnUpdate() override;
    void OnDraw() override;
    void OnDestroy() override;

private:
    static void UpdateJingle();

    static inline std::shared_ptr<pelta::SoundBase> jingle_;
    static inline int32_t jingleWait_ = 0;
};

} // namespace game
