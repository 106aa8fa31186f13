#pragma once

#include "framework/text/TextLayout.h"
#include "game/view/MyFormBase.h"

namespace pelta {
class LineupData;
class ResourceManager;
} // namespace pelta

namespace game {

// Recommends another of the maker's games at a start: a banner that opens by and by, then leads to the game's
// page in the store. There has to be one that can be shown.
class LineupForm : public MyFormBase {
public:
    static constexpr int32_t FORMID_LINEUP = 903;

    LineupForm();

    bool Init() override;
    bool Update() override;
    void Draw(pelta::Graphics& g) override;
    bool Finish() override;
    bool CheckMainWindow() const override { return false; }
    pelta::String ToString() const override { return u"LineupForm:0"; }

private:
    void LayOut();
    void DrawBanner(pelta::Graphics& g, int32_t x, int32_t y);
    void DrawCloseButton(pelta::Graphics& g, int32_t x, int32_t y) const;

    // The rows of these games come first, the way to the title last.
    std::vector<std::shared_ptr<pelta::LineupData>> linups_;
    std::shared_ptr<pelta::ResourceManager> resLineupLayout_;
    pelta::TextLayout lay_;
    std::vector<int32_t> clip_; // how far the description opens, step by step; none before it is laid out
    bool push_ = false;         // it is open, and the player can choose
};

} // namespace game
