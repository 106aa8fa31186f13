#pragma once

#include <algorithm>
#include <cstdint>
#include <vector>

namespace pelta {

// Where a piece lies, in pixels.
struct Bounds {
    float left, bottom, right, top;

    // Pictures are drawn a little larger than they are, so neighbours share less than a pixel: that doesn't
    // count.
    bool Overlaps(const Bounds& other) const {
        constexpr float shared = 0.75f;
        return left + shared < other.right && other.left + shared < right && bottom + shared < other.top &&
               other.bottom + shared < top;
    }
    void Include(float x, float y) {
        left = std::min(left, x);
        bottom = std::min(bottom, y);
        right = std::max(right, x);
        top = std::max(top, y);
    }
};

// Remembers in which batch the pieces of a picture are drawn, and finds those that lie under a new one.
class OverlapGrid {
public:
    void Clear();
    void Add(const Bounds& piece, int32_t batch);
    // The last batch with a piece under this one; 0 without such a piece. Where many lie on each other, it
    // can be a later one.
    int32_t LastUnder(const Bounds& piece) const;

private:
    // The plane is laid out over the cells again and again, so that it needs no edge.
    static constexpr int32_t CellSize = 32, Side = 32;
    static constexpr int32_t MostInCell = 64;
    struct Entry {
        Bounds piece;
        int32_t batch;
        int32_t next;
    };
    struct Cell {
        int32_t first = -1;
        int32_t count = 0;
        int32_t floor = 0; // the last batch of the pieces that are no longer told apart
    };

    template <class F> static void ForCells(const Bounds& piece, F action);

    std::vector<Cell> cells_;
    std::vector<Entry> entries_;
};

} // namespace pelta
