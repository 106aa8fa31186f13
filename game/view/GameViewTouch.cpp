// What touches do: they press keys, or set values of the top screen.
#include "framework/core/Types.h"
#include "game/state/CursorState.h"
#include "game/state/FlowState.h"
#include "game/view/FormManager.h"
#include "game/view/GameView.h"
#include "game/view/MyFormBase.h"
#include "game/view/TouchEffectManager.h"

namespace game {

using namespace pelta;

namespace {

bool HasType(int32_t value) {
    return (value & ~0xFFFF) != 0;
}

std::shared_ptr<FormBase> TopForm() {
    return FormManager::GetInstance().GetTopForm();
}

// The keys of the region's option, or the one given.
int32_t Key(const TouchComponent& region, int32_t key) {
    return region.option && !region.option->keys.empty() ? region.option->keys[0] : key;
}

void SetOrClick(const TouchComponent& region, int32_t key) {
    if (HasType(region.value)) {
        GameView::Set(region.value, region);
    } else {
        Canvas::GetInstance().KeyClick(key);
    }
}

bool Ends(const TouchEvent& event) {
    return event.type == TouchEvent::TYPE_LOST || event.type == TouchEvent::TYPE_CANCEL;
}

// The key is held from the event of this type on until the finger leaves the region.
void SetOrHold(const TouchEvent& event, int32_t type, int32_t key, bool pulse = true) {
    const TouchComponent& region = event.component;
    const bool sets = HasType(region.value);
    if (event.type == type && sets) {
        GameView::Set(region.value, region);
    } else if (event.type == type) {
        Canvas::GetInstance().KeyDown(key, pulse);
    } else if (Ends(event) && !sets) {
        Canvas::GetInstance().KeyUp(key);
    }
}

} // namespace

int32_t GameView::Get(int32_t type) {
    const std::shared_ptr<FormBase> form = TopForm();
    return Deref(form).GetTouchValue(type & ~0xFFFF, 0);
}

void GameView::Set(int32_t value, const TouchComponent& region) {
    const std::shared_ptr<FormBase> form = TopForm();
    auto set = [&form](int32_t each) { Deref(form).SetTouchValue(each & ~0xFFFF, int16_t(each)); };
    if (HasType(value)) {
        set(value);
    }
    if (region.option) {
        for (int32_t each : region.option->extendValues) {
            set(each);
        }
    }
}

void GameView::OnReceiveTouchEvent(const MotionEvent& event) {
    if (event.action == MotionEvent::ACTION_DOWN) {
        const MotionEvent::Pointer& finger = event.pointers[0];
        before_ = {touch_.place, touch_.since, touch_.isMeant && !ignoresTouch_};
        touch_ = {ScreenTouchToLocal(ToInt(finger.x), ToInt(finger.y)),
                  FormManager::GetInstance().loopCounter_, true};
        ignoresTouch_ = false;
    }
    SurfaceBase::OnReceiveTouchEvent(event);
}

void GameView::DoBegin() {
    FollowScreen();
    ignoresTouch_ = ignoresTouch_ || ComesTooSoon();
    SurfaceBase::DoBegin();
}

void GameView::FollowScreen() {
    const FormManager& forms = FormManager::GetInstance();
    const std::shared_ptr<FormBase> top = forms.GetTopForm();
    const std::array modes{FlowState::ModeForm, FlowState::ModeCaption, CursorState::FormPageNow};
    if (top == form_.lock() && modes == modes_) {
        return;
    }
    const auto* form = dynamic_cast<const MyFormBase*>(top.get());
    form_ = top;
    modes_ = modes;
    shownSince_ = forms.loopCounter_;
    beginsWithNo_ = form && form->BeginsWithNo();
    before_.isMeant = touch_.isMeant = false;
}

// Whoever clicks on hasn't read the screen that has come up meanwhile: for half a second, a touch decides
// nothing where the one before it began, unless that was meant for this screen, too. One that was down before
// the screen came up may have brought it up, as in the main menu; it counts, unless it belongs to a double
// click.
bool GameView::ComesTooSoon() const {
    constexpr float Near = 10;
    const FormManager& forms = FormManager::GetInstance();
    const int32_t halfSecond = forms.GetTargetFps() / 2;
    const bool repeats = !before_.isMeant && (touch_.place - before_.place).Length() <= Near &&
                         (touch_.isMeant || touch_.since < before_.since + halfSecond);
    return forms.loopCounter_ < shownSince_ + halfSecond && (beginsWithNo_ || repeats);
}

// What can be touched anywhere only leads on, and counts. Any other region keeps an ignored finger from those
// below it.
bool GameView::DoEvent(const TouchComponent& region) {
    if (ignoresTouch_ && (region.width < GetGameWidth() || region.height < GetGameHeight())) {
        return region.Contains(lastTouchX, lastTouchY) && !region.Check(TouchOption::FLAG_THROUGH);
    }
    return SurfaceBase::DoEvent(region);
}

void GameView::OnTouchEvent(const TouchEvent& event) {
    const std::shared_ptr<FormBase> top = TopForm();
    auto* form = dynamic_cast<MyFormBase*>(top.get());
    if (!top || (form && !form->OnTouchEvent(event))) {
        return;
    }
    Canvas& canvas = Canvas::GetInstance();
    const TouchComponent& region = event.component;
    const int32_t type = event.type, keyId = region.value == 0 ? KEYID_SELECT : region.value;
    const int32_t key = Key(region, int32_t(1u << (keyId & 31)));
    switch (region.id) {
    case ID_TITLEMENU:
        if (type == TouchEvent::TYPE_ENTER) {
            Set(Join(VALUE_SELMENU, region.value), region);
        } else if (type == TouchEvent::TYPE_UP) {
            canvas.KeyClick(Key(region, Canvas::KEY_SELECT));
        }
        break;
    case ID_DLGPAGE:
    case ID_ARROW:
        PressArrow(event);
        break;
    case ID_ARROWPRESS:
    case ID_ARROWPRESS_L:
    case ID_ARROWPRESS_R:
        HoldArrow(event);
        break;
    case ID_DLGCMD:
    case ID_DLGSEL:
    case ID_LIST:
    case ID_SLIST:
    case ID_SUBMENU:
        ChooseRow(event);
        break;
    case ID_KEYCLICK:
    case ID_PLUS:
    case ID_MINUS:
        if (type == TouchEvent::TYPE_CLICK) {
            SetOrClick(region, key);
        }
        break;
    case ID_KEYPRESS:
        SetOrHold(event, TouchEvent::TYPE_DOWN, key, false);
        break;
    case ID_KEYDOWN:
        SetOrHold(event, TouchEvent::TYPE_DOWN, key);
        break;
    case ID_KEYUP:
        SetOrHold(event, TouchEvent::TYPE_UP, key);
        break;
    case ID_NEXT:
    case ID_PREV:
        SetOrHold(event, TouchEvent::TYPE_ON, key);
        break;
    case ID_MAINMENU:
        ChooseMainMenu(event);
        break;
    case ID_VSCROLLBAR:
    case ID_VSCROLLBAR3:
        DragScrollBar(event);
        break;
    case ID_VSCROLLBTN:
        ScrollOn(event);
        break;
    case ID_BOTTOMBAR:
        SlideBottomBar(event);
        break;
    case ID_UNMARKER:
        Unmark(event);
        break;
    case ID_TRACKBAR:
        if (type == TouchEvent::TYPE_CELL_DRAG) {
            Set(Join(region.value & ~0xFFFF, event.dx), region);
        }
        break;
    case ID_OVER:
        if (type == TouchEvent::TYPE_ON) {
            Set(region.value, region);
        }
        break;
    case ID_NO:
        if (type == TouchEvent::TYPE_ENTER) {
            Set(region.value, region);
        }
        break;
    case ID_CONCEPT:
        if (type == TouchEvent::TYPE_DOWN) {
            Set(region.value, region);
        } else if (type == TouchEvent::TYPE_GRID_DRAG && event.dx != 0) {
            canvas.KeyClick(event.dx > 0 ? Canvas::KEY_RIGHT : Canvas::KEY_LEFT);
        }
        break;
    }
}

// The pressed arrow leaves a ripple that drifts to where it points.
void GameView::AddArrowEffect(const TouchComponent& region) {
    if (buttons_) {
        const bool left = region.id != ID_ARROWPRESS_R && (region.paintFrame == 0 || region.paintFrame == 3);
        const int32_t part = left ? TEX_LEFT_ARW_L : TEX_RIGHT_ARW_L;
        RectF place = GetImageRect(part);
        place.X += float(region.paintX);
        place.Y += float(region.paintY);
        TouchEffectManager::GetInstance().AddEffect(*this, region, place, buttons_, GetSource(part)).vx_ =
            left ? -10 : 10;
    }
}

void GameView::PressArrow(const TouchEvent& event) {
    const TouchComponent& region = event.component;
    const int32_t key = Key(region, int32_t(1u << (region.value & 31)));
    if (event.type == TouchEvent::TYPE_DOWN) {
        Canvas::GetInstance().KeyDown(key, true);
        AddArrowEffect(region);
    } else if (Ends(event)) {
        Canvas::GetInstance().KeyUp(key);
    }
}

// Arrows that always point to one side press its key along with the value that they set.
void GameView::HoldArrow(const TouchEvent& event) {
    const TouchComponent& region = event.component;
    const bool sets = HasType(region.value);
    int32_t key = int32_t(1u << ((region.value == 0 ? KEYID_SELECT : region.value) & 31));
    if (sets) {
        key = region.id == ID_ARROWPRESS_L   ? Canvas::KEY_LEFT
              : region.id == ID_ARROWPRESS_R ? Canvas::KEY_RIGHT
                                             : 0;
    }
    key = key != 0 ? Key(region, key) : 0;
    if (event.type == TouchEvent::TYPE_DOWN) {
        if (sets) {
            Set(region.value, region);
        }
        if (key != 0) {
            Canvas::GetInstance().KeyDown(key, true);
        }
    } else if (event.type == TouchEvent::TYPE_CLICK) {
        AddArrowEffect(region);
    } else if (Ends(event) && key != 0) {
        Canvas::GetInstance().KeyUp(key);
    }
}

// The finger chooses the row that it is on, and confirms it when it is lifted. Where rows are marked, the
// first tap only does that.
void GameView::ChooseRow(const TouchEvent& event) {
    const TouchComponent& region = event.component;
    if (event.type == TouchEvent::TYPE_UP || event.type == TouchEvent::TYPE_ENTER) {
        Set(region.value, region);
    }
    if (event.type != TouchEvent::TYPE_UP) {
        return;
    }
    const bool marks = region.id == ID_DLGSEL || region.id == ID_LIST || region.id == ID_SLIST;
    if (marks && region.Check(TouchOption::FLAG_MARKER) && markComponentKey_ != region.GetKey()) {
        markComponentKey_ = region.GetKey();
    } else {
        Canvas::GetInstance().KeyClick(Key(region, Canvas::KEY_SELECT));
    }
}

// While an entry's list is open, another entry closes it first.
void GameView::ChooseMainMenu(const TouchEvent& event) {
    const TouchComponent& region = event.component;
    if (event.type != TouchEvent::TYPE_UP && event.type != TouchEvent::TYPE_ENTER) {
        return;
    }
    if (!GetComponentId(ID_SUBMENU)) {
        Set(region.value, region);
        if (event.type == TouchEvent::TYPE_UP) {
            Canvas::GetInstance().KeyClick(Canvas::KEY_SELECT);
        }
    } else if (Get(region.value) != (region.value & 0xFFFF)) {
        Canvas::GetInstance().KeyClick(Canvas::KEY_LEFT);
        Set(region.value, region);
    }
}

// The list's cursor keeps its place on the page.
void GameView::DragScrollBar(const TouchEvent& event) {
    const TouchComponent& region = event.component;
    const std::vector<int32_t>& args = Deref(region.option.operator->()).args;
    const int32_t rows = At(args, 0), shown = At(args, 1), cursorType = args.size() > 2 ? args[2] : -1;
    const int32_t first = Get(region.value);
    int32_t row = 0;
    if (event.type == TouchEvent::TYPE_CELL_DRAG) {
        row = event.dy;
    } else if (event.type == TouchEvent::TYPE_GRID_DRAG) {
        row = first + event.dy;
    } else {
        return;
    }
    row = std::max(std::min(row, rows - shown), 0);
    if (row == first) {
        return;
    }
    Set(Join(region.value & ~0xFFFF, row), region);
    if (cursorType != -1) {
        const int32_t cursor = std::max(std::min(Get(cursorType) + row - first, rows - 1), 0);
        Set(Join(cursorType & ~0xFFFF, cursor), region);
    }
}

// A finger that rests above or below the list moves the cursor on, and the page with it.
void GameView::ScrollOn(const TouchEvent& event) {
    const TouchComponent& region = event.component;
    const std::vector<int32_t>& args = Deref(region.option.operator->()).args;
    if (event.type != TouchEvent::TYPE_ON || args.size() < 3 || args[2] == -1) {
        return;
    }
    const int32_t rows = args[0], shown = args[1], cursorType = args[2] & ~0xFFFF;
    const bool down = (region.value & 0xFFFF) == 1;
    const int32_t cursorBefore = Get(cursorType), firstBefore = Get(region.value);
    int32_t cursor = cursorBefore, first = firstBefore;
    if (down && cursor < rows - 1) {
        cursor++;
    } else if (!down && cursor > 0) {
        cursor--;
    }
    first = std::min(std::max(first, cursor - shown + 1), cursor);
    first = std::min(first, std::max(rows - shown, 0));
    if (cursor != cursorBefore) {
        Set(Join(cursorType, cursor), region);
    }
    if (first != firstBefore) {
        Set(Join(region.value & ~0xFFFF, first), region);
    }
}

// A drag turns the bar's pages; the finger doesn't open one then.
void GameView::SlideBottomBar(const TouchEvent& event) {
    Canvas& canvas = Canvas::GetInstance();
    switch (event.type) {
    case TouchEvent::TYPE_DOWN: // a screen that opened meanwhile has taken the last drag's end
    case TouchEvent::TYPE_LEAVE:
    case TouchEvent::TYPE_CANCEL:
        Set(VALUE_BTMBARSCRL, event.component);
        break;
    case TouchEvent::TYPE_CLICK:
        if (Get(VALUE_BTMBARSCRL) == 0) {
            canvas.KeyClick(Canvas::KEY_SELECT);
        }
        break;
    case TouchEvent::TYPE_GRID_DRAG:
        Set(VALUE_BTMBARSCRL | 1, event.component);
        if (event.dy != 0) {
            canvas.KeyClick(event.dy < 0 ? Canvas::KEY_UP : Canvas::KEY_DOWN);
        }
        break;
    }
}

// A touch anywhere but on the marked row, or on the list's scroll bar.
void GameView::Unmark(const TouchEvent& event) {
    const int32_t type = event.type;
    if (type != TouchEvent::TYPE_DOWN && type != TouchEvent::TYPE_UP && type != TouchEvent::TYPE_DRAG) {
        return;
    }
    if (type == TouchEvent::TYPE_DOWN) {
        markComponentFrame_ = 0;
    }
    const bool scrolls = type != TouchEvent::TYPE_DRAG &&
                         (GetTouchEventId(ID_VSCROLLBAR, type) || GetTouchEventId(ID_VSCROLLBAR3, type));
    if (!scrolls && markComponentKey_ != -1 && !GetTouchEventKey(markComponentKey_, type)) {
        ClearMarker();
    }
}

} // namespace game
