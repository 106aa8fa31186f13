#pragma once

#include <cstdint>

namespace game {

// Sorts the first `count` rows by a key, the largest first. Rows with the same key stay in their order.
template <class Rows, class Key> void SortDescending(Rows& rows, int32_t count, const Key& key) {
    for (int32_t i = 1; i < count; ++i) {
        const int32_t row = rows[i];
        const auto value = key(row);
        int32_t place = i;
        for (; place > 0 && key(rows[place - 1]) < value; --place) {
            rows[place] = rows[place - 1];
        }
        rows[place] = row;
    }
}

} // namespace game
