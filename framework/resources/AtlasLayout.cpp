/*
 * Packs rectangles under a skyline: heights_ has the first free row of each column, and spaces_
 * the places that were given back. Place tries a space that fits almost exactly, then the best
 * spot below the skyline, and at last whatever space is large enough. Only a spot below the
 * skyline is blocked; one in a space just uses that space up.
 */
#include "framework/resources/AtlasLayout.h"

namespace pelta {

AtlasLayout::AtlasLayout(int32_t width, int32_t height) : height_(height), heights_(size_t(width)) {}

std::optional<Rect> AtlasLayout::Place(int32_t width, int32_t height) {
    // A 10 x 10 rectangle takes a 10 x 10 space at once, but one of 11 x 10, with 10 pixels to
    // spare, only if there is no room below.
    constexpr int64_t HARDLY_ANY = 4; // pixels
    std::optional<Rect> place = PlaceInSpace(width, height, HARDLY_ANY);
    if (!place && (place = PlaceBelow(width, height))) {
        Block(*place);
    }
    return place ? place : PlaceInSpace(width, height, INT64_MAX);
}

// The rest of the space is given up: it would only collect slivers.
std::optional<Rect> AtlasLayout::PlaceInSpace(int32_t width, int32_t height, int64_t mostSpare) {
    auto best = spaces_.end();
    for (auto space = spaces_.begin(); space != spaces_.end(); ++space) {
        int64_t spare = int64_t(space->Width) * space->Height - int64_t(width) * height;
        if (space->Width >= width && space->Height >= height && spare <= mostSpare) {
            best = space;
            // One less, so that among equally good spaces the first one found stays.
            mostSpare = spare - 1;
        }
    }
    if (best == spaces_.end()) {
        return std::nullopt;
    }
    Rect place(best->X, best->Y, width, height);
    spaces_.erase(best);
    return place;
}

std::optional<Rect> AtlasLayout::PlaceBelow(int32_t width, int32_t height) const {
    std::optional<Rect> best;
    int64_t bestRank = INT64_MAX;
    for (int32_t x = 0; x + width <= int32_t(heights_.size()); x++) {
        int32_t y = heights_[size_t(x)];
        // Rather up than to the left.
        int64_t rank = int64_t(y) * 100 + x;
        // A row weighs as much as 100 columns: x 150 in row 0 ranks 150 and loses to x 0 in row 1
        // with 100.
        if (rank < bestRank && y + height <= height_ && IsFree(x, y, width)) {
            best = Rect(x, y, width, height);
            bestRank = rank;
        }
    }
    return best;
}

bool AtlasLayout::IsFree(int32_t x, int32_t y, int32_t width) const {
    // One column more on either side is looked at, which keeps the free pixel beside the
    // neighbours; at the area's edges there is none.
    auto begin = heights_.begin() + std::max(x - 1, 0);
    auto end = heights_.begin() + std::min(x + width + 1, int32_t(heights_.size()));
    return std::all_of(begin, end, [y](int32_t free) { return free <= y; });
}

void AtlasLayout::Block(const Rect& rect) {
    for (int32_t x = rect.Left(); x < rect.Right(); x++) {
        int32_t& free = At(heights_, x);
        // The 1 is the free row below. The maximum keeps a rectangle higher up from lowering a
        // column.
        free = std::max(free, rect.Bottom() + 1);
    }
}

void AtlasLayout::Raise() {
    std::fill(heights_.begin(), heights_.end(), *std::max_element(heights_.begin(), heights_.end()));
}

} // namespace pelta
