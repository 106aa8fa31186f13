#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "framework/app/Keypad.h"
#include "framework/core/Text.h"
#include "platform/engine/Application.h"
#include "platform/engine/Gui.h"

namespace platform {
class TextField;
}

namespace pelta {

// How the application's own dialog looks; see IApplication::InitGUI.
struct GuiStyles {
    platform::GuiStyle Input, Button, Label, Message;
};

// The application's own dialog, for devices that have none (Config::GUI_INPUTPANEL): a text to be entered, or
// a message with buttons. It lies over everything else and has the keys and touches for itself. One is open
// at a time; another one takes its place. UI thread only.
class GuiDialog {
public:
    static constexpr int32_t GUI_MODE_NONE = 0, GUI_MODE_INPUT = 1, GUI_MODE_DIALOG = 2;

    ~GuiDialog();

    void StartGUI_Input(StringView title, StringView text, StringView positive, StringView negative);
    // The types and results are those of ui::Dialog. Captions are joined by ","; of any other type, a
    // button's result is its number.
    void StartGUI_Dialog(int32_t type, StringView title, StringView msg,
                         const std::optional<String>& cmds = std::nullopt);

    // A text is accepted with 1 and refused with 2.
    void EndGUI_InputOK() { End(1); }
    void EndGUI_InputCancel() { End(2); }
    void EndGUI_DialogButton(int32_t result) { End(result); }
    // What the back key does: it refuses, where the dialog can be refused.
    void CancelGUI_Dialog();

    int32_t GuiMode() const { return guiMode_; }
    // Reads the keys. Answers whether the dialog has just been closed.
    bool UpdateGUI();
    bool IsEndGUI() { return guiMode_ == GUI_MODE_NONE || UpdateGUI(); }
    String GetGUI_InputText() const;
    int32_t GetGUI_Result() const { return guiResult_; }

    void DrawGUI();
    void TouchGUI(const platform::GuiEvent& event);
    const std::shared_ptr<Keypad>& GetKeypad() const { return keypad_; } // while it is open

private:
    struct Button {
        String Text;
        int32_t Result;
        platform::Area Place = {};
    };

    void Start(int32_t mode, StringView title);
    void End(int32_t result);
    void Select(int32_t select);
    Button* SelectedButton();
    void Press();
    bool MoveSelection();
    void DrawBox(float width, float height);
    void DrawInputField(const platform::Area& box);
    void DrawDialog(const platform::Area& box);
    void DrawButtons(const platform::Area& row, float width);
    void DrawLabel(const platform::Area& area, StringView text, platform::GuiStyle style) const;
    void Scroll(float pixels);

    int32_t guiMode_ = GUI_MODE_NONE;
    int32_t guiSelect_ = 0; // the button; of a text's, 0 is the text and the buttons follow
    int32_t guiResult_ = 0;
    String inputTitle_, message_;
    std::vector<Button> buttons_;
    std::optional<int32_t> backResult_;
    std::shared_ptr<platform::TextField> field_;
    std::shared_ptr<Keypad> keypad_ = std::make_shared<Keypad>();

    float scale_ = 1;
    GuiStyles styles_;
    platform::Area fieldPlace_{}, messagePlace_{};
    float scroll_ = 0, messageHeight_ = 0;
    // A finger, from where it went down to where it goes up.
    enum class Held { Nothing, Text, Message, Button } held_ = Held::Nothing;
    float lastY_ = 0;
};

} // namespace pelta
