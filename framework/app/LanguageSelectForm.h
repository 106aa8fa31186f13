#pragma once

#include <functional>
#include <vector>

#include "framework/app/LibraryFormBase.h"

namespace pelta {

// A list of languages, each by its own name, over the screen that asks. It stands in two columns when there
// are many. Developers can have it write the pack files for translators, into the device's "Localize".
class LanguageSelectForm : public LibraryFormBase {
public:
    using OnSelectMethod = std::function<void(int32_t index)>;

    // `index` is the current language. Without a choice, the player went back.
    LanguageSelectForm(std::vector<String> languages, int32_t index, OnSelectMethod onSelect);

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    bool CheckMainWindow() const override { return false; }
    bool IsShowLowerForm() const override { return true; }

private:
    struct Window;

    Window Arrange(float screenWidth, float screenHeight) const;
    void MoveSelection();
    void CreateLangPack() const;
    void DrawLanguage(Graphics& g, const Window& window, int32_t number);
    static void DrawLanguageTitle(Graphics& g, StringView title, float x, float y, float width, float height,
                                  int32_t color);

    std::vector<String> langs_;
    int32_t index_;
    int32_t columns_;
    OnSelectMethod onSelect_;
};

} // namespace pelta
