// The keys.
#include "framework/app/Canvas.h"

#include "framework/app/FormManagerBase.h"
#include "framework/app/GuiDialog.h"
#include "framework/app/IApplication.h"
#include "framework/app/SurfaceManagerBase.h"
#include "framework/app/UIComponent.h"
#include "framework/core/ActionReplay.h"
#include "framework/core/Config.h"
#include "framework/core/Finally.h"
#include "framework/core/JString.h"
#include "framework/core/JSystem.h"
#include "framework/graphics/Graphics.h"
#include "platform/engine/Input.h"

namespace pelta {
namespace {

using namespace platform;

// As a bit pattern this is every key at once, see AllKeys in MoveFocus. The methods that take a
// key therefore have to sort it out before a keypad sees it.
constexpr int32_t NoKey = -1;

// Back and Menu do more than press a bit: PollKeys also looks for a soft key with a fitting
// caption, or asks the form.
enum class Meaning { Key, Back, Menu };

// Keys of a keyboard, and a controller's button, that are one key of the phone.
struct KeyGroup {
    // Places that aren't filled are 0, which IsHeld passes over. The first code counts for more
    // than the rest: PollKeys recognizes the Escape group by it.
    std::array<int32_t, 4> Codes;
    // 0 for a group that has only a role; no keypad is told of its press.
    int32_t Key; // as a bit
    Meaning Role = Meaning::Key;
    int32_t Button = -1;
    StringView Name = {}; // for developers; see EditorPad
};
// A row's index is also its index in onValidKeys_, and the rows' order is the order in which
// presses of one frame are passed on.
constexpr KeyGroup KeyGroups[] = {
    {{KeyPad0, '0'}, Canvas::KEY_0, Meaning::Key, -1, u"Num0"},
    {{KeyPad0 + 1, '1'}, Canvas::KEY_1, Meaning::Key, -1, u"Num1"},
    {{KeyPad0 + 2, '2'}, Canvas::KEY_2, Meaning::Key, -1, u"Num2"},
    {{KeyPad0 + 3, '3'}, Canvas::KEY_3, Meaning::Key, -1, u"Num3"},
    {{KeyPad0 + 4, '4'}, Canvas::KEY_4, Meaning::Key, -1, u"Num4"},
    {{KeyPad0 + 5, '5'}, Canvas::KEY_5, Meaning::Key, -1, u"Num5"},
    {{KeyPad0 + 6, '6'}, Canvas::KEY_6, Meaning::Key, -1, u"Num6"},
    {{KeyPad0 + 7, '7'}, Canvas::KEY_7, Meaning::Key, -1, u"Num7"},
    {{KeyPad0 + 8, '8'}, Canvas::KEY_8, Meaning::Key, -1, u"Num8"},
    {{KeyPad0 + 9, '9'}, Canvas::KEY_9, Meaning::Key, -1, u"Num9"},
    {{'*', KeyPadMultiply}, Canvas::KEY_ASTERISK},
    {{'#', KeyPadDivide}, Canvas::KEY_POUND},
    {{KeyUp, 'w'}, Canvas::KEY_UP, Meaning::Key, Canvas::JOYSTICK_INDEX_Up, u"Up"},
    {{KeyRight, 'd'}, Canvas::KEY_RIGHT, Meaning::Key, Canvas::JOYSTICK_INDEX_Right, u"Right"},
    {{KeyDown, 's'}, Canvas::KEY_DOWN, Meaning::Key, Canvas::JOYSTICK_INDEX_Down, u"Down"},
    {{KeyLeft, 'a'}, Canvas::KEY_LEFT, Meaning::Key, Canvas::JOYSTICK_INDEX_Left, u"Left"},
    {{KeyEscape}, 0, Meaning::Back},
    {{KeyBackspace}, Canvas::KEY_B_BACK, Meaning::Back, Canvas::JOYSTICK_INDEX_B, u"B"},
    {{'m'}, 0, Meaning::Menu},
    {{KeyF12 - 1}, Canvas::KEY_SOFT3},
    {{KeyF12}, Canvas::KEY_SOFT4},
    {{KeyLeftShift}, Canvas::KEY_SOFT1, Meaning::Key, Canvas::JOYSTICK_INDEX_L, u"L"},
    {{KeyRightShift}, Canvas::KEY_SOFT2, Meaning::Key, Canvas::JOYSTICK_INDEX_R, u"R"},
    {{KeyPadEnter, KeySpace, 'z', KeyReturn},
     Canvas::KEY_SELECT,
     Meaning::Key,
     Canvas::JOYSTICK_INDEX_A,
     u"A"},
};

// With Control, Shift belongs to the desktop.
bool IsHeld(int32_t code) {
    // Only the Control on the same side takes Shift away: left Shift with right Control still
    // counts as KEY_SOFT1.
    return code != 0 && Input::GetKey(code) && !(code == KeyLeftShift && Input::GetKey(KeyLeftControl)) &&
           !(code == KeyRightShift && Input::GetKey(KeyRightControl));
}

// The left stick does what the cross does, and a click with the wheel, which no replay has, what OK does.
bool IsPushed(int32_t button) {
    constexpr int32_t Wheel = 2;
    // One distance serves all four directions, so the stick's indices must follow each other in
    // the same order as the cross's.
    constexpr int32_t ToStick = Canvas::JOYSTICK_INDEX_StickLLeft - Canvas::JOYSTICK_INDEX_Left;
    switch (button) {
    case Canvas::JOYSTICK_INDEX_A:
        // A and B stand for OK and cancel here, and which button that is gets looked up, so the
        // group's own index isn't asked directly.
        return Canvas::IsJoystickHeld(Canvas::GetJoystickKeyOK()) ||
               (ActionReplay::CurrentMode() == ActionReplay::Modes::None && Input::GetMouseButton(Wheel));
    case Canvas::JOYSTICK_INDEX_B:
        return Canvas::IsJoystickHeld(Canvas::GetJoystickKeyCancel());
    case Canvas::JOYSTICK_INDEX_Left:
    case Canvas::JOYSTICK_INDEX_Up:
    case Canvas::JOYSTICK_INDEX_Right:
    case Canvas::JOYSTICK_INDEX_Down:
        return Canvas::IsJoystickHeld(button) || Canvas::IsJoystickHeld(button + ToStick);
    default:
        return Canvas::IsJoystickHeld(button);
    }
}

// The application's own dialog, while it is open.
GuiDialog* OpenDialog() {
    const IApplication* app = IApplication::GetCurrentApp();
    GuiDialog* dialog = app ? &app->GetGuiDialog() : nullptr;
    // The application has the dialog object even when nothing is shown; only its mode tells
    // whether it is open.
    return dialog && dialog->GuiMode() != GuiDialog::GUI_MODE_NONE ? dialog : nullptr;
}

// An open dialog leaves the letters to the text that is typed.
bool AnswersDialog(const KeyGroup& group) {
    // The range needs the codes of the four arrows to lie together from KeyUp to KeyLeft. Of the
    // group for KEY_SELECT only Return answers by keyboard; Space and z remain text, as w, a, s
    // and d do.
    return IsPushed(group.Button) || std::ranges::any_of(group.Codes, [](int32_t code) {
               return ((code >= KeyUp && code <= KeyLeft) || code == KeyReturn) && Input::GetKey(code);
           });
}

// The keys that move a cursor on the screen, and press there.
bool MovesCursor(const KeyGroup& group) {
    constexpr int32_t Keys =
        Canvas::KEY_UP | Canvas::KEY_RIGHT | Canvas::KEY_DOWN | Canvas::KEY_LEFT | Canvas::KEY_SELECT;
    // While this is true, PollKeys ignores the group's button and all its typed codes but Space
    // and z.
    return Config::APPLI_TYPE == Config::APPLITYPE_STEAM && Canvas::GetInstance().IsScreenCursor() &&
           (group.Key & Keys) != 0;
}

// A controller's key can hold several bits, and other keys' beside it; the first that it holds whole counts.
constexpr std::pair<int32_t, int32_t> KEY_TO_JOYSTICK[] = {
    {Canvas::KEY_A, Canvas::JOYSTICK_INDEX_A},
    {Canvas::KEY_B, Canvas::JOYSTICK_INDEX_B},
    {Canvas::KEY_X, Canvas::JOYSTICK_INDEX_X},
    {Canvas::KEY_Y, Canvas::JOYSTICK_INDEX_Y},
    {Canvas::KEY_L, Canvas::JOYSTICK_INDEX_L},
    {Canvas::KEY_R, Canvas::JOYSTICK_INDEX_R},
    {Canvas::KEY_ZL, Canvas::JOYSTICK_INDEX_ZL},
    {Canvas::KEY_ZR, Canvas::JOYSTICK_INDEX_ZR},
    {Canvas::KEY_PLUS, Canvas::JOYSTICK_INDEX_Plus},
    {Canvas::KEY_MINUS, Canvas::JOYSTICK_INDEX_Minus},
    {Canvas::KEY_LEFT, Canvas::JOYSTICK_INDEX_Left},
    {Canvas::KEY_UP, Canvas::JOYSTICK_INDEX_Up},
    {Canvas::KEY_RIGHT, Canvas::JOYSTICK_INDEX_Right},
    {Canvas::KEY_DOWN, Canvas::JOYSTICK_INDEX_Down},
    {Canvas::KEY_LSTICK_LEFT, Canvas::JOYSTICK_INDEX_StickLLeft},
    {Canvas::KEY_LSTICK_UP, Canvas::JOYSTICK_INDEX_StickLUp},
    {Canvas::KEY_LSTICK_RIGHT, Canvas::JOYSTICK_INDEX_StickLRight},
    {Canvas::KEY_LSTICK_DOWN, Canvas::JOYSTICK_INDEX_StickLDown},
    {Canvas::KEY_RSTICK_LEFT, Canvas::JOYSTICK_INDEX_StickRLeft},
    {Canvas::KEY_RSTICK_UP, Canvas::JOYSTICK_INDEX_StickRUp},
    {Canvas::KEY_RSTICK_RIGHT, Canvas::JOYSTICK_INDEX_StickRRight},
    {Canvas::KEY_RSTICK_DOWN, Canvas::JOYSTICK_INDEX_StickRDown},
};

// -1: the key is none of a controller's.
int32_t GetJoystickIndex(int32_t key) {
    // A row fits only if all its bits are in the key. The table's order decides between several: a
    // key with the bits of both A and B gives A.
    const auto* found = std::ranges::find_if(
        KEY_TO_JOYSTICK, [key](const auto& row) { return (key & row.first) == row.first; });
    // Without a bit of KEY_GAMEPAD the answer is -1 whatever the table says, so Ask puts the key
    // to the ordinary keypad.
    return (key & Canvas::KEY_GAMEPAD) == 0 || found == std::end(KEY_TO_JOYSTICK) ? -1 : found->second;
}

// The arrow key that the mouse wheel stands for in this frame, if it moves. With Shift and Control it always
// turns pages.
int32_t WheelKey(bool upAndDown) {
    float wheel = Input::MouseWheel();
    // Both keys have to be held on the same side; left Shift with right Control changes nothing.
    upAndDown = upAndDown && !(Input::GetKey(KeyLeftShift) && Input::GetKey(KeyLeftControl)) &&
                !(Input::GetKey(KeyRightShift) && Input::GetKey(KeyRightControl));
    int32_t back = upAndDown ? Canvas::KEY_UP : Canvas::KEY_LEFT;
    int32_t on = upAndDown ? Canvas::KEY_DOWN : Canvas::KEY_RIGHT;
    // A positive turn gives up or left, a negative one down or right. 0 shares no bit with any
    // group, so PollKeys sees no key.
    return wheel > 0 ? back : wheel < 0 ? on : 0;
}

// None: the component doesn't take the keys.
std::optional<int32_t> KeyLayer(UIComponent& component, bool onTopForm) {
    constexpr int32_t Floating = 1000;
    // A floating component takes keys on a covered form too and ranks 1000 higher: on layer 5 it
    // counts as 1005 and beats an ordinary one on layer 900.
    const bool floats = component.DisplayMode == UIComponent::DisplayModes::Float;
    const bool takes = component.Keypad() && component.Visible() && component.Enable && (onTopForm || floats);
    return takes ? std::optional(component.Layer + (floats ? Floating : 0)) : std::nullopt;
}

} // namespace

Canvas& Canvas::GetInstance() {
    static Canvas canvas;
    return canvas;
}

// One held state for each row of KeyGroups, which PollKeys compares with the next frame.
Canvas::Canvas() : onValidKeys_(std::size(KeyGroups)) {
    instance_ = this;
    for (StringView label : {u"戻る", u"Back", u"中止", u"Cancel"}) {
        RegistBackSoftLabel(label);
    }
    for (StringView label : {u"メニュー", u"ﾒﾆｭｰ", u"Menu"}) {
        RegistMenuSoftLabel(label);
    }
    if (Config::ENGINE_EDITOR) {
        editorPad_.Load();
    }
}

// Gathers all input of a frame first and settles the keypads last, so that a press counts in the
// frame in which it is found.
void Canvas::DecideKeyState() {
    IApplication::RunOnUiThread([this] {
        FollowReplay();
        bool touched = !Input::Touches().empty();
        // Both flags can only fall here, in the first frame without a finger. One finger that
        // stays keeps them up, even if others come and go.
        invalidTouch_ = invalidTouch_ && touched;
        touchCancel_ = touchCancel_ && touched;
        // Takes what AskPress has noted since the last frame and starts anew. A screen that stops
        // asking for up and down gets the wheel as left and right again a frame later.
        const bool upAndDown = std::exchange(asksUpAndDown_, false), pinches = WheelPinches();
        // The wheel does one thing at a time: while it pinches, it presses no arrow key.
        const int32_t wheelKey = pinches ? 0 : WheelKey(upAndDown);
        PollKeys(wheelKey);
        DecideJoystick();
        // F6, on its release, and only in the editor.
        if (Config::ENGINE_EDITOR && Input::GetKeyUp(KeyF1 + 5)) {
            ChangeJoystickButtonType();
        }
        PollRightButton();
        PinchByWheel(pinches ? Input::MouseWheel() : 0);
        FollowMouse();
        currentKeypad_->DecideKeyState();
        // An open dialog has a keypad of its own, which has to be settled as well or its presses
        // wouldn't take effect.
        if (const GuiDialog* dialog = OpenDialog()) {
            dialog->GetKeypad()->DecideKeyState();
        }
        Keypad::SetRepeatAlways(wheelKey != 0); // a wheel that goes on turning scrolls on
    });
}

// The keys go to the highest modal component of the top screen, or to one that floats over all screens.
std::shared_ptr<Keypad> Canvas::GetFocusKeypad() const {
    // An open dialog takes the keys before any component, whatever its layer.
    if (const GuiDialog* dialog = OpenDialog()) {
        return dialog->GetKeypad();
    }
    // The canvas's own keypad is the answer when no component takes the keys, or when there is no
    // form manager.
    std::shared_ptr<Keypad> focus = keypad_;
    std::optional<int32_t> highest;
    const FormManagerBase* forms = FormManagerBase::GetInstance();
    for (int32_t i = 0; forms && i < forms->GetFormsNum(); i++) {
        const std::shared_ptr<FormBase> form = forms->GetForm(i);
        if (!form->IsAlive()) {
            continue; // a worker may be filling the form
        }
        for (const auto& component : form->Components()) {
            const auto layer = KeyLayer(*component, i == forms->GetFormsNum() - 1);
            // An empty highest is less than any layer, so the first component that takes keys
            // always wins. The test of layer itself is needed because two empty values compare as
            // equal. With equal layers the later component wins, and so the later form.
            if (layer && layer >= highest) {
                // Shares ownership of the component while pointing to its keypad: whoever holds
                // the result keeps the component alive.
                focus = {component, component->Keypad()};
                highest = layer;
            }
        }
    }
    return focus;
}

// A keypad that has lost the focus won't hear of the release.
std::shared_ptr<Keypad> Canvas::MoveFocus() {
    constexpr int32_t AllKeys = -1;
    std::shared_ptr<Keypad> focus = GetFocusKeypad();
    // Remembered weakly, so that the memory doesn't keep a closed form's component alive. If it is
    // gone, there is nothing to release.
    std::shared_ptr<Keypad> before = focusKeypad_.lock();
    if (before && before != focus) {
        // -1 has every bit set and so releases all keys. The new keypad doesn't hear of a key that
        // is still down until it is pressed again, as PollKeys passes on only changes.
        before->KeyUp(AllKeys, true);
    }
    focusKeypad_ = focus;
    return focus;
}

// Compares each group with its state in the last frame and passes on only the changes. A change
// goes to the keypad with the focus, or to the open dialog; a role is handled after the key
// itself.
void Canvas::PollKeys(int32_t wheelKey) {
    BeginPhysicalInput();
    // Tied to the scope, so the input also ends when a handler throws.
    Finally polled([this] { EndPhysicalInput(); });
    // Taken once for the whole pass. The shared pointer keeps the keypad alive even if a press
    // closes its form on the way.
    const std::shared_ptr<Keypad> focus = MoveFocus();
    for (size_t i = 0; i < std::size(KeyGroups); i++) {
        const KeyGroup& group = KeyGroups[i];
        const bool cursor = MovesCursor(group);
        // With a screen cursor, only Space and z remain of the typed codes, and both belong to
        // KEY_SELECT; the arrows and letters then press nothing.
        const bool typed = std::ranges::any_of(group.Codes, [&](int32_t code) {
            return IsHeld(code) && (!cursor || code == KeySpace || code == 'z');
        });
        // For a name that the editor's pad has, its state replaces the controller's; the two
        // aren't combined.
        const bool pushed =
            editorPad_.Has(group.Name) ? editorPad_.GetKey(group.Name) : IsPushed(group.Button);
        // The wheel counts even while a cursor is on the screen, since only typed keys and buttons
        // are held back.
        const bool held = typed || (group.Key & wheelKey) != 0 || (pushed && !cursor);
        // Once set it stays set here, and only typed codes set it, not the wheel or a button.
        hasKeyboard_ = hasKeyboard_ || typed;
        if (held == onValidKeys_[i]) {
            continue;
        }
        // Noted before anything is done with the press, so one that a dialog ignores isn't offered
        // again in each frame while the key is down.
        onValidKeys_[i] = held;
        if (!held) {
            // A release is passed on whether or not the key is disabled or a dialog is open, so a
            // key that was disabled while down doesn't hang.
            focus->KeyUp(group.Key, true);
            continue;
        }
        // Asked anew for each group, because an earlier one may have closed the dialog.
        if (GuiDialog* dialog = OpenDialog()) {
            // Backspace shares this role but doesn't close the dialog by itself, so it can be used
            // in the text; Escape and button B do.
            if (group.Role == Meaning::Back && (Input::GetKey(KeyEscape) || IsPushed(group.Button))) {
                dialog->CancelGUI_Dialog();
                SetInputGuardKey();
            } else if (AnswersDialog(group)) {
                focus->KeyDown(group.Key, true, true);
            }
            // With a dialog open, neither the surfaces nor the back and menu handling hear of the
            // press.
            continue;
        }
        // Disabled bits are taken out here, and a group with Key 0 never gets in. The role below
        // is still followed in both cases.
        if (int32_t key = group.Key & ~disableKeyBits_) {
            focus->KeyDown(key, true, true);
            TellSurfaces(key);
        }
        if (group.Role != Meaning::Key) {
            // Only Escape lets the form end the application; Backspace, button B and the menu key
            // pass false.
            PressBackKey(group.Role == Meaning::Menu ? menuSoftLabels_ : backSoftLabels_,
                         group.Codes[0] == KeyEscape);
        }
    }
}

// A soft key whose caption says "back" is what the device's back key means. Without one, the form is asked.
void Canvas::PressBackKey(const std::vector<String>& labels, bool canTerminate) {
    IApplication* app = IApplication::GetCurrentApp();
    if (app && app->IsTermination()) {
        return;
    }
    GetFocusKeypad()->PressBack();
    // A shown soft key is clicked without a look at the input guard, which holds back only the
    // question to the form.
    if (int32_t key = ShownSoftKey(labels, showSoftLabel_.size()); key != NoKey) {
        KeyClick(key);
    } else if (app && app->GetFormManager() && !CheckInputGuard()) {
        app->GetFormManager()->ProcessBackKey(canTerminate);
    }
}

int32_t Canvas::ShownSoftKey(const std::vector<String>& labels, size_t softKeys) const {
    // The labels' order goes before the keys'. If the first soft key says "cancel" and the second
    // "戻る", the second is taken when "戻る" comes first in the list.
    for (const String& label : labels) {
        for (size_t i = 0; i < softKeys; i++) {
            // Only the caption is lowered here, so an entry of the list has to be in lower case to
            // match. Keys without a caption are passed over.
            if (showSoftLabel_[i] && StringEx::ToLowerCase(*showSoftLabel_[i]) == label) {
                // Needs the soft keys' bits to follow each other: index 0 is KEY_SOFT1, index 1
                // the next higher bit. softKeys must not exceed the size of showSoftLabel_.
                return KEY_SOFT1 << i;
            }
        }
    }
    return NoKey;
}

void Canvas::TellSurfaces(int32_t key) {
    if (surfaceManager_) {
        surfaceManager_->OnKeyDown(key);
    }
}

// A controller's own keys go to the screen or component that the others go to.
template <class F> bool Canvas::Ask(int32_t key, F ask) {
    // While input is guarded, every question about keys that comes through here is answered with
    // no.
    if (CheckInputGuard()) {
        return false;
    }
    const int32_t button = GetJoystickIndex(key);
    if (button == -1) {
        return ask(*currentKeypad_, key);
    }
    // Developers press the triggers on a keyboard, too.
    const int32_t typed = key == KEY_ZL ? KEY_SOFT3 : key == KEY_ZR ? KEY_SOFT4 : 0;
    // The controller's keypad answers only if the keypad now being asked also has the focus; a
    // covered screen gets no. The lock serves only the comparison.
    Keypad* joystick = focusKeypad_.lock().get() == currentKeypad_ ? GetJoystickKeypad() : nullptr;
    return (joystick && ask(*joystick, JoystickBit(button))) ||
           (Config::ENGINE_EDITOR && typed != 0 && ask(*currentKeypad_, typed));
}

// Doesn't go through AskPress: asking whether a key is down leaves the wheel's direction alone.
bool Canvas::CheckKeyState(int32_t key) {
    return Ask(key, [](Keypad& keypad, int32_t keys) { return keypad.CheckKeyState(keys); });
}

// The wheel scrolls up and down where the screen asks for these keys, and turns pages elsewhere.
template <class F> bool Canvas::AskPress(int32_t key, F ask) {
    // Noted even if the guard then answers no. Only the single keys count; a mask of both up and
    // down doesn't turn the wheel. DecideKeyState takes the note in the next frame.
    asksUpAndDown_ = asksUpAndDown_ || key == KEY_UP || key == KEY_DOWN;
    return Ask(key, ask);
}

bool Canvas::CheckKeyPulse(int32_t key) {
    return AskPress(key, [](Keypad& keypad, int32_t keys) { return keypad.CheckKeyPulse(keys); });
}
bool Canvas::GetKeyPulse(int32_t key) {
    return AskPress(key, [](Keypad& keypad, int32_t keys) { return keypad.GetKeyPulse(keys); });
}
bool Canvas::CheckKeyRepeat(int32_t key, int32_t interval) {
    return AskPress(key, [=](Keypad& keypad, int32_t keys) { return keypad.CheckKeyRepeat(keys, interval); });
}
bool Canvas::CheckKeyDouble(int32_t key, int32_t interval) {
    return AskPress(key, [=](Keypad& keypad, int32_t keys) { return keypad.CheckKeyDouble(keys, interval); });
}

bool Canvas::IsAnyInput() {
    // Asks the devices themselves, so neither the guard nor the focus matters.
    return Input::AnyKey() || Input::AnyButton() || !Input::Touches().empty();
}

void Canvas::KeyDown(int32_t key, bool pulse) {
    if (key != NoKey) {
        // Goes to the keypad that has the focus now, which needn't be currentKeypad_. Surfaces are
        // told of presses but not of releases.
        GetFocusKeypad()->KeyDown(key, pulse, physicalInput_);
        TellSurfaces(key);
    }
}
void Canvas::KeyUp(int32_t key) {
    if (key != NoKey) {
        GetFocusKeypad()->KeyUp(key, physicalInput_);
    }
}
void Canvas::KeyClick(int32_t key) {
    if (key != NoKey) {
        GetFocusKeypad()->KeyClick(key, physicalInput_);
        TellSurfaces(key);
    }
}
void Canvas::KeyClickImmediate(int32_t key) {
    if (key != NoKey) {
        GetFocusKeypad()->KeyClickImmediate(key, physicalInput_);
        TellSurfaces(key);
    }
}

void Canvas::ClearKeyBuffer() {
    IApplication::RunOnUiThread([this] {
        ++keyClears_;
        currentKeypad_->ClearKeyBuffer();
        // The keypad with the focus may be another than the current one, so both are cleared.
        GetFocusKeypad()->ClearKeyBuffer();
        ClearJoystick();
        if (surfaceManager_) {
            for (const auto& surface : surfaceManager_->GetSurfaceList()) {
                surface->ClearTouchEvent();
            }
        }
        // Fingers already on the screen stay invalid until DecideKeyState sees a frame without
        // any.
        invalidTouch_ = true;
        SendCanceledFingers();
    });
}

void Canvas::SetInputGuard(int64_t milliseconds) {
    // Holds the time at which the guard ends: 500 at an uptime of 2000 gives 2500. A later call
    // replaces the earlier end, even with a sooner one.
    inputGuard_ = JSystem::UptimeMillis() + milliseconds;
}

bool Canvas::CheckInputGuard() {
    // Falls as soon as a check finds nothing pressed and isn't raised again here. Asking therefore
    // changes the state.
    inputGuardAnyKey_ = inputGuardAnyKey_ && (Input::AnyKey() || Input::AnyButton());
    if (inputGuardAnyKey_) {
        return true;
    }
    constexpr int64_t Longest = 10000; // more would lock the player out
    int64_t rest = inputGuard_ - JSystem::UptimeMillis();
    // A guard with more than 10000 left is dropped, not shortened: after SetInputGuard(15000) a
    // check straight away finds none. 0 stands for no guard.
    if (rest <= 0 || rest > Longest) {
        inputGuard_ = 0;
    }
    return inputGuard_ != 0;
}

} // namespace pelta
