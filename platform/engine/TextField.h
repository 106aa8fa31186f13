#pragma once

#include <memory>
#include <string>

#include "platform/engine/Gui.h"

union SDL_Event;
struct SDL_Keysym;

namespace platform {

// A line of text that is edited: with a caret, a selection, the clipboard, and what an input method composes.
// At first all of it is selected, so that the first letter takes the place of what is offered.
class TextField {
public:
    enum class Kind { Text, Number, Password };
    explicit TextField(std::u16string text = {}, int maxLength = 0, Kind kind = Kind::Text);

    const std::u16string& Text() const { return text_; }
    void SetText(std::u16string text);
    // While a text is being composed, the keys are the input method's.
    bool IsComposing() const { return !composing_.empty(); }
    // Takes what is being composed as it's seen. A field that loses the focus does so by itself.
    void EndComposing();

    // The text moves so that the caret, if it is wanted, is seen.
    void Draw(const Area& area, const GuiStyle& style, const Color& accent, const Color& chosen, bool caret);
    // Puts the caret where a finger points, or selects up to there. In pixels from the left of the window.
    void Point(float x, bool selecting);

    // Answer whether the event was for the text.
    bool Take(const SDL_Event& event);
    bool TakeKey(const SDL_Keysym& key);

    // The field that is typed into while the application's frames go on; without one, nothing is. It shares
    // the keys with the application, but for those that it needs.
    static void SetFocus(std::shared_ptr<TextField> field);
    static TextField* Focus();

private:
    std::u16string Shown() const;
    size_t Selected() const;
    size_t Before(size_t at) const;
    size_t After(size_t at) const;
    void MoveTo(size_t place, bool selecting);
    void Insert(std::u16string_view added);

    Kind kind_;
    size_t maxLength_;
    std::u16string text_, composing_;
    size_t caret_ = 0, mark_ = 0; // what lies between them is selected
    bool command_ = false;        // the last key was pressed with Control, so it types nothing
    float shift_ = 0;
    int blink_ = 0;
    Area area_; // as it was drawn last
    GuiStyle style_;
};

} // namespace platform
