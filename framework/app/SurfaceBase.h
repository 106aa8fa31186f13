#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "framework/app/MotionEvent.h"
#include "framework/app/TouchEvent.h"
#include "framework/core/Padding.h"
#include "framework/core/Point.h"

namespace pelta {

class FormBase;
class Graphics;

// A rectangular view on the screen, and what can be touched on it. Screens register their touch regions while
// they are drawn; in the next step the fingers' events since the last one are matched with them, and each
// region that something happened to gets its events. Local coordinates are those of the screen from the
// surface's corner, divided by its scale.
class SurfaceBase {
public:
    SurfaceBase() = default;
    virtual ~SurfaceBase() = default;
    SurfaceBase(const SurfaceBase&) = delete;

    // Begins in the screen's pixels; g.Scale(GetScaleRatio()) leads to the local ones.
    virtual void Draw(Graphics& g) = 0;
    virtual void OnTouchEvent(const TouchEvent& event) = 0;
    // Whether it shows the forms.
    virtual bool IsGameSurface() const = 0;
    virtual void OnKeyDown(int32_t key) {}
    // The screen was turned: what was marked on it doesn't hold any more.
    virtual void RotateClear() {}
    // Of the first surface: whether the mouse wheel pinches. 0: as the canvas decides; 1: never; 2: always.
    virtual int32_t GetMouseWheelMode() const { return 0; }

    // The surface's scale in percent.
    void SetScaleRatio(float scale) { scaleRatio_ = scale; }
    float GetScaleRatio() const { return scaleRatio_; }
    void SetX(int32_t x) { x_ = x; }
    void SetY(int32_t y) { y_ = y; }
    void SetLocation(int32_t x, int32_t y) { x_ = x, y_ = y; }
    void SetSize(int32_t width, int32_t height) { width_ = width, height_ = height; }
    void SetWidth(int32_t width) { width_ = width; }
    void SetHeight(int32_t height) { height_ = height; }
    int32_t GetX() const { return x_; }
    int32_t GetY() const { return y_; }
    int32_t GetWidth() const { return width_; }
    int32_t GetHeight() const { return height_; }
    // The size in local coordinates, as the surface is being drawn.
    virtual int32_t GetGameWidth() const { return GameSize(width_); }
    virtual int32_t GetGameHeight() const { return GameSize(height_); }
    Point ScreenTouchToLocal(int32_t x, int32_t y) const;
    Point LocalTouchToScreen(int32_t x, int32_t y) const;
    // The mouse in local coordinates; empty when there is none.
    Point GetMouseCursor() const;
    // The mouse on a map, of which a view shows what lies from (camX, camY) on at a zoom in percent: empty
    // while its left button is held, and the given cursor where there is no mouse.
    static Point GetMouseCursor(int32_t viewX, int32_t viewY, int32_t cursorX, int32_t cursorY, int32_t camX,
                                int32_t camY, int32_t zoom);

    // What is drawn between BeginWindow and EndWindow is designed for a screen of this size, and is made
    // smaller where the surface is. Without a size, it is that of the application's viewport.
    void BeginWindow(Graphics& g);
    void BeginWindow(Graphics& g, int32_t viewWidth, int32_t viewHeight);
    void EndWindow();
    bool IsWindowMode() const { return !windows_.empty(); }

    // Whether the surface reaches the end of a screen with a notch; on which side that is, as PeltaPlugin
    // tells it, or 0; and how much to keep free of what is touched, in local coordinates.
    bool IsBezelless() const;
    int32_t GetSensorHousing() const;
    Padding GetBezellessSafeArea() const;

    // Touch regions can be registered while a frame is drawn, unless a form may not register; into an
    // offscreen they always can.
    virtual void BeginTouchRegist(Graphics& g) { registTouch_ = true; }
    virtual void EndTouchRegist(Graphics& g) { registTouch_ = false; }
    bool registTouch() const;
    // Answers whether registration was open.
    virtual bool SetTouchRegistEnable(bool enable) { return std::exchange(registTouch_, enable); }
    // Whether a form below the top one may register; without one, the form that is being drawn.
    virtual bool CanForceRegistTouch(const FormBase& form) const { return false; }
    bool CanForceRegistTouch() const;
    // The region, which stays there until all are cleared; none while registration is closed.
    TouchComponent* AddTouchComponent(int32_t id, int32_t x, int32_t y, int32_t width, int32_t height,
                                      int32_t value, const TouchOption& option = {});
    TouchComponent* AddTouchComponent(const TouchComponent& component);
    void ClearTouchComponent();
    int32_t GetComponentLength() const { return int32_t(components_.size()); }
    TouchComponent& GetComponent(int32_t index);
    TouchComponent* GetComponentId(int32_t id); // the first of the kind, or none
    TouchComponent* GetComponent(int32_t id, int32_t value);
    // Whether a point of the screen lies in the region.
    bool CheckTouchComponent(const TouchComponent& region, float x, float y) const;

    // The kinds of a list's bars, and of the track behind them. The track goes where the bar is, and a press
    // on it pages the list there. Its option's argument is how many values a row has; those of a bar are the
    // rows, those that show, and the type of the list's cursor or -1.
    void SetScrollComponent(int32_t bgId, std::vector<int32_t> barIds);
    TouchComponent* GetScrollBarComponent();

    // The touches, as of the last step.
    bool IsTouch() const { return touch_; }
    // Whether the finger is on the region, or has gone down on it. By its kind alone, the region is one of
    // the component that is being drawn.
    bool CheckTouch(int32_t id, int32_t value) const;
    bool CheckTouch(int32_t id) const;
    bool CheckFirstTouch(int32_t id, int32_t value) const;
    bool CheckFirstTouch(int32_t id) const;
    const std::vector<TouchEvent>& GetTouchEvents() const { return touchEvents_; } // of this step
    // The step's first event on a region of the kind, or with the key; -1: of any type.
    const TouchEvent* GetTouchEventId(int32_t id, int32_t type = -1) const;
    const TouchEvent* GetTouchEventKey(int64_t key, int32_t type = -1) const;
    // Lets the finger that is down press the region of this kind, wherever it is.
    void TouchDown(int32_t id);
    // Keeps the rest of the stroke from the surface.
    bool touchCancelOnce = false;
    // Ignores the fingers for two steps.
    virtual void ClearTouchEvent() { invalidTouchFrames_ = 2; }
    // Ends the stroke. Its regions are told in the next step, before what a new one does.
    void CancelTouch();
    const MotionEvent& Last() const { return last_; } // the fingers' latest event since the last step
    // The finger, in local coordinates.
    int32_t lastTouchX = 0, lastTouchY = 0;

    // For as long as the form lives, its hook sees the events first while it is the top form; false keeps
    // them from the surface.
    using OnTouchEventDelegate = std::function<bool(const TouchEvent&)>;
    void RegistTouchEventHook(const std::shared_ptr<FormBase>& form, OnTouchEventDelegate method);
    void UnregistTouchEventHook(const FormBase& form);

    // What the surface manager and the canvas call.
    virtual void OnReceiveTouchEvent(const MotionEvent& event);
    virtual void DoBegin();
    void ProcessTouchDown();
    // Matches the finger with a region; true: those below don't get it.
    virtual bool DoEvent(const TouchComponent& region);
    virtual void DoEnd();
    void OnDraw(Graphics& g);

private:
    struct Position {
        int32_t x, y;
    };
    // How far a drag goes; what isn't set is NaN.
    struct DragLimits {
        float top = TouchOption::Unset, bottom = TouchOption::Unset, left = TouchOption::Unset,
              right = TouchOption::Unset;
    };
    // A region on which the finger was, and where.
    struct TouchPoint {
        TouchComponent component;
        float x, y;
        float dragBaseX, dragBaseY; // where the next step of a grid drag counts from
        DragLimits limits{};        // of a list
    };
    using TouchPoints = std::vector<TouchPoint>;
    struct Pinch {
        struct Finger {
            int32_t id = -1; // -1: none
            TouchEvent::Point point{};
        };
        std::array<Finger, 2> fingers;
        std::array<TouchEvent::Point, 2> begin{};
        int32_t distance = 0; // by which the fingers have moved apart since that was last told
        bool started = false;

        bool IsOn() const { return fingers[0].id != -1 && fingers[1].id != -1; }
    };
    struct Window {
        Graphics* graphics;
        float scale; // before the window
    };
    struct Hook {
        std::weak_ptr<FormBase> form;
        OnTouchEventDelegate method;
    };

    int32_t GameSize(int32_t size) const;
    int32_t GetTouchOffset() const;
    Position ToLocal(float x, float y) const;
    Position ToLocal(const MotionEvent& event) const {
        return ToLocal(event.pointers[0].x, event.pointers[0].y);
    }

    void Store(const MotionEvent& event);
    void FollowPinch(const MotionEvent& event);

    // The matching
    void CancelLost(TouchPoints& points);
    void Cancel(TouchPoints& points);
    bool IsPressedHere(const TouchComponent& region) const;
    void OnDown(const TouchComponent& region, Position finger);
    void OnMove(const TouchComponent& region, Position finger);
    void OnUp(const TouchComponent& region, Position finger);
    TouchEvent& AddEvent(int32_t type, const TouchComponent& region);
    void Press(const TouchComponent& region, Position finger);
    void Drag(const TouchComponent& region, TouchPoint& start, Position finger);
    static Position GridSteps(const TouchComponent& region, TouchPoint& start, Position finger);
    static DragLimits LimitDrag(const TouchComponent& region, TouchPoint& start);
    void TellPinch(const TouchComponent& region, size_t from);

    // The values behind a region: of the component that it belongs to, or of the top form.
    static std::optional<int32_t> GetTouchValue(const TouchComponent& region, int32_t type);
    static void SetTouchValue(const TouchComponent& region, int32_t type, int32_t value);
    bool LayScrollBg(TouchComponent& track);
    void OnScrollBg(const TouchEvent& event);
    static void Page(const TouchEvent& event, const TouchComponent& bar);

    // The end of the step
    void ForgetTouch();
    void TellLeave();
    void FollowFinger();
    void TellResting(size_t from);
    void Locate(TouchEvent& event) const;
    OnTouchEventDelegate TopFormsHook();
    void Dispatch();
    bool PassesCancel(const TouchEvent& event);
    void CloseStep();

    int32_t x_ = 0, y_ = 0, width_ = 0, height_ = 0;
    float scaleRatio_ = 100;
    Graphics* graphics_ = nullptr; // while it is drawn
    std::vector<Window> windows_;

    bool registTouch_ = false;
    std::vector<TouchComponent*> components_;
    std::vector<std::unique_ptr<TouchComponent>> componentBuffer_; // used again in each frame
    std::optional<int32_t> scrollBgComponent_;
    std::vector<int32_t> scrollBarComponents_;
    std::vector<Hook> touchEventHooks_;

    // The fingers since the last step: the first and the latest event. During a step, new ones wait.
    MotionEvent start_, last_, last2_;
    std::vector<MotionEvent> delay_;
    bool lock_ = false;
    int32_t invalidTouchFrames_ = 0;
    Pinch pinch_;

    bool touch_ = false;
    TouchPoints startTouchList_; // where the stroke went down
    TouchPoints lastTouchList_;  // where the finger was at the end of the last step
    int32_t touchDownComponentId_ = -1;
    bool delayEraseTouchDownComponentId_ = false;
    std::optional<TouchComponent> touchDownComponent_; // to be pressed in the next step
    std::vector<TouchEvent> taskBuffer_;               // of the matching
    std::vector<TouchEvent> touchEvents_;              // of the step
};

} // namespace pelta
