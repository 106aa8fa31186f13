#pragma once

#include "game/view/SubForm.h"

namespace game {

// Asks whether the player wants to show a picture of the game to others, and takes it.
class ShareWindow : public SubForm {
public:
    // With a `type` other than 0 it is noted that the player did.
    static std::shared_ptr<ShareWindow> MakeShareWindow(int32_t type);

    bool Update() override;
    void Draw(pelta::Graphics& g) override;
    pelta::String ToString() const override { return u"SubForm:4"; }

private:
    int32_t type_ = 0;
};

} // namespace game
