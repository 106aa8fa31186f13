/*
 * Replaces a component's picture whenever its settings or parents change; the new one calls back
 * into the component for its layout and content, so the component must outlive it.
 */
#include "framework/app/UIOffscreen.h"

#include "framework/app/UIComponent.h"

namespace pelta {

UIOffscreen::~UIOffscreen() {
    if (object_) {
        object_->Dispose();
    }
}

void UIOffscreen::ResetOffscreen() {
    if (object_) {
        // The member is already null while the old picture is disposed of.
        std::exchange(object_, nullptr)->Dispose();
    }
    if (!enable_ || com_.parentContainers_.empty()) {
        return;
    }
    object_ = Offscreen::CreateOffscreen(
        [this](Graphics& g, Offscreen& offscreen) { return com_.DynamicRender(g, offscreen); },
        [this](Graphics& g, Offscreen& offscreen) {
            com_.OnStaticRender(g, offscreen);
            return true;
        },
        [this] { return com_.OffscreenLayout(); }, order_, density_);
}

} // namespace pelta
