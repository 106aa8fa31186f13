/*
 * Gives the game's screens their common ground: the shared objects, counters, messages, the values
 * behind touch regions and the standard window. Init fetches the shared objects, so the square and
 * DrawWindow, which need view_, can be used only after it. A touch region names its value by a
 * type, which is looked up among the cursors first, then among the settings, then in the screen
 * itself. DrawWindow leaves the painting to Paint, adds regions for the page arrows while the
 * screen is on top, and returns the edges between which the content goes.
 */
#include "game/view/MyFormBase.h"

#include "framework/app/Canvas.h"
#include "framework/app/IApplication.h"
#include "framework/app/TouchOption.h"
#include "framework/core/Config.h"
#include "game/saves/AppData.h"
#include "game/state/CursorState.h"
#include "game/state/DebugState.h"
#include "game/state/EventState.h"
#include "game/state/FlowState.h"
#include "game/state/InfoState.h"
#include "game/view/FormManager.h"
#include "game/view/GameView.h"
#include "game/view/Paint.h"
#include "game/view/Setting.h"
#include "game/view/SubForm.h"
#include "game/view/SurfaceManager.h"
#include "game/view/TouchEffectManager.h"

namespace game {

using namespace pelta;

namespace {

// Where the player stands on a screen, as far as touch regions show and change it.
int32_t* Cursor(int32_t type, int32_t index) {
    // Some types share a variable: setting VALUE_SELMENU also moves VALUE_STATUSY, and
    // VALUE_MAINMENU also moves VALUE_MENUSUBY. VALUE_STATUSXY covers two variables, StatusX for
    // index 0 and StatusY for any other index. A null result sends the callers on to the settings.
    switch (type) {
    case GameView::VALUE_YESNOX:
        return &CursorState::YesNoX;
    case GameView::VALUE_STATUSX:
        return &CursorState::StatusX;
    case GameView::VALUE_SELMENU:
    case GameView::VALUE_STATUSY:
        return &CursorState::StatusY;
    case GameView::VALUE_STATUSXY:
        return index == 0 ? &CursorState::StatusX : &CursorState::StatusY;
    case GameView::VALUE_FORMY:
        return &CursorState::FormY;
    case GameView::VALUE_EVENTYESNO:
        return &EventState::EventYesNo;
    case GameView::VALUE_MODOFORM:
        return &FlowState::ModeForm;
    case GameView::VALUE_MENUSUBY:
    case GameView::VALUE_MAINMENU:
        return &CursorState::MenuSubY;
    case GameView::VALUE_BTMBARSCRL:
        return &InfoState::bottomBarScrollMode_;
    case GameView::VALUE_DEBUG_STATEY:
        return &DebugState::DebugStatusY;
    case GameView::VALUE_DEBUG_FORMY:
        return &DebugState::DebugFormY;
    default:
        return nullptr;
    }
}

void RemoveTouchEffects() {
    TouchEffectManager::GetInstance().RemoveSurface(Deref(SurfaceManager::view_));
}

// Throws only while Config::PRINT is on. Otherwise it just returns, so reading an unknown type
// gives 0 and writing one changes nothing.
void UnknownValue(StringView operation, int32_t type) {
    if (Config::PRINT) {
        throw ArgumentException(Text(operation, u"() : not found value type (", type, u")"));
    }
}

} // namespace

bool MyFormBase::Init() {
    app_ = IApplication::GetCurrentApp();
    apdat_ = &AppData::GetInstance();
    canvas_ = &Canvas::GetInstance();
    formMan_ = &FormManager::GetInstance();
    view_ = SurfaceManager::view_;
    pad_ = SurfaceManager::gpad_;
    // A screen that is opened again must not show the result of its last time.
    result_ = -1;
    IApplication::RunOnUiThread([this] {
        canvas_->DecideKeyState(); // keys that are still held don't act on the new screen
        RemoveTouchEffects();
    });
    return true;
}

bool MyFormBase::Finish() {
    IApplication::RunOnUiThread(RemoveTouchEffects);
    return true;
}

// A screen that overrides this or Draw has to call the base version too, or its counter stands
// still. The arrows beside a window swing by draw_.
bool MyFormBase::Update() {
    CountUp(update_);
    return true;
}

void MyFormBase::Draw(Graphics& g) {
    CountUp(draw_);
}

bool MyFormBase::Active() const {
    const IApplication* app = IApplication::GetCurrentApp();
    return AppData::IsTopForm(*this) && app && app->Focus();
}

void MyFormBase::Pop(int32_t result) {
    result_ = result;
    FormBase::Pop();
}

// Leaves dialog_ alone, so the answer to an earlier question can still be read.
void MyFormBase::Push(StringView text) {
    Push(SubForm::MakeDialog(text));
}

void MyFormBase::Push(StringView text, StringView buttons, int32_t defaultSelect) {
    dialog_ = SubForm::MakeDialog(text, buttons, defaultSelect);
    Push(dialog_);
}

float MyFormBase::SquareX() const {
    // Halved as an integer, so the square begins on a whole pixel: a view 427 wide gives 93. A
    // view narrower than 240 gives a negative place.
    return float((Deref(view_).GetGameWidth() - 240) / 2);
}

float MyFormBase::SquareY() const {
    return float((Deref(view_).GetGameHeight() - 240) / 2);
}

void MyFormBase::DrawScrollbarV(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height, int32_t num,
                                int32_t showMax, int32_t valueType) {
    GameView::AddTouch(g, GameView::ID_VSCROLLBAR, x, y, width, height, GameView::VALUE_SCROLL,
                       TouchOption::Create({num, showMax, valueType}));
}

int32_t MyFormBase::GetTouchValue(int32_t type, int32_t index) {
    if (const int32_t* cursor = Cursor(type, index)) {
        return *cursor;
    }
    if (const Setting* setting = Setting::Find(type)) {
        return setting->Get();
    }
    switch (type) {
    case GameView::VALUE_KEY:
    case GameView::VALUE_NO:
        return 0;
    case GameView::VALUE_SELECT:
        return select_;
    default:
        UnknownValue(u"getTouchValue", type);
        return 0;
    }
}

void MyFormBase::SetTouchValue(int32_t type, int32_t value) {
    switch (type) {
    case GameView::VALUE_STATUSXY: // a cell
        // Column and row come packed in one number, eight bits each: 0x0203 means StatusX 2 and
        // StatusY 3. This has to come before the call of Cursor, which would give only one of the
        // two variables.
        CursorState::StatusX = value >> 8 & 0xFF;
        CursorState::StatusY = value & 0xFF;
        return;
    case GameView::VALUE_MAINMENU: // whose list opens anew
        // Only the time is reset here. The break leads on to Cursor, through which the row is
        // stored in MenuSubY.
        CursorState::MenuSubTime = 0;
        break;
    }
    if (int32_t* cursor = Cursor(type, 0)) {
        *cursor = value;
        return;
    }
    if (const Setting* setting = Setting::Find(type)) {
        return setting->Set(value);
    }
    switch (type) {
    case GameView::VALUE_KEY:
        // The value is the number of a key and KeyClick gets its bit: 5 becomes 32. The mask keeps
        // the shift below the width of the type.
        Canvas::GetInstance().KeyClick(int32_t(1u << (value & 31)));
        break;
    case GameView::VALUE_SELECT:
        select_ = value;
        break;
    default:
        UnknownValue(u"setTouchValue", type);
    }
}

MyFormBase::Window MyFormBase::DrawWindow(Graphics& g, int32_t width, int32_t height, StringView title,
                                          const WindowStyle& style) {
    // A window that is higher than what is left of the screen moves up.
    const int32_t top = std::min(0, Deref(view_).GetGameHeight() - height - g.GetOriginY());
    // The title is known to the translation without its page.
    String page = style.PageMax > 0 ? Text(u" ", style.Page + 1, u"/", style.PageMax) : String();
    Paint::DrawWindow(g, width, height, top, LT(title) + page);

    // A single page is numbered in the title but gets no arrows; these need at least two pages or
    // their own flags.
    const int32_t flag = style.Flag | (style.PageMax > 1 ? WNDFLAG_LEFT_ARW | WNDFLAG_RIGHT_ARW : 0);
    // A window under another screen gets no arrow regions, so its pages can't be turned from
    // there.
    if (AppData::IsTopForm(*this)) {
        CountUp(arwFrame_);
        const bool beside = style.BarArwSpace == -1;
        // Beside the window the arrows move through 0 to 2 pixels, four draws each; otherwise
        // through 0 to 3, five draws each. The swing is taken from the left place and added to the
        // right one, so they move apart together.
        const int32_t swing = beside ? draw_ / 4 % 3 : arwFrame_ % 20 / 5;
        const int32_t left = beside ? 132 - width / 2 - swing : 114 - style.BarArwSpace - swing;
        const int32_t right = beside ? width / 2 + 105 + swing : style.BarArwSpace + 123 + swing;
        const int32_t y = top + (240 - height) / 2 + 5;
        const auto option = TouchOption::Create().Margin(35, 35, 30, 30);
        if (flag & WNDFLAG_LEFT_ARW) {
            GameView::AddTouch(g, GameView::ID_ARROWPRESS, left, y, 4, 8, Canvas::KEYID_LEFT, option);
        }
        if (flag & WNDFLAG_RIGHT_ARW) {
            GameView::AddTouch(g, GameView::ID_DLGPAGE, right, y, 4, 8, Canvas::KEYID_RIGHT, option);
        }
    }

    Window window;
    // A window of 200 x 160 with top 0 reaches from row 40 to 200. Without its title, Area is 20,
    // 56, 220, 200, and Box is that less the style's spaces.
    const int32_t x = 120 - width / 2, y = top + TITLE_HEIGHT - height / 2 + 120;
    window.Area = {x, y, x + width, y + height - TITLE_HEIGHT};
    window.Box = {x + style.SideSpace, y + style.TopSpace, window.Area.Right - style.SideSpace,
                  window.Area.Bottom - style.BottomSpace};
    if (flag & WNDFLAG_BOX) {
        Paint::DrawBox(g, window.Box.Left, window.Box.Top, window.Box.Right, window.Box.Bottom);
    }
    return window;
}

} // namespace game
