#include "platform/engine/TextField.h"

#include <SDL2/SDL.h>
#include <unicode/normalizer2.h>
#include <unicode/uniset.h>

#include "platform/engine/Characters.h"
#include "platform/engine/Clock.h"
#include "platform/engine/Display.h"
#include "platform/engine/Glyphs.h"
#include "platform/engine/Keyboard.h"
#include "platform/engine/Widgets.h"
#include "platform/engine/XServer.h"

namespace platform {
namespace {

std::shared_ptr<TextField> focus;

int HalfSeconds() {
    return int(Clock::Seconds() * 2);
}

// What is typed or pasted, as one line: with a blank for each line break and tab, and without other controls.
std::u16string OneLine(std::u16string_view text) {
    std::u16string line;
    for (size_t i = 0; i < text.size(); i++) {
        const char16_t unit = text[i];
        const bool secondOfBreak = unit == u'\n' && i > 0 && text[i - 1] == u'\r';
        if (unit == u'\u2028' || unit == u'\u2029' || unit == u'\u0085' || (unit >= u'\t' && unit <= u'\r')) {
            line.append(secondOfBreak ? 0 : 1, u' ');
        } else if (unit >= u' ') {
            line += unit;
        }
    }
    return line;
}

// Some systems copy a letter and its mark apart, which fonts draw apart and limits count twice. Kanji stay as
// they are: the common form would take the place of an old one, which people choose for their names.
std::u16string Composed(std::u16string_view before, std::u16string_view added) {
    UErrorCode status = U_ZERO_ERROR;
    static const icu::UnicodeSet others(u"[:^Ideographic:]", status);
    const icu::FilteredNormalizer2 forms(*icu::Normalizer2::getNFCInstance(status), others);
    icu::UnicodeString text(before.data(), int32_t(before.size()));
    forms.normalizeSecondAndAppend(text, icu::UnicodeString(added.data(), int32_t(added.size())), status);
    return {text.getBuffer(), size_t(text.length())};
}

size_t Length(std::u16string_view text) {
    return Characters::Length(text, [](char16_t) { return size_t(1); });
}

// As many whole characters from the beginning as the length allows.
std::u16string_view Fitting(std::u16string_view text, size_t length) {
    size_t end = 0;
    for (size_t next = 0; end < text.size(); end = next) {
        next = Characters::After(text, end);
        const size_t added = Length(text.substr(end, next - end));
        if (added > length) {
            break;
        }
        length -= added;
    }
    return text.substr(0, end);
}

// What is typed begins at the right where its first letter does.
std::u16string InItsDirection(const std::u16string& text) {
    return u'\x2068' + text;
}
std::vector<float> Carets(const std::u16string& text, const GuiStyle& style) {
    std::vector<float> carets = Glyphs::Carets(InItsDirection(text), style);
    carets.erase(carets.begin());
    return carets;
}

} // namespace

TextField::TextField(std::u16string text, int maxLength, Kind kind)
    : kind_(kind), maxLength_(maxLength > 0 ? size_t(maxLength) : 1000), text_(std::move(text)),
      caret_(text_.size()) {}

void TextField::SetText(std::u16string text) {
    MoveTo(0, false);
    caret_ = text_.size();
    Insert(std::move(text));
}

std::u16string TextField::Shown() const {
    return kind_ == Kind::Password ? std::u16string(text_.size(), u'●') : text_;
}

void TextField::Draw(const Area& area, const GuiStyle& style, const Color& accent, const Color& chosen,
                     bool caret) {
    area_ = area;
    style_ = style;
    std::u16string all = Shown();
    const size_t from = std::min(mark_, caret_), to = std::max(mark_, caret_);
    size_t at = caret_;
    if (IsComposing()) { // in the place of what is selected
        all.replace(from, to - from, composing_);
        at = from + composing_.size();
    }
    const std::vector<float> carets = Carets(all, style);
    const float line = std::max(1.0f, std::floor(float(style.fontSize) / 15)),
                height = std::floor(float(style.fontSize) * 4 / 3), top = (area.height - height) / 2,
                caretX = carets[at], room = area.width - 2 * line;
    shift_ = caret ? std::clamp(shift_, std::max(0.0f, caretX - room), caretX) : 0;
    Gui::BeginGroup(area);
    const float fromX = carets[from];
    auto across = [&](float x, float y, float height, const Color& color) {
        Gui::Fill({std::min(fromX, x) - shift_, y, std::abs(x - fromX), height}, color);
    };
    if (mark_ != caret_ && caret && !IsComposing()) {
        across(carets[to], top, height, chosen);
    }
    Gui::Label({-shift_, (area.height - Gui::CalcSize(u"あ", style).height) / 2, 0, 0}, InItsDirection(all),
               style);
    if (IsComposing()) {
        across(caretX, top + height, line, accent);
    }
    if (caret && (HalfSeconds() - blink_) % 2 == 0) {
        Gui::Fill({caretX - shift_, top, line, height}, accent);
    }
    Gui::EndGroup();
    if (caret) {
        // An input method shows its list beside it, and counts in the units of the desktop.
        const float unit = Display::PixelsPerUnit(Display::Width());
        const SDL_Rect where{int((area.x + caretX - shift_) / unit), int(area.y / unit), 1,
                             int(area.height / unit)};
        SDL_SetTextInputRect(&where);
    }
}

void TextField::EndComposing() {
    if (IsComposing()) {
        Insert(std::exchange(composing_, {}));
        XServer::EndComposing();
    }
}

void TextField::Point(float x, bool selecting) {
    if (IsComposing()) {
        return; // it stays where it's composed
    }
    const std::vector<float> carets = Carets(Shown(), style_);
    const float wanted = x - area_.x + shift_;
    size_t at = 0;
    for (size_t next = 0; next < text_.size();) {
        next = After(next);
        if (std::abs(carets[next] - wanted) < std::abs(carets[at] - wanted)) {
            at = next;
        }
    }
    MoveTo(at, selecting);
}

bool TextField::Take(const SDL_Event& event) {
    switch (event.type) {
    case SDL_TEXTINPUT:
        if (!command_) { // a layout that isn't Latin gives a letter all the same
            composing_.clear();
            Insert(Widgets::FromUtf8(event.text.text));
        }
        return true;
    case SDL_TEXTEDITING:
        composing_ = Widgets::FromUtf8(event.edit.text);
        return true;
    case SDL_TEXTEDITING_EXT:
        composing_ = Widgets::FromUtf8(event.editExt.text);
        SDL_free(event.editExt.text);
        return true;
    case SDL_KEYUP:
        command_ = false;
        return false;
    case SDL_KEYDOWN:
        return IsComposing() || TakeKey(event.key.keysym);
    default:
        return false;
    }
}

bool TextField::TakeKey(const SDL_Keysym& key) {
    const bool selecting = key.mod & KMOD_SHIFT;
    const int code = LatinKey(key);
    command_ = key.mod & KMOD_CTRL;
    blink_ = HalfSeconds();
    switch (code) {
    case SDLK_LEFT:
        MoveTo(mark_ != caret_ && !selecting ? std::min(mark_, caret_) : Before(caret_), selecting);
        return true;
    case SDLK_RIGHT:
        MoveTo(mark_ != caret_ && !selecting ? std::max(mark_, caret_) : After(caret_), selecting);
        return true;
    case SDLK_HOME:
        MoveTo(0, selecting);
        return true;
    case SDLK_END:
        MoveTo(text_.size(), selecting);
        return true;
    case SDLK_BACKSPACE:
    case SDLK_DELETE:
        if (mark_ == caret_) {
            mark_ = code == SDLK_BACKSPACE ? Before(caret_) : After(caret_);
        }
        Insert(u"");
        return true;
    case SDLK_SPACE:
        return true;
    case SDLK_a:
        if (command_) {
            mark_ = 0;
            caret_ = text_.size();
        }
        return true;
    case SDLK_c:
    case SDLK_x:
        // A password stays where it is.
        if (command_ && mark_ != caret_ && kind_ != Kind::Password) {
            SDL_SetClipboardText(
                Widgets::ToUtf8(std::u16string_view(text_).substr(std::min(mark_, caret_), Selected()))
                    .c_str());
            if (code == SDLK_x) {
                Insert(u"");
            }
        }
        return true;
    case SDLK_v:
        if (command_) {
            std::unique_ptr<char, void (*)(void*)> clipboard(SDL_GetClipboardText(), SDL_free);
            if (*clipboard) { // else what is selected would go
                Insert(Widgets::FromUtf8(clipboard.get()));
            }
        }
        return true;
    default:
        return false;
    }
}

size_t TextField::Selected() const {
    return std::max(mark_, caret_) - std::min(mark_, caret_);
}

size_t TextField::Before(size_t at) const {
    return Characters::Before(text_, at);
}

size_t TextField::After(size_t at) const {
    return Characters::After(text_, at);
}

void TextField::MoveTo(size_t place, bool selecting) {
    caret_ = place;
    mark_ = selecting ? mark_ : place;
}

// Puts a text in the place of what is selected, as far as the longest length allows.
void TextField::Insert(std::u16string_view added) {
    const size_t from = std::min(mark_, caret_);
    std::u16string line = OneLine(added);
    if (kind_ == Kind::Number) {
        std::erase_if(line, [](char16_t unit) { return unit != u'-' && (unit < u'0' || unit > u'9'); });
    }
    const std::u16string before = text_.substr(0, from), behind = text_.substr(from + Selected()),
                         longer = Composed(before, line);
    // What was offered may be longer than allowed. It can stay, but not grow.
    const size_t most = std::max(maxLength_, Length(before) + Length(behind));
    const std::u16string_view fitting = Fitting(longer, most - Length(behind));
    // A mark that finds no room doesn't take its letter away.
    text_ = fitting.size() < from ? before : fitting;
    mark_ = caret_ = text_.size();
    text_ += behind;
}

// An input method may take any key for itself: it has them just while a text is being typed.
void TextField::SetFocus(std::shared_ptr<TextField> field) {
    const std::shared_ptr<TextField> before = std::exchange(focus, std::move(field));
    if (before != focus) {
        if (before) {
            before->EndComposing();
        }
        focus ? SDL_StartTextInput() : SDL_StopTextInput();
    }
}

TextField* TextField::Focus() {
    return focus.get();
}

} // namespace platform
