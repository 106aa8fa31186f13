#pragma once

#include <memory>

#include "framework/graphics/Offscreen.h"

namespace pelta {

class UIComponent;

// Where a component keeps a picture of itself: there while it is enabled and something holds the component.
// Each change makes another picture.
class UIOffscreen {
public:
    explicit UIOffscreen(UIComponent& component) : com_(component) {}
    ~UIOffscreen();
    UIOffscreen(const UIOffscreen&) = delete;

    // See Offscreen.
    void SetEnable(bool enable) { Set(enable_, enable); }
    void SetOrder(int32_t order) { Set(order_, order); }
    void SetDensity(int32_t density) { Set(density_, density); }
    bool Enable() const { return enable_; }
    int32_t Order() const { return order_; }
    int32_t Density() const { return density_; }

    const std::shared_ptr<Offscreen>& Object() const { return object_; } // or none
    std::shared_ptr<Image> GetImage() const { return object_ ? object_->GetImage() : nullptr; }

private:
    friend class UIComponent;

    template <class T> void Set(T& field, T value) {
        if (std::exchange(field, value) != value) {
            ResetOffscreen();
        }
    }
    void ResetOffscreen();

    UIComponent& com_;
    int32_t order_ = 0, density_ = 1;
    bool enable_ = false;
    std::shared_ptr<Offscreen> object_;
};

} // namespace pelta
