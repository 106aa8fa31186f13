#pragma once

#include <map>
#include <memory>
#include <optional>
#include <vector>

#include "framework/core/Rect.h"

namespace pelta {

// Finds the objects whose rectangles touch an area, by buckets of a fixed size. T gives its own rectangle, or
// none while it has no place, through `std::optional<RectF> GetBspRect() const`.
template <class T> class BspMap {
public:
    // Buckets by their numbers, both ends included.
    struct Range {
        int32_t X1, Y1, X2, Y2;
        bool Contains(int32_t x, int32_t y) const { return X1 <= x && x <= X2 && Y1 <= y && y <= Y2; }
    };

    BspMap(int32_t width, int32_t height) : bspWidth_(width), bspHeight_(height) {}

    // An object that is listed already takes its new place.
    void Add(const std::shared_ptr<T>& contents) {
        Remove(contents);
        if (std::optional<RectF> rect = Deref(contents).GetBspRect()) {
            auto entry = std::make_shared<Entry>(Entry{contents, GetBspPoints(*rect)});
            list_.push_back(entry);
            keys_[contents.get()] = entry;
            ForCells(entry->range, [&](std::vector<std::shared_ptr<Entry>>& cell) { cell.push_back(entry); });
        }
    }
    void Remove(const std::shared_ptr<T>& contents) {
        auto found = keys_.find(contents.get());
        if (found != keys_.end()) {
            std::shared_ptr<Entry> entry = found->second;
            ForCells(entry->range,
                     [&](std::vector<std::shared_ptr<Entry>>& cell) { std::erase(cell, entry); });
            std::erase(list_, entry);
            keys_.erase(found);
        }
    }
    // After the object moved: only the buckets that it leaves and enters change.
    void Update(const std::shared_ptr<T>& contents) {
        auto found = keys_.find(contents.get());
        std::optional<RectF> rect = Deref(contents).GetBspRect();
        if (found == keys_.end()) {
            Add(contents);
        } else if (rect) {
            Entry& entry = *found->second;
            Range from = entry.range, to = GetBspPoints(*rect);
            ForCells(
                from, [&](auto& cell) { std::erase(cell, found->second); }, to);
            ForCells(
                to, [&](auto& cell) { cell.push_back(found->second); }, from);
            entry.range = to;
        }
    }

    // Each object once, in the order of the first bucket in which it is met.
    std::vector<std::shared_ptr<T>> GetRange(float x, float y, float width, float height) {
        std::vector<std::shared_ptr<T>> result;
        query_++;
        Range range = GetBspPoints({x, y, width, height});
        for (int32_t row = range.Y1; row <= range.Y2; row++) {
            for (auto cell = cells_.lower_bound({row, range.X1});
                 cell != cells_.end() && cell->first <= std::pair(row, range.X2); ++cell) {
                for (const std::shared_ptr<Entry>& entry : cell->second) {
                    if (std::exchange(entry->seen, query_) != query_) {
                        result.push_back(entry->contents);
                    }
                }
            }
        }
        return result;
    }
    // The buckets of a rectangle. One that ends on a border doesn't reach into the next.
    Range GetBspPoints(const RectF& rect) const {
        return {Cell(rect.X, bspWidth_), Cell(rect.Y, bspHeight_), Cell(rect.X + rect.Width - 1, bspWidth_),
                Cell(rect.Y + rect.Height - 1, bspHeight_)};
    }
    int32_t Count() const { return int32_t(list_.size()); }
    const std::shared_ptr<T>& operator[](int32_t index) const { return At(list_, index)->contents; }

private:
    struct Entry {
        std::shared_ptr<T> contents;
        Range range;
        uint64_t seen = 0;
    };

    static int32_t Cell(float at, int32_t size) {
        int32_t p = ToInt(at);
        return p >= 0 ? p / size : -(-p / size) - 1;
    }
    template <class F>
    void ForCells(const Range& range, F call, std::optional<Range> without = std::nullopt) {
        for (int32_t y = range.Y1; y <= range.Y2; y++) {
            for (int32_t x = range.X1; x <= range.X2; x++) {
                if (!without || !without->Contains(x, y)) {
                    call(cells_[{y, x}]);
                }
            }
        }
    }

    int32_t bspWidth_, bspHeight_;
    std::map<std::pair<int32_t, int32_t>, std::vector<std::shared_ptr<Entry>>> cells_;
    std::vector<std::shared_ptr<Entry>> list_;
    std::map<const T*, std::shared_ptr<Entry>> keys_;
    uint64_t query_ = 0;
};

} // namespace pelta
