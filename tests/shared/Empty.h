#pragma once

#include <ostream>

#include "framework/app/IApplication.h"
#include "framework/app/SurfaceManagerBase.h"
#include "framework/core/Rect.h"

namespace pelta {

// The least that a test needs which is about something else.

struct EmptyApplication : IApplication {
    void OnUpdate() override {}
    void OnDraw() override {}
};
struct EmptyView : SurfaceBase {
    void Draw(Graphics&) override {}
    void OnTouchEvent(const TouchEvent&) override {}
    bool IsGameSurface() const override { return true; }
};
struct EmptyManager : SurfaceManagerBase {
    void AdjustSurfaceLayout() override {}
};

inline void PrintTo(const Rect& area, std::ostream* out) {
    *out << ToUtf8(area.ToString());
}

} // namespace pelta
