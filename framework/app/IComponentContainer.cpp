/*
 * Keeps a list of shared components in the order they were added and answers lookups on it. Adding
 * and removing change the list first and then notify the component, so its callback already sees
 * the new state. Lookups by name or exact class go through the virtual FindComponents, so an
 * override of that changes them too.
 */
#include "framework/app/IComponentContainer.h"

#include "framework/app/FormBase.h"
#include "framework/app/UIComponent.h"
#include "framework/core/Types.h"

namespace pelta {

void IComponentContainer::Add(const ComponentPtr& component, DisplayModes mode, int32_t layer) {
    Deref(component);
    // A floating component goes to the form's list instead; the check against this keeps a form
    // from passing it to itself forever. Without a form it stays here.
    if (FormBase* form = Form(); mode == DisplayModes::Float && form && form != this) {
        form->Add(component, mode, layer);
        return;
    }
    component->DisplayMode = mode;
    component->Layer = layer;
    components_.push_back(component);
    component->InvokeAddComponent(*this);
}

void IComponentContainer::Add(const ComponentPtr& component) {
    const UIComponent& added = Deref(component);
    Add(component, added.DefaultDisplayMode, added.DefaultLayer);
}

void IComponentContainer::RemoveComponent(const ComponentPtr& component) {
    auto found = std::ranges::find(components_, component);
    if (found == components_.end()) {
        return;
    }
    // The argument may refer to an element of components_, as from RemoveAllComponents, so this
    // copy keeps the component alive past the erase.
    const ComponentPtr removed = *found;
    components_.erase(found);
    removed->InvokeRemoveComponent(*this);
}

void IComponentContainer::RemoveAllComponents() {
    // The list is read anew each time, since a removal callback may change it.
    while (!components_.empty()) {
        RemoveComponent(components_.back());
    }
}

IComponentContainer::ComponentList IComponentContainer::FindComponents(const Match& match) const {
    ComponentList found;
    std::ranges::copy_if(components_, std::back_inserter(found),
                         [&](const ComponentPtr& component) { return match(*component); });
    return found;
}

IComponentContainer::ComponentPtr IComponentContainer::GetComponent(StringView name) const {
    return First(FindComponents([&](const UIComponent& component) { return component.Name == name; }));
}

IComponentContainer::ComponentPtr IComponentContainer::GetComponent(const std::type_info& type,
                                                                    StringView name) const {
    return First(FindComponents(
        [&](const UIComponent& component) { return typeid(component) == type && component.Name == name; }));
}

IComponentContainer::ComponentList IComponentContainer::GetComponents(const std::type_info& type) const {
    return FindComponents([&](const UIComponent& component) { return typeid(component) == type; });
}

} // namespace pelta
