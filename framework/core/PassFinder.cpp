#include "framework/core/PassFinder.h"

#include <map>

namespace pelta {

struct PassFinder::PassNode {
    int64_t Cost = INT64_MAX, Hcost = INT64_MAX;
    Location Cell;
    PassNode* From = nullptr;
    bool IsGoal = false;
};

std::vector<Location> PassFinder::Search(const Location& start, const Rect& goal, int32_t priorityDir) {
    std::vector<Location> goals;
    for (int32_t row = 0; row < goal.Height; row++) {
        for (int32_t column = 0; column < goal.Width; column++) {
            goals.push_back({goal.X + column, goal.Y + row});
        }
    }
    return Search(start, goals, priorityDir);
}

std::vector<Location> PassFinder::Search(const Location& start, const std::vector<Location>& goals, int32_t priorityDir) {
    if (graph_.empty()) {
        throw Exception(u"グラフが設定されていません");
    }
    int32_t width = int32_t(graph_[0].size()), height = int32_t(graph_.size());
    std::vector<PassNode> nodes(size_t(width) * size_t(height));
    auto node = [&](const Location& cell) -> PassNode& {
        if (cell.Xi < 0 || cell.Xi >= width || cell.Yi < 0 || cell.Yi >= height) {
            ThrowIndexOutOfRange(cell.Xi, width);
        }
        return nodes[size_t(cell.Yi) * size_t(width) + size_t(cell.Xi)];
    };
    for (const Location& goal : goals) {
        node(goal).IsGoal = true;
    }
    PassNode& first = node(start);
    first.Cost = first.Hcost = 0;
    first.Cell = start;

    // By estimate. A node that comes anew stands behind its equals, one that got better before them.
    std::multimap<int64_t, PassNode*> open{{0, &first}};
    std::map<PassNode*, std::multimap<int64_t, PassNode*>::iterator> queued{{&first, open.begin()}};
    PassNode* best = nullptr;
    while (!open.empty()) {
        PassNode& n = *open.begin()->second;
        queued.erase(&n);
        open.erase(open.begin());
        if (n.IsGoal) {
            best = !best || n.Cost < best->Cost ? &n : best;
            continue;
        }
        if (best && n.Hcost >= best->Hcost) {
            continue;
        }
        for (int32_t direction = 0; direction < Dir::END; direction++) {
            int32_t dx = Dir::CELL_OFFSET[direction][0], dy = Dir::CELL_OFFSET[direction][1];
            Location cell(n.Cell.Xi + dx, n.Cell.Yi + dy);
            if (cell.Xi < 0 || cell.Xi >= width || cell.Yi < 0 || cell.Yi >= height || At(graph_[size_t(cell.Yi)], cell.Xi) < 0) {
                continue;
            }
            int64_t step = int64_t(graph_[size_t(cell.Yi)][size_t(cell.Xi)]) * 10;
            if (n.From) {
                step += n.Cell.Xi - n.From->Cell.Xi != dx || n.Cell.Yi - n.From->Cell.Yi != dy;
            } else if (priorityDir != -1 && direction != priorityDir) {
                step += direction % 2 == priorityDir % 2 ? 2 : 1;
            }
            int64_t cost = n.Cost + step * 10, distance = INT64_MAX;
            for (const Location& goal : goals) {
                distance = std::min<int64_t>(distance, std::abs(cell.Xi - goal.Xi) + std::abs(cell.Yi - goal.Yi));
            }
            int64_t estimate = cost + distance * 10;
            PassNode& next = node(cell);
            if (estimate >= next.Hcost) {
                continue;
            }
            auto waiting = queued.find(&next);
            if (waiting != queued.end()) {
                open.erase(waiting->second);
            }
            next.Cost = cost;
            next.Hcost = estimate;
            next.Cell = cell;
            next.From = &n;
            queued[&next] = waiting != queued.end() ? open.emplace_hint(open.lower_bound(estimate), estimate, &next) : open.emplace(estimate, &next);
        }
    }
    std::vector<Location> route;
    for (PassNode* at = best; at; at = at->From) {
        route.push_back(at->Cell);
    }
    std::reverse(route.begin(), route.end());
    return route;
}

} // namespace pelta
