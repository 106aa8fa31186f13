#pragma once

#include "framework/graphics/Graphics.h"

namespace pelta {

// Makes one thing of all that is drawn while it lives: where the context turns or scales, it does so around
// the point, from which positions then count. Otherwise nothing changes. Without y, the point is at the top.
class AtPoint {
public:
    template <class T> AtPoint(Graphics& g, T& x, T& y) : g_(g), opened_(g.CheckLocalMatrix()) {
        if (opened_) {
            g.BeginLocalCoordination(float(x), float(y));
            x = y = 0;
        }
    }
    template <class T> AtPoint(Graphics& g, T& x) : g_(g), opened_(g.CheckLocalMatrix()) {
        if (opened_) {
            g.BeginLocalCoordination(float(x));
            x = 0;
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
