/*
 * Finds the cheapest way over a grid by a best-first search. Search turns a rectangle into goal
 * cells, checks the grid and builds a Route for that one call. Route::From takes the waiting node
 * with the lowest estimate, Expand offers its neighbours, and Offer records a way that is good
 * enough and puts the node in the open list. At the end the From links are followed back from the
 * best goal.
 */
#include "framework/core/PassFinder.h"

#include <map>

namespace pelta {
namespace {

// Applied twice to a cell's value and once to a turn, so a turn weighs a tenth of one unit of
// value: entering a cell of value 2 with a turn costs (2 * 10 + 1) * 10 = 210.
constexpr int64_t OneStep = 10;

struct PassNode;
// The nodes to go on from, by what the way through them costs at least.
using OpenList = std::multimap<int64_t, PassNode*>;

struct PassNode {
    int64_t Cost = INT64_MAX, Hcost = INT64_MAX;
    Location Cell;
    PassNode* From = nullptr;
    bool IsGoal = false;
    // The node's own entry in the open list, set only while it waits there; multimap iterators
    // stay valid when other entries come and go.
    std::optional<OpenList::iterator> Waiting;
};

class Route {
public:
    Route(const std::vector<std::vector<int32_t>>& graph, const std::vector<Location>& goals,
          int32_t priorityDir)
        : graph_(graph), goals_(goals), priorityDir_(priorityDir), width_(int32_t(graph[0].size())),
          nodes_(graph.size() * graph[0].size()) {
        for (const Location& goal : goals) {
            Node(goal).IsGoal = true;
        }
    }

    std::vector<Location> From(const Location& start) {
        // The start keeps an estimate of 0, which no way back to it can beat, so its From stays
        // null and ends the chain.
        Offer(Node(start), start, nullptr, 0, 0);
        PassNode* best = nullptr;
        while (!open_.empty()) {
            PassNode& node = *open_.begin()->second;
            open_.erase(open_.begin());
            node.Waiting.reset();
            // A goal is not expanded. Once one is known, nodes whose estimate is not below its own
            // are dropped, which lets the list run empty.
            if (node.IsGoal) {
                best = !best || node.Cost < best->Cost ? &node : best;
            } else if (!best || node.Hcost < best->Hcost) {
                Expand(node);
            }
        }
        std::vector<Location> cells;
        for (; best; best = best->From) {
            cells.push_back(best->Cell);
        }
        std::reverse(cells.begin(), cells.end());
        return cells;
    }

private:
    bool Contains(const Location& cell) const {
        return cell.Xi >= 0 && cell.Xi < width_ && cell.Yi >= 0 && cell.Yi < int32_t(graph_.size());
    }
    PassNode& Node(const Location& cell) {
        if (!Contains(cell)) {
            ThrowIndexOutOfRange(cell.Xi, width_);
        }
        return nodes_[size_t(cell.Yi) * size_t(width_) + size_t(cell.Xi)];
    }

    void Expand(PassNode& node) {
        for (int32_t direction = 0; direction < Dir::END; direction++) {
            Location cell(node.Cell.Xi + Dir::CELL_OFFSET[direction][0],
                          node.Cell.Yi + Dir::CELL_OFFSET[direction][1]);
            if (Contains(cell) && At(graph_[size_t(cell.Yi)], cell.Xi) >= 0) {
                int64_t step = graph_[size_t(cell.Yi)][size_t(cell.Xi)] * OneStep + Turn(node, direction);
                int64_t cost = node.Cost + step * OneStep;
                Offer(Node(cell), cell, &node, cost, cost + Distance(cell) * OneStep);
            }
        }
    }

    // A turn counts; at the start, leaving the preferred direction does, and the opposite one twice.
    int32_t Turn(const PassNode& node, int32_t direction) const {
        if (node.From) {
            return Dir::GetDirect(node.From->Cell, node.Cell, true) != direction;
        }
        // Directions two apart share their parity: with 0 preferred, 2 gives 2, while 1 and 3 give
        // 1.
        return priorityDir_ == -1 || direction == priorityDir_ ? 0
               : direction % 2 == priorityDir_ % 2             ? 2
                                                               : 1;
    }

    int64_t Distance(const Location& cell) const {
        int64_t nearest = INT64_MAX;
        for (const Location& goal : goals_) {
            nearest = std::min<int64_t>(nearest, std::abs(cell.Xi - goal.Xi) + std::abs(cell.Yi - goal.Yi));
        }
        return nearest;
    }

    // Takes a way that is as good as the known one. Among its equals a new node comes last, and one that
    // waits first.
    void Offer(PassNode& node, const Location& cell, PassNode* from, int64_t cost, int64_t estimate) {
        // Over cells that cost nothing, a way that is only as good may lead in a ring.
        if (estimate > node.Hcost || (estimate == node.Hcost && from && cost == from->Cost)) {
            return;
        }
        node.Cost = cost;
        node.Hcost = estimate;
        node.Cell = cell;
        node.From = from;
        // The old entry must go before the new one is set, or the node would wait twice. A node
        // that was already taken out can come back by the other branch.
        if (node.Waiting) {
            open_.erase(*node.Waiting);
            node.Waiting = open_.emplace_hint(open_.lower_bound(estimate), estimate, &node);
        } else {
            node.Waiting = open_.emplace(estimate, &node);
        }
    }

    const std::vector<std::vector<int32_t>>& graph_;
    const std::vector<Location>& goals_;
    int32_t priorityDir_;
    int32_t width_;
    // Sized once in the constructor and not resized after, since From and the open list point into
    // it.
    std::vector<PassNode> nodes_;
    OpenList open_;
};

} // namespace

std::vector<Location> PassFinder::Search(const Location& start, const Rect& goal, int32_t priorityDir) const {
    std::vector<Location> goals;
    for (int32_t row = 0; row < goal.Height; row++) {
        for (int32_t column = 0; column < goal.Width; column++) {
            goals.push_back({goal.X + column, goal.Y + row});
        }
    }
    return Search(start, goals, priorityDir);
}

std::vector<Location> PassFinder::Search(const Location& start, const std::vector<Location>& goals,
                                         int32_t priorityDir) const {
    // Has to come before Route, whose constructor reads the first row.
    if (graph_.empty()) {
        throw Exception(u"グラフが設定されていません");
    }
    return Route(graph_, goals, priorityDir).From(start);
}

} // namespace pelta
