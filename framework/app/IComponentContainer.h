#pragma once

#include <algorithm>
#include <functional>
#include <memory>
#include <typeinfo>
#include <vector>

#include "framework/core/Text.h"

namespace pelta {

class FormBase;
class UIComponent;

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
    virtual ~IComponentContainer() = default;
    IComponentContainer(const IComponentContainer&) = delete;

    const ComponentList& Components() const { return components_; }
    // Answers the component. Without a mode, it is shown as it wants to be.
    template <class T>
    std::shared_ptr<T> AddComponent(std::shared_ptr<T> component, DisplayModes mode, int32_t layer = 0) {
        Add(component, mode, layer);
        return component;
    }
    template <class T> std::shared_ptr<T> AddComponent(std::shared_ptr<T> component) {
        Add(component);
        return component;
    }
    void RemoveComponent(const ComponentPtr& component);

    // The first component of a name or a class, or none; and all of a class.
    ComponentPtr GetComponent(StringView name) const;
    template <class T> std::shared_ptr<T> GetComponent() const { return First(GetComponents<T>()); }
    template <class T> std::shared_ptr<T> GetComponent(StringView name) const {
        const std::vector<std::shared_ptr<T>> components = GetComponents<T>();
        auto found = std::ranges::find(components, name, &T::Name);
        return found == components.end() ? nullptr : *found;
    }
    template <class T> std::vector<std::shared_ptr<T>> GetComponents() const {
        std::vector<std::shared_ptr<T>> components;
        for (const ComponentPtr& component : FindComponents([](const UIComponent&) { return true; })) {
            if (auto found = std::dynamic_pointer_cast<T>(component)) {
                components.push_back(std::move(found));
            }
        }
        return components;
    }
    // Components of just this class, and none derived from it.
    ComponentPtr GetComponent(const std::type_info& type) const { return First(GetComponents(type)); }
    ComponentPtr GetComponent(const std::type_info& type, StringView name) const;
    ComponentList GetComponents(const std::type_info& type) const;

    // The screen that the container belongs to, or none.
    virtual FormBase* Form() = 0;
    // Whether the components in it may be touched.
    virtual bool TakesInput() = 0;

protected:
    using Match = std::function<bool(const UIComponent& component)>;
    virtual ComponentList FindComponents(const Match& match) const;
    void RemoveAllComponents(); // also by the destructors of those that derive it
    // Visits the components in their order, or from the last one. They can change the list: whatever has gone
    // by then is left out.
    template <class F> void VisitComponents(F visit, bool fromLast = false) const {
        const ComponentList components = components_;
        for (size_t i = 0; i < components.size(); i++) {
            const ComponentPtr& component = components[fromLast ? components.size() - 1 - i : i];
            if (std::ranges::find(components_, component) != components_.end()) {
                visit(*component);
            }
        }
    }

private:
    friend class UIComponent;

    void Add(const ComponentPtr& component, DisplayModes mode, int32_t layer);
    void Add(const ComponentPtr& component);
    template <class T> static std::shared_ptr<T> First(const std::vector<std::shared_ptr<T>>& found) {
        return found.empty() ? nullptr : found.front();
    }

    ComponentList components_;
};

} // namespace pelta
