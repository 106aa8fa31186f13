#pragma once

#include "game/view/MyFormBase.h"

namespace game {

// Lets the player choose another language from a list over the screen, and ends with it. Where the device's
// own list offers that, packs can be loaded from the web, and translators get the game's texts.
class LanguageForm : public MyFormBase {
public:
    using OnChange = std::function<void()>;

    // `onChange`, if given, is called when there is another language. With the address of a pack that
    // couldn't be loaded, the player can correct it.
    explicit LanguageForm(OnChange onChange, std::optional<pelta::String> wrongAddress = std::nullopt);
    // The button that opens the list, in the view's corner that the anchor names. Where the language can't be
    // changed there is none.
    static void DrawButton(pelta::Graphics& g, int32_t anchor, const OnChange& onChange);
    // The button at a place of the view.
    static void DrawButton(pelta::Graphics& g, int32_t x, int32_t y, const OnChange& onChange);

    bool Update() override;
    bool CheckMainWindow() const override { return false; }
    bool IsShowLowerForm() const override { return true; }

private:
    void Open();
    void Answer(int32_t answer, const pelta::String& argument);
    void Choose(int32_t row);
    void LoadPack(const pelta::String& address);
    static void MakeTemplate(bool japanese);

    std::vector<pelta::LanguagePackEntry> languages_;
    bool start_ = false; // the list was opened
    OnChange onChange_;
    std::optional<pelta::String> wrongAddress_;
};

} // namespace game
