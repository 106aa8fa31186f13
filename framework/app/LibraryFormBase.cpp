/*
 * Turns touches into a selection and key presses, so that a form's Update needs to deal with keys
 * only. Draw registers regions through AddTouch, the surface reports events to the hook that Init
 * sets, and these go through Set to SetTouchValue, which changes select_ or clicks a key. Finish
 * takes the hook off again. Access to the canvas and the hook in Init and Finish goes through
 * RunOnUiThread.
 */
#include "framework/app/LibraryFormBase.h"

#include "framework/app/Canvas.h"
#include "framework/app/FormManagerBase.h"
#include "framework/app/IApplication.h"
#include "framework/app/SurfaceManagerBase.h"
#include "framework/graphics/Graphics.h"
#include "framework/resources/Peltalib.h"
#include "framework/resources/Seb.h"

namespace pelta {

bool LibraryFormBase::Init() {
    update_ = draw_ = 0;
    IApplication::RunOnUiThread([this] {
        Canvas::GetInstance().DecideKeyState(); // what is held down now isn't meant for this screen
        const auto& surfaces = Canvas::GetInstance().GetSurfaceManager();
        if (const auto view = surfaces ? surfaces->GetGameSurface() : nullptr) {
            // Remembered so that Finish takes the hook off this very surface, even if the canvas
            // has another by then. The weak pointer doesn't keep it alive.
            view_ = view;
            // shared_from_this() needs the form to be owned by a shared_ptr already, so Init can't
            // be called from a constructor.
            view->RegistTouchEventHook(shared_from_this(),
                                       [this](const TouchEvent& event) { return OnTouchEvent(event); });
        }
    });
    return true;
}

bool LibraryFormBase::Update() {
    CountUp(update_);
    return true;
}

void LibraryFormBase::Draw(Graphics& g) {
    CountUp(draw_);
}

bool LibraryFormBase::Finish() {
    IApplication::RunOnUiThread([this] {
        if (std::shared_ptr<SurfaceBase> view = view_.lock()) {
            view->UnregistTouchEventHook(*this);
        }
    });
    return true;
}

int32_t LibraryFormBase::GetTouchValue(int32_t type, int32_t index) {
    return (type & ~0xFFFF) == VALUE_SELECT ? select_ : 0;
}

void LibraryFormBase::SetTouchValue(int32_t type, int32_t value) {
    if ((type & ~0xFFFF) == VALUE_SELECT) {
        select_ = value;
    } else if ((type & ~0xFFFF) == VALUE_KEY) {
        // The value is the number of a key's bit, not a mask: 5 clicks 1 << 5 = 32. The & 31 keeps
        // the shift in range.
        Canvas::GetInstance().KeyClick(int32_t(1u << (value & 31)));
    }
}

bool LibraryFormBase::OnTouchEvent(const TouchEvent& event) {
    if (event.component.id == ID_ARROW) {
        OnTouchArrow(event);
        return false;
    }
    if (event.component.id == ID_DLGCMD) {
        OnTouchDlgCmd(*this, event);
        return false;
    }
    return true;
}

// An arrow sets its value on a full click and adds no select key, unlike the rows and buttons
// below.
void LibraryFormBase::OnTouchArrow(const TouchEvent& event) {
    if (event.type == TouchEvent::TYPE_CLICK) {
        Set(*this, event.component);
    }
}

void LibraryFormBase::OnTouchDlgCmd(TouchValueAccessor& form, const TouchEvent& event) {
    if (event.type == TouchEvent::TYPE_UP || event.type == TouchEvent::TYPE_ENTER) {
        Set(form, event.component);
    }
    // The value is set before the key is clicked, so whoever handles the key finds the new
    // selection. A region's option can name another key; only its first one is used.
    if (event.type == TouchEvent::TYPE_UP) {
        const TouchOption& option = event.component.option;
        Canvas::GetInstance().KeyClick(option && !option->keys.empty() ? option->keys[0]
                                                                       : Canvas::KEY_SELECT);
    }
}

// A value's type stands in the upper 16 bits, the rest is a signed number.
void LibraryFormBase::Set(TouchValueAccessor& form, const TouchComponent& component) {
    auto set = [&form](int32_t value) {
        // 0x20003 sets VALUE_SELECT to 3, and 0x1FFFF sets VALUE_KEY to -1. A value without a
        // type, such as plain 0, sets nothing. Numbers must fit into -32768 to 32767.
        if (int32_t type = value & ~0xFFFF) {
            form.SetTouchValue(type, int16_t(value));
        }
    };
    set(component.value);
    if (component.option) {
        std::for_each(component.option->extendValues.begin(), component.option->extendValues.end(), set);
    }
}

float LibraryFormBase::LogicalWidth() {
    // The screen's scale is in percent: 1280 pixels at 200 are 640 of the game's.
    return float(IApplication::GetWidth()) * 100 / IApplication::GetScreenScale();
}

float LibraryFormBase::LogicalHeight() {
    return float(IApplication::GetHeight()) * 100 / IApplication::GetScreenScale();
}

void LibraryFormBase::DrawWindow(Graphics& g, float x, float y, int32_t width, int32_t height,
                                 StringView title) {
    constexpr int32_t Border = 8;
    // The frame reaches 8 beyond each side, so a window 302 wide at x = 0 covers -8 to 310.
    // Callers have to leave that room.
    Peltalib::Window()->DrawRectLayer(g, x - Border, y - Border, width + 2 * Border, height + 2 * Border, 0,
                                      0);
    Peltalib::Window()->DrawHorizontalLayer(g, x, y, width, 0, 9);
    g.SetColor(TitleColor);
    g.DrawString(title, x + float(width / 2), y + 5, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_TOP);
}

void LibraryFormBase::AddTouch(int32_t id, const TouchOption& option) {
    // The value 0 has no type, so a touch changes the form only by what the option brings.
    AddTouch(id, 0, 0, LogicalWidth(), LogicalHeight(), 0, option);
}

void LibraryFormBase::AddTouch(int32_t id, float x, float y, float width, float height, int32_t value,
                               const TouchOption& option) {
    FormManagerBase* forms = FormManagerBase::GetInstance();
    SurfaceBase* surface = SurfaceManagerBase::CurrentSurface();
    // A form that is drawn beneath another adds no regions, or touches on the upper one could
    // reach it. Fractions of the place and size are cut off.
    if (surface && forms && forms->GetTopForm().get() == this) {
        surface->AddTouchComponent(id, int32_t(x), int32_t(y), int32_t(width), int32_t(height), value,
                                   option);
    }
}

void LibraryFormBase::AddTouch(const Graphics& g, int32_t id, float x, float y, float width, float height,
                               int32_t value, const TouchOption& option) {
    // Moves the place by the origin but leaves the size as it is; a scaled context has to be
    // reckoned with by the caller.
    AddTouch(id, x + g.GetOriginFX(), y + g.GetOriginFY(), width, height, value, option);
}

} // namespace pelta
