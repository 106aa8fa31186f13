/*
 * Draws message, list and text cards over the window and turns SDL events into answers.
 * Panels::Block runs a loop of its own until its card is done, while Panels::Show leaves the card
 * in `floating`, which then depends on calls to Panels::Take and Panels::Draw. Card does the
 * layout, the focus and the pressing; its subclasses supply the content and keep the answer. In
 * headless mode Answer takes the next queued answer instead of waiting for events. Toasts live
 * beside the panels and are drawn in both ways.
 */
#include "platform/engine/Dialogs.h"

#include <SDL2/SDL.h>

#include <bitset>
#include <deque>

#include "platform/engine/Clock.h"
#include "platform/engine/Display.h"
#include "platform/engine/Error.h"
#include "platform/engine/Headless.h"
#include "platform/engine/Input.h"
#include "platform/engine/InputQueue.h"
#include "platform/engine/Loop.h"
#include "platform/engine/Panel.h"
#include "platform/engine/Sound.h"
#include "platform/engine/TextField.h"
#include "platform/engine/Widgets.h"

namespace platform {
namespace {

// Taken from the front, one for each dialog or list, so they have to be queued in the order in
// which the cards come up.
std::deque<int> buttonAnswers;
// An empty optional presses the negative button; a string replaces the field's text and is
// accepted.
std::deque<std::optional<std::string>> textAnswers;
std::vector<std::string> shown;
bool headless = false;

struct Toast {
    std::u16string text;
    double begin;
    double seconds;
};
std::vector<Toast> toasts;
std::shared_ptr<Panel> floating;

std::string Describe(const std::string& title, const std::string& text,
                     const std::vector<std::string>& buttons) {
    std::string out = title + "\n" + text + "\n";
    for (const std::string& button : buttons) {
        out += "[" + button + "]";
    }
    return out;
}

// A mouse, a finger or a pen: where it is, in pixels, and what it did.
struct Pointer {
    enum class Did { Nothing, Down, Move, Up } did = Did::Nothing;
    float x = 0, y = 0;
};

// A panel lies in the window, whatever size the picture has.
Pointer PointerOf(const SDL_Event& event) {
    // SDL gives fingers as a fraction of the window, so 0.5 in a window 1200 wide is 600. The
    // mouse comes in window units and needs the scale instead.
    float width = float(Display::WindowWidth()), height = float(Display::WindowHeight());
    float scale = Display::PixelsPerUnit(Display::WindowWidth());
    switch (event.type) {
    case SDL_MOUSEBUTTONDOWN:
        return {Pointer::Did::Down, float(event.button.x) * scale, float(event.button.y) * scale};
    case SDL_MOUSEBUTTONUP:
        return {Pointer::Did::Up, float(event.button.x) * scale, float(event.button.y) * scale};
    case SDL_MOUSEMOTION:
        return {Pointer::Did::Move, float(event.motion.x) * scale, float(event.motion.y) * scale};
    case SDL_FINGERDOWN:
        return {Pointer::Did::Down, event.tfinger.x * width, event.tfinger.y * height};
    case SDL_FINGERUP:
        return {Pointer::Did::Up, event.tfinger.x * width, event.tfinger.y * height};
    case SDL_FINGERMOTION:
        return {Pointer::Did::Move, event.tfinger.x * width, event.tfinger.y * height};
    default:
        return {};
    }
}

// The key that a controller's button stands for.
SDL_Keysym KeyOf(const SDL_ControllerButtonEvent& button) {
    // A button without a counterpart leaves sym at 0, which is SDLK_UNKNOWN and matches none of
    // the keys that Card::TakeKey looks for.
    SDL_Keysym key{};
    switch (button.button) {
    case SDL_CONTROLLER_BUTTON_A:
        key.sym = SDLK_RETURN;
        break;
    case SDL_CONTROLLER_BUTTON_B:
        key.sym = SDLK_ESCAPE;
        break;
    case SDL_CONTROLLER_BUTTON_DPAD_UP:
        key.sym = SDLK_UP;
        break;
    case SDL_CONTROLLER_BUTTON_DPAD_DOWN:
        key.sym = SDLK_DOWN;
        break;
    case SDL_CONTROLLER_BUTTON_DPAD_LEFT:
        key.sym = SDLK_LEFT;
        break;
    case SDL_CONTROLLER_BUTTON_DPAD_RIGHT:
        key.sym = SDLK_RIGHT;
        break;
    }
    return key;
}

// The left stick does what the cross does, once for each push. What is pushed when the panel comes up was
// meant for the application.
class LeftStick {
public:
    SDL_Keysym Take(const SDL_ControllerAxisEvent& event) {
        constexpr SDL_Keycode Keys[2][2] = {{SDLK_LEFT, SDLK_RIGHT}, {SDLK_UP, SDLK_DOWN}};
        SDL_Keysym key{};
        if (event.axis < pushed_.size()) {
            // A value of 20000 is a push of 0.61 and so side 1. The exchange stores the new side
            // and hands back the former one, so a stick that stays pushed gives no second key.
            const int to = Side(float(event.value) / 32768), from = std::exchange(pushed_[event.axis], to);
            // The other axis has to be at rest: a diagonal push gives just the direction that
            // passed the half first.
            if (to != 0 && to != from && pushed_[1 - event.axis] == 0) {
                key.sym = Keys[event.axis][to > 0];
            }
        }
        return key;
    }

private:
    static int Side(float push) { return push < -0.5f ? -1 : push > 0.5f ? 1 : 0; }

    std::array<int, 2> pushed_{Side(Input::GetAxis(0)), Side(Input::GetAxis(1))};
};

// A card in the middle of the window with a title, room for a content, and a row of buttons.
class Card : public Panel {
public:
    // The layout is made anew for each picture, so a changed window needs no special care. Pointer
    // events in between are measured against the places of the last picture.
    void Draw() override {
        float s = Widgets::Scale();
        Layout();
        Widgets::Shade();
        Widgets::Round({card_.x, card_.y + 3 * s, card_.width, card_.height + 2 * s}, 14 * s,
                       {0, 0, 0, 0.25f});
        Widgets::Round(card_, 14 * s, Widgets::Paper);
        if (!title_.empty()) {
            Gui::Label({card_.x + Edge * s, card_.y + Edge * s, card_.width, 0}, title_,
                       Widgets::Style(16, Widgets::Ink, true));
        }
        DrawContent(content_);
        for (size_t i = 0; i < buttons_.size(); i++) {
            Widgets::Button(places_[i], buttons_[i], int(i) == focus_, int(i) == pressed_);
        }
    }

    // Before the first Draw there are no places, so pointers are ignored. Just the Down is held
    // back while the card is unread: an Up without its Down finds pressed_ at -1 and presses no
    // button.
    void Take(const SDL_Event& event) override {
        if (event.type == SDL_KEYDOWN) {
            TakeKey(event.key.keysym);
        } else if (event.type == SDL_CONTROLLERBUTTONDOWN) {
            TakeKey(KeyOf(event.cbutton));
        } else if (event.type == SDL_CONTROLLERAXISMOTION) {
            TakeKey(stick_.Take(event.caxis));
        } else if (event.type == SDL_MOUSEWHEEL) {
            Scroll(-event.wheel.preciseY * 40 * Widgets::Scale());
        } else if (Pointer pointer = PointerOf(event);
                   pointer.did != Pointer::Did::Nothing && !places_.empty() &&
                   (pointer.did != Pointer::Did::Down || !IsUnread())) {
            TakePointer(pointer);
        }
    }

protected:
    static constexpr float Edge = 18;

    // The content's height in pixels for a card of this inner width.
    virtual float Measure(float width) = 0;
    virtual void DrawContent(const Area& area) = 0;
    // Gets an index into buttons_. The subclasses here keep the answer and set done_, which ends
    // the loop in Panels::Block.
    virtual void Press(int button) = 0;
    virtual void Back() {}
    virtual void ContentPointer(const Pointer& pointer) {}
    // True means that the key is used up and the buttons don't get it.
    virtual bool ContentKey(const SDL_Keysym& key) { return false; }

    void Scroll(float pixels) {
        // Content of 500 pixels in a room of 300 scrolls from 0 to 200. Content that fits stays at
        // 0.
        scroll_ = std::clamp(scroll_ + pixels, 0.0f, std::max(0.0f, needed_ - content_.height));
    }

    std::u16string title_;
    std::vector<std::u16string> buttons_;
    int focus_ = 0;
    bool needsReading_ = true; // a touch before that would be a mistake
    float scroll_ = 0;
    Area content_;

private:
    // The second half of a double click mustn't answer what the first one has opened.
    bool IsUnread() const {
        constexpr double TimeToRead = 0.5;
        return needsReading_ && Clock::Seconds() - begin_ < TimeToRead;
    }

    // The content gets the height it asks for until the card would outgrow the window; then the
    // content's room shrinks and the rest is reached by scrolling. Title and buttons keep their
    // size.
    void Layout() {
        float s = Widgets::Scale(), windowWidth = float(Display::Width()),
              windowHeight = float(Display::Height());
        // At scale 1 a window 800 wide gives a card of 330 with 294 inside; one 300 wide gives 276
        // with 240 inside.
        float width = std::min(windowWidth - 24 * s, 330 * s), inner = width - 2 * Edge * s;
        float top = Edge * s + (title_.empty() ? 0 : 28 * s), rowHeight = 36 * s, gap = 8 * s;
        bool stacked = NeedsStack(inner, gap);
        float rows = buttons_.empty() ? 0 : stacked ? float(buttons_.size()) : 1;
        // At scale 1 a single row takes 36 + 8 + 18 = 62 pixels, three stacked buttons 3 * 44 + 18
        // = 150.
        float below = rows * (rowHeight + gap) + Edge * s;
        needed_ = Measure(inner);
        float height = std::min(top + needed_ + below + 4 * s, windowHeight - 16 * s);
        card_ = {std::floor((windowWidth - width) / 2), std::floor((windowHeight - height) / 2), width,
                 height};
        // Takes away what was added for the height, so an uncapped card gives back just needed_.
        // The lower limit matters in a very low window, where the difference would be negative.
        content_ = {card_.x + Edge * s, card_.y + top, inner, std::max(0.0f, height - top - below - 4 * s)};
        // Moves nothing by itself, but clamps scroll_ again: the text may have been wrapped anew
        // or the room may have grown since the last picture.
        Scroll(0);
        places_.clear();
        float count = float(buttons_.size()),
              y = card_.y + height - Edge * s - (stacked ? rows * (rowHeight + gap) - gap : rowHeight);
        // Two buttons side by side in 294 pixels get (294 - 8) / 2 = 143 each. Without buttons the
        // divisor stays 1.
        float each = stacked ? inner : (inner - gap * (count - 1)) / std::max(1.0f, count);
        for (size_t i = 0; i < buttons_.size(); i++) {
            float at = float(i);
            places_.push_back(stacked ? Area{content_.x, y + at * (rowHeight + gap), each, rowHeight}
                                      : Area{content_.x + at * (each + gap), y, each, rowHeight});
        }
    }

    // One caption too wide for its column stacks all the buttons: with columns of 143 at scale 1,
    // that is a caption over 135. Without buttons the column's width means nothing, but any_of
    // over nothing answers false.
    bool NeedsStack(float inner, float gap) const {
        float each = (inner - gap * float(buttons_.size() - 1)) / float(std::max<size_t>(1, buttons_.size()));
        return std::any_of(buttons_.begin(), buttons_.end(), [&](const std::u16string& caption) {
            return Gui::CalcSize(caption, Widgets::Style(14, {})).width > each - 8 * Widgets::Scale();
        });
    }

    // The order matters. Escape leaves the card whatever the content is, while Backspace and the
    // arrows are offered to the content first, which may need them for its text or its rows.
    void TakeKey(const SDL_Keysym& key) {
        int count = int(buttons_.size());
        if (key.sym == SDLK_ESCAPE || key.sym == SDLK_AC_BACK) {
            Back();
        } else if (ContentKey(key)) {
            return;
        } else if (key.sym == SDLK_BACKSPACE) { // as in the application
            Back();
        } else if (count > 0 && (key.sym == SDLK_TAB || key.sym == SDLK_RIGHT || key.sym == SDLK_DOWN ||
                                 key.sym == SDLK_LEFT || key.sym == SDLK_UP)) {
            bool backward =
                key.sym == SDLK_LEFT || key.sym == SDLK_UP || (key.sym == SDLK_TAB && (key.mod & KMOD_SHIFT));
            // Going back adds count - 1 rather than taking 1 away, so the remainder is never
            // negative: of three buttons, 0 goes to (0 + 2) % 3 = 2.
            focus_ = (focus_ + (backward ? count - 1 : 1)) % count;
        } else if (count > 0 &&
                   (key.sym == SDLK_RETURN || key.sym == SDLK_KP_ENTER || key.sym == SDLK_SPACE)) {
            Press(focus_);
        }
    }

    // A button is pressed by the release, not by the touch. Between the two it is kept in
    // pressed_, and the content hears nothing of the pointer.
    void TakePointer(const Pointer& pointer) {
        int over = -1;
        for (size_t i = 0; i < places_.size(); i++) {
            over = Contains(places_[i], pointer.x, pointer.y) ? int(i) : over;
        }
        if (pointer.did == Pointer::Did::Down) {
            pressed_ = over;
            focus_ = over >= 0 ? over : focus_;
        } else if (pointer.did == Pointer::Did::Up) {
            int button = std::exchange(pressed_, -1);
            if (button >= 0) {
                // Letting go somewhere else cancels the press. The release is swallowed in either
                // case, since the content never saw the touch that began it.
                if (button == over) {
                    Press(button);
                }
                return;
            }
        }
        if (pressed_ < 0) {
            ContentPointer(pointer);
        }
    }

    double begin_ = Clock::Seconds();
    Area card_;
    std::vector<Area> places_;
    LeftStick stick_;
    int pressed_ = -1;
    // The whole height of the content from the last Measure; Scroll compares it with the room in
    // content_.
    float needed_ = 0;
};

class MessageCard : public Card {
public:
    explicit MessageCard(const DialogRequest& request)
        : request_(request), text_(Widgets::FromUtf8(request.text)) {
        title_ = Widgets::FromUtf8(request.title);
        for (const std::string& button : request.buttons) {
            buttons_.push_back(Widgets::FromUtf8(button));
        }
        if (buttons_.empty()) {
            // Gives the card a button to press, and the clamp below a valid range, which an empty
            // row wouldn't.
            buttons_.push_back(u"OK");
        }
        // A chosen button of 5 among two becomes 1, and a negative one becomes 0, so that Return
        // has a real button to press.
        focus_ = std::clamp(request.chosen, 0, int(buttons_.size()) - 1);
        needsReading_ = request.chosen == request.backButton; // the other answers can't be undone
    }
    int Result() const { return result_; }

    // The description is stored before the queue is looked at, so the error can quote it and Shown
    // lists the card that failed, too.
    void Answer() override {
        shown.push_back(Describe(request_.title, request_.text, request_.buttons));
        if (buttonAnswers.empty()) {
            throw Error("A dialog came up that nothing answers:\n" + shown.back());
        }
        Press(buttonAnswers.front());
        buttonAnswers.pop_front();
    }

protected:
    float Measure(float width) override {
        GuiStyle style = Style();
        // Keeps the lines for DrawContent, which relies on Layout having measured earlier in the
        // same Draw.
        lines_ = Widgets::Wrap(text_, style, width);
        return float(lines_.size()) * LineHeight(style);
    }
    void DrawContent(const Area& area) override {
        GuiStyle style = Style();
        Gui::BeginGroup(area);
        // The group's corner is the origin, so after scrolling by 50 the first line begins at -50.
        float y = -scroll_;
        for (const std::u16string& line : lines_) {
            Gui::Label({0, y, area.width, 0}, line, style);
            y += LineHeight(style);
        }
        Gui::EndGroup();
    }
    void Press(int button) override {
        result_ = button;
        done_ = true;
    }
    void Back() override {
        // A negative backButton means that the question can't be left without choosing a button.
        if (request_.backButton >= 0) {
            Press(request_.backButton);
        }
    }
    void ContentPointer(const Pointer& pointer) override {
        if (pointer.did == Pointer::Did::Move && dragging_) {
            // The text follows the pointer: a move from 200 up to 190 scrolls 10 pixels further
            // into the text.
            Scroll(dragY_ - pointer.y);
        }
        // A drag starts with a Down, lasts through the moves and ends with the Up, so a mouse that
        // merely passes over scrolls nothing.
        dragging_ = pointer.did == Pointer::Did::Down || (dragging_ && pointer.did == Pointer::Did::Move);
        dragY_ = pointer.y;
    }

private:
    static GuiStyle Style() { return Widgets::Style(14, Widgets::Ink); }
    // A font size of 14 gives 20.3, rounded up to 21, so lines begin at whole pixels as long as
    // the text isn't scrolled by a fraction.
    static float LineHeight(const GuiStyle& style) { return std::ceil(float(style.fontSize) * 1.45f); }

    DialogRequest request_;
    std::u16string text_;
    std::vector<std::u16string> lines_;
    int result_ = -1;
    bool dragging_ = false;
    float dragY_ = 0;
};

// Touches and the up and down keys change just selected_; it becomes the result when OK is
// pressed.
class ListCard : public Card {
public:
    ListCard(const std::string& title, const std::vector<std::string>& rows, int selected)
        : rowTexts_(rows), selected_(selected) {
        title_ = Widgets::FromUtf8(title);
        for (const std::string& row : rows) {
            rows_.push_back(Widgets::FromUtf8(row));
        }
        // Press relies on this order: 0 is OK, and anything else gives up the choice.
        buttons_ = {u"OK", u"×"};
    }
    int Result() const { return result_; }

    void Answer() override {
        shown.push_back(Describe(Widgets::ToUtf8(title_), "", rowTexts_));
        if (buttonAnswers.empty()) {
            throw Error("A list came up that nothing answers:\n" + shown.back());
        }
        // Goes past Press, because the queued number is a row and Press expects a button.
        result_ = buttonAnswers.front();
        buttonAnswers.pop_front();
        done_ = true;
    }

protected:
    float Measure(float width) override { return float(rows_.size()) * RowHeight(); }
    void DrawContent(const Area& area) override {
        float s = Widgets::Scale();
        Gui::BeginGroup(area);
        for (size_t i = 0; i < rows_.size(); i++) {
            float y = float(i) * RowHeight() - scroll_;
            if (int(i) == selected_) {
                Widgets::Round({0, y, area.width, RowHeight()}, 6 * s, Widgets::Chosen);
            }
            Gui::Label({10 * s, y + 8 * s, area.width, 0}, rows_[i], Widgets::Style(14, Widgets::Ink));
        }
        Gui::EndGroup();
    }
    void Press(int button) override {
        // OK while no row is selected, with selected_ at -1, gives the same answer as cancelling.
        result_ = button == 0 ? selected_ : -1;
        done_ = true;
    }
    void Back() override { Press(1); }
    bool ContentKey(const SDL_Keysym& key) override {
        // Left, Right and Tab aren't used here and go on to move the focus between the buttons.
        if (key.sym != SDLK_UP && key.sym != SDLK_DOWN) {
            return false;
        }
        selected_ = std::clamp(selected_ + (key.sym == SDLK_UP ? -1 : 1), 0, int(rows_.size()) - 1);
        // The first step scrolls back if the row begins above the room, the second one forward if
        // it ends below. With rows of 34 in a room of 100, row 3 ends at 136, so an unscrolled
        // list moves by 36.
        Scroll(std::min(0.0f, float(selected_) * RowHeight() - scroll_));
        Scroll(std::max(0.0f, float(selected_ + 1) * RowHeight() - scroll_ - content_.height));
        return true;
    }
    void ContentPointer(const Pointer& pointer) override {
        if (pointer.did == Pointer::Did::Down) {
            // lastY_ follows the pointer to scroll by steps, while downY_ stays where the touch
            // began, to tell a tap from a drag at the end.
            downY_ = lastY_ = pointer.y;
            held_ = Contains(content_, pointer.x, pointer.y);
        } else if (pointer.did == Pointer::Did::Move && held_) {
            Scroll(lastY_ - pointer.y);
            lastY_ = pointer.y;
        } else if (pointer.did == Pointer::Did::Up && std::exchange(held_, false) &&
                   std::abs(pointer.y - downY_) < 6 * Widgets::Scale()) {
            // With the content at 100, scrolled by 50 and rows of 34, a tap at 160 gives 110 / 34,
            // which is row 3.
            int row = int((pointer.y - content_.y + scroll_) / RowHeight());
            // A tap in the empty room below the last row keeps the former choice.
            selected_ = row < int(rows_.size()) ? row : selected_;
        }
    }

private:
    static float RowHeight() { return std::floor(34 * Widgets::Scale()); }

    std::vector<std::string> rowTexts_;
    std::vector<std::u16string> rows_;
    int selected_;
    int result_ = -1;
    bool held_ = false;
    float downY_ = 0, lastY_ = 0;
};

class TextCard : public Card {
public:
    explicit TextCard(const TextRequest& request)
        : request_(request), field_(Widgets::FromUtf8(request.text), request.maxLength, KindOf(request)) {
        title_ = Widgets::FromUtf8(request.title);
        buttons_ = {Widgets::FromUtf8(request.negative), Widgets::FromUtf8(request.positive)};
        // The positive button has the focus, so Return accepts the text if the field doesn't use
        // that key itself.
        focus_ = 1;
    }
    bool TakesText() const override { return true; }
    std::optional<std::string> Result() const {
        // The text counts just when the positive button was pressed; the negative one, Back and an
        // unfinished panel all give an empty optional.
        return accepted_ ? std::optional(Widgets::ToUtf8(field_.Text())) : std::nullopt;
    }

    void Answer() override {
        shown.push_back(Describe(request_.title, request_.text, {request_.negative, request_.positive}));
        if (textAnswers.empty()) {
            throw Error("A text panel came up that nothing answers:\n" + shown.back());
        }
        if (textAnswers.front()) {
            field_.SetText(Widgets::FromUtf8(*textAnswers.front()));
        }
        Press(textAnswers.front() ? 1 : 0);
        textAnswers.pop_front();
    }

    // Ordinary keys go to the card, which looks for Escape before ContentKey passes them to the
    // field. While a text is being composed the field comes first, and the card gets what it
    // declines.
    void Take(const SDL_Event& event) override {
        const bool key = event.type == SDL_KEYDOWN && !field_.IsComposing();
        if (key || !field_.Take(event)) {
            Card::Take(event);
        }
    }

protected:
    float Measure(float width) override { return 44 * Widgets::Scale(); }

    void DrawContent(const Area& area) override {
        float s = Widgets::Scale();
        // Remembered for ContentPointer, which has to know whether a touch hit the field.
        place_ = {area.x, area.y + 2 * s, area.width, 34 * s};
        Widgets::Round({place_.x - s, place_.y - s, place_.width + 2 * s, place_.height + 2 * s}, 7 * s,
                       Widgets::Accent);
        Widgets::Round(place_, 6 * s, {1, 1, 1, 1});
        field_.Draw({place_.x + 8 * s, place_.y, place_.width - 14 * s, place_.height},
                    Widgets::Style(15, Widgets::Ink), Widgets::Accent, Widgets::Chosen, true);
    }

    void Press(int button) override {
        // Composing has to end before the card is done, as Result reads the field's text
        // afterwards.
        field_.EndComposing();
        accepted_ = button == 1;
        done_ = true;
    }
    void Back() override { Press(0); }
    bool ContentKey(const SDL_Keysym& key) override { return field_.TakeKey(key); }

    void ContentPointer(const Pointer& pointer) override {
        if (pointer.did == Pointer::Did::Down) {
            selecting_ = Contains(place_, pointer.x, pointer.y);
            if (selecting_) {
                field_.Point(pointer.x, false);
            }
        } else if (selecting_) {
            // Once begun on the field, the selection follows the pointer outside it too, up to and
            // including the release.
            field_.Point(pointer.x, true);
            selecting_ = pointer.did != Pointer::Did::Up;
        }
    }

private:
    static TextField::Kind KindOf(const TextRequest& request) {
        return request.kind == TextRequest::Kind::Number     ? TextField::Kind::Number
               : request.kind == TextRequest::Kind::Password ? TextField::Kind::Password
                                                             : TextField::Kind::Text;
    }

    TextRequest request_;
    TextField field_;
    Area place_;
    bool selecting_ = false;
    bool accepted_ = false;
};

void DrawToasts() {
    double now = Clock::Seconds();
    // Dropping the expired toasts first keeps the time left below from being negative.
    std::erase_if(toasts, [&](const Toast& toast) { return now > toast.begin + toast.seconds; });
    float s = Widgets::Scale(), bottom = float(Display::Height()) - 40 * s;
    for (const Toast& toast : toasts) {
        double left = toast.begin + toast.seconds - now;
        // Fades in over 0.2 seconds and out over the last 0.5: both 0.1 seconds after the
        // beginning and 0.25 before the end the strength is 0.5.
        float strength = float(std::clamp(std::min((now - toast.begin) / 0.2, left / 0.5), 0.0, 1.0));
        GuiStyle style = Widgets::Style(13, {1, 1, 1, strength});
        std::vector<std::u16string> lines = Widgets::Wrap(toast.text, style, 280 * s);
        float width = 0, lineHeight = 20 * s;
        for (const std::u16string& line : lines) {
            width = std::max(width, Gui::CalcSize(line, style).width);
        }
        float height = float(lines.size()) * lineHeight + 14 * s, x = (float(Display::Width()) - width) / 2;
        Widgets::Round({x - 16 * s, bottom - height, width + 32 * s, height}, 18 * s,
                       {0.12f, 0.13f, 0.16f, 0.88f * strength});
        for (size_t i = 0; i < lines.size(); i++) {
            Gui::Label({x, bottom - height + 9 * s + float(i) * lineHeight, 0, 0}, lines[i], style);
        }
        // The next toast goes above this one, so the oldest is at the bottom and the others sink
        // when it goes.
        bottom -= height + 8 * s;
    }
}

// Kept after the panel has left `floating`, so that Result can still be read; the next Start
// replaces it.
std::shared_ptr<TextCard> textPanel;

// A key that is held when a panel comes up was meant for what lies below it. The system repeats it, and what
// it types.
class HeldKeys {
public:
    bool IsOf(const SDL_Event& event) {
        if (event.type == SDL_KEYDOWN) {
            const auto key = size_t(event.key.keysym.scancode);
            // A repeat of a key that wasn't seen going down here must come from an earlier press.
            // Once it is let go and pressed again, the event is no repeat and the key counts.
            pressed_[key] = pressed_[key] || !event.key.repeat;
            repeated_ = !pressed_[key];
        } else if (event.type == SDL_KEYUP) {
            repeated_ = false;
        }
        // A text event doesn't say which key it came from, so the verdict on the last key is
        // applied to it.
        return repeated_ && (event.type == SDL_KEYDOWN || event.type == SDL_TEXTINPUT);
    }

private:
    std::bitset<SDL_NUM_SCANCODES> pressed_; // since the panel came up
    bool repeated_ = false;                  // the last key is one that was held
};
HeldKeys heldKeys;

// An input method may take any key for itself: it has them just while a text is being typed.
void GiveKeysTo(const Panel* panel) {
    // From here on every key counts as unpressed, so the repeats of one still held are dropped for
    // whoever gets the keys next.
    heldKeys = {};
    const bool typed = panel && !panel->IsDone() ? panel->TakesText() : TextField::Focus() != nullptr;
    typed ? SDL_StartTextInput() : SDL_StopTextInput();
}

// What happens to the window below a panel that blocks: the application, of which nothing runs meanwhile,
// hears of it afterwards. Only its music is silenced at once.
class MissedEvents {
public:
    void Add(const SDL_Event& event) {
        const auto kind = event.window.event;
        if (kind == SDL_WINDOWEVENT_FOCUS_LOST || kind == SDL_WINDOWEVENT_FOCUS_GAINED) {
            PauseSound(kind == SDL_WINDOWEVENT_FOCUS_LOST);
        }
        events_.push_back(event);
    }
    void GiveBack() {
        // Takes the window events still waiting out of the queue and puts them behind the
        // collected ones. Pushed back without this, the older events would come after the newer.
        for (SDL_Event later;
             SDL_PeepEvents(&later, 1, SDL_GETEVENT, SDL_WINDOWEVENT, SDL_WINDOWEVENT) > 0;) {
            events_.push_back(later);
        }
        for (SDL_Event& event : events_) {
            SDL_PushEvent(&event);
        }
    }

private:
    std::vector<SDL_Event> events_;
};

} // namespace

void Panels::SetHeadless(bool on) {
    headless = on;
}

void Panels::Block(Panel& panel) {
    if (headless) {
        panel.Answer();
        return;
    }
    GiveKeysTo(&panel);
    // A destructor, so that the keys go back to the floating panel or the application on each way
    // out, also when the game quits or something throws.
    struct GivenBack {
        ~GivenBack() { GiveKeysTo(floating.get()); }
    } afterwards;
    MissedEvents missed;
    while (!panel.IsDone()) {
        InputQueue::FindControllers();
        AudioSource::KeepDevice();
        Display::BeginOverlay();
        panel.Draw();
        DrawToasts();
        Display::Present();
        SDL_Event event;
        // Half a second at most: the caret blinks, and the window may have changed.
        for (bool got = SDL_WaitEventTimeout(&event, toasts.empty() ? 250 : 16); got && !panel.IsDone();
             got = SDL_PollEvent(&event)) {
            if (event.type == SDL_QUIT) {
                // The window's close button ends the game, and with it the question.
                SDL_PushEvent(&event);
                RequestQuit();
                return;
            }
            if (event.type == SDL_WINDOWEVENT) {
                missed.Add(event);
            }
            if (!heldKeys.IsOf(event)) {
                panel.Take(event);
            }
        }
    }
    missed.GiveBack();
    InputQueue::LetGo();
}

// Null is allowed and takes the present panel away. A panel that is shown replaces the one before
// it without an answer.
void Panels::Show(std::shared_ptr<Panel> panel) {
    floating = std::move(panel);
    InputQueue::LetGo();
    if (headless && floating) {
        floating->Answer();
    }
    GiveKeysTo(floating.get());
}

bool Panels::Take(const SDL_Event& event) {
    // False leaves the event to the application, which must hear of quitting and of its window
    // even while a panel is open.
    if (!floating || event.type == SDL_QUIT || event.type == SDL_WINDOWEVENT) {
        return false;
    }
    if (heldKeys.IsOf(event)) {
        // Reported as taken although the panel didn't get it: otherwise the held key would reach
        // the application below.
        return true;
    }
    // Holds the panel through its own Take and the question after it, whatever happens to
    // `floating` meanwhile.
    auto panel = floating;
    panel->Take(event);
    if (panel->IsDone()) {
        floating.reset();
        InputQueue::LetGo();
        GiveKeysTo(nullptr);
    }
    return true;
}

bool Panels::IsOpen() {
    return floating && !floating->IsDone();
}

// Counts toasts too, unlike IsOpen: they need drawing but take no input.
bool Panels::Any() {
    return floating || !toasts.empty();
}

void Panels::Draw() {
    if (floating) {
        floating->Draw();
    }
    DrawToasts();
}

int ShowDialog(const DialogRequest& request) {
    MessageCard card(request);
    Panels::Block(card);
    // A quit ends Block with the card undone. The back button then stands for the answer, instead
    // of the -1 that Result holds at first.
    return card.IsDone() ? card.Result() : request.backButton;
}

std::optional<std::string> ShowTextPanel(const TextRequest& request) {
    TextCard card(request);
    Panels::Block(card);
    return card.Result();
}

int ShowList(const std::string& title, const std::vector<std::string>& rows, int selected) {
    ListCard card(title, rows, selected);
    Panels::Block(card);
    // Is -1 after a quit as well, just as if the list had been cancelled.
    return card.Result();
}

void TextPanel::Start(const TextRequest& request) {
    textPanel = std::make_shared<TextCard>(request);
    Panels::Show(textPanel);
}

bool TextPanel::IsFinished() {
    // Before the first Start there is no panel, which counts as finished with an empty result.
    return !textPanel || textPanel->IsDone();
}

std::optional<std::string> TextPanel::Result() {
    return textPanel ? textPanel->Result() : std::nullopt;
}

void ShowToast(const std::string& text, bool longer) {
    if (headless) {
        shown.push_back(text);
    }
    toasts.push_back({Widgets::FromUtf8(text), Clock::Seconds(), longer ? 3.5 : 2.0});
}

void Headless::AnswerDialog(int button) {
    // The number isn't checked here. A message card takes it for a button, a list for a row.
    buttonAnswers.push_back(button);
}
void Headless::AnswerText(std::optional<std::string> text) {
    textAnswers.push_back(std::move(text));
}
const std::vector<std::string>& Headless::Shown() {
    // Refers to the list itself, so cards and toasts that come up later appear in it, too.
    return shown;
}

} // namespace platform
