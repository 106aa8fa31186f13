#pragma once

#include <algorithm>
#include <iterator>

namespace pelta {

// For what is sorted in every frame: few things, and nearly in order. Equals keep their order, and unlike
// std::stable_sort it takes no memory.
template <class List, class Less> void StableSort(List& list, Less less) {
    for (auto item = list.begin(); item != list.end(); ++item) {
        auto place = item;
        while (place != list.begin() && less(*item, *std::prev(place))) {
            --place;
        }
        std::rotate(place, item, std::next(item));
    }
}

} // namespace pelta
