// The fingers and the mouse.
#include "framework/app/Canvas.h"
#include "framework/app/IApplication.h"
#include "framework/app/SurfaceManagerBase.h"
#include "framework/core/Config.h"
#include "framework/core/JSystem.h"
#include "framework/core/Types.h"
#include "framework/graphics/Graphics.h"
#include "framework/resources/Peltalib.h"
#include "platform/engine/Input.h"
#include "platform/engine/Screen.h"

namespace pelta {
namespace {

using platform::Input;
using platform::Touch;
using Pointer = MotionEvent::Pointer;

// Touches count y from the lower edge, surfaces from the upper one: at a height of 720, a y of
// 200.7 becomes 520. The place is cut to whole pixels, while the deltas are passed on as they are.
Pointer ToPointer(const Touch& touch) {
    float height = float(platform::Screen::Height());
    return {touch.fingerId, std::trunc(touch.x), height - std::trunc(touch.y),
            touch.deltaX,   touch.deltaY,        touch.deltaTime};
}

// An event that says by its bits which further fingers it is about.
MotionEvent Others(int32_t action, std::span<const Pointer> pointers) {
    MotionEvent event{action, {pointers.begin(), pointers.end()}};
    for (const Pointer& pointer : pointers) {
        // Finger 0 sets 0x100 and finger 2 sets 0x400, above the low byte that holds the action.
        // Masking the id keeps the shift count below 32.
        event.action |= 0x100 << (pointer.id & 31);
    }
    return event;
}

} // namespace

// Drops events without pointers, so callers can send their lists without looking whether they are
// empty. The surfaces are told from the last to the first, and none can keep an event from the
// others.
bool Canvas::OnTouchEvent(const MotionEvent& event) {
    if (surfaceManager_ && !event.pointers.empty()) {
        const auto& surfaces = surfaceManager_->GetSurfaceList();
        for (auto surface = surfaces.rbegin(); surface != surfaces.rend(); ++surface) {
            (*surface)->OnReceiveTouchEvent(event);
        }
    }
    return true;
}

// While a finger moves, others come beside it; else the next one that comes is the finger.
void Canvas::OnInputUpdate() {
    constexpr int32_t StartUpdates = 10; // the screen isn't laid out before
    constexpr size_t CancelFingers = 3;  // by which developers cancel a touch
    IApplication* app = IApplication::GetCurrentApp();
    if (invalidTouch_ || touchCancel_ || Input::Touches().empty() ||
        (app && app->GetTotalFrames() <= StartUpdates)) {
        return;
    }
    // Real fingers end the pinch of the wheel, whose pointers use the ids 0 and 1 as well.
    DropWheelPinch();
    touchCancel_ = Config::DEBUG && Input::Touches().size() >= CancelFingers;
    // A resting finger is told along with those that move, or a second one would be taken for the first.
    const bool moves = std::any_of(Input::Touches().begin(), Input::Touches().end(),
                                   [](const Touch& touch) { return touch.phase == Touch::Phase::Moved; });
    std::vector<Pointer> began, moved, ended, canceled;
    for (const Touch& touch : Input::Touches()) {
        Pointer pointer = ToPointer(touch);
        // Runs for each touch, whatever its phase, because it also keeps the finger's last place
        // for the next update.
        SmoothDelta(touch, pointer);
        // Once a touch is cancelled, all fingers are told as cancelled, whatever their phase.
        // Later updates return at the top while touchCancel_ is set.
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
            // If no finger moves, resting ones aren't told at all. So an empty list below means
            // that nothing moves, on which both presses and releases depend.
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
    // If two fingers come down while none moves, the first is sent as ACTION_DOWN and the second
    // as ACTION_POINTER_DOWN. If another finger is moving, both are sent as ACTION_POINTER_DOWN
    // and pressingFinger_ stays.
    const bool presses = moved.empty() && !began.empty();
    if (presses) {
        pressingFinger_ = began[0].id;
        AddTouchEffect(began[0].x, began[0].y);
        OnTouchEvent({MotionEvent::ACTION_DOWN, {began[0]}});
    }
    OnTouchEvent(Others(MotionEvent::ACTION_POINTER_DOWN, std::span(began).subspan(presses ? 1 : 0)));
    PutPressingFirst(moved);
    OnTouchEvent({MotionEvent::ACTION_MOVE, moved});
    OnTouchEvent({MotionEvent::ACTION_CANCEL, canceled});
    SendReleases(std::move(ended), moved.empty());
}

// Surfaces follow the first finger of an event. Answers whether it is the one that pressed last.
bool Canvas::PutPressingFirst(std::vector<Pointer>& pointers) const {
    // The partition is stable, so the other fingers keep their order. Without a pressing finger
    // nothing matches, and the answer is false.
    auto others = std::stable_partition(pointers.begin(), pointers.end(),
                                        [this](const Pointer& each) { return each.id == pressingFinger_; });
    return others != pointers.begin();
}

// With two thumbs, the second one often comes down before the first one is up. That doesn't end its press.
void Canvas::SendReleases(std::vector<Pointer> ended, bool resting) {
    const bool released = PutPressingFirst(ended);
    // A finger that ends in this update is still in the list and counts here, so the test below
    // also asks whether it was released.
    const bool presses =
        std::any_of(Input::Touches().begin(), Input::Touches().end(), [&](const Touch& touch) {
            return touch.fingerId == pressingFinger_ && touch.phase != Touch::Phase::Canceled;
        });
    // Finger 0 presses, then finger 1, which becomes the pressing one. When finger 0 leaves,
    // finger 1 is still there, so nothing is sent. When finger 1 leaves, it is released and
    // ACTION_UP follows.
    if (ended.empty() || (presses && !released)) {
        return;
    }
    pressingFinger_.reset();
    // If the pressing finger is already gone, the first finger to end gives the ACTION_UP, but
    // only if no other one moves. While one does, all that ended are sent as ACTION_POINTER_UP.
    const bool up = released || resting;
    // The other fingers are told first, so that ACTION_UP comes last. The one it is for is left
    // out here.
    OnTouchEvent(Others(MotionEvent::ACTION_POINTER_UP, std::span(ended).subspan(up ? 1 : 0)));
    if (up) {
        OnTouchEvent({MotionEvent::ACTION_UP, {ended[0]}});
    }
}

// A device that reports no movement may still have moved the finger.
void Canvas::SmoothDelta(const Touch& touch, Pointer& pointer) {
    if (touch.phase == Touch::Phase::Began) {
        onTouchPointer_[touch.fingerId] = {};
    }
    auto finger = onTouchPointer_.find(touch.fingerId);
    // A finger whose start wasn't seen here has no last place, so the device's delta stays.
    if (finger == onTouchPointer_.end()) {
        return;
    }
    // Compares squares to spare the root: a reported way shorter than one pixel is replaced by one
    // reckoned from the last place.
    if (touch.deltaX * touch.deltaX + touch.deltaY * touch.deltaY < 1) {
        pointer.deltaX = (touch.x - finger->second.x) * touch.deltaTime;
        pointer.deltaY = (touch.y - finger->second.y) * touch.deltaTime;
    }
    // The place is kept uncut and counted from the lower edge, like the touch itself, so fractions
    // of pixels aren't lost between updates.
    finger->second = {touch.x, touch.y};
    if (touch.phase == Touch::Phase::Ended || touch.phase == Touch::Phase::Canceled || touchCancel_) {
        onTouchPointer_.erase(finger);
    }
}

// Tells the surfaces only of fingers that the device cancelled, without their deltas, and forgets
// their last places. If there are none, the event has no pointers and OnTouchEvent drops it.
void Canvas::SendCanceledFingers() {
    MotionEvent event{MotionEvent::ACTION_CANCEL, {}};
    for (const Touch& touch : Input::Touches()) {
        if (touch.phase == Touch::Phase::Canceled) {
            Pointer pointer = ToPointer(touch);
            event.pointers.push_back({pointer.id, pointer.x, pointer.y});
            onTouchPointer_.erase(touch.fingerId);
        }
    }
    OnTouchEvent(event);
}

// The mouse points at something from when it moves until something else is used.
void Canvas::FollowMouse() {
    const float x = Input::MouseX(), y = Input::MouseY();
    // The last place isn't updated here. So the cursor stays hidden after a key until the mouse is
    // somewhere other than where it was last shown.
    if (IsAnyInput()) {
        IApplication::SetMouseCursor(Point::Null());
    } else if (x != lastMouseX_ || y != lastMouseY_) {
        IApplication::SetMouseCursor({ToInt(x), platform::Screen::Height() - ToInt(y)});
        lastMouseX_ = x;
        lastMouseY_ = y;
    }
}

// The left button is a finger. The right one touches only what asks for it.
void Canvas::PollRightButton() {
    constexpr int RightButton = 1;
    const Pointer mouse{0, Input::MouseX(), float(platform::Screen::Height()) - Input::MouseY()};
    // This also turns false when a finger comes down or the mouse leaves what asks for the right
    // button. The press then ends with ACTION_UP, though the button may still be held.
    const bool down = Input::GetMouseButton(RightButton) && Input::Touches().empty() && surfaceManager_ &&
                      surfaceManager_->CheckTouchRightComponent(ToInt(mouse.x), ToInt(mouse.y));
    if (down && !rightClick_) {
        DropWheelPinch();
        AddTouchEffect(mouse.x, mouse.y);
        OnTouchEvent({MotionEvent::ACTION_DOWN, {mouse}, true, true});
    } else if (down && std::hypot(mouse.x - rightClick_->x, mouse.y - rightClick_->y) >= 1) {
        OnTouchEvent({MotionEvent::ACTION_MOVE, {mouse}, true, true});
    } else if (!down && rightClick_) {
        OnTouchEvent({MotionEvent::ACTION_UP, {mouse}, true, true});
    } else {
        return;
    }
    rightClick_ = down ? std::optional(mouse) : std::nullopt;
}

bool Canvas::WheelPinches() const {
    constexpr int32_t Always = 2;
    // The list is checked before its first surface is read; that surface alone decides.
    return surfaceManager_ && !surfaceManager_->GetSurfaceList().empty() &&
           surfaceManager_->GetSurfaceList()[0]->GetMouseWheelMode() == Always;
}

// Two fingers that move with the wheel and leave once it rests.
void Canvas::PinchByWheel(float wheel) {
    constexpr float Apart = 500, Notch = 200; // pixels
    constexpr int64_t Rest = 500;             // milliseconds
    const int64_t now = JSystem::UptimeMillis();
    if (wheel != 0 && Input::Touches().empty() && !rightClick_) {
        if (!wheelPinch_) {
            // The first finger is at the left edge of the centred game, at half the screen's
            // height. With a screen 1600 wide and a game of 1280 it is at 160, and the second one
            // at 660.
            const int32_t width = IApplication::GetWidth();
            const float x = float((platform::Screen::Width() - width) / 2);
            const float y = float(platform::Screen::Height() / 2);
            wheelPinch_ = {{Pointer{0, x, y}, Pointer{1, x + std::min(Apart, float(width - 1)), y}}};
            OnTouchEvent({MotionEvent::ACTION_DOWN, {wheelPinch_->fingers[0]}});
            OnTouchEvent(Others(MotionEvent::ACTION_POINTER_DOWN, wheelPinch_->fingers));
        }
        auto& [first, second] = wheelPinch_->fingers;
        // One notch forward widens 500 pixels to 700, one back narrows them to 300. The second
        // finger stops at the first, so the distance can't become negative.
        second.x = std::max(first.x, second.x + wheel * Notch);
        OnTouchEvent({MotionEvent::ACTION_MOVE, {first, second}});
        wheelPinch_->time = now;
    } else if (wheelPinch_ && now - wheelPinch_->time >= Rest) {
        OnTouchEvent(Others(MotionEvent::ACTION_POINTER_UP, wheelPinch_->fingers));
        wheelPinch_.reset();
    }
}

void Canvas::DropWheelPinch() {
    // The surfaces get CancelTouch rather than a release, so a pinch that is broken off doesn't
    // count as finished. The pinch is forgotten even if there are no surfaces to tell.
    if (std::exchange(wheelPinch_, std::nullopt) && surfaceManager_) {
        for (const auto& surface : surfaceManager_->GetSurfaceList()) {
            surface->CancelTouch();
        }
    }
}

void Canvas::AddTouchEffect(float x, float y) {
    if (Config::TOUCH_EFFECT_FPS > 0) {
        touchEffects_.push_back({ToInt(x), ToInt(y), 0});
    }
}

void Canvas::DrawTouchEffect(Graphics& g) {
    // A ripple lives for half of the configured rate: at 60 it is drawn with the frames 1 to 29
    // and removed at 30. Each call ages the ripples, so calling this twice for one picture would
    // halve their time.
    int32_t frames = Config::TOUCH_EFFECT_FPS / 2;
    for (auto ripple = touchEffects_.rbegin(); ripple != touchEffects_.rend(); ++ripple) {
        if (++ripple->frame < frames) {
            Peltalib::DrawTouchEffect(g, float(ripple->x), float(ripple->y), ripple->frame, frames);
        }
    }
    std::erase_if(touchEffects_, [&](const Ripple& ripple) { return ripple.frame >= frames; });
}

void Canvas::SetScreenCursor(float x, float y) {
    constexpr float Side = 8;
    // At a width of 1280, x stays between 8 and 1272.
    screenCursor_ = PointF(std::min(std::max(x, Side), float(GetWidth()) - Side),
                           std::min(std::max(y, Side), float(GetHeight()) - Side));
}

PointF Canvas::GetScreenCursor() const {
    // A place that was set is kept while the controller is a joystick and counts again afterwards.
    // The middle is reckoned at each call, so it follows the size of the screen until the cursor
    // is first moved.
    return IsJoystick() ? PointF::Null()
                        : screenCursor_.value_or(PointF(float(GetWidth() / 2), float(GetHeight() / 2)));
}

} // namespace pelta
