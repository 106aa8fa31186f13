#pragma once

#include "game/app/MyFormBase.h"

namespace game {

// Lets the player choose another language from a list over the screen, and ends with it.
class LanguageForm : public MyFormBase {
public:
    using OnChange = std::function<void()>;

    // `onChange` is called when there is another language.
    explicit LanguageForm(OnChange onChange);
    // The button that opens it, in the view's corner that the anchor names. Where the language can't be
    // changed there is none.
    static void DrawButton(pelta::Graphics& g, int32_t anchor, const OnChange& onChange);

    bool Update() override;
    bool CheckMainWindow() const override { return false; }
    bool IsShowLowerForm() const override { return true; }

private:
    void Open();
    void Choose(int32_t row);

    std::vector<pelta::LanguagePackEntry> languages_;
    bool start_ = false; // the list was opened
    OnChange onChange_;
};

} // namespace game
