// The track behind a list's scroll bar.
#include "framework/app/SurfaceBase.h"
#include "framework/core/Types.h"

namespace pelta {

void SurfaceBase::SetScrollComponent(int32_t bgId, std::vector<int32_t> barIds) {
    scrollBgComponent_ = bgId;
    scrollBarComponents_ = std::move(barIds);
}

TouchComponent* SurfaceBase::GetScrollBarComponent() {
    auto bar = std::ranges::find_if(components_, [this](const TouchComponent* region) {
        return std::ranges::find(scrollBarComponents_, region->id) != scrollBarComponents_.end();
    });
    return bar == components_.end() ? nullptr : *bar;
}

// Lays the track along the bar. While a finger is down there is none, so that the bar has the finger alone.
bool SurfaceBase::LayScrollBg(TouchComponent& track) {
    if (touch_) {
        return false;
    }
    const bool horizontal = track.width > track.height;
    std::vector<int32_t>& args = track.option.Edit().args;
    args = {args.empty() ? 1 : args[0], horizontal};
    if (const TouchComponent* bar = GetScrollBarComponent()) {
        (horizontal ? track.y : track.x) = horizontal ? bar->y : bar->x;
        (horizontal ? track.height : track.width) = horizontal ? bar->height : bar->width;
    }
    return true;
}

void SurfaceBase::OnScrollBg(const TouchEvent& event) {
    const TouchComponent* bar = GetScrollBarComponent();
    if (event.type != TouchEvent::TYPE_DOWN || !bar || !bar->option || bar->option->args.size() < 2 ||
        bar->option->args[1] >= bar->option->args[0]) {
        return;
    }
    Page(event, *bar);
    TouchDown(bar->id); // from here on the finger drags the bar
}

// Shows the rows around the place on the track. The cursor comes along and keeps its column.
void SurfaceBase::Page(const TouchEvent& event, const TouchComponent& bar) {
    const std::vector<int32_t>& args = bar.option->args;
    const TouchComponent& track = event.component;
    if (args.size() < 3 || args[2] == -1 || track.option->args.size() < 2) {
        return;
    }
    const int32_t rows = args[0], visible = args[1], cursorType = args[2] & ~0xFFFF;
    const int32_t columns = std::max(track.option->args[0], 1);
    const bool horizontal = track.option->args[1] != 0;
    const int32_t at = horizontal ? event.x - track.x : event.y - track.y;
    const int32_t length = std::max(horizontal ? track.width : track.height, 1);
    const int32_t top = std::clamp(at * rows / length - visible / 2, 0, rows - visible);
    const int32_t cursor = GetTouchValue(bar, cursorType).value_or(0);
    if (cursor < columns * top || cursor >= columns * (top + visible)) {
        SetTouchValue(bar, cursorType, std::min(columns * top + cursor % columns, columns * rows - 1));
    }
    SetTouchValue(bar, bar.value & ~0xFFFF, top);
}

} // namespace pelta
