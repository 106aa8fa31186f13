#pragma once

#include "game/view/MyFormBase.h"

namespace game {

class SupportTransfer;

// Sends saves to the maker's support, for players who were asked to. It opens when "#" is held as an error
// ends the game, or when the title's button to the maker's site is held; it also works where nothing could be
// loaded. Developers get saves from there.
class SpForm : public MyFormBase {
public:
    SpForm();
    explicit SpForm(const std::exception& error); // whose text can be read

    static void Thank();        // the player, for what was sent
    static void ForgetErrors(); // once the support has them

    bool Init() override;
    bool Update() override;
    void Draw(pelta::Graphics& g) override;
    pelta::String ToString() const override { return pelta::Text(u"SpForm:", int32_t(transfer_ != nullptr)); }

private:
    static constexpr int32_t ShowError = -3, Receive = -4; // what else there is beside SupportData
    struct Row {
        int32_t What;
        pelta::String Caption;
        int32_t Size = 0; // in bytes; -1: it has none
        bool IsSave() const { return What >= 0; }
        bool IsEmpty() const { return IsSave() && Size < 0; }
    };

    void AddSave(int32_t save, pelta::StringView caption);
    void Answer(bool yes);
    void Choose();
    void Ask(const Row& row);
    void End();
    bool Install(); // what has come

    void DrawRows(pelta::Graphics& g, const Edges& box) const;
    static void DrawSave(pelta::Graphics& g, const Row& row, const Edges& box, int32_t y);
    void DrawProgress(pelta::Graphics& g, const Edges& box) const;

    pelta::String text_; // of the error, or nothing
    std::vector<Row> rows_;
    std::shared_ptr<SupportTransfer> transfer_; // none: the player is choosing
};

} // namespace game
