#pragma once

#include <optional>
#include <vector>

#include "framework/core/Rect.h"

namespace pelta {

// Finds room for rectangles in an area, as far up as they can go, with a pixel left free around each. What
// lies below others is lost to new ones, except for the places that were given back.
class AtlasLayout {
public:
    AtlasLayout(int32_t width, int32_t height);

    std::optional<Rect> Place(int32_t width, int32_t height);
    // Nothing will be placed there or above it.
    void Block(const Rect& rect);
    void GiveBack(const Rect& rect) { spaces_.push_back(rect); }
    // Places what comes next below all that is there: columns of unequal height leave no room for a wide
    // rectangle.
    void Raise();

    // The first free row of every column.
    const std::vector<int32_t>& Heights() const { return heights_; }
    const std::vector<Rect>& Spaces() const { return spaces_; }

private:
    std::optional<Rect> PlaceInSpace(int32_t width, int32_t height, int64_t mostSpare);
    std::optional<Rect> PlaceBelow(int32_t width, int32_t height) const;
    bool IsFree(int32_t x, int32_t y, int32_t width) const;

    int32_t height_;
    std::vector<int32_t> heights_;
    std::vector<Rect> spaces_;
};

} // namespace pelta
