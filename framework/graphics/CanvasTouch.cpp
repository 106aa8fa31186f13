// The fingers.
#include "framework/app/Config.h"
#include "framework/app/IApplication.h"
#include "framework/core/Types.h"
#include "framework/graphics/Canvas.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/SurfaceManagerBase.h"
#include "framework/resources/Peltalib.h"
#include "platform/engine/Input.h"
#include "platform/engine/Screen.h"

namespace pelta {
namespace {

using platform::Input;
using platform::Touch;
using Pointer = MotionEvent::Pointer;

Pointer ToPointer(const Touch& touch) {
    float height = float(platform::Screen::Height());
    return {touch.fingerId, std::trunc(touch.x), height - std::trunc(touch.y),
            touch.deltaX,   touch.deltaY,        touch.deltaTime};
}

// An event that says by its bits which further fingers it is about.
MotionEvent Others(int32_t action, std::span<const Pointer> pointers) {
    MotionEvent event{action, {pointers.begin(), pointers.end()}};
    for (const Pointer& pointer : pointers) {
        // Each finger sets a bit above the low byte by its id: fingers 1 and 3 add 0x200 and
        // 0x800.
        event.action |= 0x100 << (pointer.id & 31);
    }
    return event;
}

} // namespace

void Canvas::Send(const MotionEvent& event) {
    // Callers pass lists that may be empty; those end here.
    if (!surfaceManager_ || event.pointers.empty()) {
        return;
    }
    // Goes through the list backwards, so the last surface hears of the event first.
    const auto& surfaces = surfaceManager_->GetSurfaceList();
    for (auto surface = surfaces.rbegin(); surface != surfaces.rend(); ++surface) {
        (*surface)->OnReceiveTouchEvent(event);
    }
}

// While the first finger moves, others come and go beside it; else the first one that comes or goes is the
// finger.
void Canvas::OnInputUpdate() {
    constexpr int32_t StartUpdates = 10; // the screen isn't laid out before
    constexpr size_t CancelFingers = 3;  // by which developers cancel a touch
    IApplication* app = IApplication::GetCurrentApp();
    if (invalidTouch_ || touchCancel_ || Input::Touches().empty() ||
        (app && app->GetTotalFrames() <= StartUpdates)) {
        return;
    }
    // In debug mode, three fingers turn all touches of this update into canceled ones, and the
    // check above then keeps later updates quiet while the flag stands.
    touchCancel_ = Config::DEBUG && Input::Touches().size() >= CancelFingers;
    // A resting finger is told along with those that move, or a second one would be taken for the first.
    const bool moves = std::any_of(Input::Touches().begin(), Input::Touches().end(),
                                   [](const Touch& touch) { return touch.phase == Touch::Phase::Moved; });
    std::vector<Pointer> began, moved, ended, canceled;
    for (const Touch& touch : Input::Touches()) {
        Pointer pointer = ToPointer(touch);
        // Comes before the sorting because it must see canceled fingers too, to forget them.
        SmoothDelta(touch, pointer);
        if (touchCancel_) {
            canceled.push_back(pointer);
            continue;
        }
        switch (touch.phase) {
        case Touch::Phase::Began:
            began.push_back(pointer);
            break;
        case Touch::Phase::Moved:
        case Touch::Phase::Stationary:
            // When no finger moves, the resting ones are left out, moved stays empty and no move
            // is sent.
            if (moves) {
                moved.push_back(pointer);
            }
            break;
        case Touch::Phase::Ended:
            ended.push_back(pointer);
            break;
        case Touch::Phase::Canceled:
            canceled.push_back(pointer);
            break;
        }
    }
    // How many of the fingers that begin or end count as the first. With nothing moving, two that
    // begin together give a DOWN for one and a POINTER_DOWN for the other; beside a moving finger
    // both are POINTER_DOWN.
    size_t alone = moved.empty() ? 1 : 0;
    auto first = [&](const std::vector<Pointer>& pointers) {
        return std::span(pointers).first(std::min(alone, pointers.size()));
    };
    auto others = [&](const std::vector<Pointer>& pointers) {
        return std::span(pointers).subspan(std::min(alone, pointers.size()));
    };
    if (!first(began).empty()) {
        AddTouchEffect(began[0].x, began[0].y);
        Send({MotionEvent::ACTION_DOWN, {began[0]}});
    }
    // The order matters: within an update, the first finger comes before the others and goes after
    // them.
    Send(Others(MotionEvent::ACTION_POINTER_DOWN, others(began)));
    Send({MotionEvent::ACTION_MOVE, moved});
    Send({MotionEvent::ACTION_CANCEL, canceled});
    Send(Others(MotionEvent::ACTION_POINTER_UP, others(ended)));
    if (!first(ended).empty()) {
        Send({MotionEvent::ACTION_UP, {ended[0]}});
    }
}

// A device that reports no movement may still have moved the finger.
void Canvas::SmoothDelta(const Touch& touch, Pointer& pointer) {
    if (touch.phase == Touch::Phase::Began) {
        onTouchPointer_[touch.fingerId] = {};
    }
    auto finger = onTouchPointer_.find(touch.fingerId);
    // A finger whose beginning wasn't seen has no former position, so its movement stays as
    // reported.
    if (finger == onTouchPointer_.end()) {
        return;
    }
    // Compares squares, which spares the root: (0.6, 0.7) gives 0.85, too little to count, and the
    // difference from the last position is used.
    if (touch.deltaX * touch.deltaX + touch.deltaY * touch.deltaY < 1) {
        pointer.deltaX = (touch.x - finger->second.x) * touch.deltaTime;
        pointer.deltaY = (touch.y - finger->second.y) * touch.deltaTime;
    }
    // Noted also when the reported movement was kept, as the next update may need it.
    finger->second = {touch.x, touch.y};
    if (touch.phase == Touch::Phase::Ended || touch.phase == Touch::Phase::Canceled || touchCancel_) {
        onTouchPointer_.erase(finger);
    }
}

// Tells the surfaces of the canceled fingers alone, by id and position, and drops their records,
// so that no old position is left for a later touch with the same id.
void Canvas::SendCanceledFingers() {
    MotionEvent event{MotionEvent::ACTION_CANCEL, {}};
    for (const Touch& touch : Input::Touches()) {
        if (touch.phase == Touch::Phase::Canceled) {
            Pointer pointer = ToPointer(touch);
            event.pointers.push_back({pointer.id, pointer.x, pointer.y});
            onTouchPointer_.erase(touch.fingerId);
        }
    }
    Send(event);
}

void Canvas::AddTouchEffect(float x, float y) {
    if (Config::TOUCH_EFFECT_FPS > 0) {
        touchEffects_.push_back({ToInt(x), ToInt(y), 0});
    }
}

void Canvas::DrawTouchEffect(Graphics& g) {
    // At 60 a ripple gets 30 steps: its frame is raised before the test, so 1 to 29 are drawn, and
    // at 30 it is removed.
    int32_t frames = Config::TOUCH_EFFECT_FPS / 2;
    for (auto ripple = touchEffects_.rbegin(); ripple != touchEffects_.rend(); ++ripple) {
        if (++ripple->frame < frames) {
            Peltalib::DrawTouchEffect(g, float(ripple->x), float(ripple->y), ripple->frame, frames);
        }
    }
    // Done after the loop, as erasing inside it would invalidate its iterators.
    std::erase_if(touchEffects_, [&](const Ripple& ripple) { return ripple.frame >= frames; });
}

} // namespace pelta
