/*
 * Turns the finger's motion events into touch events for the regions of a surface, step by step.
 * Between steps Store keeps the first and the latest motion event. DoBegin locks these and sorts
 * the regions, DoEvent compares a region with the finger and fills taskBuffer_, and DoEnd
 * completes, locates and dispatches the events before CloseStep unlocks. Two lists carry a stroke
 * across steps: startTouchList_ has the pressed regions, lastTouchList_ those the finger was on.
 * The order of calls matters, as DoBegin empties the buffer that DoEnd sends.
 */
#include "framework/app/Canvas.h"
#include "framework/app/FormBase.h"
#include "framework/app/FormManagerBase.h"
#include "framework/app/IApplication.h"
#include "framework/app/SurfaceBase.h"
#include "framework/app/UIComponent.h"
#include "framework/core/DisplayMetrics.h"
#include "framework/core/Finally.h"
#include "framework/core/Types.h"
#include "framework/graphics/StableSort.h"
#include "platform/engine/Input.h"

namespace pelta {
namespace {

// A finger that moves no further than this has clicked.
constexpr int32_t ClickDistance = 15;

// An event without pointers stands for none at all: clearing the pointers of last_ or start_ is
// how a step marks them as used up.
bool HasFinger(const MotionEvent& event) {
    return !event.pointers.empty();
}

// The result points into the list, so it is lost as soon as something is added to or erased from
// that list.
template <class Points> auto Find(Points& points, int64_t key) -> decltype(points.data()) {
    auto found = std::find_if(points.begin(), points.end(),
                              [&](const auto& point) { return point.component.GetKey() == key; });
    return found == points.end() ? nullptr : &*found;
}

// Components can have regions of the same kinds.
template <class Points> bool HasId(const Points& points, int32_t id) {
    // Owners are compared by owner_before in both directions, which works without locking and even
    // when a component has gone. With no current component, drawn is empty and matches only
    // regions that have no owner.
    std::weak_ptr<UIComponent> drawn;
    if (UIComponent* component = UIComponent::Current()) {
        drawn = component->weak_from_this();
    }
    return std::any_of(points.begin(), points.end(), [&](const auto& point) {
        const std::weak_ptr<UIComponent>& owner = point.component.component;
        return point.component.id == id && !owner.owner_before(drawn) && !drawn.owner_before(owner);
    });
}

bool IsDown(const MotionEvent& event) {
    return event.action == MotionEvent::ACTION_DOWN || event.action == MotionEvent::ACTION_MOVE;
}

// A component sees what happens to its regions before its screen does.
bool PassesComponent(const TouchEvent& event) {
    // A region whose component has gone, or that never had one, lets the event through.
    const std::shared_ptr<UIComponent> component = event.component.component.lock();
    return !component || component->DoTouchEvent(event);
}

std::shared_ptr<FormBase> TopForm() {
    const FormManagerBase* forms = FormManagerBase::GetInstance();
    return forms ? forms->GetTopForm() : nullptr;
}

int32_t Distance(const TouchEvent::Point& a, const TouchEvent::Point& b) {
    return int32_t(std::hypot(float(a.x - b.x), float(a.y - b.y)));
}

// The cell under a position. A run of cells can count as one.
int32_t Cell(const std::vector<int32_t>& cells, int32_t position, int32_t size, int32_t count) {
    // One cell needs no division, and a size of 0 would divide by zero. A count below 1 would also
    // give the clamp at the end an upper bound under its lower one.
    if (count < 2 || size == 0) {
        return 0;
    }
    int32_t cell = ToInt(float(position) / (float(size) / float(count)));
    if (cells.size() >= 8) {
        // With first 1 and joined 3, cells 1 to 3 all count as 1, and cell 4 becomes 4 - 2 = 2, so
        // the numbers stay without gaps.
        int32_t first = cells[6], joined = cells[7];
        if (cell >= first + joined) {
            cell -= joined - 1;
        } else if (cell > first) {
            cell = first;
        }
    }
    return std::clamp(cell, 0, count - 1);
}

} // namespace

// Under a status bar, the device counts a touch from the top of the screen and the application from below the
// bar.
int32_t SurfaceBase::GetTouchOffset() const {
    // With a bar of 50 at position 0, the offset is -50: a touch at 120 on the device is at 70 for
    // the application.
    const Canvas& canvas = Canvas::GetInstance();
    return canvas.IsFullscreen() || canvas.GetStatusBarPosition() != 0 ? 0 : -canvas.GetStatusBarHeight();
}

SurfaceBase::Position SurfaceBase::ToLocal(float x, float y) const {
    // The ratio is in percent. With x_ at 50 and a ratio of 200, a screen x of 250 becomes (250 -
    // 50) / 2 = 100.
    double scale = double(scaleRatio_) / 100;
    return {ToInt((double(x) - x_) / scale), ToInt((double(y) - y_) / scale)};
}

Point SurfaceBase::ScreenTouchToLocal(int32_t x, int32_t y) const {
    const Position local = ToLocal(float(x), float(y + GetTouchOffset()));
    return {local.x, local.y};
}

// Undoes ScreenTouchToLocal in reverse order: first the scale, then the surface's origin, and the
// status bar's offset last.
Point SurfaceBase::LocalTouchToScreen(int32_t x, int32_t y) const {
    const double scale = double(scaleRatio_) / 100;
    return {ToInt(x * scale + x_), ToInt(y * scale + y_ - GetTouchOffset())};
}

// Expects a screen position that already has the touch offset in it, as Store leaves them; adding
// it again would shift the touch by the height of the bar.
bool SurfaceBase::CheckTouchComponent(const TouchComponent& region, float x, float y) const {
    const Position local = ToLocal(x, y);
    return region.Contains(local.x, local.y);
}

void SurfaceBase::OnReceiveTouchEvent(const MotionEvent& event) {
    // From DoBegin until CloseStep, events wait in delay_, so that last_ and start_ stay the same
    // for all regions of a step.
    if (lock_) {
        delay_.push_back(event);
    } else {
        Store(event);
    }
}

void SurfaceBase::Store(const MotionEvent& event) {
    // Only the latest event survives until the step, while start_ keeps the first. A down and an
    // up between two steps thus leave a down in start_ and an up in last_, by which OnUp knows a
    // tap.
    last_ = event;
    const float offset = float(GetTouchOffset());
    for (MotionEvent::Pointer& pointer : last_.pointers) {
        pointer.y += offset;
    }
    // The copy is taken after the offset was added, so both events use the same coordinates.
    if (!HasFinger(start_)) {
        start_ = last_;
    }
    if (platform::Input::MultiTouchEnabled()) {
        FollowPinch(last_);
    }
}

void SurfaceBase::FollowPinch(const MotionEvent& event) {
    bool wasOn = pinch_.IsOn();
    // Must be measured before the loops below, which overwrite the fingers' points.
    int32_t before = Distance(pinch_.fingers[0].point, pinch_.fingers[1].point);
    for (auto& finger : pinch_.fingers) {
        finger.id = -1;
    }
    // The finger's index is in the higher bits of a pointer action, so the mask finds
    // ACTION_POINTER_UP whichever finger was lifted. When the pinch ends, the ids stay at -1.
    bool ends = event.action == MotionEvent::ACTION_CANCEL || event.action == MotionEvent::ACTION_OUTSIDE ||
                (event.action & MotionEvent::ACTION_POINTER_UP) == MotionEvent::ACTION_POINTER_UP;
    for (size_t i = 0; !ends && i < std::min(event.pointers.size(), pinch_.fingers.size()); i++) {
        const MotionEvent::Pointer& pointer = event.pointers[i];
        if (pointer.id <= 1) {
            pinch_.fingers[i] = {pointer.id, {ToInt(pointer.x), ToInt(pointer.y)}};
        }
    }
    if (!pinch_.IsOn()) {
        pinch_.distance = 0;
    } else if (!wasOn) {
        pinch_.begin = {pinch_.fingers[0].point, pinch_.fingers[1].point};
        pinch_.started = true;
        pinch_.distance = 0;
    } else {
        // Changes add up until TellPinch reports them: fingers 100 apart that go to 130 and then
        // to 120 give 30 - 10 = 20.
        pinch_.distance += Distance(pinch_.fingers[0].point, pinch_.fingers[1].point) - before;
    }
}

// A region named by TouchDown counts as touched at once, though it is only pressed later, in
// ProcessTouchDown.
bool SurfaceBase::CheckTouch(int32_t id, int32_t value) const {
    int64_t key = TouchComponent::GetKey(id, value);
    return (touchDownComponent_ && touchDownComponent_->GetKey() == key) || Find(lastTouchList_, key);
}
bool SurfaceBase::CheckTouch(int32_t id) const {
    return (touchDownComponent_ && touchDownComponent_->id == id) || HasId(lastTouchList_, id);
}
// Asks for the regions that were pressed in this stroke, where CheckTouch asks for those that the
// finger was on, pressed or not.
bool SurfaceBase::CheckFirstTouch(int32_t id, int32_t value) const {
    int64_t key = TouchComponent::GetKey(id, value);
    return (touchDownComponent_ && touchDownComponent_->GetKey() == key) || Find(startTouchList_, key);
}
bool SurfaceBase::CheckFirstTouch(int32_t id) const {
    return (touchDownComponent_ && touchDownComponent_->id == id) || HasId(startTouchList_, id);
}

// Finds the first event of this id in the order of dispatch; type -1 accepts any. CloseStep
// empties the list, so the pointer mustn't be kept beyond the step, nor across anything that adds
// events.
const TouchEvent* SurfaceBase::GetTouchEventId(int32_t id, int32_t type) const {
    auto found = std::find_if(touchEvents_.begin(), touchEvents_.end(), [&](const TouchEvent& event) {
        return event.component.id == id && (type == -1 || event.type == type);
    });
    return found == touchEvents_.end() ? nullptr : &*found;
}

const TouchEvent* SurfaceBase::GetTouchEventKey(int64_t key, int32_t type) const {
    auto found = std::find_if(touchEvents_.begin(), touchEvents_.end(), [&](const TouchEvent& event) {
        return event.component.GetKey() == key && (type == -1 || event.type == type);
    });
    return found == touchEvents_.end() ? nullptr : &*found;
}

void SurfaceBase::TouchDown(int32_t id) {
    // Keeps a copy, since the regions may be others by the time of ProcessTouchDown. An unknown id
    // leaves an earlier request as it was.
    if (const TouchComponent* region = GetComponentId(id)) {
        touchDownComponent_ = *region;
    }
}

// The cancel events go straight into touchEvents_. Called between steps, they wait for the next
// DoEnd; called by a handler, the running Dispatch still reaches them.
void SurfaceBase::CancelTouch() {
    Cancel(startTouchList_);
    Cancel(lastTouchList_);
}

// Drops the stroke without telling any region, unlike CancelTouch.
void SurfaceBase::ForgetTouch() {
    startTouchList_.clear();
    lastTouchList_.clear();
}

void SurfaceBase::RegistTouchEventHook(const std::shared_ptr<FormBase>& form, OnTouchEventDelegate method) {
    // The lambda refers to the arguments of this call, so it has to run before RunOnUiThread
    // returns.
    IApplication::RunOnUiThread([&] { touchEventHooks_.push_back({form, std::move(method)}); });
}

void SurfaceBase::UnregistTouchEventHook(const FormBase& form) {
    IApplication::RunOnUiThread([&] {
        // A hook whose form has gone locks to null and never matches here; TopFormsHook removes
        // it.
        std::erase_if(touchEventHooks_, [&](const Hook& hook) { return hook.form.lock().get() == &form; });
    });
}

// A step

void SurfaceBase::DoBegin() {
    lock_ = true;
    taskBuffer_.clear();
    CancelLost(startTouchList_);
    CancelLost(lastTouchList_);
    // The sort is stable, so regions of equal priority keep their order.
    StableSort(components_, [](const TouchComponent* a, const TouchComponent* b) {
        return a->GetPriority() < b->GetPriority();
    });
    if (HasFinger(last_)) {
        Position finger = ToLocal(last_);
        lastTouchX = finger.x;
        lastTouchY = finger.y;
    }
}

// A stroke goes on for as long as any of its regions is still drawn.
void SurfaceBase::CancelLost(TouchPoints& points) {
    // A single region still present keeps the whole list. An empty list counts as lost too, but
    // then Cancel has nothing to do.
    bool alive = std::any_of(components_.begin(), components_.end(),
                             [&](const auto* region) { return Find(points, region->GetKey()); });
    if (!alive) {
        Cancel(points);
    }
}

void SurfaceBase::Cancel(TouchPoints& points) {
    // Goes from the latest point to the first. The point's own copy of the region is sent, as the
    // region itself may no longer exist.
    for (auto point = points.rbegin(); point != points.rend(); ++point) {
        touchEvents_.emplace_back().type = TouchEvent::TYPE_CANCEL;
        touchEvents_.back().component = point->component;
    }
    points.clear();
}

// Presses the region, unless that or the finger has gone meanwhile.
void SurfaceBase::ProcessTouchDown() {
    // The request is taken out first, so it is used up even if the press comes to nothing.
    const std::optional<TouchComponent> pressed = std::exchange(touchDownComponent_, std::nullopt);
    const TouchComponent* region = pressed ? GetComponent(pressed->id, pressed->value) : nullptr;
    // Without a new motion event, touch_ tells whether the finger was still down after the last
    // one.
    const bool down = HasFinger(last_) ? IsDown(last_) : touch_;
    if (!region || !down || Find(startTouchList_, region->GetKey())) {
        return;
    }
    AddEvent(TouchEvent::TYPE_ENTER, *region);
    Press(*region, ToLocal(HasFinger(last_) ? last_ : last2_));
    // With the region in lastTouchList_ too, OnDown adds no second press in this step, and OnMove
    // treats the finger as already there.
    lastTouchList_.push_back(startTouchList_.back());
}

// The reference is good only until the next event is added, as the buffer may move.
TouchEvent& SurfaceBase::AddEvent(int32_t type, const TouchComponent& region) {
    TouchEvent& event = taskBuffer_.emplace_back();
    event.type = type;
    event.component = region;
    return event;
}

// Both pairs of coordinates begin at the finger. Later x and y stay, for clicks and plain drags,
// while dragBaseX and dragBaseY move on with each grid step.
void SurfaceBase::Press(const TouchComponent& region, Position finger) {
    touchDownComponentId_ = region.id;
    AddEvent(TouchEvent::TYPE_DOWN, region);
    float x = float(finger.x), y = float(finger.y);
    startTouchList_.push_back({region, x, y, x, y});
}

// Returns true if the region keeps the finger to itself: it contains the finger and lacks
// FLAG_THROUGH.
bool SurfaceBase::DoEvent(const TouchComponent& region) {
    if (!HasFinger(last_)) {
        return false;
    }
    Position finger = ToLocal(last_);
    // With FLAG_SAME_ID, a region answers only to a stroke that pressed its own id, or none (-1).
    // A down is exempt, because the id of the previous stroke may still be set then.
    bool otherKind = touchDownComponentId_ != -1 && touchDownComponentId_ != region.id;
    if (!region.Contains(finger.x, finger.y) ||
        (last_.action != MotionEvent::ACTION_DOWN && otherKind && region.Check(TouchOption::FLAG_SAME_ID))) {
        return false;
    }
    // Marks where this region's events begin, so that TellPinch doesn't put its own among those of
    // other regions.
    size_t before = taskBuffer_.size();
    switch (last_.action) {
    case MotionEvent::ACTION_DOWN:
        OnDown(region, finger);
        break;
    case MotionEvent::ACTION_MOVE:
        OnMove(region, finger);
        break;
    case MotionEvent::ACTION_UP:
        OnUp(region, finger);
        break;
    }
    TellPinch(region, before);
    return !region.Check(TouchOption::FLAG_THROUGH);
}

// Whether the finger went down on the region since the last step.
bool SurfaceBase::IsPressedHere(const TouchComponent& region) const {
    // Needs a pointer in start_. There is one whenever last_ has one, since Store fills both and
    // CloseStep clears both.
    const MotionEvent::Pointer& start = start_.pointers[0];
    return start_.action == MotionEvent::ACTION_DOWN && CheckTouchComponent(region, start.x, start.y);
}

void SurfaceBase::OnDown(const TouchComponent& region, Position finger) {
    if (Find(lastTouchList_, region.GetKey())) {
        return;
    }
    AddEvent(TouchEvent::TYPE_ENTER, region);
    if (!Find(startTouchList_, region.GetKey())) {
        Press(region, finger);
    }
}

void SurfaceBase::OnMove(const TouchComponent& region, Position finger) {
    // A region that the finger was already on gets a drag if it was pressed, and a mere move if
    // the finger had slid onto it.
    TouchPoint* start = Find(startTouchList_, region.GetKey());
    if (Find(lastTouchList_, region.GetKey())) {
        if (start) {
            Drag(region, *start, finger);
        } else {
            AddEvent(TouchEvent::TYPE_MOVE, region);
        }
        return;
    }
    AddEvent(TouchEvent::TYPE_ENTER, region);
    if (IsPressedHere(region)) {
        if (start) {
            // The old point is erased first, or Press would leave the region in the list twice.
            startTouchList_.erase(startTouchList_.begin() + (start - startTouchList_.data()));
        }
        Press(region, finger);
        // The press and the first movement fell between two steps, so the drag counts from where
        // the finger went down: from 10 to 40 gives a dx of 30.
        Position from = ToLocal(start_);
        TouchEvent& drag = AddEvent(TouchEvent::TYPE_DRAG, region);
        drag.dx = finger.x - from.x;
        drag.dy = finger.y - from.y;
    }
}

void SurfaceBase::OnUp(const TouchComponent& region, Position finger) {
    if (!Find(lastTouchList_, region.GetKey())) {
        if (IsPressedHere(region)) { // a whole tap between two steps
            // Press isn't called for such a tap, so the id is set here. Nothing enters
            // startTouchList_, as the stroke is already over.
            touchDownComponentId_ = region.id;
            for (int32_t type : {TouchEvent::TYPE_DOWN, TouchEvent::TYPE_CLICK, TouchEvent::TYPE_UP,
                                 TouchEvent::TYPE_LEAVE, TouchEvent::TYPE_LOST}) {
                AddEvent(type, region);
            }
        } else {
            for (int32_t type : {TouchEvent::TYPE_ENTER, TouchEvent::TYPE_UP, TouchEvent::TYPE_LEAVE}) {
                AddEvent(type, region);
            }
        }
        return;
    }
    if (TouchPoint* start = Find(startTouchList_, region.GetKey())) {
        // The distance is in local units and must stay below 15: a move by 9 and 11 still clicks,
        // while one by 9 and 12 is exactly 15 and counts as a drag.
        if (std::hypot(start->x - float(finger.x), start->y - float(finger.y)) < ClickDistance) {
            AddEvent(TouchEvent::TYPE_CLICK, region);
        } else {
            Drag(region, *start, finger);
        }
    }
    AddEvent(TouchEvent::TYPE_UP, region);
}

void SurfaceBase::Drag(const TouchComponent& region, TouchPoint& start, Position finger) {
    const TouchOption& option = region.option;
    // Steps other than zero also prove that there is an option, as GridSteps returns zeros without
    // one. Less than a whole step falls through to the other kinds of drag.
    if (Position steps = GridSteps(region, start, finger); steps.x != 0 || steps.y != 0) {
        TouchEvent& drag = AddEvent(TouchEvent::TYPE_GRID_DRAG, region);
        drag.dx = steps.x;
        drag.dy = steps.y;
        // The base moves by whole steps, so the rest isn't lost: with a grid of 40 and a base of
        // 100, a finger at 190 gives 2 steps and a base of 180, and the remaining 10 count towards
        // the next.
        start.dragBaseX += option->dragGridW * float(steps.x);
        start.dragBaseY += option->dragGridH * float(steps.y);
    } else if (option && option->dragCell.size() >= 6) {
        // Holds left, top, width, height, columns and rows, and optionally a joined run, which
        // Cell applies to both axes. Here dx and dy are the cell's numbers, not distances.
        const std::vector<int32_t>& cells = option->dragCell;
        TouchEvent& drag = AddEvent(TouchEvent::TYPE_CELL_DRAG, region);
        drag.dx = Cell(cells, finger.x - cells[0], cells[2], cells[4]);
        drag.dy = Cell(cells, finger.y - cells[1], cells[3], cells[5]);
    } else {
        TouchEvent& drag = AddEvent(TouchEvent::TYPE_DRAG, region);
        drag.dx = ToInt(float(finger.x) - start.x);
        drag.dy = ToInt(float(finger.y) - start.y);
    }
}

// Counts the whole grid steps from the drag base to the finger, after the finger is held within
// the limits. A grid size of 0 or less turns its axis off.
SurfaceBase::Position SurfaceBase::GridSteps(const TouchComponent& region, TouchPoint& start,
                                             Position finger) {
    const TouchOption& option = region.option;
    if (!option || (option->dragGridW <= 0 && option->dragGridH <= 0)) {
        return {0, 0};
    }
    const DragLimits limits = LimitDrag(region, start);
    // Unset limits compare as false.
    auto limit = [](int32_t value, float low, float high) {
        value = float(value) < low ? ToInt(low) : value;
        return float(value) > high ? ToInt(high) : value;
    };
    float x = float(limit(finger.x, limits.left, limits.right)) - start.dragBaseX;
    float y = float(limit(finger.y, limits.top, limits.bottom)) - start.dragBaseY;
    return {option->dragGridW > 0 ? ToInt(x / option->dragGridW) : 0,
            option->dragGridH > 0 ? ToInt(y / option->dragGridH) : 0};
}

// A list can be dragged as far as it has rows. Where it stands, its form knows; when that has gone, what was
// last known counts.
SurfaceBase::DragLimits SurfaceBase::LimitDrag(const TouchComponent& region, TouchPoint& start) {
    const TouchOption& option = region.option;
    const DragLimits own{option->dragTop, option->dragBottom, option->dragLeft, option->dragRight};
    // An unset limit is NaN, which isn't equal to itself, so each comparison asks whether that
    // limit is set.
    const bool limited = own.top == own.top || own.left == own.left;
    if (limited || region.value == 0 || region.value == -1 || option->args.size() < 2) {
        return own;
    }
    // The mask clears the low 16 bits, so a region with the value 0x20005 asks for 0x20000.
    if (const std::optional<int32_t> position = GetTouchValue(region, region.value & 0x7FFF0000)) {
        const int32_t rest = option->args[0] - *position - option->args[1];
        auto reach = [&](float base, float grid, float& first, float& last) {
            // With 20 rows, 5 of them shown, and position 3, rest is 12. A base of 100 and a grid
            // of 40 then give -21 and 581, that is 3 steps back and 12 forward. The extra 1 keeps
            // the division from falling just short of the last step.
            first = std::trunc(base - grid * float(*position) - 1);
            last = std::trunc(base + grid * float(rest) + 1);
        };
        if (option->dragGridH > 0) {
            reach(start.dragBaseY, option->dragGridH, start.limits.top, start.limits.bottom);
        } else {
            reach(start.dragBaseX, option->dragGridW, start.limits.left, start.limits.right);
        }
    }
    return start.limits;
}

// The region's component is asked first, and the top form only if that gives no value. The result
// is empty if neither has one.
std::optional<int32_t> SurfaceBase::GetTouchValue(const TouchComponent& region, int32_t type) {
    const std::shared_ptr<UIComponent> component = region.component.lock();
    const std::optional<int32_t> value = component ? component->DoGetTouchValue(type, 0) : std::nullopt;
    const std::shared_ptr<FormBase> form = value ? nullptr : TopForm();
    return form ? form->GetTouchValue(type, 0) : value;
}

void SurfaceBase::SetTouchValue(const TouchComponent& region, int32_t type, int32_t value) {
    const std::shared_ptr<UIComponent> component = region.component.lock();
    const bool taken = component && component->DoSetTouchValue(type, value);
    if (const std::shared_ptr<FormBase> form = taken ? nullptr : TopForm()) {
        form->SetTouchValue(type, value);
    }
}

// Pinches come after the events that say that the finger is on the region, and before those that say it has
// left.
void SurfaceBase::TellPinch(const TouchComponent& region, size_t from) {
    // The fingers' distance is in screen units: 30 at a ratio of 200 is a pinch of 15. A change
    // too small to count isn't cleared, and adds to the next.
    int32_t pinch = ToInt(float(pinch_.distance) * 100 / scaleRatio_);
    bool inside = std::all_of(pinch_.begin.begin(), pinch_.begin.end(), [&](const TouchEvent::Point& point) {
        return CheckTouchComponent(region, float(point.x), float(point.y));
    });
    if (pinch == 0 || !inside) {
        return;
    }
    TouchEvent event;
    event.component = region;
    event.pinchPointBegin_ = pinch_.begin;
    event.pinchPointNow_ = {pinch_.fingers[0].point, pinch_.fingers[1].point};
    auto at = std::find_if(taskBuffer_.begin() + long(from), taskBuffer_.end(),
                           [](const TouchEvent& e) { return !e.IsPositive(); });
    if (pinch_.started) {
        event.type = TouchEvent::TYPE_PINCH_START;
        // Inserting invalidates the iterator, so it is taken anew, one further on, to put the
        // pinch behind its start.
        at = std::next(taskBuffer_.insert(at, event));
    }
    event.type = TouchEvent::TYPE_PINCH;
    event.pinch = pinch;
    taskBuffer_.insert(at, event);
    // The first region that takes the pinch uses it up; those that follow in this step find 0.
    pinch_.distance = 0;
}

void SurfaceBase::DoEnd() {
    Finally close([this] { CloseStep(); }); // whatever a handler does, the next step begins afresh
    if (invalidTouchFrames_ > 0) {
        invalidTouchFrames_--;
        // Without a finger in last_, TellLeave and FollowFinger are skipped below as well.
        last_.pointers.clear();
        touchEvents_.clear();
        taskBuffer_.clear();
        ForgetTouch();
        touch_ = false;
    }
    // Cancel events are already in the list. TellResting starts its search behind them.
    size_t canceled = touchEvents_.size();
    if (HasFinger(last_)) {
        // TellLeave needs the regions of the last step, which FollowFinger replaces.
        TellLeave();
        FollowFinger();
    }
    touchEvents_.insert(touchEvents_.end(), taskBuffer_.begin(), taskBuffer_.end());
    TellResting(canceled);
    for (TouchEvent& event : touchEvents_) {
        Locate(event);
    }
    Dispatch();
}

// A pinch doesn't say where the finger is. A region that has gone from a stroke that others still have hears
// of its end here, or the key that it pressed would stay down.
void SurfaceBase::TellLeave() {
    for (auto point = lastTouchList_.rbegin(); point != lastTouchList_.rend(); ++point) {
        int64_t key = point->component.GetKey();
        auto latest = std::find_if(taskBuffer_.rbegin(), taskBuffer_.rend(), [&](const TouchEvent& event) {
            return event.component.GetKey() == key && event.type != TouchEvent::TYPE_PINCH &&
                   event.type != TouchEvent::TYPE_PINCH_START;
        });
        const TouchComponent* region = GetComponent(point->component.id, point->component.value);
        // The latest event still has the finger on the region, so there is nothing to end.
        if (latest != taskBuffer_.rend() && latest->IsPositive()) {
            continue;
        }
        if (!region) {
            AddEvent(TouchEvent::TYPE_CANCEL, point->component);
            continue;
        }
        TouchEvent leave;
        leave.type = TouchEvent::TYPE_LEAVE;
        leave.component = *region;
        // The base of a reverse iterator is the place just behind its element, so the leave
        // follows the region's latest event directly. A region that was pressed also gets
        // TYPE_LOST after it.
        auto at = taskBuffer_.insert(latest == taskBuffer_.rend() ? taskBuffer_.end() : latest.base(), leave);
        if (Find(startTouchList_, key)) {
            leave.type = TouchEvent::TYPE_LOST;
            taskBuffer_.insert(std::next(at), leave);
        }
    }
}

// Notes the regions that the finger is on now, for the next step.
void SurfaceBase::FollowFinger() {
    lastTouchList_.clear();
    Position finger = ToLocal(last_);
    float x = float(finger.x), y = float(finger.y);
    for (const TouchComponent* region : components_) {
        // Several regions can share a key, so the position is compared too, and only the one that
        // got the event is noted.
        bool on = std::any_of(taskBuffer_.begin(), taskBuffer_.end(), [&](const TouchEvent& event) {
            const TouchComponent& other = event.component;
            return event.IsPositive() && other.GetKey() == region->GetKey() && other.x == region->x &&
                   other.y == region->y;
        });
        if (on) {
            lastTouchList_.push_back({*region, x, y, x, y});
        }
    }
    // A pressed region that the finger has left is forgotten: on coming back, the finger enters
    // and moves there but no longer drags.
    std::erase_if(startTouchList_, [this](const TouchPoint& point) {
        return !Find(lastTouchList_, point.component.GetKey());
    });
    pinch_.started = false;
    touch_ = IsDown(last_);
    if (!touch_) {
        ForgetTouch();
    }
}

// Runs without a new motion event too, so a finger that keeps still gives its regions a TYPE_ON in
// each step.
void SurfaceBase::TellResting(size_t from) {
    for (const TouchPoint& point : lastTouchList_) {
        const TouchComponent* region = GetComponent(point.component.id, point.component.value);
        TouchEvent on;
        on.type = TouchEvent::TYPE_ON;
        on.component = region ? *region : point.component;
        auto positive = std::find_if(touchEvents_.begin() + long(from), touchEvents_.end(),
                                     [](const TouchEvent& event) { return event.IsPositive(); });
        touchEvents_.insert(positive == touchEvents_.end() ? positive : std::next(positive), on);
    }
}

void SurfaceBase::Locate(TouchEvent& event) const {
    // In a step without a new motion event, the last known finger gives the position.
    const MotionEvent& finger = HasFinger(last_) ? last_ : last2_;
    if (!HasFinger(finger) || event.type == TouchEvent::TYPE_CANCEL) {
        return;
    }
    Position position = ToLocal(finger);
    event.x = position.x;
    event.y = position.y;
    const MotionEvent::Pointer& pointer = finger.pointers.front();
    // Without any time passed, the speed stays as it was, rather than being divided by zero.
    if (pointer.deltaTime > 0) {
        event.speedX = pointer.deltaX / pointer.deltaTime;
        event.speedY = pointer.deltaY / pointer.deltaTime;
    }
}

// The latest hook of the top form. Those of forms that have gone are dropped.
SurfaceBase::OnTouchEventDelegate SurfaceBase::TopFormsHook() {
    std::erase_if(touchEventHooks_, [](const Hook& hook) {
        std::shared_ptr<FormBase> form = hook.form.lock();
        return !form || form->GetProcessMode() == FormManagerBase::MODE_FINISH;
    });
    std::shared_ptr<FormBase> top = TopForm();
    // Searches from the back, so a form's newest hook wins. With no top form nothing matches, as
    // hooks of gone forms were just dropped. The method is returned as a copy, so a handler can
    // unregister it during Dispatch.
    auto hook = std::find_if(touchEventHooks_.rbegin(), touchEventHooks_.rend(),
                             [&](const Hook& each) { return each.form.lock() == top; });
    return hook == touchEventHooks_.rend() ? nullptr : hook->method;
}

void SurfaceBase::Dispatch() {
    OnTouchEventDelegate hook = TopFormsHook();
    // The size is read anew each time and the event is copied, because a handler can add events
    // through CancelTouch and so move the list.
    for (size_t i = 0; i < touchEvents_.size(); i++) {
        TouchEvent event = touchEvents_[i]; // handlers may ask for the others
        // A region's own delegate takes the event alone. Otherwise component, hook and cancelled
        // stroke are asked in turn, and the first refusal ends it, so PassesCancel doesn't see
        // events that were held back before.
        if (event.component.option && event.component.option->onTouchEvent) {
            event.component.option->onTouchEvent(event);
        } else if (!PassesComponent(event) || (hook && !hook(event)) || !PassesCancel(event)) {
            continue;
        } else if (event.component.id == scrollBgComponent_) {
            OnScrollBg(event);
        } else {
            OnTouchEvent(event);
        }
    }
}

// A cancelled stroke ends with the next press, or when the finger leaves its region.
bool SurfaceBase::PassesCancel(const TouchEvent& event) {
    // The flag is cleared before it is tested, so the ending event itself gets through: after a
    // cancel during a drag, further drags and the up are held back, but the leave arrives.
    touchCancelOnce = touchCancelOnce && event.type != TouchEvent::TYPE_DOWN &&
                      event.type != TouchEvent::TYPE_LEAVE && event.type != TouchEvent::TYPE_CANCEL;
    return !touchCancelOnce;
}

void SurfaceBase::CloseStep() {
    touchEvents_.clear();
    if (HasFinger(last_)) {
        last2_ = last_;
    }
    start_.pointers.clear();
    last_.pointers.clear();
    lock_ = false;
    // The events were kept as received, so Store adds the offset now. They are taken in order,
    // which makes the first of them the new start_.
    for (const MotionEvent& event : delay_) {
        Store(event);
    }
    delay_.clear();

    // The pressed region's id outlives the stroke by a step, and where a second finger ended that, lasts
    // until both are up.
    const bool up = !touch_ && platform::Input::Touches().empty();
    // On the step in which the finger goes up, the id stays and only the flag is set; the next
    // step clears the id. A new press in between resets the flag and keeps the id.
    if (up && delayEraseTouchDownComponentId_) {
        touchDownComponentId_ = -1;
    }
    delayEraseTouchDownComponentId_ = up && touchDownComponentId_ != -1;
}

} // namespace pelta
