/*
 * Finds the last batch that lies under a new piece without comparing it with all the earlier ones.
 * Add files a piece in the 32-pixel cells that it touches, as lists linked by index through the
 * shared entries_, and LastUnder walks the lists of the same cells.
 */
#include "framework/graphics/OverlapGrid.h"

#include "framework/core/Types.h"

namespace pelta {

template <class F> void OverlapGrid::ForCells(const Bounds& piece, F action) {
    auto cell = [](float at) { return ToInt(std::floor(at / CellSize)); };
    int32_t left = cell(piece.left), bottom = cell(piece.bottom);
    // Cells repeat after 32 in both directions, so a longer piece stops there and visits none
    // twice.
    int64_t columns = std::min<int64_t>(Side, int64_t(cell(piece.right)) - left + 1);
    int64_t rows = std::min<int64_t>(Side, int64_t(cell(piece.top)) - bottom + 1);
    for (int32_t row = 0; row < rows; row++) {
        for (int32_t column = 0; column < columns; column++) {
            // The unsigned remainder suits negative cells too: -1 becomes 31, as 32 divides 2^32.
            action(size_t(uint32_t(bottom + row) % Side * Side + uint32_t(left + column) % Side));
        }
    }
}

void OverlapGrid::Clear() {
    if (!entries_.empty()) {
        cells_.assign(cells_.size(), Cell());
        entries_.clear();
    }
}

void OverlapGrid::Add(const Bounds& piece, int32_t batch) {
    cells_.resize(Side * Side);
    ForCells(piece, [&](size_t index) {
        Cell& cell = cells_[index];
        // A full cell folds its 64 pieces into floor, their highest batch, which keeps the walks
        // short.
        if (cell.count == MostInCell) {
            for (int32_t i = cell.first; i != -1; i = entries_[size_t(i)].next) {
                cell.floor = std::max(cell.floor, entries_[size_t(i)].batch);
            }
            cell.first = -1;
            cell.count = 0;
        }
        entries_.push_back({piece, batch, cell.first});
        cell.first = int32_t(entries_.size() - 1);
        cell.count++;
    });
}

int32_t OverlapGrid::LastUnder(const Bounds& piece) const {
    int32_t last = 0;
    if (!cells_.empty()) {
        ForCells(piece, [&](size_t index) {
            // Pieces folded into floor can't be tested for overlap, so they count as lying under
            // this one.
            last = std::max(last, cells_[index].floor);
            for (int32_t i = cells_[index].first; i != -1; i = entries_[size_t(i)].next) {
                const Entry& entry = entries_[size_t(i)];
                if (entry.batch > last && entry.piece.Overlaps(piece)) {
                    last = entry.batch;
                }
            }
        });
    }
    return last;
}

} // namespace pelta
