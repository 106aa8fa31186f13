#include "framework/app/UIComponent.h"

#include "framework/app/Canvas.h"
#include "framework/app/FormBase.h"
#include "framework/app/SurfaceManagerBase.h"
#include "framework/core/Finally.h"
#include "framework/core/Types.h"
#include "framework/graphics/Graphics.h"

namespace pelta {

IComponentContainer::~IComponentContainer() {
    RemoveAllComponents();
}

void IComponentContainer::AddComponent(const ComponentPtr& component, DisplayModes mode, int32_t layer) {
    Deref(component);
    if (FormBase* form = Form(); mode == DisplayModes::Float && form && form != this) {
        form->AddComponent(component, mode, layer);
        return;
    }
    component->DisplayMode = mode;
    component->Layer = layer;
    component->parentContainers_.push_back(this);
    components_.push_back(component);
}

void IComponentContainer::AddComponent(const ComponentPtr& component) {
    AddComponent(component, Deref(component).DefaultDisplayMode, component->DefaultLayer);
}

void IComponentContainer::RemoveComponent(const ComponentPtr& component) {
    auto found = std::ranges::find(components_, component);
    if (found == components_.end()) {
        return;
    }
    const ComponentPtr removed = *found;
    components_.erase(found);
    auto& containers = removed->parentContainers_;
    containers.erase(std::ranges::find(containers, this));
    if (containers.empty()) {
        removed->Dispose();
    }
}

void IComponentContainer::RemoveAllComponents() {
    while (!components_.empty()) {
        RemoveComponent(components_.back());
    }
}

IComponentContainer::ComponentPtr IComponentContainer::GetComponent(StringView name) const {
    auto found = std::ranges::find_if(components_,
                                      [&](const ComponentPtr& component) { return component->Name == name; });
    return found == components_.end() ? nullptr : *found;
}

FormBase* UIComponent::Form() {
    return parentContainers_.empty() ? nullptr : parentContainers_.back()->Form();
}

void UIComponent::Dispose() {
    const ComponentPtr self = shared_from_this(); // the lists may hold the last ones
    for (IComponentContainer* container : std::exchange(parentContainers_, {})) {
        std::erase(container->components_, self);
    }
    RemoveAllComponents();
    if (!std::exchange(dispose_, true)) {
        OnDispose();
    }
}

// Whatever happens while it draws, the screen finds its state as it left it.
void UIComponent::Draw(Graphics& g) {
    g.BeginState();
    Finally drawn([&, before = std::exchange(current_, this), enabled = Enable] {
        g.EndState();
        current_ = before;
        Enable = enabled;
    });
    g.PushFont(Font());
    if (!Origin) {
        g.PushOrigin(0, 0, false);
    }
    if (Alpha != 255) {
        g.PushRenderMode(Graphics::OP_ADD, Alpha, 255 - Alpha);
    }
    if (DisplayMode != DisplayModes::Float && !parentContainers_.empty()) {
        Enable = Enable && parentContainers_.back()->TakesInput();
    }
    Draw(g, Position.X, Position.Y, Size.Width, Size.Height);
}

void UIComponent::Draw(Graphics& g, float x, float y, float width, float height) {
    if (!Visible) {
        return;
    }
    Position = PointF(x, y);
    Size = SizeF(width, height);
    if (!std::exchange(drawn_, true)) {
        Update();
    }
    if (Alpha < 1) {
        return;
    }
    {
        TouchRegistration regist(Enable);
        OnDraw(g, x, y, width, height);
    }
    const ComponentList components = Components(); // they can change it
    for (const ComponentPtr& component : components) {
        if (component->DisplayMode == DisplayModes::Form) {
            component->Draw(g);
        }
    }
}

void UIComponent::Update(bool forceUpdate) {
    if (pelta::Keypad* keypad = Keypad()) {
        keypad->DecideKeyState();
    }
    if (!forceUpdate && (!Enable || !Visible || !drawn_)) {
        return;
    }
    {
        Canvas& canvas = Canvas::GetInstance();
        Finally updated([&, before = std::exchange(current_, this), &keys = canvas.CurrentKeypad()] {
            current_ = before;
            canvas.SetCurrentKeypad(keys);
        });
        if (pelta::Keypad* keypad = Keypad()) {
            canvas.SetCurrentKeypad(*keypad);
        }
        OnUpdate();
    }
    const ComponentList components = Components();
    for (const ComponentPtr& component : components) {
        if (component->DisplayMode != DisplayModes::Float) {
            component->Update();
        }
    }
}

} // namespace pelta
