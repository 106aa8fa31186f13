/*
 * Carries a component from being added, through updates and drawings, to its disposal. The list of
 * parents ties this together: its last entry leads to the form and can hold back input while
 * drawing, a picture is only made while the list has entries, and when a removal empties it the
 * component is disposed of. Update and Draw each handle the component first and then its children.
 * current_ is shared by all components and is put back after each nested call.
 */
#include "framework/app/UIComponent.h"

#include "framework/app/Canvas.h"
#include "framework/app/FormBase.h"
#include "framework/app/SurfaceManagerBase.h"
#include "framework/core/Finally.h"
#include "framework/core/Types.h"
#include "framework/graphics/Graphics.h"

namespace pelta {

FormBase* UIComponent::Form() {
    return parentContainers_.empty() ? nullptr : parentContainers_.back()->Form();
}

UIComponent* UIComponent::Parent() const {
    return parentContainers_.empty() ? nullptr : dynamic_cast<UIComponent*>(parentContainers_.back());
}

void UIComponent::SetPosition(const PointF& position) {
    position_ = position;
    PositionChanged();
}

void UIComponent::SetSize(const SizeF& size) {
    size_ = size;
    SizeChanged();
}

void UIComponent::SetPosition(float x, float y, float width, float height) {
    SetPosition(PointF(x, y));
    SetSize(SizeF(width, height));
}

void UIComponent::SetVisible(bool visible) {
    visible_ = visible;
    VisibleChanged();
}

void UIComponent::InvokeAddComponent(IComponentContainer& parent) {
    // The parent has to be listed first, because ResetOffscreen makes no picture for a component
    // without one.
    parentContainers_.push_back(&parent);
    OnAddComponent(parent);
    Offscreen.ResetOffscreen();
}

void UIComponent::InvokeRemoveComponent(IComponentContainer& parent) {
    // Takes out one entry only, so a component that was added twice stays alive after the first
    // removal. The parent must be in the list.
    parentContainers_.erase(std::ranges::find(parentContainers_, &parent));
    OnRemoveComponent(parent);
    if (parentContainers_.empty()) {
        Dispose();
    }
}

void UIComponent::Dispose() {
    const ComponentPtr self = shared_from_this(); // the lists may hold the last ones
    // The list is emptied before the loop, so ResetOffscreen below drops the picture without
    // making another. A container that was listed twice finds nothing left to erase the second
    // time.
    for (IComponentContainer* container : std::exchange(parentContainers_, {})) {
        std::erase(container->components_, self);
    }
    Offscreen.ResetOffscreen();
    RemoveAllComponents();
    if (!std::exchange(dispose_, true)) {
        OnDispose();
    }
}

// Whatever happens while it draws, the screen finds its state as it left it.
void UIComponent::Draw(Graphics& g) {
    g.BeginState();
    // Enable is noted before the hooks run, so what they or the parent's state change in it holds
    // for this drawing only.
    Finally drawn([&, before = std::exchange(current_, this), enabled = Enable] {
        g.EndState();
        current_ = before;
        Enable = enabled;
    });
    if (!Origin) {
        g.PushOrigin(0, 0, false);
    }
    g.PushFont(Font());
    SurfaceBase* surface = SurfaceManagerBase::CurrentSurface();
    OnPreDraw(g, surface);
    if (PreDraw) {
        PreDraw(*this, g, surface);
    }
    if (DisplayMode != DisplayModes::Float && !parentContainers_.empty()) {
        Enable = Enable && parentContainers_.back()->TakesInput();
    }
    if (Alpha != 255) {
        // The two weights add up to 255: Alpha 200 gives 200 and 55.
        g.PushRenderMode(Graphics::OP_ADD, Alpha, 255 - Alpha);
    }
    if (visible_) {
        DrawContent(g);
    }
}

void UIComponent::Draw(Graphics& g, float x, float y, float width, float height) {
    if (visible_) {
        SetPosition(x, y, width, height);
    }
    Draw(g);
}

void UIComponent::DrawContent(Graphics& g) {
    // drawn_ must be set before Update, which would otherwise return early. This happens even at
    // Alpha 0.
    if (!std::exchange(drawn_, true)) {
        Update();
        if (Offscreen.Object()) {
            Offscreen.Object()->Render();
        }
    }
    if (Alpha < 1) {
        return;
    }
    {
        // The registration ends before the children are drawn, since each of them opens one of its
        // own.
        TouchRegistration regist(Enable);
        OnDraw(g, position_.X, position_.Y, size_.Width, size_.Height);
    }
    VisitComponents([&](UIComponent& component) {
        if (component.DisplayMode == DisplayModes::Form) {
            component.Draw(g);
        }
    });
}

void UIComponent::Update(bool forceUpdate) {
    if (pelta::Keypad* keypad = Keypad()) {
        keypad->DecideKeyState();
    }
    OnPreUpdate();
    if (PreUpdate) {
        PreUpdate(*this);
    }
    if (!forceUpdate && (!Enable || !visible_ || !drawn_)) {
        return;
    }
    {
        Canvas& canvas = Canvas::GetInstance();
        // Puts the keypad back even after an exception, and before the children are updated, so
        // they don't inherit the keys of a modal parent here.
        Finally updated([&, before = std::exchange(current_, this), &keys = canvas.CurrentKeypad()] {
            current_ = before;
            canvas.SetCurrentKeypad(keys);
        });
        if (pelta::Keypad* keypad = Keypad()) {
            canvas.SetCurrentKeypad(*keypad);
        }
        OnUpdate();
    }
    // forceUpdate isn't handed down: a hidden or disabled child still skips its OnUpdate.
    VisitComponents([](UIComponent& component) {
        if (component.DisplayMode != DisplayModes::Float) {
            component.Update();
        }
    });
}

// The component's picture

bool UIComponent::Blur() const {
    return Offscreen.Object() && Offscreen.Object()->IsBlur();
}

void UIComponent::SetBlur(bool blur) {
    if (Offscreen.Object()) {
        // Switching the blur off asks for one new rendering, even if RenderEnable is false. The
        // request stays until DynamicRender takes it.
        forceRender_ = forceRender_ || (Blur() && !blur);
        Offscreen.Object()->SetBlur(blur);
    }
}

Offscreen::Layout UIComponent::OffscreenLayout() {
    pelta::Offscreen::Layout layout{ToInt(size_.Width), ToInt(size_.Height), Image::Format::ARGB4444,
                                    Image::Filter::Point};
    OnOffscreenLayout(layout);
    return layout;
}

bool UIComponent::DynamicRender(Graphics& g, pelta::Offscreen& offscreen) {
    FormBase* form = Form();
    const bool wanted =
        form && drawn_ && RenderEnable && (refresh_ || offscreen.IsEmpty() || form->TakesInput());
    // The exchange stands first so that the request is used up in either case. refresh_ is only
    // cleared further down, so a refresh that can't be drawn yet isn't lost.
    if (!std::exchange(forceRender_, false) && !wanted) {
        return false;
    }
    offscreen.Clear(BackColor);
    if (std::exchange(refresh_, false)) {
        offscreen.RenderStatics();
    }
    OnDynamicRender(g, offscreen);
    return true;
}

} // namespace pelta
