#pragma once

#include "game/view/MyFormBase.h"

namespace game {

// Brings back what the player has bought, behind "通信中", and goes on with another screen. result_ says
// whether that went well: 1 or 0.
class RestoreForm : public MyFormBase {
public:
    static constexpr int32_t FORMID_RESTORE = 906;

    explicit RestoreForm(std::shared_ptr<FormBase> next = nullptr)
        : MyFormBase(FORMID_RESTORE), next_(std::move(next)) {}

    bool Init() override;
    bool Update() override;
    void Draw(pelta::Graphics& g) override;
    bool CheckMainWindow() const override { return false; }

private:
    const std::shared_ptr<FormBase> next_;
    pelta::String message_; // what came of it
};

} // namespace game
