#pragma once

#include <atomic>

#include "game/app/MyFormBase.h"

namespace pelta {
class ResourceManager;
}

namespace game {

// "通信中": a box over the screen that waits for a server. Screens draw it over themselves, or push it until
// a worker asks it to close.
class ConnectForm : public MyFormBase {
public:
    static constexpr int32_t FORMID_CONNECT = 902;

    ConnectForm();

    bool Init() override;
    bool Update() override;
    void Draw(pelta::Graphics& g) override;

    static void DrawConnect(pelta::Graphics& g); // over the caller's own screen
    static void Close() { close_ = true; }       // from any thread, also before it has opened

private:
    static inline int32_t frame_ = 0;
    static inline std::atomic<bool> close_ = false;
};

} // namespace game
