#pragma once

#include <atomic>
#include <exception>

#include "game/view/MyFormBase.h"

namespace pelta {
class ResourceManager;
}

namespace game {

// The first screen. A thread loads the game while the window shows how far it is; then comes the title.
class BootForm : public MyFormBase {
public:
    BootForm() : MyFormBase(0) {}

    bool Init() override;
    bool Update() override;
    void Draw(pelta::Graphics& g) override;
    bool Finish() override;
    pelta::String ToString() const override { return pelta::Text(u"BootForm:", int32_t(state_.load())); }

private:
    enum State { Waiting, Loading, Loaded, Failed };

    void Run(); // the thread
    static void LoadSettings();
    void DrawText(pelta::Graphics& g) const;
    static void DrawProgress(pelta::Graphics& g);

    std::atomic<State> state_ = Waiting;
    std::atomic<bool> left_ = false; // it needn't go on
    std::exception_ptr error_;
    int32_t wait_ = 0;                                // updates since all was loaded
    std::shared_ptr<pelta::ResourceManager> resLoad_; // the pictures of this screen
};

} // namespace game
