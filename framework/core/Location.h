/*
 * Holds grid cells and the four directions between them. Location does its arithmetic by turning
 * into a Point and back, so both follow the same rules, and the empty flag travels along in each
 * conversion. Dir numbers the directions from 0, and these numbers index its offset tables.
 */
#pragma once

#include "framework/core/Point.h"

namespace pelta {

// A cell of a grid.
class Location : public GeometryValue<Location> {
public:
    int32_t Xi = 0, Yi = 0, Hi = 0;

    static constexpr auto Fields() {
        return std::tuple(std::pair(u" Xi:", &Location::Xi), std::pair(u" Yi:", &Location::Yi),
                          std::pair(u" Hi:", &Location::Hi));
    }
    // Has the same coordinates as the cell 0, 0, 0, but carries the empty flag.
    static constexpr Location Null() { return Location(0, 0, 0, true); }

    constexpr Location() = default;
    constexpr Location(int32_t xi, int32_t yi, int32_t hi = 0, EmptyFlag empty = false)
        : GeometryValue(empty), Xi(xi), Yi(yi), Hi(hi) {}
    constexpr Location(const Point& p) : Location(p.X, p.Y, p.H, p.IsEmpty()) {}
    constexpr operator Point() const { return {Xi, Yi, Hi, IsEmpty()}; }
    // Keeps the empty flag as it was, so setting coordinates doesn't fill an empty cell.
    constexpr void Set(int32_t xi, int32_t yi, int32_t hi) { *this = Location(xi, yi, hi, IsEmpty()); }

    // With another cell or with a number, as points reckon.
    constexpr Location operator+(const auto& b) const { return Point(*this) + b; }
    constexpr Location operator-(const auto& b) const { return Point(*this) - b; }
    constexpr Location operator*(const auto& b) const { return Point(*this) * b; }
    constexpr Location operator/(const auto& b) const { return Point(*this) / b; }
    constexpr Location operator+() const { return +Point(*this); }
    constexpr Location operator-() const { return -Point(*this); }
    constexpr Location& operator++() { return *this = ++Point(*this); }
    constexpr Location& operator--() { return *this = --Point(*this); }
    // Stores the stepped cell and returns the one from before.
    constexpr Location operator++(int) { return std::exchange(*this, ++Point(*this)); }
    constexpr Location operator--(int) { return std::exchange(*this, --Point(*this)); }
};

// The four directions of a grid whose rows run downward.
struct Dir {
    static constexpr int32_t UP = 0, RIGHT = 1, DOWN = 2, LEFT = 3, END = 4;
    // The rows must stay in the order of the constants above, because GetDirect returns the row's
    // index as the direction.
    static constexpr int32_t CELL_OFFSET[END][2] = {{0, -1}, {1, 0}, {0, 1}, {-1, 0}};
    static constexpr auto& VECTOR = CELL_OFFSET;
    static constexpr int32_t ISOMETRIC_OFFSET[END][2] = {{2, -1}, {2, 1}, {-2, 1}, {-2, -1}};

    // The direction from one cell to another in its row or column, or only to a neighbour; -1 for all others.
    static constexpr int32_t GetDirect(const Location& from, const Location& to, bool adjacentOnly) {
        int32_t dx = to.Xi - from.Xi, dy = to.Yi - from.Yi;
        if (!adjacentOnly) {
            // Only the signs remain, so from (0, 0) to (3, 0) becomes (1, 0), which is RIGHT. With
            // adjacentOnly the 3 stays and matches no row. Diagonals and the same cell match none
            // either way.
            dx = (dx > 0) - (dx < 0);
            dy = (dy > 0) - (dy < 0);
        }
        for (int32_t direction = UP; direction < END; direction++) {
            if (CELL_OFFSET[direction][0] == dx && CELL_OFFSET[direction][1] == dy) {
                return direction;
            }
        }
        return -1;
    }
};

} // namespace pelta
