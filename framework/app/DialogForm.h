#pragma once

#include <functional>
#include <vector>

#include "framework/app/LibraryFormBase.h"
#include "framework/text/TextLayout.h"

namespace pelta {

// A dialog as a screen of the game: a window with a title, a message and buttons, over whatever is there. See
// ui::Dialog for the types and answers; of any other type, a button's answer is its number. A single button
// can be pressed anywhere.
class DialogForm : public LibraryFormBase {
public:
    using OnFinishMethod = std::function<void(int32_t answer)>;
    struct Button {
        String Text;
        int32_t Answer;
    };

    DialogForm(int32_t type, StringView title, StringView message, const std::vector<String>& buttons,
               bool vertical, OnFinishMethod onFinish);
    // Shows a dialog on top of the application's screens.
    static void Start(int32_t type, StringView title, StringView message, const std::vector<String>& buttons,
                      OnFinishMethod onFinish);

    // With a line space of -1, the lines stand the wider apart the fewer the message has.
    void ResizeWindow(int32_t windowW, int32_t windowH, int32_t lineSpace = -1);
    void SetDrawBG(bool draw) { bgDraw_ = draw; } // darkens the screen behind it
    // Answers with the selected button, or with -1.
    void Decide();
    void Back() { End(-1); }

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    bool Finish() override;
    bool CheckMainWindow() const override { return false; }
    bool IsShowLowerForm() const override { return true; }
    bool ProcessBackKey() override;

private:
    int32_t FrameHeight() const; // of all but the message
    void End(int32_t answer);
    void MoveSelection();
    void RemoveSaves();
    void SetMessage(StringView message);
    void DrawButtons(Graphics& g, float x, float y);

    String title_, message_;
    TextLayout textLay_;
    std::vector<Button> buttons_;
    bool cmdsVertical_;
    bool bgDraw_ = true;
    int32_t buttonWidth_;
    int32_t windowWidth_ = 0, windowHeight_ = 0;
    bool end_ = false;
    int32_t removeCount_ = 0;
    OnFinishMethod onFinish_;
};

} // namespace pelta
