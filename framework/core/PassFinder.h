#pragma once

#include <vector>

#include "framework/core/Location.h"
#include "framework/core/Rect.h"

namespace pelta {

// The cheapest way over a grid, up, right, down and left, to the nearest of several goals. A cell costs a
// hundred times its value, a turn 10; a negative value is a wall.
class PassFinder {
public:
    void Init(std::vector<std::vector<int32_t>> map) { graph_ = std::move(map); }

    // The cells from the start to the goal that was reached, both included; empty when none can be. The first
    // step prefers a direction unless it is -1.
    std::vector<Location> Search(const Location& start, const std::vector<Location>& goals,
                                 int32_t priorityDir) const;
    std::vector<Location> Search(const Location& start, const Rect& goal, int32_t priorityDir) const;

private:
    std::vector<std::vector<int32_t>> graph_;
};

} // namespace pelta
