#pragma once

#include "framework/graphics/Graphics.h"

namespace pelta {

// Makes one thing of all that is drawn while it lives: where the context turns or scales, it does so around
// the point, from which positions then count. Otherwise nothing changes.
class AtPoint {
public:
    AtPoint(Graphics& g, float& x, float& y) : g_(g), opened_(g.CheckLocalMatrix()) {
        if (opened_) {
            g.BeginLocalCoordination(x, y);
            x = y = 0;
        }
    }
    ~AtPoint() {
        if (opened_) {
            g_.EndLocalCoordination();
        }
    }
    AtPoint(const AtPoint&) = delete;

private:
    Graphics& g_;
    bool opened_;
};

} // namespace pelta
