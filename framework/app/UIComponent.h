#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "framework/app/Keypad.h"
#include "framework/core/Point.h"
#include "framework/core/Size.h"
#include "framework/core/Text.h"

namespace pelta {

class FormBase;
class Graphics;
class UIComponent;
struct TouchEvent;

// Holds components, in drawing order: forms and components do.
class IComponentContainer {
public:
    // How a component is treated by what holds it.
    enum class DisplayModes : int32_t {
        Form,   // drawn and updated with it
        Float,  // held by the form and drawn over all forms; updated by its owner
        Manual, // updated with it, drawn by its owner
    };
    using ComponentPtr = std::shared_ptr<UIComponent>;
    using ComponentList = std::vector<ComponentPtr>;

    IComponentContainer() = default;
    virtual ~IComponentContainer();
    IComponentContainer(const IComponentContainer&) = delete;

    const ComponentList& Components() const { return components_; }
    void AddComponent(const ComponentPtr& component, DisplayModes mode, int32_t layer = 0);
    void AddComponent(const ComponentPtr& component); // as it wants to be shown
    void RemoveComponent(const ComponentPtr& component);
    virtual ComponentPtr GetComponent(StringView name) const; // the first of this name, or none

    // The screen that it belongs to, or none.
    virtual FormBase* Form() = 0;
    // Whether what it holds may be touched.
    virtual bool TakesInput() = 0;

private:
    friend class UIComponent;

    void RemoveAllComponents();

    ComponentList components_;
};

// A part of a screen that keeps its place and state from frame to frame, and may hold others. What it
// registers to be touched while it draws belongs to it. Held by shared_ptr, by each container that it was
// added to; the last one that lets go of it disposes of it. UI thread only.
class UIComponent : public IComponentContainer, public std::enable_shared_from_this<UIComponent> {
public:
    // Only a modal one has an effect: while it is shown, keys go to a keypad of its own.
    enum class KeyInputModes : int32_t { Disable, Modeless, Modal };

    explicit UIComponent(StringView name) : Name(name) {}

    // The one that is being drawn or updated, or none.
    static UIComponent* Current() { return current_; }

    String Name;
    PointF Position; // as it was drawn last
    SizeF Size;
    bool Visible = true;
    bool Enable = false; // takes input, and is updated
    int32_t Alpha = 255;
    int32_t Layer = 0; // the highest has the keys
    DisplayModes DisplayMode = DisplayModes::Form;
    KeyInputModes KeyInputMode = KeyInputModes::Disable;
    bool Origin = true; // drawn from the current origin, rather than from the screen's corner
    DisplayModes DefaultDisplayMode = DisplayModes::Form;
    int32_t DefaultLayer = 0;

    FormBase* Form() override;
    bool TakesInput() override { return Enable; }
    // Of a modal one; else none.
    pelta::Keypad* Keypad() { return KeyInputMode == KeyInputModes::Modal ? &keypad_ : nullptr; }

    void Draw(Graphics& g);
    void Draw(Graphics& g, float x, float y, float width, float height);
    // Not before it was drawn, nor while it is hidden or disabled, unless it is forced.
    void Update(bool forceUpdate = false);
    // Takes it from all that hold it, and lets go of what it holds.
    void Dispose();
    bool IsDispose() const { return dispose_; }

    // What was touched of it, and the values behind its regions. A disabled one leaves both to the form.
    bool DoTouchEvent(const TouchEvent& event) { return !Enable || OnTouchEvent(event); }
    std::optional<int32_t> DoGetTouchValue(int32_t type, int32_t index) {
        return Enable ? GetTouchValue(type, index) : std::nullopt;
    }
    bool DoSetTouchValue(int32_t type, int32_t value) { return Enable && SetTouchValue(type, value); }

protected:
    virtual void OnDraw(Graphics& g, float x, float y, float width, float height) {}
    virtual void OnUpdate() {}
    virtual void OnDispose() {}
    virtual bool OnTouchEvent(const TouchEvent& event) { return true; } // false: the surface doesn't get it
    virtual std::optional<int32_t> GetTouchValue(int32_t type, int32_t index) { return std::nullopt; }
    virtual bool SetTouchValue(int32_t type, int32_t value) { return false; } // true: it was its own

private:
    friend class IComponentContainer;

    static inline UIComponent* current_ = nullptr;

    std::vector<IComponentContainer*> parentContainers_; // one for each time that it was added
    pelta::Keypad keypad_;
    bool drawn_ = false;
    bool dispose_ = false;
};

} // namespace pelta
