#pragma once

#include <any>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "framework/app/IComponentContainer.h"
#include "framework/app/Keypad.h"
#include "framework/app/UIOffscreen.h"
#include "framework/core/Point.h"
#include "framework/core/Size.h"
#include "framework/core/Text.h"

namespace pelta {

class Graphics;
class SurfaceBase;
struct TouchEvent;

// A part of a screen that keeps its place and state from frame to frame, and may hold others. What it
// registers to be touched while it draws belongs to it. Held by shared_ptr, by each container that it was
// added to; the last one that lets go of it disposes of it. UI thread only.
class UIComponent : public IComponentContainer, public std::enable_shared_from_this<UIComponent> {
public:
    // Only Modal has an effect: while such a component is shown, keys go to a keypad of its own.
    enum class KeyInputModes : int32_t { Disable, Modeless, Modal };

    explicit UIComponent(StringView name) : Name(name) {}
    ~UIComponent() override { RemoveAllComponents(); }

    // The component that is being drawn or updated, or none.
    static UIComponent* Current() { return current_; }

    String Name;
    bool Enable = false; // takes input, and is updated
    int32_t Alpha = 255;
    int32_t Layer = 0; // the highest has the keys
    DisplayModes DisplayMode = DisplayModes::Form;
    KeyInputModes KeyInputMode = KeyInputModes::Disable;
    bool Origin = true; // drawn from the current origin, rather than from the screen's corner
    DisplayModes DefaultDisplayMode = DisplayModes::Form;
    int32_t DefaultLayer = 0;
    int32_t ForeColor = 0; // for derived ones
    std::any Tag, Option;  // for the owner

    std::function<void(UIComponent& component)> PreUpdate;
    std::function<void(UIComponent& component, Graphics& g, SurfaceBase* surface)> PreDraw;

    // Where the component is drawn.
    const PointF& Position() const { return position_; }
    const SizeF& Size() const { return size_; }
    void SetPosition(const PointF& position);
    void SetPosition(float x, float y, float width, float height);
    void SetSize(const SizeF& size);
    bool Visible() const { return visible_; }
    void SetVisible(bool visible);

    FormBase* Form() override;
    // The component that holds this one; none when the form does.
    UIComponent* Parent() const;
    bool TakesInput() override { return Enable; }
    // The keys of a modal component; none for others.
    pelta::Keypad* Keypad() { return KeyInputMode == KeyInputModes::Modal ? &keypad_ : nullptr; }

    void Draw(Graphics& g);
    void Draw(Graphics& g, float x, float y, float width, float height);
    // A component isn't updated before it was drawn, nor while it is hidden or disabled, unless it is forced.
    void Update(bool forceUpdate = false);
    // Takes the component from all that hold it, and lets go of what it holds.
    void Dispose();
    bool IsDispose() const { return dispose_; }

    // A picture that the component may keep of itself, as large as it is, and shows when it is drawn. While
    // its screen is on top the picture is made anew in every frame, unless that is switched off; otherwise
    // once.
    UIOffscreen Offscreen{*this};
    int32_t BackColor = 0; // on which it is drawn
    bool RenderEnable = true;
    // Has the static content drawn again, too.
    void Refresh() { refresh_ = refresh_ || !RefreshLock; }
    static inline bool RefreshLock = false; // Refresh is ignored
    bool Blur() const;
    void SetBlur(bool blur);

    // Touches on the component, and the values behind its regions. A disabled one leaves both to the form.
    bool DoTouchEvent(const TouchEvent& event) { return !Enable || OnTouchEvent(event); }
    std::optional<int32_t> DoGetTouchValue(int32_t type, int32_t index) {
        return Enable ? GetTouchValue(type, index) : std::nullopt;
    }
    bool DoSetTouchValue(int32_t type, int32_t value) { return Enable && SetTouchValue(type, value); }

protected:
    virtual void PositionChanged() {}
    virtual void SizeChanged() {}
    virtual void VisibleChanged() {}
    virtual void OnPreDraw(Graphics& g, SurfaceBase* surface) {} // also while it is hidden
    virtual void OnDraw(Graphics& g, float x, float y, float width, float height) {}
    virtual void OnPreUpdate() {} // in every step
    virtual void OnUpdate() {}
    virtual void OnAddComponent(IComponentContainer& parent) {}
    virtual void OnRemoveComponent(IComponentContainer& parent) {}
    virtual void OnDispose() {}
    virtual bool OnTouchEvent(const TouchEvent& event) { return true; } // false: the surface doesn't get it
    virtual std::optional<int32_t> GetTouchValue(int32_t type, int32_t index) { return std::nullopt; }
    virtual bool SetTouchValue(int32_t type, int32_t value) { return false; } // true: it was its own
    virtual void OnOffscreenLayout(pelta::Offscreen::Layout& layout) {}
    virtual void OnStaticRender(Graphics& g, pelta::Offscreen& offscreen) {}
    virtual void OnDynamicRender(Graphics& g, pelta::Offscreen& offscreen) {}

private:
    friend class IComponentContainer;
    friend class UIOffscreen;

    void DrawContent(Graphics& g);
    void InvokeAddComponent(IComponentContainer& parent);
    void InvokeRemoveComponent(IComponentContainer& parent);
    pelta::Offscreen::Layout OffscreenLayout();
    bool DynamicRender(Graphics& g, pelta::Offscreen& offscreen);

    static inline UIComponent* current_ = nullptr;

    std::vector<IComponentContainer*> parentContainers_; // one for each time that it was added
    PointF position_;
    SizeF size_;
    pelta::Keypad keypad_{this};
    bool visible_ = true;
    bool drawn_ = false;
    bool dispose_ = false;
    bool refresh_ = false;
    bool forceRender_ = false; // whatever else is against it
};

} // namespace pelta
